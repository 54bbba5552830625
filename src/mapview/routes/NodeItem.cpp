#include "mapview/routes/NodeItem.h"

namespace Zelvoran2::MiniMap::PathFinding {

RECORD_DESCRIPTION(NodeItemConnection, nodeItem, actualCost)
RECORD_DESCRIPTION(ConnectNodeItemsData, node1, node2)
DESCRIPTION(NodeItem, Component, adjacentNodes)

int NodeItem::connectionTo(const Ref<NodeItem>& node) const {
  for (int i = 0; i < adjacentNodes.count(); ++i)
    if (adjacentNodes[i].nodeItem == node) return i;
  return -1;
}

void NodeItem::AddConnectNodeItem(Ref<NodeItem> roadItemNode) {
  if (connectionTo(roadItemNode) >= 0) return logError("Already connected!!");
  adjacentNodes.add({roadItemNode, distance(position(), roadItemNode->position())});
}

void NodeItem::RemoveRoadItemNode(Ref<NodeItem> roadItemNode) {
  const int i = connectionTo(roadItemNode);
  if (i < 0) return logError("connection not found");
  adjacentNodes.removeAt(i);
}

void NodeItem::ReCalculateAllNodeConnectionsCost() {
  for (NodeItemConnection& edge : adjacentNodes) edge.actualCost = distance(position(), edge.nodeItem->position());
}

int NodeItem::CompareTo(const Ref<Component>& obj) const {
  if (!obj) return 1;
  const Ref<NodeItem> other = obj.as<NodeItem>();
  if (!other) throw Error("Object is not a RoadItemNode");
  return (totalCost() > other->totalCost()) - (totalCost() < other->totalCost());
}

void ConnectNodeItemsData::ConnectNodeItems(bool node1To2, bool node2to1) const {
  if (!node1 || !node2) return logError("some node is null");
  if (node1To2) node1->AddConnectNodeItem(node2);
  if (node2to1) node2->AddConnectNodeItem(node1);
}

}  // namespace Zelvoran2::MiniMap::PathFinding
