/*
 * Keeps placements by model path and hands them to the static batcher with this component as their
 * owner. Copies added while it is inactive wait for onEnabled(); they stay in the list, so
 * enabling it again shows them again.
 */
#include "platform/drawing/StaticInstances.h"

#include "platform/drawing/StaticScenery.h"
#include "platform/drawing/batching/StaticBatcherInternal.h"

namespace platform {

DESCRIPTION(StaticInstances, Component)

Vector3 StaticInstances::bent(Vector3 position, float curvature) {
  // A straight model has no radius to divide by.
  if (curvature == 0) return position;
  const float angle = curvature * position.z, halfSine = std::sin(angle / 2);
  // With a radius of 100, the point 100 along the z axis moves to about x 46, z 84.
  return {position.x * std::cos(angle) + 2 * halfSine * halfSine / curvature, position.y,
          (1 / curvature - position.x) * std::sin(angle)};
}

void StaticInstances::add(const std::string& model, List<Placement> placements) {
  copies_.add({model, std::move(placements)});
  if (active()) show(copies_.back());
}

void StaticInstances::onEnabled() {
  for (const Copies& copies : copies_) show(copies);
}

void StaticInstances::onDisabled() { drawing::StaticBatcher::instance().release(*this); }

void StaticInstances::show(const Copies& copies) const {
  const StaticScenery::Settings settings = StaticScenery::settingsAt(object());
  for (const Placement& placement : copies.placements)
    drawing::StaticBatcher::instance().add(*this, copies.model, placement, settings);
}

}  // namespace platform
