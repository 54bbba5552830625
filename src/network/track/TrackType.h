// A main track: a spline with the items that lie on it, in the order of their distance from its start.
#pragma once

#include "network/track/TrackItem.h"

class TrackType : public Component {
 public:
  Ref<Spline> track;
  List<Ref<TrackItem>> track_items;

  // Behind those that lie at the same place. One that is on this track already moves.
  void sortAndInsertTrackItems(Ref<TrackItem> item);
  void AddTrackItem(Ref<TrackItem> item) { sortAndInsertTrackItems(item); }
  bool removeItem(Ref<TrackItem> item);
  void setReference(int i);  // tells an item its neighbours

  DESCRIBED(TrackType)
};
