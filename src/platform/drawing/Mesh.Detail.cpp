// Finds the small parts of a mesh that the middle level of detail leaves out: bolts, handles, hoses, window bars.
#include <array>
#include <bit>
#include <functional>

#include "platform/drawing/Mesh.h"
#include "platform/drawing/gpu/GpuMaterialsInternal.h"

namespace platform {
namespace {

// As fractions of the model's radius, which is about 130 pixels where the middle level takes over.
constexpr float detailTriangleSide = 1 / 55.0f, detailIslandSide = 1 / 10.0f;

// Union-find over vertices. Those at the same position belong together, since hard edges duplicate them.
class Islands {
 public:
  explicit Islands(const Mesh& mesh) : parent_(mesh.positions.size()) {
    // A flat table of the first vertex at each position: all models of a trip pass here while it loads.
    constexpr std::uint32_t none = ~0u;
    const std::size_t mask = std::bit_ceil(2 * parent_.size() + 1) - 1;
    std::vector<std::uint32_t> firstAt(mask + 1, none);
    for (std::uint32_t i = 0; i < parent_.size(); ++i) {
      const auto bits = std::bit_cast<std::array<std::uint32_t, 3>>(mesh.positions[i]);
      std::size_t slot = scattered(bits) & mask;
      while (firstAt[slot] != none &&
             std::bit_cast<std::array<std::uint32_t, 3>>(mesh.positions[firstAt[slot]]) != bits)
        slot = (slot + 1) & mask;
      if (firstAt[slot] == none) firstAt[slot] = i;
      parent_[i] = firstAt[slot];
    }
    for (const Mesh::Submesh& submesh : mesh.submeshes)
      for (std::size_t i = 0; i < submesh.indices.size(); ++i)
        parent_[of(submesh.indices[i])] = of(submesh.indices[i - i % 3]);
  }

  std::uint32_t of(std::uint32_t vertex) {
    while (parent_[vertex] != vertex) vertex = parent_[vertex] = parent_[parent_[vertex]];
    return vertex;
  }

 private:
  static std::uint32_t scattered(const std::array<std::uint32_t, 3>& bits) {
    std::uint32_t hash = bits[0] * 73856093u ^ bits[1] * 19349663u ^ bits[2] * 83492791u;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;  // round numbers differ in their upper bits only
    return hash ^ hash >> 13;
  }

  std::vector<std::uint32_t> parent_;
};

}  // namespace

void Mesh::markDetail(float modelRadius) {
  struct Island {
    float area = 0, triangles = 0, featureSize = -1;
    Vector3 facing;  // as long as its area if it is flat
  };
  Islands islands(*this);
  std::vector<Island> sizes(positions.size());
  for (const Submesh& submesh : submeshes)
    for (std::size_t i = 0; i < submesh.indices.size(); i += 3) {
      const auto corner = [&](std::size_t n) { return positions[submesh.indices[i + n]]; };
      Island& island = sizes[islands.of(submesh.indices[i])];
      const Vector3 face = cross(corner(1) - corner(0), corner(2) - corner(0)) * 0.5f;
      island.area += length(face);
      island.facing += face;
      ++island.triangles;
    }
  // A part counts for less the more triangles it costs beyond those of a box.
  featureSizes.clear();
  for (std::uint32_t vertex = 0; vertex < positions.size(); ++vertex) {
    Island& island = sizes[islands.of(vertex)];
    if (island.featureSize < 0)
      island.featureSize = 0.42f * std::sqrt(island.area) / std::pow(std::max(island.triangles / 12, 1.0f), 0.25f);
    featureSizes.add(island.featureSize);
  }
  const auto isDetail = [&](std::uint32_t vertex) {
    if (!colors.empty() && colors[vertex].a == drawing::vertexAlpha::wire) return false;  // as a pantograph's arms
    const Island& island = sizes[islands.of(vertex)];
    // A painted letter: without its round ones a word would be nonsense.
    if (island.triangles > 8 && length(island.facing) > 0.99f * island.area) return false;
    return std::sqrt(island.area / island.triangles) < detailTriangleSide * modelRadius &&
           std::sqrt(island.area) < detailIslandSide * modelRadius;
  };

  for (Submesh& submesh : submeshes) {
    if (submesh.material != "paint") continue;  // lamps, lettering and leaves are seen however small they are
    const auto detail = std::stable_partition(submesh.indices.begin(), submesh.indices.end(), std::not_fn(isDetail));
    submesh.detailIndices = std::size_t(submesh.indices.end() - detail);
  }
}

}  // namespace platform
