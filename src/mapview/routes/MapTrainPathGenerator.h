// Lays the nodes of the map's railway: along every track, at every station, and links them where tracks meet. Only the
// tool that prepares the map uses this (tools/make-map); the game reads the result.
#pragma once

#include "content/Vocabulary.h"
#include "mapview/routes/NodeItem.h"
#include "platform/motion/Spline.h"

namespace Zelvoran2::MiniMap::MapTrain {

using PathFinding::ConnectNodeItemsData;
using PathFinding::NodeItem;

class StationNodeItem : public NodeItem {
 public:
  StationName stationName = StationName::None;
  DESCRIBED(StationNodeItem)
};

// Stands beside the track where a station is.
class StationNodeGenerateInput : public Component {
 public:
  StationName stationName = StationName::None;
  float tf = 0;  // the station's place as a fraction of the track; found by the generator
  DESCRIBED(StationNodeGenerateInput)
};

class MapTrainPathGenerateInput : public Component {
 public:
  Ref<Spline> sourceSpline;
  int noOfPoints = 10;
  Ref<SceneObject> parentTransform;  // of the nodes
  List<Ref<StationNodeGenerateInput>> stationNodeGenerateInputs;
  DESCRIBED(MapTrainPathGenerateInput)
};

// A place where tracks meet. The nodes near it are linked in a ring.
class ConnectionNodeGroup : public Component {
 public:
  List<ConnectNodeItemsData> _connectNodeItemsDatas;
  float _radiusToIncludeNodeInConnection = 3;

  void GenerateConnectNodeItemsData(const List<Ref<NodeItem>>& nodeItems);
  void Connect();
  DESCRIBED(ConnectionNodeGroup)
};

class MapTrainPathGenerator : public Component {
 public:
  List<Ref<MapTrainPathGenerateInput>> _mapTrainPathGenerateInputs;
  List<Ref<ConnectionNodeGroup>> connectionNodeGroups;
  Ref<SceneObject> _splinePointsMoveToParent;  // may be null

  // In this order they build the whole graph.
  void GenerateSplinePoints();
  void GenerateNodeConnections();
  void ConnectNodeConnections();
  void MoveSplinePointsToDifferentParent();

  void GenerateSplinePoints(MapTrainPathGenerateInput& input);
  // Returns the next station's index.
  int GenerateStationNodeItem(Ref<SceneObject> parentTransform, Ref<Spline> sourceSpline,
                              const List<Ref<StationNodeGenerateInput>>& stationNodeGenerateInputs, int stationIndex,
                              List<Ref<NodeItem>>& nodeItems);
  void SetTransformPositionAndRotation(Ref<SceneObject> parentTransform, Ref<Spline> sourceSpline,
                                       Ref<SceneObject> nodeTransform, float tf);

  DESCRIBED(MapTrainPathGenerator)
};

}  // namespace Zelvoran2::MiniMap::MapTrain
