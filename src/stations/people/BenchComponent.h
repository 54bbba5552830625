// The benches in a city's scenery, on which the crowds sit.
#pragma once

#include "platform/platform.h"

// stand-in: the seats of a bench come with the crowds
class BenchComponent : public Component {
 public:
  int stationId = 0;
  List<int> platformId;

  DESCRIBED(BenchComponent)
};

struct BenchRouteData {
  int routeId = 0;  // the city's station id
  List<Ref<BenchComponent>> benchComponents;
};
