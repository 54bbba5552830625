#include "platform/drawing/Mesh.h"

namespace platform {
namespace {

// Lists that only one of two joined meshes has are filled up for the other.
template <class T>
void addTo(List<T>& all, const List<T>& others, std::size_t first, std::size_t count, T otherwise) {
  if (all.empty() && others.empty()) return;
  all.resize(first, otherwise);
  all.insert(all.end(), others.begin(), others.end());
  all.resize(count, otherwise);
}

}  // namespace

int Mesh::triangles() const {
  std::size_t indices = 0;
  for (const Submesh& part : submeshes) indices += part.indices.size();
  return int(indices / 3);
}

void Mesh::add(const Mesh& other, const Matrix& place) {
  const auto first = std::uint32_t(positions.size());
  const std::size_t count = positions.size() + other.positions.size();
  for (const Vector3& position : other.positions) positions.add(place.point(position));
  addTo(normals, other.normals, first, count, {0, 1, 0});
  // Normals stand upright on surfaces that are stretched, too.
  const Vector3 x = cross(place.y, place.z), y = cross(place.z, place.x), z = cross(place.x, place.y);
  const float side = dot(x, place.x) < 0 ? -1.0f : 1.0f;
  for (std::size_t i = first; i < normals.size(); ++i) {
    Vector3& normal = normals[i];
    normal = normalized(x * normal.x + y * normal.y + z * normal.z) * side;
  }
  addTo(colors, other.colors, first, count, {});
  addTo(uvs, other.uvs, first, count, {});
  addTo(skinWeights, other.skinWeights, first, count, {});

  for (const Submesh& part : other.submeshes) {
    auto same =
        std::find_if(submeshes.begin(), submeshes.end(), [&](const Submesh& p) { return p.material == part.material; });
    if (same == submeshes.end()) same = submeshes.insert(submeshes.end(), Submesh{part.material, {}});
    const std::size_t start = same->indices.size();
    for (std::uint32_t corner : part.indices) same->indices.push_back(corner + first);
    if (side > 0) continue;
    for (std::size_t i = start; i + 2 < same->indices.size(); i += 3)  // a mirrored triangle is seen from behind
      std::swap(same->indices[i], same->indices[i + 1]);
  }
}

void Mesh::computeBounds() {
  bounds = {};
  for (const Vector3& position : positions) bounds.add(position);
}

void Mesh::check() const {
  const auto fits = [&](std::size_t size) { return size == 0 || size == positions.size(); };
  if (!fits(normals.size()) || !fits(colors.size()) || !fits(uvs.size()) || !fits(skinWeights.size()))
    throw Error("Mesh " + name + " has not as many normals, colours, places in the picture or skinWeights as points");
  for (const Submesh& part : submeshes) {
    if (part.indices.size() % 3 != 0) throw Error("Mesh " + name + " has a triangle that lacks a corner");
    for (std::uint32_t corner : part.indices)
      if (corner >= positions.size()) throw Error("Mesh " + name + " has a triangle without its point");
  }
}

}  // namespace platform
