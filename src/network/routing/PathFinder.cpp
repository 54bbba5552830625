/*
 * Searches the network depth first from an item, in a direction of travel. Searches for stations
 * walk the track's item list through itemsAhead(); the search for a single item follows the
 * adjacent links instead. Both branch at switches through crossSwitch(), which also gives the
 * direction to go on in. Results stay in `paths` or stations_possible, which the entry points
 * clear first. getDistance() then measures the first path found, which need not be the shortest.
 */
#include "network/routing/PathFinder.h"

#include "network/track/ConnectingTrack.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/Stage.h"

using namespace stage;

DESCRIPTION(PathFinder, Component)

namespace {

// The items ahead on the same track, nearest first.
List<Ref<TrackItem>> itemsAhead(const Ref<TrackItem>& item, Direction direction) {
  Ref<TrackType> track = network().trackOf(item->connected_track);
  int i = track ? track->track_items.indexOf(item) : -1;
  if (i < 0) return {};
  const List<Ref<TrackItem>>& all = track->track_items;
  // In a track of five items, from index 2, forward gives 3 and 4, backward 1 and 0. This relies
  // on track_items being in order of position.
  if (direction == Direction::forward) return List<Ref<TrackItem>>(all.begin() + i + 1, all.end());
  return List<Ref<TrackItem>>(all.rend() - i, all.rend());
}

// Without a connecting track farEnd is null, which ends that branch of a search.
ConnectingTrack::Crossing crossSwitch(const Ref<TrackItem>& end, Direction direction) {
  return end->_connectingTrack ? end->_connectingTrack->crossFrom(*end, direction)
                               : ConnectingTrack::Crossing{nullptr, direction};
}

// The direction counts too: a path may meet an item again the other way, but a crossing that
// repeats both would lead round a loop without end.
bool hasRunThrough(const PathType& path, const ConnectingTrack::Crossing& crossing) {
  for (int i = 0; i < path.path.count(); ++i)
    if (path.path[i] == crossing.farEnd && path.directions[i].direction == crossing.direction) return true;
  return false;
}

// Sums the track distances between items; crossing a switch adds the connecting track's length.
float lengthOfWay(const Ref<TrackItem>& from, const List<Ref<TrackItem>>& items, int first) {
  // From 100 to a switch at 350, over 60 of connecting track to its far end at 40, then on to 140:
  // 250 + 60 + 100 = 410.
  float length = 0;
  Ref<Spline> track = from->connected_track;
  Ref<TrackItem> before = from;
  for (int i = first; i < items.count(); ++i) {
    const Ref<TrackItem>& item = items[i];
    if (item->connected_track == track) {
      length += std::abs(item->track_position - before->track_position);
    } else {
      // The first item on the new track is expected to be a child of the object that holds the
      // connecting spline; without that spline the change of track adds nothing.
      Ref<SceneObject> parent = item->object().parent();
      Ref<Spline> connection = parent ? parent->find<Spline>() : nullptr;
      if (connection) length += connection->length();
      track = item->connected_track;
    }
    before = item;
  }
  return length;
}

}  // namespace

// What can be reached ------------------------------------------------------------------------------------------------

List<Ref<PlatformController>> PathFinder::getAllPossibleStations(Ref<TrackItem> _station, Direction _direction) {
  stations_possible.clear();
  // Entries from an earlier query would make switches look crossed already.
  crossed_.clear();
  FindPathInLoopStations(_station, _direction);
  List<Ref<PlatformController>> distinct;
  for (const Ref<PlatformController>& platform : stations_possible)
    if (!distinct.contains(platform)) distinct.add(platform);
  return distinct;
}

void PathFinder::FindPathInLoopStations(Ref<TrackItem> current_node, Direction direction) {
  if (!current_node) {
    logNote("current_node is null");
    return;
  }
  for (const Ref<TrackItem>& item : itemsAhead(current_node, direction)) {
    if (item->trackItemType == TrackItemType::station) {
      Ref<PlatformController> platform = item->object().find<PlatformController>();
      // A platform for the other direction does not end the way; the search runs past it.
      if (!platform || platform->direction != direction) continue;
      stations_possible.add(platform);
      return;
    }
    if (item->trackItemType != TrackItemType::trackchange || crossed_.contains({item, direction})) continue;
    // Noted before the recursion, or a loop of tracks would come back to this switch endlessly.
    // Afterwards the items further along this track are still searched, so both branches count.
    crossed_.add({item, direction});
    if (auto crossing = crossSwitch(item, direction); crossing.farEnd)
      FindPathInLoopStations(crossing.farEnd, crossing.direction);
  }
}

// Ways ---------------------------------------------------------------------------------------------------------------

bool PathFinder::Destination::isReachedAt(const Ref<TrackItem>& at, Direction direction) const {
  // An item counts as reached from either side, a platform only in its own direction.
  if (item) return at == item;
  if (at->trackItemType != TrackItemType::station) return false;
  Ref<PlatformController> platform = at->object().find<PlatformController>();
  return platform && platform->station_id == station && platform->direction == direction;
}

bool PathFinder::FindIfPathExists(Ref<TrackItem> station, Direction direction, int destination) {
  paths.clear();
  FindPathInLoop(destination, {}, station, direction);
  return !paths.empty();
}

bool PathFinder::FindIfPathExists(Ref<TrackItem> station, Direction direction, Ref<TrackItem> destination) {
  paths.clear();
  FindPath(destination, {}, station, direction);
  return !paths.empty();
}

// `path` is a copy, so each branch carries only its own history. The way over a switch is searched
// before the items further along this track, so its paths come first in `paths`.
void PathFinder::FindPathInLoop(Destination dest, PathType path, Ref<TrackItem> current_node, Direction direction) {
  if (!current_node) return;
  // The start is recorded but not tested as the goal, unlike in FindPath().
  path.Add(current_node, direction);
  for (const Ref<TrackItem>& item : itemsAhead(current_node, direction)) {
    path.Add(item, direction);
    if (dest.isReachedAt(item, direction)) {
      paths.add(path);
      return;
    }
    if (item->trackItemType != TrackItemType::trackchange) continue;
    auto crossing = crossSwitch(item, direction);
    if (crossing.farEnd && !hasRunThrough(path, crossing))
      FindPathInLoop(dest, path, crossing.farEnd, crossing.direction);
  }
}

void PathFinder::FindPath(Destination dest, PathType path, Ref<TrackItem> current_node, Direction direction) {
  while (current_node) {
    path.Add(current_node, direction);
    if (dest.isReachedAt(current_node, direction)) {
      paths.add(path);
      return;
    }
    // Comes after the test for the goal, so a block item can itself be the destination.
    if (current_node->trackItemType == TrackItemType::block) return;
    Ref<TrackItem> next = current_node->adjacent_track_items[static_cast<int>(direction)];
    if (current_node->trackItemType == TrackItemType::trackchange) {
      // Straight on goes first, so its paths precede those over the switch; this loop then takes
      // the crossing itself.
      FindPath(dest, path, next, direction);
      auto crossing = crossSwitch(current_node, direction);
      if (hasRunThrough(path, crossing)) return;
      next = crossing.farEnd;
      direction = crossing.direction;
    }
    current_node = next;
  }
}

// Distances ----------------------------------------------------------------------------------------------------------

float PathFinder::FindDistanceBetween(Ref<TrackItem> item1, Ref<TrackItem> item2) {
  if (!FindIfPathExists(item1, Direction::forward, item2)) FindIfPathExists(item1, Direction::backward, item2);
  return getDistance(item1);
}

float PathFinder::getDistance(Ref<TrackItem> start_item) const {
  return paths.empty() ? 0 : lengthOfWay(start_item, paths[0].path, 0);
}

float PathFinder::getTrackItemDistance(int start_item, const List<Ref<TrackItem>>& _pathsItem) {
  return _pathsItem.empty() ? 0 : lengthOfWay(_pathsItem[start_item], _pathsItem, start_item);
}

int PathFinder::getTrackItemDistance(const List<Ref<TrackItem>>& _pathsItem, float stoppingDistance) {
  if (stoppingDistance < 0) return -1;
  if (stoppingDistance == 0) {
    // The last item is exactly 0 from the end, but an earlier one at the same spot is returned
    // instead.
    for (int i = 0; i < _pathsItem.count(); ++i)
      if (getTrackItemDistance(i, _pathsItem) == 0) return i;
    return -1;
  }
  // The distance grows towards the start, so the first hit is the last item that fits. With 500,
  // 300, 120 and 0 left and a stoppingDistance of 200, that is index 1.
  for (int i = _pathsItem.count() - 1; i > 0; --i)
    if (getTrackItemDistance(i, _pathsItem) >= stoppingDistance) return i;
  return -1;
}
