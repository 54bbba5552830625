// What the screen shows of a terrain's land: pieces that get coarser with distance, and the simple land up to the
// horizon. Internal to this folder.
#pragma once

#include "platform/atmosphere/Heightfield.h"
#include "platform/drawing/DrawCallsInternal.h"

namespace platform {

class TerrainMesh {
 public:
  TerrainMesh(const Terrain& terrain, const Heightfield& land);

  void draw(const drawing::View& view, drawing::DrawQueue& queue, const Matrix& place);

 private:
  static constexpr int levels = 4;
  struct Piece {
    Vector2 from, to;
    Box bounds;
    std::shared_ptr<Mesh> meshes[levels];  // each has half the points of the one before, along both sides
  };

  std::shared_ptr<Mesh> makeMesh(const Piece& piece, int level) const;
  void makeHorizon(float distance);
  // The picture of a stretch of land. Between two of these coordinates it has always the same number of points.
  Asset<Material> paint(const List<float>& xs, const List<float>& zs, int pointsBetween) const;

  const Heightfield& land_;
  float spacing_;
  std::vector<std::unique_ptr<Piece>> near_;
  List<Asset<Material>> nearMaterial_, farMaterial_;
  std::shared_ptr<Mesh> far_;
};

}  // namespace platform
