// What lies along a ray or around a point. Triggers count like all colliders; layers keep out what is in the way.
#pragma once

#include <cstdint>
#include <optional>

#include "platform/space/Collider.h"

namespace platform {

// One bit for each layer of scene objects.
using Layers = std::uint32_t;
inline constexpr Layers allLayers = ~Layers{0};
constexpr Layers layer(int number) { return Layers{1} << number; }

// As far as any ray needs to go, in metres.
inline constexpr float farAway = 5000;

struct RayHit {
  Ref<Collider> collider;
  Vector3 point, normal;
  float distance = 0;
};

// The nearest hit, or none.
std::optional<RayHit> castRay(const Ray& ray, float length = farAway, Layers layers = allLayers);
// All of them, the nearest first.
List<RayHit> castRayThrough(const Ray& ray, float length = farAway, Layers layers = allLayers);
// Those that touch a ball.
List<Ref<Collider>> collidersWithin(Vector3 centre, float radius, Layers layers = allLayers);

}  // namespace platform
