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
  std::size_t corners = 0;
  for (const Part& part : parts) corners += part.corners.size();
  return int(corners / 3);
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
  addTo(grips, other.grips, first, count, {});

  for (const Part& part : other.parts) {
    auto same = std::find_if(parts.begin(), parts.end(), [&](const Part& p) { return p.material == part.material; });
    if (same == parts.end()) same = parts.insert(parts.end(), Part{part.material, {}});
    const std::size_t start = same->corners.size();
    for (std::uint32_t corner : part.corners) same->corners.push_back(corner + first);
    if (side > 0) continue;
    for (std::size_t i = start; i + 2 < same->corners.size(); i += 3)  // a mirrored triangle is seen from behind
      std::swap(same->corners[i], same->corners[i + 1]);
  }
}

void Mesh::measure() {
  bounds = {};
  for (const Vector3& position : positions) bounds.add(position);
}

void Mesh::check() const {
  const auto fits = [&](std::size_t size) { return size == 0 || size == positions.size(); };
  if (!fits(normals.size()) || !fits(colors.size()) || !fits(uvs.size()) || !fits(grips.size()))
    throw Error("Mesh " + name + " has not as many normals, colours, places in the picture or grips as points");
  for (const Part& part : parts) {
    if (part.corners.size() % 3 != 0) throw Error("Mesh " + name + " has a triangle that lacks a corner");
    for (std::uint32_t corner : part.corners)
      if (corner >= positions.size()) throw Error("Mesh " + name + " has a triangle without its point");
  }
}

}  // namespace platform
