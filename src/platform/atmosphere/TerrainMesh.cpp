#include "platform/atmosphere/TerrainMeshInternal.h"

#include <cstring>

#include "platform/atmosphere/GroundDetail.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DetailOffset.h"
#include "platform/drawing/Quality.h"
#include "platform/scene/Frame.h"

namespace platform {
namespace {

using Patch = TerrainMesh::Patch;
using Relief = Heightfield::Relief;

constexpr int cells = 48, vertices = cells + 1;  // along a ring's side
constexpr int stride = 4;                        // cells by which a ring moves
constexpr int blockCells = 6;                    // along a block's side
constexpr int blendCells = 2;  // at the rim, over which heights blend into the next ring's wherever the eye is

constexpr float farCut = 60;  // the camera moves at least this far in a frame only at a cut

int texelsPerCell() { return quality() < 2 ? 4 : 8; }

// The relief at the vertices of a patch and one more all around; with a `step` of 2, as the next ring has it.
class ReliefGrid {
 public:
  ReliefGrid(const Heightfield& heightfield, const Patch& patch, int step = 1)
      : side_(cells / step + 3), cell_(patch.cell * float(step)) {
    for (int z = -step; z <= cells + step; z += step)
      for (int x = -step; x <= cells + step; x += step)
        samples_.push_back(
            heightfield.reliefAt(Vector2{float(patch.column + x), float(patch.row + z)} * patch.cell, cell_));
  }
  const Relief& at(int x, int z) const { return samples_[std::size_t((z + 1) * side_ + x + 1)]; }
  Vector3 normalAt(int x, int z) const {
    return normalized(
        Vector3{at(x - 1, z).height - at(x + 1, z).height, 2 * cell_, at(x, z - 1).height - at(x, z + 1).height});
  }
  Relief between(float x, float z) const {
    const int i = int(x), k = int(z);
    const auto mixed = [&](float Relief::*part) {
      return blend(blend(at(i, k).*part, at(i + 1, k).*part, x - float(i)),
                   blend(at(i, k + 1).*part, at(i + 1, k + 1).*part, x - float(i)), z - float(k));
    };
    return {0, mixed(&Relief::upland), mixed(&Relief::cut), mixed(&Relief::biome)};
  }

 private:
  int side_;
  float cell_;
  std::vector<Relief> samples_;
};

// What surface.vert needs to morph a vertex into the next ring: the normal there, and the rise in cells. Each is a
// signed byte; the GPU gets the square roots of a mesh's red, green and blue.
Color morphTarget(Vector3 normal, float rise) {
  const auto coded = [](float v) { return (128 + 127 * std::clamp(v, -1.0f, 1.0f)) / 255; };
  const Color root{coded(normal.x), coded(normal.y), coded(normal.z)};
  return (root * root).withAlpha(coded(rise));
}

void shape(Patch& patch, const Heightfield& heightfield, const ReliefGrid& grid) {
  const ReliefGrid coarse(heightfield, patch, 2);
  for (int z = 0; z < vertices; ++z)
    for (int x = 0; x < vertices; ++x) {
      // A vertex lies on one of the next ring's, or halfway along one of its edges.
      const int x0 = x / 2, z0 = z / 2, x1 = (x + 1) / 2, z1 = (z + 1) / 2;
      const float coarseHeight = (coarse.at(x0, z0).height + coarse.at(x1, z1).height) / 2;
      const float fromRim = float(std::min({x, z, cells - x, cells - z}));
      const float height = blend(coarseHeight, grid.at(x, z).height, clamp01(fromRim / blendCells));
      patch.positions.push_back({float(x) * patch.cell, height, float(z) * patch.cell});
      patch.normals.push_back(grid.normalAt(x, z));
      patch.morphTargets.push_back(
          morphTarget((coarse.normalAt(x0, z0) + coarse.normalAt(x1, z1)) / 2, (coarseHeight - height) / patch.cell));
    }
}

// Alpha tells the shader the surface: 0 water, 0.5 grass, 1 gravel. Texels that the former patch has are
// copied from it.
void paint(Patch& patch, const Heightfield& heightfield, const ReliefGrid& grid, int texels, const Patch* former) {
  const int side = cells * texels;
  if (former && former->colors.width != side) former = nullptr;
  patch.colors = {side, side, std::vector<std::uint8_t>(std::size_t(side * side) * 4)};
  for (int row = 0; row < side; ++row)
    for (int column = 0; column < side; ++column) {
      std::uint8_t* to = &patch.colors.pixels[std::size_t(row * side + column) * 4];
      const int formerColumn = former ? column + (patch.column - former->column) * texels : -1;
      const int formerRow = former ? row + (patch.row - former->row) * texels : -1;
      if (formerColumn >= 0 && formerColumn < side && formerRow >= 0 && formerRow < side) {
        std::memcpy(to, &former->colors.pixels[std::size_t(formerRow * side + formerColumn) * 4], 4);
        continue;
      }
      const float x = (float(column) + 0.5f) / float(texels), z = (float(row) + 0.5f) / float(texels);
      const Heightfield::Ground ground =
          heightfield.groundAt(Vector2{float(patch.column) + x, float(patch.row) + z} * patch.cell,
                               patch.cell / float(texels), grid.between(x, z));
      for (float part :
           {ground.color.r, ground.color.g, ground.color.b, (0.5f + 0.5f * ground.stones) * (1 - ground.water)})
        *to++ = std::uint8_t(clamp01(part) * 255 + 0.5f);
    }
}

Rect extentOf(const Patch& patch) {
  return {float(patch.column) * patch.cell, float(patch.row) * patch.cell, cells * patch.cell, cells * patch.cell};
}

// The ring reaches one cell under the inner one and dips there, so that no crack shows between them.
Mesh meshOf(const Patch& patch, const Patch* inner, std::vector<TerrainMesh::Block>& blocks) {
  const int holeX = inner ? inner->column / 2 - patch.column : -cells,
            holeZ = inner ? inner->row / 2 - patch.row : -cells;
  const auto isCovered = [&](int x, int z) {
    return x > holeX && x < holeX + cells / 2 && z > holeZ && z < holeZ + cells / 2;
  };
  Mesh mesh;
  mesh.positions = patch.positions;
  mesh.normals = patch.normals;
  mesh.colors = patch.morphTargets;
  for (int z = 0; z < vertices; ++z)
    for (int x = 0; x < vertices; ++x) {
      mesh.uvs.add({float(x) / cells, float(z) / cells});
      if (isCovered(x, z)) mesh.positions[z * vertices + x].y -= patch.cell;
    }

  List<std::uint32_t>& indices = mesh.submeshes.emplace_back().indices;
  const auto addBlock = [&](int firstX, int firstZ) {
    TerrainMesh::Block block{{}, {std::uint32_t(indices.size()), 0}};
    for (int z = firstZ; z < firstZ + blockCells; ++z)
      for (int x = firstX; x < firstX + blockCells; ++x) {
        if (isCovered(x, z) && isCovered(x + 1, z + 1)) continue;
        for (int next : {0, 1, vertices + 1, 0, vertices + 1, vertices}) {
          indices.add(std::uint32_t(z * vertices + x + next));
          block.bounds.add(mesh.positions[indices.back()]);
          ++block.indices.count;
        }
      }
    if (block.indices.count > 0) blocks.push_back(block);
  };
  blocks.clear();
  for (int z = 0; z < cells; z += blockCells)
    for (int x = 0; x < cells; x += blockCells) addBlock(x, z);
  return mesh;
}

bool liesWithin(const Patch& inner, const Patch& outer) {
  const Rect in = extentOf(inner), out = extentOf(outer);
  return out.contains({in.x, in.y}) && out.contains({in.x + in.width, in.y + in.height});
}

}  // namespace

void TerrainMesh::take(Ring& ring) {
  Built built = ring.next.get();
  ring.patch = built.patch;
  ring.mesh = nullptr;
  if (ring.material) return ring.material->texture()->setBitmap(std::move(built.colors));
  auto material = std::make_shared<Material>("ground", "terrain");
  material->setTexture(std::make_shared<Texture>(std::move(built.colors), "terrain"));
  material->setTexture("_DetailTex", groundGrain());
  material->setNumber("ringSide", cells * ring.patch->cell);
  material->setDrawOrder(2450);  // after all that stands on it and hides it
  ring.material = material;
}

// During continuous drawing, one finished ring is adopted per frame without blocking. A single screenshot, and the
// first frame after a pause in drawing or a cut to a distant place, blocks until all rings are built.
void TerrainMesh::follow(Vector2 eye, bool complete) {
  const bool waits = complete || frameCount() > lastFrame_ + 1 || distance(eye, lastEye_) > farCut;
  lastEye_ = eye;
  lastFrame_ = frameCount();
  float cell = Heightfield::finestCell;
  for (Ring& ring : rings_) {
    if (waits && ring.next.valid()) take(ring);
    const auto first = [&](float position) {
      return rounded(std::clamp(position, -1e6f, 1e6f) / cell / stride) * stride - cells / 2;
    };
    const Patch wanted{cell, first(eye.x), first(eye.y), {}, {}, {}, {}};
    cell *= 2;
    if (ring.next.valid() || (ring.patch && ring.patch->column == wanted.column && ring.patch->row == wanted.row))
      continue;
    ring.next = std::async(std::launch::async, [this, wanted, former = ring.patch, texels = texelsPerCell()] {
      auto patch = std::make_shared<Patch>(wanted);
      const ReliefGrid grid(heightfield_, *patch);
      shape(*patch, heightfield_, grid);
      paint(*patch, heightfield_, grid, texels, former.get());
      return Built{patch, patch->colors};
    });
  }
  for (Ring& ring : rings_) {
    if (!ring.next.valid() || (!waits && ring.next.wait_for(std::chrono::seconds(0)) != std::future_status::ready))
      continue;
    take(ring);
    if (!waits) return;
  }
}

void TerrainMesh::drawRing(Ring& ring, const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin) {
  const Rect extent = extentOf(*ring.patch);
  const Vector3 corner = origin + Vector3{extent.x, 0, extent.y};
  drawing::ClusteredMesh::Selection visible{ring.material, {}};
  Box all;
  for (const Block& block : ring.blocks) {
    const Box bounds{corner + block.bounds.min, corner + block.bounds.max};
    all.add(bounds);
    if (view.sees(bounds)) visible.ranges.push_back(block.indices);
  }
  ring.mesh->draw(view, queue, {&visible, 1}, corner, all);
}

void TerrainMesh::draw(const drawing::View& view, drawing::DrawQueue& queue, Vector3 origin) {
  if (view.shadows) return;
  if (frameCount() != lastFrame_ || view.complete) {
    const Ref<Camera> camera = Camera::main();
    const Vector3 eye = (camera ? camera->object().position() + detailOffset : view.eye) - origin;
    follow({eye.x, eye.z}, view.complete);
  }
  for (std::size_t i = rings_.size(); i-- > 0;) {
    Ring& ring = rings_[i];
    // After a cut to another place the inner rings are still at the old one; coarser ground fills in.
    const bool hasInner = i > 0 && liesWithin(*rings_[i - 1].patch, *ring.patch);
    const std::shared_ptr<const Patch> hole = hasInner ? rings_[i - 1].patch : nullptr;
    if (!ring.mesh || ring.mesh->isLost() || hole != ring.hole) {
      ring.hole = hole;
      const drawing::PackedMesh packed(meshOf(*ring.patch, hole.get(), ring.blocks));
      ring.mesh = std::make_unique<drawing::ClusteredMesh>(packed);
      ring.mesh->fill(packed);
    }
    drawRing(ring, view, queue, origin);
    if (!hasInner) break;
  }
}

}  // namespace platform
