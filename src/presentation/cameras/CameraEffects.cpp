/*
 * Moves, turns and tints cameras through components that do not depend on each other. CameraShake
 * takes its strength and pace from the player's train, while the rest use only their own fields,
 * touches or time. The two shake components run endless sequences; the others act in engine
 * callbacks.
 */
#include "presentation/cameras/CameraEffects.h"

#include "platform/space/RigidBody.h"
#include "presentation/cameras/CameraMotion.h"
#include "stage/Stage.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(CameraShake, Component, shakeIntensity)
DESCRIPTION(CameraShakeValue, Component)
DESCRIPTION(CameraGrayScale, CameraEffect, transition)
DESCRIPTION(LookAtSmooth, Component, target)
DESCRIPTION(CameraLerp, Component, xSpeed, ySpeed, xMinLimit, xMaxLimit, yMinLimit, yMaxLimit, updateCamera,
            UpdateCamera)
DESCRIPTION(SpinCamera, Component, speeds)

namespace {

// 0 at rest, 1 at maxspeed, which must not be zero.
float shareOfTopSpeed() { return PlayerTrainManager::speed / static_cast<float>(PlayerTrainManager::maxspeed); }
bool isTrainRunning() { return hasTrain() && driver().state != PlayerState::stopping; }

}  // namespace

// Stops an earlier sequence first, as two would fight over the position.
void CameraShake::onEnabled() {
  shakingRoutine.stop();
  shakingRoutine = start(Shake());
}

// Half of top speed gives 0.03. An authored value is overwritten each frame.
void CameraShake::onFrame() { shakeIntensity = shareOfTopSpeed() * 0.02f + 0.02f; }

Sequence CameraShake::Shake() {
  constexpr float movesPerSecond = 2.5f;  // at top speed
  co_await nextFrame;
  for (;;) {
    co_await until(isTrainRunning);
    Initial_position = random_vector = object().localPosition();
    const float y = Initial_position.y;
    // The target lies across zero from the present height, so the moves alternate: from y = 0 at
    // intensity 0.02 it is 0.002 to 0.004.
    random_vector.y = (y > 0 ? rng().real(y - 0.2f, y - 0.1f) : rng().real(y + 0.1f, y + 0.2f)) * shakeIntensity;
    // Each move ends about half-way to its target, after 0.2 seconds at top speed.
    for (float fraction = 0; fraction < 0.5f; co_await nextFrame) {
      object().setLocalPosition(blend(Initial_position, random_vector, fraction));
      fraction += frameTime() * shareOfTopSpeed() * movesPerSecond;
    }
  }
}

Sequence CameraShakeValue::Sample() {
  for (;;) {
    PreviousValue = object().forward();
    co_await seconds(1);
    CurrentValue = object().forward();
    // A turn from (0, 0, 1) to (1, 0, 0) gives (1, 0, -1).
    diffValue = CurrentValue - PreviousValue;
  }
}

void CameraGrayScale::onEnabled() { material = std::make_shared<Material>(imageEffectShadler); }

void LookAtSmooth::onPhysicsStep() {
  if (!target) return;
  // Covers a share of the remaining angle per step, so the turn slows down as it nears the target.
  object().setRotation(blend(object().rotation(), lookRotation(target->position() - object().position()), frameTime()));
}

void CameraLerp::onCreated() {
  const Vector3 angles = anglesOf(object().rotation());
  x = angles.x + 45;
  y = angles.y + 30;
  if (const Ref<RigidBody> body = object().find<RigidBody>()) body->frozenRotation = {true, true, true};
}

void CameraLerp::UpdateCamera(bool setUpdate) {
  x = y = 0;
  updateCamera = setUpdate;
}

float CameraLerp::ClampAngle(float angle, float min, float max) { return CamRotate::ClampAngle(angle, min, max); }

void CameraLerp::onLateFrame() {
  if (!updateCamera) return;
  const bool isDrag = touches().count() == 1 && touches()[0].phase == TouchPhase::moved;
  // On a screen 1200 wide, only drags left of 1000 count.
  if (!touchRestricted && isDrag && pointerPosition().x < static_cast<float>(screenWidth()) / 1.2f) {
    touch = touches()[0];
    x += physicsStep * touch.movement.x * xSpeed * 0.5f;
    y -= physicsStep * touch.movement.y * ySpeed * 0.5f;
  }
  x = ClampAngle(x, xMinLimit, xMaxLimit);
  y = ClampAngle(y, yMinLimit, yMaxLimit);
  // Pitch turns about the x axis and yaw about the y axis, hence the swapped order.
  object().setRotation(rotationOf({y, x, 0}));
}

void SpinCamera::onFrame() { object().setLocalRotation(object().localRotation() * rotationOf(speeds * frameTime())); }
