// Finds the shortest way between two nodes of the map's railway (A*).
#pragma once

#include "mapview/routes/NodeItem.h"

namespace Zelvoran2::MiniMap::PathFinding {

class MapAIPathFinder : public Component {
 public:
  // From the source to the destination. The next search empties it, also for those who still hold it.
  using Route = std::shared_ptr<List<Ref<NodeItem>>>;

  void SetSourceAndDestination(Ref<NodeItem> source, Ref<NodeItem> dest);
  // Empty if an end is missing; the destination alone if no way leads there.
  Route FindRoute();
  void ClearRouteList() { nodeItems->clear(); }
  const Route& NodeItems() const { return nodeItems; }  // the game does not use it

  DESCRIBED(MapAIPathFinder)

 private:
  Route nodeItems = std::make_shared<List<Ref<NodeItem>>>();
  Ref<NodeItem> source, dest;
};

}  // namespace Zelvoran2::MiniMap::PathFinding
