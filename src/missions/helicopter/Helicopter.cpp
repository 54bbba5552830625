#include "missions/helicopter/Helicopter.h"

#include "platform/motion/OverTime.h"

DESCRIPTION(ChopperBladeRotate, Component, RotateAxis)
DESCRIPTION(Helicopter, Component, helicopterSpline, airframe, bladeRotate, doorOpenObject, doorBottom, doorOpenWay,
            doorBottomWay)

namespace {

constexpr float softShare = 0.04f;  // of the course at each end, on which it sets off and arrives softly
constexpr float cruise = 0.035f, cruiseLean = 7, leanRate = 6;  // fractions per second; degrees; degrees per second
constexpr float slideSeconds = 2;

// Where on the course it is once the follower has counted so far. Follows a steady count except near the ends.
float softened(float position) {
  const float toEnd = std::min(position, 1 - position);
  const float gone = toEnd < softShare ? toEnd * toEnd / (2 * softShare) : toEnd - softShare / 2;
  const float share = gone / (1 - softShare);
  return position < 0.5f ? share : 1 - share;
}

}  // namespace

void ChopperBladeRotate::onFrame() {
  rotateDegree = std::fmod(rotateDegree + _rotarSpeed * frameTime(), 360.0f);
  Vector3 angles = OriginalRotate;
  (RotateAxis == Axis::X ? angles.x : RotateAxis == Axis::Y ? angles.y : angles.z) = rotateDegree;
  object().setAngles(angles);
}

void Helicopter::onStart() {
  doorClosed_ = doorOpenObject->localPosition().z;
  hatchClosed_ = doorBottom->localPosition().z;
}

void Helicopter::turnRotors(float speed) {
  for (const Ref<ChopperBladeRotate>& rotor : bladeRotate) rotor->setRotarSpeed(speed);
}

void Helicopter::onLateFrame() {
  const Follower& course = *helicopterSpline;
  const Spline::Sample at = course.spline->sampleAt(course.spline->length() * softened(course.position));
  const bool isFlying = course.position > 0 && course.position < 1;
  const float hurry = isFlying ? std::min(course.speed / cruise, 1.0f) : 0;
  lean_ = moveTowards(lean_, cruiseLean * hurry, leanRate * frameTime());
  object().setPosition(at.position);
  object().setRotation(lookRotation({at.direction.x, 0, at.direction.z}) * rotationOf({0, yaw_, 0}));
  airframe->setAngles({lean_, 180, 0});
}

// Flying --------------------------------------------------------------------------------------------------------------

void Helicopter::HeliCopter(float totalTimer, float toValue) {
  speeding_.stop();
  speeding_ = start(changeSpeed(totalTimer, toValue));
}

Sequence Helicopter::changeSpeed(float totalTimer, float toValue) {
  const float fromValue = helicopterSpline->speed;
  co_await overTime(totalTimer, [&](float share) { helicopterSpline->speed = blend(fromValue, toValue, share); });
}

void Helicopter::HeliCopterRotate(float totalTimer, float toValue) {
  turning_.stop();
  turning_ = start(rotate(totalTimer, toValue));
}

Sequence Helicopter::rotate(float totalTimer, float toValue) {
  const float fromValue = yaw_;
  co_await overTime(totalTimer, [&](float share) { yaw_ = blend(fromValue, toValue, share); });
}

void Helicopter::hover(float position, float yaw) {
  speeding_.stop();
  turning_.stop();
  helicopterSpline->speed = 0;
  helicopterSpline->position = position;
  yaw_ = yaw;
}

// Doors ---------------------------------------------------------------------------------------------------------------

Sequence Helicopter::slide(Ref<SceneObject> part, float to) {
  const Vector3 from = part->localPosition();
  co_await overTime(slideSeconds, [&](float share) {
    part->setLocalPosition({from.x, from.y, blend(from.z, to, share)});
  });
}

Sequence Helicopter::DoorOpenFun() { return slide(doorOpenObject, doorClosed_ + doorOpenWay); }
Sequence Helicopter::DoorBottomStatus(bool isOpening) {
  return slide(doorBottom, hatchClosed_ + (isOpening ? doorBottomWay : 0));
}
