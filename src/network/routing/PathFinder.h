// Walks over the network to find out what can be reached from where, all in one call. A running train's search for its
// way is TrainPathFinder.
#pragma once

#include "network/routing/PathType.h"
#include "network/track/PlatformController.h"

class PathFinder : public Component {
 public:
  List<PathType> paths;                             // found by the last search for a way
  List<Ref<PlatformController>> stations_possible;  // found by the last getAllPossibleStations

  // The platforms that come first on each way from an item.
  List<Ref<PlatformController>> getAllPossibleStations(Ref<TrackItem> _station, Direction _direction);
  void FindPathInLoopStations(Ref<TrackItem> current_node, Direction direction);

  // What a way leads to: an item, or any platform of a station.
  struct Destination {
    Ref<TrackItem> item;
    int station = -1;

    Destination(Ref<TrackItem> item) : item(item) {}
    Destination(int station) : station(station) {}
    bool isReachedAt(const Ref<TrackItem>& at, Direction direction) const;
  };
  bool FindIfPathExists(Ref<TrackItem> station, Direction direction, int destination);
  bool FindIfPathExists(Ref<TrackItem> station, Direction direction, Ref<TrackItem> destination);
  // All ways, added to `paths`. The first one passes blocks, the second one ends there.
  void FindPathInLoop(Destination dest, PathType path, Ref<TrackItem> current_node, Direction direction);
  void FindPath(Destination dest, PathType path, Ref<TrackItem> current_node, Direction direction);

  // Along the way that is found first, forward if possible; 0 when there is none.
  float FindDistanceBetween(Ref<TrackItem> item1, Ref<TrackItem> item2);
  float getDistance(Ref<TrackItem> start_item) const;  // along the first of `paths`
  // From one item of a way to its end.
  static float getTrackItemDistance(int start_item, const List<Ref<TrackItem>>& _pathsItem);
  // The last item of a way from which it is still that far to its end; -1 when the whole way is shorter.
  static int getTrackItemDistance(const List<Ref<TrackItem>>& _pathsItem, float stoppingDistance);

  DESCRIBED(PathFinder)

 private:
  // Each switch is crossed once from each end, so that circular lines come to an end too.
  List<std::pair<Ref<TrackItem>, Direction>> crossed_;
};
