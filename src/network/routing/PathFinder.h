// Synchronous reachability searches over the network. Running trains use TrainPathFinder instead.
#pragma once

#include "network/routing/PathType.h"
#include "network/track/PlatformController.h"

class PathFinder : public Component {
 public:
  List<PathType> paths;                             // result of the last path search
  List<Ref<PlatformController>> stations_possible;  // result of the last getAllPossibleStations

  // Returns the first platform on each path that leads on from an item.
  List<Ref<PlatformController>> getAllPossibleStations(Ref<TrackItem> _station, Direction _direction);
  void FindPathInLoopStations(Ref<TrackItem> current_node, Direction direction);

  // A search's goal: one item, or any platform of a station.
  struct Destination {
    Ref<TrackItem> item;
    int station = -1;

    Destination(Ref<TrackItem> item) : item(item) {}
    Destination(int station) : station(station) {}
    bool isReachedAt(const Ref<TrackItem>& at, Direction direction) const;
  };
  bool FindIfPathExists(Ref<TrackItem> station, Direction direction, int destination);
  bool FindIfPathExists(Ref<TrackItem> station, Direction direction, Ref<TrackItem> destination);
  // Both add all paths to `paths`. The first passes block items; the second stops at them.
  void FindPathInLoop(Destination dest, PathType path, Ref<TrackItem> current_node, Direction direction);
  void FindPath(Destination dest, PathType path, Ref<TrackItem> current_node, Direction direction);

  // The length of the first path found, trying forward first; 0 if there is none.
  float FindDistanceBetween(Ref<TrackItem> item1, Ref<TrackItem> item2);  // the game does not use it
  float getDistance(Ref<TrackItem> start_item) const;                     // along the first of `paths`
  // The distance from an item of a path to its end.
  static float getTrackItemDistance(int start_item, const List<Ref<TrackItem>>& _pathsItem);
  // Index of the last item that is at least that far from the path's end; -1 if the path is shorter.
  static int getTrackItemDistance(const List<Ref<TrackItem>>& _pathsItem, float stoppingDistance);

  DESCRIBED(PathFinder)

 private:
  // Each switch is crossed at most once from each end, so that loops terminate.
  List<std::pair<Ref<TrackItem>, Direction>> crossed_;
};
