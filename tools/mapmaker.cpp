// Lays the nodes on which the map's small train finds its way, and writes them to assets/templates/map/nodes.json; see
// tools/make-map.
#include <cstdio>
#include <fstream>
#include <map>

#include "mapview/routes/MapTrainPathGenerator.h"
#include "platform/assets/Templates.h"

using namespace platform;
using Zelvoran2::MiniMap::MapTrain::MapTrainPathGenerator;
using Zelvoran2::MiniMap::MapTrain::StationNodeItem;
using Zelvoran2::MiniMap::PathFinding::NodeItem;
using Zelvoran2::MiniMap::PathFinding::NodeItemConnection;

namespace {

// Rounds to hundredths and then prints five significant digits without trailing zeros: 0.5 stays
// 0.5, but 1234.567 becomes 1234.6. From about 100000 on the exponent form appears.
std::string rounded(float value) {
  char digits[32];
  std::snprintf(digits, sizeof digits, "%.5g", std::round(static_cast<double>(value) * 100) / 100);
  return digits;
}

std::string listOf(Vector3 v) { return "[" + rounded(v.x) + ", " + rounded(v.y) + ", " + rounded(v.z) + "]"; }

// One line for each node. Nodes of different tracks have the same names, so here they are numbered.
std::string describe(const List<Ref<NodeItem>>& nodes) {
  // Filled completely before any edge is written, as an edge may lead to a node further down the
  // list.
  std::map<const NodeItem*, std::string> names;
  for (const Ref<NodeItem>& node : nodes) {
    const Ref<StationNodeItem> station = node.as<StationNodeItem>();
    // The right side is evaluated before the entry is created, so the number is the count of nodes
    // named so far, stations included: after two stations the next plain node is "2".
    names[node.get()] = station ? nameOf(station->stationName) : text(static_cast<int>(names.size()));
  }
  std::string lines;
  for (const Ref<NodeItem>& node : nodes) {
    std::string edges;
    // An edge has to lead to a node of the list; for a stranger the map would supply an empty
    // name.
    for (const NodeItemConnection& edge : node->adjacentNodes)
      edges += (edges.empty() ? "" : ", ") + ("{ \"nodeItem\": \"@" + names[edge.nodeItem.get()]) +
               "\", \"actualCost\": " + rounded(edge.actualCost) + " }";
    const Ref<StationNodeItem> station = node.as<StationNodeItem>();
    const std::string type =
        station ? "\"StationNodeItem\": { \"stationName\": \"" + names[node.get()] + "\", " : "\"NodeItem\": { ";
    lines += (lines.empty() ? "    " : ",\n    ") + ("{ \"name\": \"" + names[node.get()]) +
             "\", \"position\": " + listOf(node->position()) + ", \"components\": { " + type + "\"adjacentNodes\": [" +
             edges + "] } } }";
  }
  // The first line is a comment, which strict JSON doesn't know, so the reader has to accept it.
  return "// The map's railway as the small train knows it. Written by tools/make-map.\n{\n  \"children\": [\n" +
         lines + "\n  ]\n}\n";
}

}  // namespace

int main() {
  const Ref<MapTrainPathGenerator> generator = spawn("map/preparation")->find<MapTrainPathGenerator>();
  generator->GenerateSplinePoints();
  generator->GenerateNodeConnections();
  generator->ConnectNodeConnections();
  generator->MoveSplinePointsToDifferentParent();
  // Collected after the last step, so that places and edges are final when they are written.
  const List<Ref<NodeItem>> nodes = generator->object().findAllBelow<NodeItem>();
  std::ofstream(assetFolder() + "/templates/map/nodes.json") << describe(nodes);
  std::printf("%d nodes\n", nodes.count());
}
