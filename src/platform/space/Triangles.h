// Shapes as triangle lists: three vertices each, clockwise from outside. Internal to this folder.
#pragma once

#include "platform/drawing/Mesh.h"

namespace platform {

List<Vector3> trianglesOf(const Box& box, const Matrix& place);
List<Vector3> trianglesOf(const Mesh& mesh, const Matrix& place);

}  // namespace platform
