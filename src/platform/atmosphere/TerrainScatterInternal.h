// Plants and stones scattered over a terrain, where its countryside has them. They appear around the eye and are always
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
  List<Terrain::Tree> treesNear(const List<Vector3>& positions, float range, Vector3 origin);

 private:
  using Instances = std::vector<ScatterModel::Instance>;
  struct Cell {
    Instances instances;
    Box bounds;
  };
  struct Kind {
    Asset<Biome> biome;  // null: all
    ScatterRule rule;
    std::map<std::pair<int, int>, Cell> cells;  // those that the eye came near to
    std::unique_ptr<ScatterModel> model;

    bool growsIn(const Biome* here) const { return !biome || biome.get() == here; }
  };

  void addKinds(const List<ScatterRule>& rules, const Asset<Biome>& biome);
  const Cell& cell(Kind& kind, int column, int row, float side);
  void gather(Kind& kind, const drawing::View& view, drawing::Sprites& sprites, Vector3 origin, float density,
              float reach);

  const Heightfield& land_;
  std::vector<std::unique_ptr<Kind>> kinds_;
  int seed_;
  int samplesLeft_ = 0;  // of the ground, for new cells in this view
};

}  // namespace platform
