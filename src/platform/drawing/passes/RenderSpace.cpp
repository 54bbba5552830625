#include "platform/drawing/passes/RenderSpaceInternal.h"

namespace platform::drawing {
namespace {

constexpr float preciseWithin = 8;  // farther away the rounding is less than a tenth of a pixel

Vector3 origin;

}  // namespace

Vector3 renderOrigin() { return origin; }
void setRenderOrigin(Vector3 position) { origin = position; }

Matrix toRenderSpace(const SceneObject& object) {
  Matrix transform = toRenderSpace(object.world());
  if (squaredLength(transform.origin) > preciseWithin * preciseWithin) return transform;
  // Sums the offsets along the chain of parents in double precision, where world() rounds after each.
  double x = -origin.x, y = -origin.y, z = -origin.z;
  for (const SceneObject* link = &object; link;) {
    const SceneObject* parent = link->parent().get();
    const Vector3 offset = parent ? parent->world().direction(link->localPosition()) : link->localPosition();
    x += offset.x;
    y += offset.y;
    z += offset.z;
    link = parent;
  }
  transform.origin = {float(x), float(y), float(z)};
  return transform;
}

}  // namespace platform::drawing
