// What PlayerTrainManager makes of the items ahead: it follows a new route, and tells the HUD what comes next. Their
// distances come from TrainDriver.
#include "trip/driver/PlayerTrainManager.h"
#include "network/cities/CityClass.h"
#include "network/cities/StationListClass.h"
#include "network/routing/TrainPathFinder.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/doors/DoorScript.h"
#include "trip/hud/TextController.h"

using namespace stage;

// A new route ---------------------------------------------------------------------------------------------------------

void PlayerTrainManager::pathFoundEventFired() {
  if (trip().targetStop().city->stationid == trainController->target_station) start(followNewPath());
  if (hub().doorScript) doors().DoorHandleMechanism();
}

Sequence PlayerTrainManager::followNewPath() {
  trainController->current_Station = trip().currentStop().city->stationid;
  Ref<TrackItem> end = pathFinder().getNextStationItem();
  if (Ref<PlatformController> platform = end->object().find<PlatformController>()) {
    Game::link_stationId = platform->station_id;
    Game::link_platformId = platform->platform_id;
  }
  if (Game::target_station != end) {
    Game::target_station = end;
    Game::currentStation = end;
    // Having stopped a little past the last stop point says nothing about the new one.
    if (playerPathStatus == PlayerPathStatus::station_missed) playerPathStatus = PlayerPathStatus::no_path;
  }
  relocateDist = std::abs(pathFinder().getDistanceToStation());
  forgetItemsAhead();
  CheckForTrackItems();
  StationChangeActivitiesCheck = true;

  co_await seconds(1);
  playerPathStatus = PlayerPathStatus::in_path;
  co_await seconds(1);
  hub().PathFoundEventCalled(PlayerTrainStatus::PathFound, trainController->current_Station);
}

// Every frame ---------------------------------------------------------------------------------------------------------

void PlayerTrainManager::CheckForTrackItems() {
  if (!trainController->pathFinder) return;
  trainPlayerTrackItem->track_position = trainController->current_position;
  getDistanceToItems();
  if (destination() && pathFinder().completion_state != PathCompletionState::full_path) {
    hud().DistToStationGreen(false);
  } else if (destination() && gameState == GameState::playing) {
    CheckForStation();
  }
  CheckForSignal();
  CheckForTrackChange();
}

bool PlayerTrainManager::isSignalOnRoute() const {
  return stored_track_item[signalSlot] && isSameTrack[signalSlot] && pathFinder().selected_path;
}

// With the route used up, at its platform or past it, the next one on this track.
Ref<TrackItem> PlayerTrainManager::signalBeyondRoute() const {
  return pathFinder().getNextStationItem() ? pathFinder().getStarterItem() : trainController->track_item[signalSlot];
}

Ref<TrackItem> PlayerTrainManager::nextSignal() const {
  return isSignalOnRoute() ? stored_track_item[signalSlot] : signalBeyondRoute();
}

void PlayerTrainManager::CheckForSignal() {
  const Ref<TrackItem> signal = nextSignal();
  if (!signal) return;
  if (!isSignalOnRoute()) {
    const Ref<TrackItem> end = pathFinder().getNextStationItem();
    const float from = end ? end->track_position : trainController->current_position;
    const float toEnd = end ? pathFinder().getDistanceToStation() : 0;
    dist_to_trackitem[signalSlot] = toEnd + std::abs(signal->track_position - from);
  }
  traincon_state = static_cast<int>(signal->_signalController->actualState);
  if (stored_state == traincon_state) return;
  stored_state = traincon_state;
  stored_track_item[signalSlot] = signal;
  hud().refreshSignalLights();
}

void PlayerTrainManager::CheckForTrackChange() {
  const Ref<TrackItem>& next = stored_track_item[switchSlot];
  bool isOnItsTrack =
      next && next->connected_track == trainController->current_track && !trainController->is_connecting_spline;
  if (isShowing[switchSlot] && !isOnItsTrack) isSameTrack[switchSlot] = false;
  isShowing[switchSlot] = isOnItsTrack;
}

// On request ----------------------------------------------------------------------------------------------------------

float PlayerTrainManager::wholeDistanceTo(TrackItemType type, float alongRoute) const {
  int metres = rounded(std::abs(alongRoute));
  if (const Ref<TrackItem>& seen = trainController->track_item[static_cast<std::size_t>(type)]; metres == 0 && seen)
    metres = rounded(std::abs(seen->track_position - trainController->current_position));
  return static_cast<float>(metres);
}

float PlayerTrainManager::getDistanceToSignal() {
  return dist_to_signal = wholeDistanceTo(TrackItemType::Signal, pathFinder().getDistanceToSignal());
}

float PlayerTrainManager::getDistanceToTrackChangeItem() {
  return dist_to_trackchange = wholeDistanceTo(TrackItemType::trackchange, pathFinder().getDistanceToTrackChangeItem());
}
