// Plants and stones scattered over a terrain, where its countryside has them. They appear around the eye and are always
// the same at the same place. They are placed cell by cell on a worker thread, before they come into reach. Internal to
// this folder.
#pragma once

#include <map>
#include <optional>

#include "platform/atmosphere/Heightfield.h"
#include "platform/atmosphere/ScatterModelInternal.h"
#include "platform/basics/Background.h"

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
    std::vector<drawing::LevelFade> levels;  // of the instances
  };
  struct Kind {
    Asset<Biome> biome;  // null: all
    ScatterRule rule;
    std::map<std::pair<int, int>, Cell> cells;  // those that the eye came near to
    std::unique_ptr<ScatterModel> model;

    bool growsIn(const Biome* here) const { return !biome || biome.get() == here; }
    float reach(float distance) const;  // `distance` is Terrain::detailDistance
  };

  struct NewCell {
    Kind* kind;
    int column, row;
    float distance;  // from the eye, as a share of the kind's reach
    Cell cell;
  };

  void addKinds(const List<ScatterRule>& rules, const Asset<Biome>& biome);
  Cell makeCell(const Kind& kind, int column, int row) const;  // on any thread
  Cell& cell(Kind& kind, int column, int row);                 // makes it at once if it is missing
  // Collects the worker's cells, drops those left behind, and orders the missing ones around the eye.
  void follow(Vector2 eye, float distance);
  void gather(Kind& kind, const drawing::View& view, drawing::Sprites& sprites, Vector3 origin, float density,
              float reach);

  const Heightfield& land_;
  std::vector<std::unique_ptr<Kind>> kinds_;
  int seed_;
  long long lastFrame_ = -1;               // in which it followed the eye
  std::optional<Vector2> completeAround_;  // no cell was missing there
  float completeDistance_ = 0;
  Background<std::vector<NewCell>> job_;  // last, so that it is awaited before the kinds are destroyed
};

}  // namespace platform
