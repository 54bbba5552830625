#include "platform/motion/PhysicsInterpolation.h"

#include "platform/scene/SceneClock.h"

namespace platform {

DESCRIPTION(PhysicsInterpolation, Component)

PhysicsInterpolation::Pose PhysicsInterpolation::parentPose() const {
  const Ref<SceneObject> parent = object().parent();
  return {parent->position(), parent->rotation()};
}

void PhysicsInterpolation::onEnabled() { previous_ = current_ = parentPose(); }

// The parent's own step has run by now, since an owner comes before what it holds.
void PhysicsInterpolation::onPhysicsStep() { previous_ = std::exchange(current_, parentPose()); }

void PhysicsInterpolation::onLateFrame() {
  // A move outside the physics steps is shown as it is.
  if (const Pose now = parentPose(); now.position != current_.position) previous_ = current_ = now;
  const float fraction = physicsStepFraction();
  object().setPosition(blend(previous_.position, current_.position, fraction));
  object().setRotation(blend(previous_.rotation, current_.rotation, fraction));
}

}  // namespace platform
