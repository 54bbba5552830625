#include "platform/drawing/Mesh.h"

namespace platform {
namespace {

// Appends a vertex attribute. If only one of the two meshes has it, the other's vertices get the default.
template <class T>
void appendAttribute(List<T>& all, const List<T>& others, std::size_t first, std::size_t count, T byDefault) {
  if (all.empty() && others.empty()) return;
  all.resize(first, byDefault);
  all.addAll(others);
  all.resize(count, byDefault);
}

bool mirrors(const Matrix& m) { return dot(cross(m.x, m.y), m.z) < 0; }

}  // namespace

Vector3 transformNormal(const Matrix& m, Vector3 normal) {
  const Vector3 scaled = cross(m.y, m.z) * normal.x + cross(m.z, m.x) * normal.y + cross(m.x, m.y) * normal.z;
  return normalized(mirrors(m) ? -scaled : scaled);
}

int Mesh::triangles() const {
  std::size_t indices = 0;
  for (const Submesh& submesh : submeshes) indices += submesh.indices.size();
  return int(indices / 3);
}

void Mesh::add(const Mesh& other, const Matrix& transform) {
  const auto first = std::uint32_t(positions.size());
  const std::size_t count = positions.size() + other.positions.size();
  for (const Vector3& position : other.positions) positions.add(transform.point(position));
  appendAttribute(normals, other.normals, first, count, {0, 1, 0});
  for (std::size_t i = first; i < normals.size(); ++i) normals[i] = transformNormal(transform, normals[i]);
  appendAttribute(colors, other.colors, first, count, {});
  featureSizes.clear();
  appendAttribute(uvs, other.uvs, first, count, {});
  appendAttribute(skinWeights, other.skinWeights, first, count, {});

  for (const Submesh& from : other.submeshes) {
    auto to = std::ranges::find(submeshes, from.material, &Submesh::material);
    if (to == submeshes.end()) to = submeshes.insert(submeshes.end(), Submesh{from.material, {}});
    List<std::uint32_t> added = from.indices;
    for (std::uint32_t& index : added) index += first;
    if (mirrors(transform))  // keeps the winding
      for (std::size_t i = 0; i + 2 < added.size(); i += 3) std::swap(added[i], added[i + 1]);
    // The details of both stay at the end.
    to->indices.insert(to->indices.end() - long(to->detailIndices), added.begin(), added.end());
    to->detailIndices += from.detailIndices;
  }
}

void Mesh::computeBounds() {
  bounds = {};
  for (const Vector3& position : positions) bounds.add(position);
}

void Mesh::check() const {
  const auto fits = [&](std::size_t size) { return size == 0 || size == positions.size(); };
  if (!fits(normals.size()) || !fits(colors.size()) || !fits(uvs.size()) || !fits(skinWeights.size()))
    throw Error("Mesh " + name + " has an attribute whose length differs from the number of vertices");
  for (const Submesh& submesh : submeshes) {
    if (submesh.indices.size() % 3 != 0) throw Error("Mesh " + name + " has an incomplete triangle");
    for (std::uint32_t index : submesh.indices)
      if (index >= positions.size()) throw Error("Mesh " + name + " has an index out of range");
  }
}

}  // namespace platform
