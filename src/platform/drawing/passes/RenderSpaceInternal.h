// Render space is the world shifted so that the main camera is at its origin. A route reaches 9,000 units from the
// world's origin, where a float resolves only 0.001; everything that goes to the GPU is therefore in render space.
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform::drawing {

// The world position of render space's origin in this frame.
Vector3 renderOrigin();
void setRenderOrigin(Vector3 position);

inline Vector3 toRenderSpace(Vector3 world) { return world - renderOrigin(); }
inline Box toRenderSpace(const Box& world) { return {toRenderSpace(world.min), toRenderSpace(world.max)}; }
inline Matrix toRenderSpace(const Matrix& world) { return {world.x, world.y, world.z, toRenderSpace(world.origin)}; }
// Near the camera this is more precise than the object's world matrix, so a cab is steady around a camera inside it.
Matrix toRenderSpace(const SceneObject& object);

}  // namespace platform::drawing
