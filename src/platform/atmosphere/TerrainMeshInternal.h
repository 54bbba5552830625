// Draws a terrain as a clipmap: square rings around the camera, each with cells twice as large as the one inside it,
// and one draw call and one texture each. When the camera moves on, a ring is painted and then meshed on worker
// threads. Only for this folder.
#pragma once

#include <optional>

#include "platform/atmosphere/Heightfield.h"
#include "platform/basics/Background.h"
#include "platform/drawing/batching/ClusteredMeshInternal.h"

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
  // A new patch. The texture gets a bitmap of its own, which is too large to copy in a frame.
  struct Painted {
    std::shared_ptr<const Patch> patch;
    Bitmap colors;
  };
  // A ring's mesh, ready for upload.
  struct Geometry {
    drawing::PackedMesh mesh;
    std::vector<Block> blocks;
  };
  // A ring's move to a new patch. The next ring out needs a new mesh too, since its hole moves.
  struct Move {
    Painted to;
    Geometry own;
    std::optional<Geometry> outer;
  };
  struct Ring {
    std::shared_ptr<const Patch> patch;
    Background<Painted> next;
    std::unique_ptr<drawing::ClusteredMesh> mesh;
    std::vector<Block> blocks;
    Asset<Material> material;
  };

  void follow(Vector2 eye, bool complete);
  void startPainting(Vector2 eye);
  void startMove(std::size_t ring);
  void finishMove();
  void finishAll();
  static Geometry geometryOf(const Patch& patch, const Patch* inner);
  static void upload(Ring& ring, Geometry geometry);
  static void drawRing(Ring& ring, const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin);

  const Heightfield& heightfield_;
  std::array<Ring, 6> rings_;  // from the inside out
  Background<Move> move_;      // one at a time, so that the neighbours that it was meshed for stay in place
  std::size_t moving_ = 0;     // its ring
  long long lastFrame_ = -2;
  Vector2 lastEye_;
};

}  // namespace platform
