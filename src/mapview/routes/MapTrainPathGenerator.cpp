/*
 * Builds the nodes of the map's railway from splines. GenerateSplinePoints lays a line of nodes
 * along each spline and joins neighbours, GenerateNodeConnections gathers pairs of nodes near each
 * group, and ConnectNodeConnections joins those pairs, in that order. Laying the points anew
 * destroys the nodes under the input's parent, so the pairs have to be gathered again afterwards.
 * Nodes moved by MoveSplinePointsToDifferentParent are no longer under that parent and outlast it.
 */
#include "mapview/routes/MapTrainPathGenerator.h"

#include "core/utilities/CommonFunctions.h"

namespace Zelvoran2::MiniMap::MapTrain {

DESCRIPTION(StationNodeItem, NodeItem, stationName)
DESCRIPTION(StationNodeGenerateInput, Component, stationName, tf)
DESCRIPTION(MapTrainPathGenerateInput, Component, sourceSpline, noOfPoints, parentTransform, stationNodeGenerateInputs)
DESCRIPTION(ConnectionNodeGroup, Component, _connectNodeItemsDatas, _radiusToIncludeNodeInConnection)
DESCRIPTION(MapTrainPathGenerator, Component, _mapTrainPathGenerateInputs, connectionNodeGroups,
            _splinePointsMoveToParent, GenerateNodeConnections, ConnectNodeConnections,
            MoveSplinePointsToDifferentParent)

void ConnectionNodeGroup::GenerateConnectNodeItemsData(const List<Ref<NodeItem>>& nodeItems) {
  List<Ref<NodeItem>> near;
  for (const Ref<NodeItem>& node : nodeItems)
    if (distance(node->position(), object().position()) < _radiusToIncludeNodeInConnection && !near.contains(node))
      near.add(node);
  _connectNodeItemsDatas.clear();
  // The pairs form a ring: near nodes A, B and C give AB, BC and CA. Pairs gathered earlier are
  // dropped first, so gathering can be repeated.
  for (int i = 0; i < near.count(); ++i) _connectNodeItemsDatas.add({near[i], near[(i + 1) % near.count()]});
}

void ConnectionNodeGroup::Connect() {
  for (const ConnectNodeItemsData& pair : _connectNodeItemsDatas) pair.ConnectNodeItems(true, true);
}

void MapTrainPathGenerator::GenerateSplinePoints() {
  for (const Ref<MapTrainPathGenerateInput>& input : _mapTrainPathGenerateInputs) GenerateSplinePoints(*input);
}

void MapTrainPathGenerator::GenerateNodeConnections() {
  // Takes the nodes of all lines, not just one input's, which lets a group join different splines
  // where they meet.
  const List<Ref<NodeItem>> nodes = findAllInScenes<NodeItem>();
  for (const Ref<ConnectionNodeGroup>& group : connectionNodeGroups) group->GenerateConnectNodeItemsData(nodes);
}

void MapTrainPathGenerator::ConnectNodeConnections() {
  for (const Ref<ConnectionNodeGroup>& group : connectionNodeGroups) group->Connect();
}

void MapTrainPathGenerator::MoveSplinePointsToDifferentParent() {
  if (!_splinePointsMoveToParent) return;
  // Goes backwards because each move takes a child out of the parent; going forwards, the later
  // ones would shift down and every second one be skipped.
  for (const Ref<MapTrainPathGenerateInput>& input : _mapTrainPathGenerateInputs)
    for (int i = input->parentTransform->childCount() - 1; i >= 0; --i)
      input->parentTransform->child(i)->setParent(_splinePointsMoveToParent);
}

// A station takes the place of the first regular node behind it.
void MapTrainPathGenerator::GenerateSplinePoints(MapTrainPathGenerateInput& input) {
  CommonFunctions::DestroyAllChildImmediate(input.parentTransform);
  const Ref<Spline> spline = input.sourceSpline;
  List<Ref<StationNodeGenerateInput>>& stations = input.stationNodeGenerateInputs;
  // The fraction is worked out from where the station's object stands, so a value entered by hand
  // is overwritten.
  for (const Ref<StationNodeGenerateInput>& station : stations)
    station->tf = spline->fractionAt(spline->nearestTo(station->object().position()));
  // The loop below goes through the stations with a single index, which works only if they are in
  // order along the line. The input's own list is sorted.
  std::ranges::stable_sort(stations, {}, [](const auto& station) { return station->tf; });

  List<Ref<NodeItem>> nodes;
  int station = 0;
  const auto layStation = [&] {
    station = GenerateStationNodeItem(input.parentTransform, spline, stations, station, nodes);
  };
  const float steps = static_cast<float>(input.noOfPoints);
  // With 10 points and a station at 0.34, regular nodes lie at 0, 0.1, 0.2 and 0.3; at 0.4 the
  // station is laid instead, at its own 0.34, and 0.5 is regular again. Each step lays one node,
  // so a second station at 0.36 would take the place of 0.5. Stations still left after the last
  // step are laid after the loop, so none is lost.
  for (float tf = 0; tf < 1; tf += 1 / steps) {
    if (station < stations.count() && tf > stations[station]->tf) {
      layStation();
      continue;
    }
    const Ref<SceneObject> node = SceneObject::make("Node(" + text(tf * steps) + ")");
    nodes.add(node->add<NodeItem>());
    SetTransformPositionAndRotation(input.parentTransform, spline, node, tf);
  }
  while (station < stations.count()) layStation();

  // Neighbours are joined both ways, so that a route can be found in either direction. This relies
  // on nodes being in order along the spline, stations included.
  for (int i = 1; i < nodes.count(); ++i) {
    nodes[i]->AddConnectNodeItem(nodes[i - 1]);
    nodes[i - 1]->AddConnectNodeItem(nodes[i]);
  }
}

int MapTrainPathGenerator::GenerateStationNodeItem(Ref<SceneObject> parentTransform, Ref<Spline> sourceSpline,
                                                   const List<Ref<StationNodeGenerateInput>>& stationNodeGenerateInputs,
                                                   int stationIndex, List<Ref<NodeItem>>& nodeItems) {
  const StationNodeGenerateInput& input = *stationNodeGenerateInputs[stationIndex];
  const Ref<SceneObject> node = SceneObject::make(nameOf(input.stationName) + " StationItemNode");
  const Ref<StationNodeItem> station = node->add<StationNodeItem>();
  station->stationName = input.stationName;
  nodeItems.add(station);
  SetTransformPositionAndRotation(parentTransform, sourceSpline, node, input.tf);
  // The index of the next station, which the caller keeps for the following call.
  return stationIndex + 1;
}

void MapTrainPathGenerator::SetTransformPositionAndRotation(Ref<SceneObject> parentTransform, Ref<Spline> sourceSpline,
                                                            Ref<SceneObject> nodeTransform, float tf) {
  // The spline is asked for positions by distance, not by fraction, so tf is converted first.
  const float place = sourceSpline->distanceAt(tf);
  nodeTransform->setPosition(sourceSpline->positionAt(place));
  nodeTransform->setRotation(sourceSpline->rotationAt(place));
  nodeTransform->setParent(parentTransform);
}

}  // namespace Zelvoran2::MiniMap::MapTrain
