/*
 * Attaches an item to a track that may appear later: it polls for the track manager, then for the
 * named object, before it links both the item and its follower to the track.
 */
#include "network/track/PlaceTrackItem.h"

#include "network/track/TrackChangeTechController.h"

DESCRIPTION(PlaceTrackItem, Component, track_name, track_distance)

void PlaceTrackItem::onStart() { start(placeItem()); }

Sequence PlaceTrackItem::placeItem() {
  co_await until([] { return static_cast<bool>(TrackChangeTechController::trackManager); });
  Ref<SceneObject> track;
  // The assignment inside the condition keeps the object that the last poll found.
  co_await until([&] { return static_cast<bool>(track = findObject(track_name)); });
  Ref<TrackItem> item = object().find<TrackItem>();
  // The item enters the track at its follower's position.
  object().find<Follower>()->spline = item->connected_track = track->find<TrackType>()->track;
  item->track_position = static_cast<float>(track_distance);
  co_await nextFrame;
  destroy();
}
