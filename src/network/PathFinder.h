// Walks over the network to find out what can be reached from where, all in one call. A running train's search for its
// way is TrainPathFinder.
#pragma once

#include "network/PathType.h"
#include "network/PlatformController.h"

class PathFinder : public Component {
 public:
  List<PathType> paths;                             // found by the last search for a way
  List<Ref<PlatformController>> stations_possible;  // found by the last getAllPossibleStations

  // The platforms that come first on each way from an item.
  List<Ref<PlatformController>> getAllPossibleStations(Ref<TrackItem> _station, Direction _direction);

  bool FindIfPathExists(Ref<TrackItem> station, Direction direction, int destination);
  bool FindIfPathExists(Ref<TrackItem> station, Direction direction, Ref<TrackItem> destination);
  // 0 when there is no way.
  float FindDistanceBetween(Ref<TrackItem> item1, Ref<TrackItem> item2, int direction);
  // Of the first way that was found.
  float getDistance(Ref<TrackItem> start_item) const;

  DESCRIBED(PathFinder)
};
