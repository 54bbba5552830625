/*
 * Finds the track that belongs to a spline and adds, removes or looks up the items on it. Access
 * by spline goes through trackOf, so a spline that is not a main track yields null or has no
 * effect. Positions and ids both rely on the order of each track's sorted list.
 */
#include "network/track/TrackManager.h"

#include "network/followers/TrainController.h"

DESCRIPTION(TrackManager, Component)

Ref<TrackType> TrackManager::trackOf(const Ref<Spline>& spline) const {
  for (const Ref<TrackType>& track : tracks)
    if (track && track->track == spline) return track;
  return nullptr;
}

void TrackManager::AddTrackItem(Ref<TrackItem> item) {
  if (Ref<TrackType> track = trackOf(item->connected_track)) track->AddTrackItem(item);
}

void TrackManager::removeTrackItem(Ref<TrackItem> t, Ref<TrackItem> item_crossed) {
  Ref<TrackType> track = trackOf(t->connected_track);
  // Does nothing more if the item was removed, or if the caller gave no item to report.
  if ((track && track->removeItem(t)) || !item_crossed) return;
  Ref<SceneObject> parent = item_crossed->object().parent();
  logError("Item tried to cross:" + item_crossed->object().name() + "      " +
           (track ? track->object().name() : "no track") + "      " + (parent ? parent->name() : ""));
}

Ref<TrackItem> TrackManager::getNextItem(Ref<Spline> track, float position, Direction direction) const {
  Ref<TrackType> on = trackOf(track);
  if (!on) return nullptr;
  Ref<TrackItem> nearest;
  for (const Ref<TrackItem>& item : on->track_items) {
    if (item->isTrainOrCoach()) continue;
    if (direction == Direction::forward && item->track_position > position) return item;
    // The list ascends, so the last match is the nearest. With items at 10, 40 and 90, position 40
    // gives 90 forward and 10 backward, as an item exactly there does not count.
    if (direction == Direction::backward && item->track_position < position) nearest = item;
  }
  return nearest;
}

void TrackManager::AssignTrackItemId() {
  for (const Ref<TrackType>& track : tracks)
    for (int i = 0; i < track->track_items.count(); ++i) {
      TrackItem& item = *track->track_items[i];
      item.id = item.connected_track->object().name() + text(i);
    }
}

Ref<TrackItem> TrackManager::getItemFromID(const std::string& id) const {
  for (const Ref<TrackType>& track : tracks)
    for (const Ref<TrackItem>& item : track->track_items)
      if (item->id == id) return item;
  return nullptr;
}
