// Packs vertices: memory bandwidth is what phones lack most.
#include <cstring>

#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/GpuMeshesInternal.h"

namespace platform::drawing {
namespace {

std::array<std::int8_t, 4> packed(Vector3 normal) {
  const auto snorm = [](float v) { return std::int8_t(std::lround(std::clamp(v, -1.0f, 1.0f) * 127)); };
  return {snorm(normal.x), snorm(normal.y), snorm(-normal.z), 0};
}

// Gamma 2 gives dark colours more of a byte's steps; the vertex shader squares them again.
std::array<std::uint8_t, 4> packed(Color c) {
  const auto encoded = [](float v) { return unorm(std::sqrt(std::max(v, 0.0f))); };
  return {encoded(c.r), encoded(c.g), encoded(c.b), unorm(c.a)};
}

// Rounded so that the weights still add up to 1.
std::array<std::uint8_t, 4> packed(const std::array<float, 4>& weights) {
  std::array<std::uint8_t, 4> result{};
  int left = 255;
  for (std::size_t i = 1; i < 4; ++i) left -= result[i] = unorm(weights[i]);
  result[0] = std::uint8_t(std::max(left, 0));
  return result;
}

}  // namespace

PackedMesh::PackedMesh(const Mesh& mesh)
    : vertexCount(mesh.positions.size()), textured(!mesh.uvs.empty()), skinned(!mesh.skinWeights.empty()) {
  if (const auto* joined = dynamic_cast<const JoinedMesh*>(&mesh)) {
    *this = PackedMesh(joined->expanded());
    return;
  }
  mesh.check();  // the GPU would read past the buffer's end without complaint
  vertices.resize(vertexCount * (20 + 8 * textured + 8 * skinned));
  auto add = [next = vertices.data()](const auto& value) mutable {
    std::memcpy(next, &value, sizeof value);
    next += sizeof value;
  };
  for (int i = 0; i < mesh.positions.count(); ++i) {
    add(toOgre(mesh.positions[i]));
    add(packed(mesh.normals.empty() ? Vector3{0, 1, 0} : mesh.normals[i]));
    add(packed(mesh.colors.empty() ? Color{} : mesh.colors[i]));
    if (textured) add(mesh.uvs[i]);
    if (!skinned) continue;
    add(mesh.skinWeights[i].bones);
    add(packed(mesh.skinWeights[i].weights));
  }
  for (const Mesh::Submesh& submesh : mesh.submeshes) {
    ranges.push_back({indices.size(), submesh.indices.size(), submesh.detailIndices});
    indices.insert(indices.end(), submesh.indices.begin(), submesh.indices.end());
  }
}

}  // namespace platform::drawing
