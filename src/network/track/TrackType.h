// A main track: a spline with its items, sorted by distance from its start.
#pragma once

#include "network/track/TrackItem.h"

class TrackType : public Component {
 public:
  Ref<Spline> track;
  List<Ref<TrackItem>> track_items;

  // Inserts after items at the same position. An item already on this track is moved.
  void sortAndInsertTrackItems(Ref<TrackItem> item);
  void AddTrackItem(Ref<TrackItem> item) { sortAndInsertTrackItems(item); }
  bool removeItem(Ref<TrackItem> item);
  void setReference(int i);  // updates item i's links to its neighbours

  DESCRIBED(TrackType)
};
