// Plants and stones strewn over a terrain, where its countryside has them. They appear around the eye and are always
// the same at the same place. Internal to this folder.
#pragma once

#include <map>

#include "platform/atmosphere/Heightfield.h"
#include "platform/atmosphere/ScatterModelInternal.h"

namespace platform {

class TerrainScatter {
 public:
  TerrainScatter(const Terrain& terrain, const Heightfield& land);

  void draw(const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin, float density, float distance);

 private:
  using Instances = std::vector<ScatterModel::Instance>;
  struct Kind {
    ScatterRule rule;
    std::map<std::pair<int, int>, Instances> cells;  // those that the eye came near to
    std::unique_ptr<ScatterModel> model;
  };

  const Instances& cell(Kind& kind, int column, int row, float side);
  void gather(Kind& kind, const drawing::View& view, drawing::Sprites& sprites, Vector3 origin, float density,
              float reach);

  const Heightfield& land_;
  Asset<Biome> biome_;
  std::vector<std::unique_ptr<Kind>> kinds_;
  int seed_;
  float horizon_, horizonHills_;
};

}  // namespace platform
