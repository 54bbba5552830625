#include "platform/space/Triangles.h"

namespace platform {

List<Vector3> trianglesOf(const Box& box, const Matrix& place) {
  // Corner i is at the greater end of x, y and z where its bits 0, 1 and 2 are set.
  static constexpr int corners[] = {0, 2, 3, 0, 3, 1, 5, 7, 6, 5, 6, 4, 4, 6, 2, 4, 2, 0,
                                    1, 3, 7, 1, 7, 5, 2, 6, 7, 2, 7, 3, 4, 0, 1, 4, 1, 5};
  List<Vector3> triangles;
  for (int i : corners)
    triangles.add(
        place.point({i & 1 ? box.max.x : box.min.x, i & 2 ? box.max.y : box.min.y, i & 4 ? box.max.z : box.min.z}));
  return triangles;
}

List<Vector3> trianglesOf(const Mesh& mesh, const Matrix& place) {
  List<Vector3> triangles;
  for (const Mesh::Submesh& part : mesh.submeshes)
    for (std::uint32_t corner : part.indices) triangles.add(place.point(mesh.positions[corner]));
  // Meshes wind the other way, unless the transform mirrors them.
  if (dot(cross(place.x, place.y), place.z) > 0)
    for (int i = 0; i + 2 < triangles.count(); i += 3) std::swap(triangles[i + 1], triangles[i + 2]);
  return triangles;
}

}  // namespace platform
