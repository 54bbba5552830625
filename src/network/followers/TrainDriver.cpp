/*
 * Keeps the distances to the next items on the path current without measuring them in every call.
 * While a measurement holds, a slot's distance is the measured one less the metres run since. Once
 * the item is passed or the train is on another track, the slot is emptied, filled from the path
 * finder and measured again.
 */
#include "network/followers/TrainDriver.h"

#include "network/routing/TrainPathFinder.h"

DESCRIPTION(TrainDriver, Component)

TrainPathFinder& TrainDriver::pathFinder() const { return *trainController->pathFinder; }

Ref<TrackItem> TrainDriver::getNextIteminPath(TrackItemType type) const {
  switch (type) {
    case TrackItemType::trackchange:
      return pathFinder().getNextTrackChangeItem();
    case TrackItemType::speedlimit:
      return pathFinder().getNextSpeedLimitItem();
    case TrackItemType::station:
      return pathFinder().getNextStationItem();
    case TrackItemType::Signal:
      return pathFinder().getNextSignalItem();
    default:
      return nullptr;
  }
}

float TrainDriver::getDistanceToItem(Ref<TrackItem> item) const {
  return pathFinder().getDistanceToTrackChangeItem(item);
}

void TrainDriver::getDistanceToItems() {
  if (!pathFinder().selected_path) return;
  for (std::size_t slot = 0; slot < stored_track_item.size(); ++slot) refreshSlot(slot);
}

void TrainDriver::forgetItemsAhead() {
  for (std::size_t slot = 0; slot < stored_track_item.size(); ++slot) emptySlot(slot);
}

void TrainDriver::emptySlot(std::size_t slot) {
  stored_track_item[slot] = nullptr;
  isSameTrack[slot] = false;
  dist_to_trackitem[slot] = nothingAhead;
}

void TrainDriver::refreshSlot(std::size_t slot) {
  Ref<TrackItem>& item = stored_track_item[slot];
  if (item && isSameTrack[slot]) {
    if (stored_train_track[slot] == trainController->current_track) {
      // Measured as 120 at position 500 and facing forward, the distance is 90 at position 530; at
      // 625 it would be -5, so the item counts as passed.
      dist_to_trackitem[slot] = stored_distance[slot] - metresRunSince(stored_train_pos[slot]);
      if (dist_to_trackitem[slot] >= 0) return;
    }
    emptySlot(slot);  // passed, or measured on another track
  }
  if (!item) item = getNextIteminPath(static_cast<TrackItemType>(slot));
  // The player's driver also puts a signal beyond the path's end here, and measures it itself.
  isSameTrack[slot] = item && pathFinder().checkIfinPath(item);
  // An item that is not on the path stays in its slot, but its distance is left as it was.
  if (!isSameTrack[slot]) return;
  dist_to_trackitem[slot] = stored_distance[slot] = std::abs(getDistanceToItem(item));
  stored_train_pos[slot] = trainController->current_position;
  stored_train_track[slot] = trainController->current_track;
}

float TrainDriver::metresRunSince(float position) const {
  // The follower's direction is that of travel, which is opposite to the engine's facing when
  // reversed. Backing away from an item therefore gives negative metres, and its distance grows.
  bool facesForward = trainController->mysplinewalkerdistance->forward != trainController->isReverse;
  return facesForward ? trainController->current_position - position : position - trainController->current_position;
}
