/*
 * Searches with A* and keeps costs and Parent on the nodes themselves, while two sets tell which
 * nodes are waiting and which are done. The route is then read backwards from the destination
 * through Parent. Since the nodes are shared by all searches, FindRoute has to clear the parents
 * before it returns.
 */
#include "mapview/routes/MapAIPathFinder.h"

#include <unordered_set>

#include "mapview/routes/PriorityQueue.h"

namespace Zelvoran2::MiniMap::PathFinding {

DESCRIPTION(MapAIPathFinder, Component, source, dest)

void MapAIPathFinder::SetSourceAndDestination(Ref<NodeItem> source, Ref<NodeItem> dest) {
  this->source = source;
  this->dest = dest;
}

MapAIPathFinder::Route MapAIPathFinder::FindRoute() {
  ClearRouteList();
  if (!source || !dest) return nodeItems;

  Collections::PriorityQueue<Ref<NodeItem>> queue;
  std::unordered_set<NodeItem*> open, closed;
  // A new list, so that holders of the previous route, just emptied, don't see this one grow in
  // it.
  nodeItems = std::make_shared<List<Ref<NodeItem>>>();
  source->actualCost = source->heuristicCost = 0;
  queue.Enqueue(source);
  open.insert(source.get());

  const auto reach = [&](NodeItem& node, const Ref<NodeItem>& from, float cost) {
    node.actualCost = cost;
    node.heuristicCost = distance(node.position(), dest->position());
    node.Parent = from;
  };
  // The search ends when the destination is taken from the queue, not when it is first met, since
  // a cheaper way to it may still turn up.
  while (queue.Count() > 0 && !closed.contains(dest.get())) {
    const Ref<NodeItem> current = queue.Dequeue();
    closed.insert(current.get());
    open.erase(current.get());
    for (const NodeItemConnection& edge : current->adjacentNodes) {
      NodeItem& node = *edge.nodeItem;
      if (closed.contains(&node)) continue;
      if (open.insert(&node).second) {
        reach(node, current, current->actualCost + edge.actualCost);
        queue.Enqueue(edge.nodeItem);
      } else if (const float cost = current->actualCost + distance(node.position(), current->position());
                 cost < node.actualCost) {
        reach(node, current, cost);
      }
    }
  }

  for (Ref<NodeItem> node = dest; node; node = node->Parent) nodeItems->add(node);
  std::ranges::reverse(*nodeItems);
  // Nodes still waiting have parents as well as those done. A parent left on the next search's
  // source would lead the walk back beyond it.
  for (const Ref<NodeItem>& node : queue) node->Parent = nullptr;
  for (NodeItem* node : closed) node->Parent = nullptr;
  return nodeItems;
}

}  // namespace Zelvoran2::MiniMap::PathFinding
