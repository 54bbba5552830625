// Finds the small parts of a mesh that the middle level of detail leaves out: bolts, handles, hoses, window bars.
#include <functional>
#include <unordered_map>

#include "platform/drawing/Mesh.h"
#include "platform/drawing/gpu/GpuMaterialsInternal.h"

namespace platform {
namespace {

// As fractions of the model's radius, which is about 130 pixels where the middle level takes over.
constexpr float detailTriangleSide = 1 / 55.0f, detailIslandSide = 1 / 9.0f;

// Union-find over vertices. Those at the same position belong together, since hard edges duplicate them.
class Islands {
 public:
  explicit Islands(const Mesh& mesh) : parent_(mesh.positions.size()) {
    std::unordered_map<std::string_view, std::uint32_t> firstAt(mesh.positions.size());
    for (std::uint32_t i = 0; i < parent_.size(); ++i) {
      const std::string_view bytes(reinterpret_cast<const char*>(&mesh.positions[i]), sizeof(Vector3));
      parent_[i] = firstAt.try_emplace(bytes, i).first->second;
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
  std::vector<std::uint32_t> parent_;
};

}  // namespace

void Mesh::markDetail(float modelRadius) {
  struct Island {
    float area = 0, triangles = 0;
  };
  Islands islands(*this);
  std::vector<Island> sizes(positions.size());
  for (const Submesh& submesh : submeshes)
    for (std::size_t i = 0; i < submesh.indices.size(); i += 3) {
      const auto corner = [&](std::size_t n) { return positions[submesh.indices[i + n]]; };
      Island& island = sizes[islands.of(submesh.indices[i])];
      island.area += length(cross(corner(1) - corner(0), corner(2) - corner(0))) / 2;
      ++island.triangles;
    }
  // A part counts for less the more triangles it costs beyond those of a box.
  featureSizes.clear();
  for (std::uint32_t vertex = 0; vertex < positions.size(); ++vertex) {
    const Island& island = sizes[islands.of(vertex)];
    featureSizes.add(0.42f * std::sqrt(island.area) / std::pow(std::max(island.triangles / 12, 1.0f), 0.25f));
  }
  const auto isDetail = [&](std::uint32_t vertex) {
    if (!colors.empty() && colors[vertex].a == drawing::vertexAlpha::wire) return false;  // as a pantograph's arms
    const Island& island = sizes[islands.of(vertex)];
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
