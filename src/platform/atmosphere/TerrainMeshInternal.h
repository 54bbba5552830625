// Draws a terrain as a clipmap: square rings around the camera, each with cells twice as large as the one inside it,
// and one draw call and one texture each. When the camera moves on, a ring is rebuilt on another thread. Only for this
// folder.
#pragma once

#include <future>

#include "platform/atmosphere/Heightfield.h"
#include "platform/drawing/ClusteredMeshInternal.h"

namespace platform {

class TerrainMesh {
 public:
  explicit TerrainMesh(const Heightfield& heightfield) : heightfield_(heightfield) {}

  void draw(const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin);

  // The vertices and texels of one ring at one position.
  struct Patch {
    float cell = 0;
    int column = 0, row = 0;  // of its first vertex, in cells from the terrain's origin
    std::vector<Vector3> positions, normals;
    std::vector<Color> morphTargets;
    Bitmap colors;
  };

  // A square of a ring's cells, which is culled as one.
  struct Block {
    Box bounds;  // relative to the ring's first vertex
    drawing::ClusteredMesh::IndexRange indices;
  };

 private:
  // What the worker thread hands over. The texture gets a bitmap of its own, which is too large to copy in a frame.
  struct Built {
    std::shared_ptr<const Patch> patch;
    Bitmap colors;
  };
  struct Ring {
    std::shared_ptr<const Patch> patch;
    std::future<Built> next;
    std::shared_ptr<const Patch> hole;  // the inner ring's patch that `mesh` leaves room for
    std::unique_ptr<drawing::ClusteredMesh> mesh;
    std::vector<Block> blocks;
    Asset<Material> material;
  };

  void follow(Vector2 eye, bool complete);
  static void take(Ring& ring);
  static void drawRing(Ring& ring, const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin);

  const Heightfield& heightfield_;
  std::array<Ring, 6> rings_;  // from the inside out
  long long lastFrame_ = -2;
  Vector2 lastEye_;
};

}  // namespace platform
