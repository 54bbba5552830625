// The map's railway as a graph: nodes along the track, and edges that lead from one to the next.
#pragma once

#include "platform/platform.h"

namespace Zelvoran2::MiniMap::PathFinding {

class NodeItem;

// An edge. Edges have one direction.
struct NodeItemConnection {
  Ref<NodeItem> nodeItem;  // where it leads
  float actualCost = 0;    // its length
  DESCRIBED_RECORD
};

class NodeItem : public Component {
 public:
  // Of the latest search; Parent is null outside one.
  Ref<NodeItem> Parent;
  float actualCost = 0;     // the length of the best way from the source
  float heuristicCost = 0;  // the distance to the destination
  float totalCost() const { return heuristicCost + actualCost; }

  List<NodeItemConnection> adjacentNodes;

  void AddConnectNodeItem(Ref<NodeItem> roadItemNode);  // logs an error and changes nothing if the edge exists
  // The game does not use these three.
  void RemoveRoadItemNode(Ref<NodeItem> roadItemNode);  // logs an error and changes nothing if there is no such edge
  void ReCalculateAllNodeConnectionsCost();             // after nodes have been moved
  void ResetAdjacentNodes() { adjacentNodes.clear(); }

  // By totalCost: -1, 0 or 1; 1 for null. Throws for anything but a node.
  int CompareTo(const Ref<Component>& obj) const;

  Vector3 position() const { return object().position(); }

  DESCRIBED(NodeItem)

 private:
  int connectionTo(const Ref<NodeItem>& node) const;  // -1: none
};

// Two nodes to be linked.
struct ConnectNodeItemsData {
  Ref<NodeItem> node1, node2;
  void ConnectNodeItems(bool node1To2, bool node2to1) const;
  DESCRIBED_RECORD
};

}  // namespace Zelvoran2::MiniMap::PathFinding
