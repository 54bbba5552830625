/*
 * Runs a train from its engine: in each update the engine moves first, then the items ahead are
 * looked up again, then the coaches follow at the same speed. Items that the engine passes are
 * reported from inside its move, before that lookup. With coaches behind and the train not
 * reversed, passing a switch is completed by the last coach instead.
 */
#include "network/followers/TrainController.h"

#include "network/followers/CompartmentController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/Stage.h"

using namespace stage;

DESCRIPTION(TrainController, TrainUnit, isPlayer, trainId, trainType, platformType, target_station, current_Station)

void TrainController::onStart() {
  TrainUnit::onStart();
  pathFinder = object().add<TrainPathFinder>();
  initCompartments();
  network().AddTrain(this);
}

void TrainController::initCompartments() {
  if (Ref<CompartmentController> first = behind()) first->init(this);
}

void TrainController::MyUpdate() {
  if (!pathFinder) return;  // the driver may call this before it has started
  Drive(current_speed);
  detectNextTrackItems();
  for (Ref<CompartmentController> coach = behind(); coach; coach = coach->behind()) coach->MyUpdate(current_speed);
}

void TrainController::onPassed(const Ref<TrackItem>& item) {
  if (item->isSignalFor(direction)) trainSignalCrossed.raise(item);
  // A switch is held until the last coach has left it.
  if (item->trackItemType == TrackItemType::trackchange && !isReverse && behind()) {
    pathFinder->itemCrossed(item);
    pathFinder->ItemCrossedEvent(item);
  } else {
    pathFinder->track_item_crossed(item, marker(), false);
  }
}

void TrainController::detectNextTrackItems() {
  std::array<Ref<TrackItem>, 4> ahead;
  // On a connecting track the marker is in no list, so nothing is searched and all four slots come
  // out empty.
  std::size_t missing = is_connecting_spline ? 0 : ahead.size();
  for (TrackItem* item = marker().get(); missing > 0 && (item = item->next(direction));) {
    auto kind = static_cast<std::size_t>(item->trackItemType);
    if (kind >= ahead.size() || ahead[kind]) continue;
    if (item->trackItemType == TrackItemType::Signal && !item->isSignalFor(direction)) continue;
    ahead[kind] = item;
    --missing;
  }
  for (std::size_t kind = 0; kind < ahead.size(); ++kind) {
    // Only a slot that goes from empty to filled counts: when one signal directly replaces
    // another, no event is raised.
    bool appeared = ahead[kind] && !is_item_exist[kind];
    track_item[kind] = ahead[kind];
    is_item_exist[kind] = static_cast<bool>(ahead[kind]);
    if (appeared) itemAppeared.raise();
  }
}

void TrainController::FlushNextTrackItems() {
  track_item = {};
  is_item_exist = {};
}

void TrainController::reverseTrain() {
  isReverse = !isReverse;
  changeDirection(false);
  if (Ref<CompartmentController> first = behind()) first->swapDirection();
  // With the slots emptied, items ahead in the new direction count as appeared at the next update.
  FlushNextTrackItems();
}
