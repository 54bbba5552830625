#include "network/track/TrackType.h"

DESCRIPTION(TrackType, Component, track)

void TrackType::sortAndInsertTrackItems(Ref<TrackItem> item) {
  removeItem(item);  // the marker between engine and coaches is inserted by both
  // Linear search: a moving train's position can be out of order in the list.
  int i = 0;
  while (i < track_items.count() && track_items[i]->track_position <= item->track_position) ++i;
  track_items.insertAt(i, item);
  if (track_items.count() == 1) return;
  for (int near = std::max(i - 1, 0); near <= std::min(i + 1, track_items.count() - 1); ++near) setReference(near);
}

bool TrackType::removeItem(Ref<TrackItem> item) {
  int i = track_items.indexOf(item);
  if (i < 0) return false;
  track_items.removeAt(i);
  if (i < track_items.count()) setReference(i);
  if (i > 0) setReference(i - 1);
  return true;
}

void TrackType::setReference(int i) {
  if (i < 0 || i >= track_items.count()) {
    logError(object().path() + ": there is no item " + text(i) + " among " + text(track_items.count()));
    return;
  }
  track_items[i]->adjacent_track_items = {i > 0 ? track_items[i - 1] : nullptr,
                                          i + 1 < track_items.count() ? track_items[i + 1] : nullptr};
}
