// Plants and stones strewn over a terrain, where its countryside has them. They appear around the eye and are always
// the same at the same place. Only for this folder.
#pragma once

#include <map>

#include "platform/atmosphere/Land.h"
#include "platform/atmosphere/Strewn.h"

namespace platform {

class Undergrowth {
 public:
  Undergrowth(const Terrain& terrain, const Land& land);

  void draw(const drawing::View& view, drawing::Queue& queue, Vector3 origin, float density, float distance);

 private:
  // One kind.
  struct Kind {
    Growth growth;
    Asset<Mesh> near, far;
    List<Asset<Material>> nearMaterials, farMaterials;
    std::map<std::pair<int, int>, std::vector<Strewn::One>> cells;  // those that the eye came near to
    Strewn nearOnes, farOnes;
  };

  const std::vector<Strewn::One>& cell(Kind& kind, int column, int row, float side);
  void gather(Kind& kind, const drawing::View& view, Vector3 origin, float density, float reach);

  const Land& land_;
  Asset<Countryside> countryside_;
  std::vector<std::unique_ptr<Kind>> kinds_;
  int seed_;
  float horizon_, horizonHills_;
};

}  // namespace platform
