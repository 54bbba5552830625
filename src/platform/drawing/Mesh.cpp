#include "platform/drawing/Mesh.h"

namespace platform {

int Mesh::triangles() const {
  std::size_t corners = 0;
  for (const Part& part : parts) corners += part.corners.size();
  return int(corners / 3);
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
