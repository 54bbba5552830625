// TrainPathFinder's queries about the path ahead of its train.
#include "network/routing/TrainPathFinder.h"
#include "network/track/ConnectingTrack.h"

namespace {

// Index of the first item in the path that satisfies the predicate, or -1.
template <class Question>
int find(const std::optional<PathType>& path, Question fits) {
  // Without a path the loop does not start and the result is -1, so callers need not test for one.
  for (int i = 0; path && i < path->path.count(); ++i)
    if (fits(*path->path[i], path->directions[i])) return i;
  return -1;
}

// Takes the result of find() as it is: -1 becomes null, and any other index implies that there is
// a path.
Ref<TrackItem> itemAt(const std::optional<PathType>& path, int i) { return i < 0 ? nullptr : path->path[i]; }

// A signal counts only if it faces the direction in which the path passes it, which can differ
// from the train's present one.
int findSignal(const std::optional<PathType>& path) {
  return find(path, [](const TrackItem& item, const PathInfo& info) { return item.isSignalFor(info.direction); });
}

int findBoard(const std::optional<PathType>& path) {
  return find(path,
              [](const TrackItem& item, const PathInfo&) { return item.trackItemType == TrackItemType::speedlimit; });
}

}  // namespace

// Items --------------------------------------------------------------------------------------------------------------

bool TrainPathFinder::checkIfinPath(Ref<TrackItem> _item) const {
  return selected_path && selected_path->path.contains(_item);
}

bool TrainPathFinder::checkForTrackChangeItem(Ref<TrackItem> _trackItem) const {
  return _trackItem->trackItemType == TrackItemType::trackchange && checkIfinPath(_trackItem);
}

// Null without a path, for an item that is not in it, and for the last item.
Ref<TrackItem> TrainPathFinder::getNextItem(Ref<TrackItem> from) const {
  int i = selected_path ? selected_path->path.indexOf(from) : -1;
  return i >= 0 && i + 1 < selected_path->path.count() ? selected_path->path[i + 1] : nullptr;
}

// Speed boards are skipped because getPermissionForPath() does not reserve them.
Ref<TrackItem> TrainPathFinder::getFirstSubscribedItem() const {
  return itemAt(selected_path, find(selected_path, [](const TrackItem& item, const PathInfo&) {
                  return item.trackItemType != TrackItemType::speedlimit;
                }));
}

Ref<TrackItem> TrainPathFinder::getNextSignalItem() const { return itemAt(selected_path, findSignal(selected_path)); }

Ref<TrackItem> TrainPathFinder::getNextSpeedLimitItem() const {
  return itemAt(selected_path, findBoard(selected_path));
}

// The path's last item, whatever its type; for a half path that is where the reserved part ends.
Ref<TrackItem> TrainPathFinder::getNextStationItem() const {
  return selected_path && !selected_path->path.empty() ? selected_path->path.back() : nullptr;
}

Ref<TrackItem> TrainPathFinder::getStarterItem() const {
  const Ref<TrackItem> end = getNextStationItem();
  if (!end) return nullptr;
  // The direction at the end of the path counts, not the train's present one, since a crossing may
  // change it. An end implies that directions has an entry too.
  const Direction along = selected_path->directions.back().direction;
  // The starter lies beyond the path, so the search follows the links between items; it gives null
  // if they run out first.
  TrackItem* item = end->next(along);
  while (item && !item->isSignalFor(along)) item = item->next(along);
  return item;
}

int TrainPathFinder::getTargetPlatform() const {
  Ref<TrackItem> end = getNextStationItem();
  Ref<PlatformController> platform = end ? end->object().find<PlatformController>() : nullptr;
  // 0 stands for no path as well as for an end without a platform.
  return platform ? platform->platform_id : 0;
}

Ref<TrackItem> TrainPathFinder::getNextTrackChangeItem() const {
  const Ref<TrackItem>& seen = trainController->track_item[static_cast<std::size_t>(TrackItemType::trackchange)];
  if (!seen) return nullptr;
  // The switch must be set for this train, lie on the same track as the one the train has noted,
  // and still be ahead. The const_cast is there only because checkIfForward() takes a non-const
  // item, which it does not change.
  return itemAt(selected_path, find(selected_path, [&](const TrackItem& item, const PathInfo&) {
                  return item.trackItemType == TrackItemType::trackchange &&
                         item._connectingTrack->getSwitchState(trainController->marker()) &&
                         item.connected_track == seen->connected_track && checkIfForward(const_cast<TrackItem&>(item));
                }));
}

// Compares bare positions, so it means something only for an item on the track that
// current_position refers to. An item exactly at the train's position is not ahead.
bool TrainPathFinder::checkIfForward(Ref<TrackItem> _item) const {
  float way = _item->track_position - trainController->current_position;
  return trainController->direction == Direction::forward ? way > 0 : way < 0;
}

// Distances ----------------------------------------------------------------------------------------------------------

// Sums the track distances between items; crossing a switch adds the connecting track's length.
float TrainPathFinder::distanceTo(int last) const {
  const TrainController& train = *trainController;
  Ref<Spline> track = train.current_track;
  float from = train.current_position, sum = 0;
  // With -1, for an item that was not found, nothing is summed and the result is 0. Callers
  // therefore cannot tell "none" from "right here". From 100, a switch at 300, a connecting track
  // of 60 to its far end at 40 and a platform at 190 give 200 + 60 + 150 = 410.
  for (int i = 0; i <= last; ++i) {
    const TrackItem& item = *selected_path->path[i];
    // The engine is past these, though the last coach isn't. They must not move `from` either, or
    // the distance would start behind the train.
    if (selected_path->directions[i].isCrossed) continue;
    if (item.connected_track == track) {
      sum += std::abs(item.track_position - from);
    } else if (item._connectingTrack) {
      // On the connecting track itself only the rest counts, and current_position is then measured
      // along that track. At 20 of 60, 40 are left forward, or 20 backward.
      float length = item._connectingTrack->spline->length();
      bool isThere = item._connectingTrack == train.connectingTrack;
      if (isThere && train.connecting_spline_direction == Direction::backward)
        length = train.current_position;
      else if (isThere)
        length -= train.current_position;
      sum += length;
    }
    // Also done when nothing was added, so that the next item is measured from this one on its own
    // track.
    track = item.connected_track;
    from = item.track_position;
  }
  return sum;
}

float TrainPathFinder::getDistanceToStation() const {
  return selected_path ? distanceTo(selected_path->path.count() - 1) : 0;
}

float TrainPathFinder::getDistanceToSignal() const { return distanceTo(findSignal(selected_path)); }

float TrainPathFinder::getDistanceToSpeedLimitItem() const { return distanceTo(findBoard(selected_path)); }

float TrainPathFinder::getDistanceToTrackChangeItem() const {
  Ref<TrackItem> next = getNextTrackChangeItem();
  // A plain difference of positions will do, because getNextTrackChangeItem() returns only a
  // switch on the noted track; connecting tracks are not counted here.
  return next ? std::abs(next->track_position - trainController->current_position) : 0;
}

float TrainPathFinder::getDistanceToTrackChangeItem(Ref<TrackItem> _item) const {
  // An item outside the path has index -1 and so gives 0, like a missing path.
  return selected_path ? distanceTo(selected_path->path.indexOf(_item)) : 0;
}
