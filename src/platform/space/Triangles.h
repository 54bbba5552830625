// Shapes as triangles: three corners each, clockwise from outside. Only for this folder.
#pragma once

#include "platform/drawing/Mesh.h"

namespace platform {

List<Vector3> trianglesOf(const Box& box, const Matrix& place);
List<Vector3> trianglesOf(const Mesh& mesh, const Matrix& place);

}  // namespace platform
