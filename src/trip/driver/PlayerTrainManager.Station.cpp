// How PlayerTrainManager follows the approach to the target platform, and when it starts the stop.
#include "trip/driver/PlayerTrainManager.h"
#include "career/GameDataForCareerWeekDays.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/StationAnnouncement.h"
#include "stations/people/PeopleManager.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"

using namespace stage;

namespace {

// Metres from the stop point.
constexpr float signalWatchBand = 600, announcementBand = 200, starterBand = 120;
constexpr float shortOfStop = 100, pastStop = 30;
constexpr float assumedStarter = 20;  // where the HUD puts the signal of a platform that has none

// Metres from the waiting coaches.
constexpr float couplingRange = 5, couplingGap = 1, contactGap = 0.45f;

}  // namespace

void PlayerTrainManager::CheckForStation() {
  Ref<TrackItem> coaches = waitingCoaches();
  dist_to_compart = coaches ? std::abs(destination()->track_position - coaches->track_position) : 0;
  stoppingRange = coaches ? couplingRange : shortOfStop;
  stoppingRangeNegative = pastStop;
  actualTrainDirection = trainController->direction;
  // Once the stop point is passed the route is used up, and the distance runs on below 0.
  if (!stored_track_item[stationSlot]) dist_to_trackitem[stationSlot] = -metresRunSince(destination()->track_position);
  float away = std::abs(toStopPoint());
  if (StationChangeActivitiesCheck) distance = away;
  if (pathFinder().selected_path) followApproach();

  bool isInRange = StationChangeActivitiesCheck && away < StoppingRange();
  if (isInRange && tStatus == TrainStoppingStatus::approachingRange)
    enterRange();
  else if (tStatus == TrainStoppingStatus::withinRange)
    isInRange ? tryToStop() : leaveRange();
  EndingRange();
}

// The front point of the coach set that waits at the platform to be coupled; none at an ordinary stop.
Ref<TrackItem> PlayerTrainManager::waitingCoaches() const {
  const Ref<TrainParentData>& coaches = train().connectedCoach;
  return coaches && !coaches->train_points.empty() ? coaches->train_points[0]->find<TrackItem>() : nullptr;
}

float PlayerTrainManager::StoppingRange() {
  if (!train().connectedCoach) return toStopPoint() >= 0 ? stoppingRange : stoppingRangeNegative;
  Ref<TrackItem> coaches = waitingCoaches();
  if (!coaches) return 0;
  dist_to_compart = std::abs(destination()->track_position - coaches->track_position);
  return couplingRange;
}

void PlayerTrainManager::followApproach() {
  float toPlatform = StationChangeActivitiesCheck ? std::abs(dist_to_trackitem[stationSlot]) : nothingAhead;
  if (toPlatform < signalWatchBand) {
    withinrange = true;
    if (!signalUpdateRoutine) signalUpdateRoutine = start(SignalUpdate());
  }
  if (toPlatform < announcementBand && tStatus == TrainStoppingStatus::approachingStation) {
    tStatus = TrainStoppingStatus::approachingRange;
    start(StationAnnouncement_People());
    hub().PathFoundEventCalled(PlayerTrainStatus::TrainApproaching, trainController->target_station);
  } else if (toPlatform >= announcementBand && tStatus == TrainStoppingStatus::stopped) {
    tStatus = TrainStoppingStatus::approachingStation;
    withinrange = true;
    hud().DistToStationGreen(false);
  }
}

void PlayerTrainManager::enterRange() {
  if (dist_to_compart > 0) coupling().ApproachCoaches();
  tStatus = TrainStoppingStatus::withinRange;
  hud().DistToStationGreen(true);
  messages().SpecialMessageCalling(SpecialMessageType::StationStopSpecialMessage);
}

void PlayerTrainManager::leaveRange() {
  tStatus = TrainStoppingStatus::approachingRange;
  hud().DistToStationGreen(false);
  messages().SpecialMessageStopCalling(SpecialMessageType::StationStopSpecialMessage);
}

// An ordinary stop begins wherever in the range the train stands; a coupling stop only at the coaches.
void PlayerTrainManager::tryToStop() {
  bool isCoupling = dist_to_compart > 0;
  float gap = toStopPoint();
  if (speed == 0) {
    if (!isCoupling || gap <= couplingGap) beginStop();
  } else if (isCoupling && gap < contactGap) {
    const bool isTooFast = shownSpeed(speed) > shownSpeed(static_cast<float>(limits().couplingSpeedLimit));
    if (isTooFast || gap < 0) return ending().crash(TripResult::FailureCause::collision);
    levers().EmergencyBrakeBtnFunc(false, false);
    beginStop();
  }
}

void PlayerTrainManager::beginStop() {
  stationStopController->stoppingDistance = toStopPoint();
  tStatus = TrainStoppingStatus::stopped;
  stationStopController->start(stationStopController->StationChangeActivities(false));
}

void PlayerTrainManager::EndingRange() {
  if (playerPathStatus == PlayerPathStatus::station_missed && std::abs(toStopPoint()) > pastStop)
    ending().GameEndStatus(TripResult::stationMissed);
}

// On the way in, the HUD counts down to the signal at the platform's end, which is Red unless the line is clear.
Sequence PlayerTrainManager::SignalUpdate() {
  co_await seconds(2);
  for (; withinrange && pathFinder().completion_state == PathCompletionState::full_path; co_await nextFrame) {
    float away = std::abs(toStopPoint());
    if (pathFinder().hasClearLine) continue;
    if (dist_to_trackitem[signalSlot] == nothingAhead)
      hud().SignalUpdate(away + assumedStarter);
    else if (away < starterBand)
      hud().SignalUpdate(std::abs(dist_to_trackitem[signalSlot]));
  }
  signalUpdateRoutine = nullptr;
}

Sequence PlayerTrainManager::StationAnnouncement_People() {
  if (inSeason()) {
    const Shared<GameDataForCareerWeekDays>& day = stage::day();
    if (!day || !day->isPlatformPeopleAvailable) co_return;
  }
  co_await nextFrame;
  hub().stationAnnouncement->StartAnnouncement(trainController->target_station);
  co_await nextFrame;
  Ref<PeopleManager> people = hub().peopleManager;
  people->ClearPeopleFromPlatforms(people->current_station_id, people->current_platform_id);
  const auto platformId = [] { return destination()->object().find<PlatformController>()->platform_id; };
  people->start(people->preparePlatforms(trainController->target_station, platformId()));
  co_await seconds(1);
  people->SetPeopleInPlatforms(trainController->target_station, platformId());
}
