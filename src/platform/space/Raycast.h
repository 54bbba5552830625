// Ray casts and overlap queries. Triggers are included; use layers to filter.
#pragma once

#include <cstdint>
#include <optional>

#include "platform/space/Collider.h"

namespace platform {

// One bit for each layer of scene objects.
using Layers = std::uint32_t;
inline constexpr Layers allLayers = ~Layers{0};
constexpr Layers layer(int number) { return Layers{1} << number; }

// The default ray length, in world units.
inline constexpr float maxRayLength = 5000;

struct RayHit {
  Ref<Collider> collider;
  Vector3 point, normal;
  float distance = 0;
};

// The nearest hit, or none.
std::optional<RayHit> castRay(const Ray& ray, float length = maxRayLength, Layers layers = allLayers);
// All hits, nearest first.
List<RayHit> castRayAll(const Ray& ray, float length = maxRayLength, Layers layers = allLayers);
// The colliders that overlap a sphere.
List<Ref<Collider>> collidersWithin(Vector3 centre, float radius, Layers layers = allLayers);

}  // namespace platform
