#include "platform/atmosphere/TerrainMeshInternal.h"

#include <cstring>

#include "platform/atmosphere/GroundDetail.h"
#include "platform/basics/Background.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/DetailOffset.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/scene/Frame.h"

namespace platform {
namespace {

using Patch = TerrainMesh::Patch;
using Relief = Heightfield::Relief;

constexpr int cells = 48, vertices = cells + 1;  // along a ring's side
constexpr int stride = 4;                        // cells by which a ring moves
constexpr int blockCells = 6;                    // along a block's side
constexpr int blendCells = 2;  // at the rim, over which heights blend into the next ring's wherever the eye is

// After a cut of this distance, the rings at the new place are too coarse to show even for a few frames.
constexpr float farCut = 350;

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

// Alpha tells the shader the surface: 0 water, 0.5 grass, 0.9 tarmac, 1 gravel. Texels that the former patch has are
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
      const Vector2 place = Vector2{float(patch.column) + x, float(patch.row) + z} * patch.cell;
      const float texel = patch.cell / float(texels);
      Relief relief = grid.between(x, z);
      // A river's bank is narrower than a cell, and its bare earth shows from afar.
      if (relief.cut > 0 && texel < 2) relief.cut = heightfield.reliefAt(place).cut;
      const Heightfield::Ground ground = heightfield.groundAt(place, texel, relief);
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
  for (int z = 0; z < cells; z += blockCells)
    for (int x = 0; x < cells; x += blockCells) addBlock(x, z);
  return mesh;
}

bool liesWithin(const Patch& inner, const Patch& outer) {
  const Rect in = extentOf(inner), out = extentOf(outer);
  return out.contains({in.x, in.y}) && out.contains({in.x + in.width, in.y + in.height});
}

}  // namespace

// A ring's move takes a few frames, and at most one ends in each. A screenshot, and the first frame after a pause in
// drawing or a cut to a distant place, waits until all rings are in place.
void TerrainMesh::follow(Vector2 eye, bool complete) {
  const bool waits = complete || frameCount() > lastFrame_ + 1 || distance(eye, lastEye_) > farCut;
  lastEye_ = eye;
  lastFrame_ = frameCount();
  if (waits) finishAll();
  if (move_.isReady()) finishMove();
  startPainting(eye);
  if (waits) return finishAll();
  // In turns, or a fast train's innermost ring would keep the others waiting.
  for (std::size_t step = 1; step <= rings_.size() && !move_.valid(); ++step)
    if (const std::size_t i = (moving_ + step) % rings_.size(); rings_[i].next.isReady()) startMove(i);
}

void TerrainMesh::startPainting(Vector2 eye) {
  for (std::size_t i = 0; i < rings_.size(); ++i) {
    Ring& ring = rings_[i];
    if (ring.next.valid() || (move_.valid() && moving_ == i)) continue;
    const float cell = Heightfield::finestCell * float(1 << i);
    const auto first = [&](float position) {
      return rounded(std::clamp(position, -1e6f, 1e6f) / cell / stride) * stride - cells / 2;
    };
    const Patch wanted{cell, first(eye.x), first(eye.y), {}, {}, {}, {}};
    if (ring.patch && ring.patch->column == wanted.column && ring.patch->row == wanted.row) continue;
    ring.next = inBackground([this, wanted, former = ring.patch, texels = texelsPerCell()] {
      auto patch = std::make_shared<Patch>(wanted);
      const ReliefGrid grid(heightfield_, *patch);
      shape(*patch, heightfield_, grid);
      paint(*patch, heightfield_, grid, texels, former.get());
      return Painted{patch, patch->colors};
    });
  }
}

void TerrainMesh::startMove(std::size_t ring) {
  const auto patchOf = [&](std::size_t i) { return i < rings_.size() ? rings_[i].patch : nullptr; };
  moving_ = ring;
  move_ = inBackground([to = rings_[ring].next.get(), inner = ring > 0 ? patchOf(ring - 1) : nullptr,
                        outer = patchOf(ring + 1)]() mutable {
    const Patch& patch = *to.patch;
    return Move{std::move(to), geometryOf(patch, inner.get()),
                outer ? std::optional(geometryOf(*outer, &patch)) : std::nullopt};
  });
}

void TerrainMesh::finishMove() {
  Move move = move_.get();
  Ring& ring = rings_[moving_];
  ring.patch = move.to.patch;
  upload(ring, std::move(move.own));
  if (move.outer) upload(rings_[moving_ + 1], std::move(*move.outer));
  if (ring.material) return ring.material->texture()->setBitmap(std::move(move.to.colors));
  auto material = std::make_shared<Material>("ground", "terrain");
  material->setTexture(std::make_shared<Texture>(std::move(move.to.colors), "terrain"));
  material->setTexture("_DetailTex", groundGrain());
  material->setNumber("ringSide", cells * ring.patch->cell);
  material->setDrawOrder(2450);  // after all that stands on it and hides it
  ring.material = material;
}

void TerrainMesh::finishAll() {
  if (move_.valid()) finishMove();
  for (std::size_t i = 0; i < rings_.size(); ++i) {
    if (!rings_[i].next.valid()) continue;
    startMove(i);
    finishMove();
  }
}

// An inner patch that is still somewhere else leaves no hole.
TerrainMesh::Geometry TerrainMesh::geometryOf(const Patch& patch, const Patch* inner) {
  std::vector<Block> blocks;
  drawing::PackedMesh mesh(meshOf(patch, inner && liesWithin(*inner, patch) ? inner : nullptr, blocks));
  return {std::move(mesh), std::move(blocks)};
}

void TerrainMesh::upload(Ring& ring, Geometry geometry) {
  ring.blocks = std::move(geometry.blocks);
  ring.mesh = std::make_unique<drawing::ClusteredMesh>(geometry.mesh);
  ring.mesh->fill(geometry.mesh);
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
    const Patch* inner = i > 0 ? rings_[i - 1].patch.get() : nullptr;
    if (ring.mesh->isLost()) upload(ring, geometryOf(*ring.patch, inner));
    drawRing(ring, view, queue, origin);
    // After a cut to another place the inner rings are still at the old one; coarser ground fills in.
    if (!inner || !liesWithin(*inner, *ring.patch)) break;
  }
}

}  // namespace platform
