/*
 * Moves rides, balloons and wheels by frame time, so their pace does not depend on the frame rate.
 * A ride is one coroutine, started on enabling and stopped on disabling, that sets a blended or
 * turned pose and then waits for the next frame. Lanterns do not move here: they are placed and
 * grouped once, at the start.
 */
#include "presentation/scenery/AnimatedScenery.h"

#include "platform/drawing/MeshRenderer.h"

DESCRIPTION(SceneryAnimation, Component)
DESCRIPTION(BOAT_ESSELAnimation, SceneryAnimation, Speed, startMarker, endMarker, test)
DESCRIPTION(FreeFallObjectAnimation, SceneryAnimation, Speed, Point)
DESCRIPTION(GiantWheelAnimation, SceneryAnimation, ZRotation, GiantSitPos)
DESCRIPTION(RangerRideAnimation, SceneryAnimation, Speed, DistancePoint, ZRotation)
DESCRIPTION(BallowLifth, SceneryAnimation)
DESCRIPTION(PaperLanternFestivalEvent, Component, lanternObj, cloneParent, lanternAmmount, minX, maxX, minY, maxY, minZ,
            maxZ, lanternCreated, parents)
DESCRIPTION(VehicleController, Component, wheels, wheelsRotateSpeed, angle)
DESCRIPTION(MeshMask, Component)

namespace {

constexpr float startDelay = 0.1f;  // seconds

// The step is multiplied on the right, so it turns about the object's own axes: 90 degrees per
// second over a 0.02 s frame gives 1.8 degrees.
void spin(SceneObject& object, Vector3 degreesPerSecond) {
  object.setLocalRotation(object.localRotation() * rotationOf(degreesPerSecond * frameTime()));
}

}  // namespace

Sequence BOAT_ESSELAnimation::Animate() {
  pointA = startMarker->rotation();
  pointB = endMarker->rotation();
  co_await seconds(startDelay);
  for (;; co_await nextFrame) {
    object().setRotation(blend(pointA, pointB, timeCount));
    timeCount += Speed * frameTime();
    if (timeCount <= 1) continue;
    timeCount = 0;
    // The last blend used a timeCount of at most 1 and usually fell just short of the marker.
    // Starting from the rotation actually reached avoids a jump.
    pointA = object().rotation();
    pointB = (test ? startMarker : endMarker)->rotation();
    test = !test;
  }
}

Sequence FreeFallObjectAnimation::Animate() {
  pointA = startMarker = object().position();
  pointB = endMarker = Point->position();
  distCovered = 0;
  co_await seconds(startDelay);
  for (;; co_await nextFrame) {
    distCovered += frameTime();
    object().setPosition(blend(pointA, pointB, distCovered / Speed));
    if (distCovered < Speed) continue;
    distCovered = 0;
    std::swap(pointA, pointB);
  }
}

// The next run starts from wherever the gondola is.
void FreeFallObjectAnimation::onDisabled() {
  SceneryAnimation::onDisabled();
  // Animate takes the current position as one end of the travel, so a run cut off half way would
  // otherwise shorten the next one.
  object().setPosition(startMarker);
}

Sequence GiantWheelAnimation::Animate() {
  co_await seconds(startDelay);
  for (;; co_await nextFrame) {
    spin(object(), ZRotation);
    // Done after the spin in the same frame, so that no frame shows the seats tilted with the
    // wheel.
    for (const Ref<SceneObject>& seat : GiantSitPos) seat->setRotation({});
  }
}

Sequence RangerRideAnimation::Animate() {
  constexpr float loopEnd = 5;
  for (;;) {
    co_await seconds(startDelay);
    for (int i = 0; i < DistancePoint.count(); ++i) {
      pointA = object().rotation();
      pointB = DistancePoint[i]->rotation();
      for (timeCount = 0; timeCount < 1; co_await nextFrame) {
        object().setRotation(blend(pointA, pointB, timeCount));
        timeCount += Speed * frameTime();
      }
    }
    // timeCount is not reset: it enters at about 1 from the last swing and runs to 5. At a Speed
    // of 0.5 that takes about 8 s.
    for (; timeCount < loopEnd; co_await nextFrame) {
      spin(object(), ZRotation);
      timeCount += Speed * frameTime();
    }
  }
}

Sequence BallowLifth::Animate() {
  TakeoffTime = static_cast<float>(rng().integer(0, 15));
  RandomDiection = rng().integer(-110, 110);
  startMarker = object().localPosition();
  endMarker = startMarker + Vector3{0, RandomHeigth, static_cast<float>(RandomDiection)};
  co_await seconds(TakeoffTime);
  for (distCovered = 0; distCovered < Speed; co_await nextFrame) {
    distCovered += frameTime();
    // With a Speed of 8 and a drift of -40, the balloon is 75 up and 10 back along z after 2 s.
    object().setLocalPosition(blend(startMarker, endMarker, distCovered / Speed));
  }
}

void PaperLanternFestivalEvent::onStart() {
  if (!lanternCreated) createLanterns();
  // The height is cut to a whole number and clamped: 2.7 goes to group 2, -0.5 to group 0 and 9 to
  // group 4.
  for (const Ref<SceneObject>& lantern : cloneParent->children())
    lantern->setParent(parents[std::clamp(truncated(lantern->localPosition().y), 0, 4)]);
}

void PaperLanternFestivalEvent::createLanterns() {
  constexpr float lanternScale = 20;
  // Old lanterns must go at once, because onStart lists the children right after this and would
  // sort them in with the new ones.
  for (const Ref<SceneObject>& old : cloneParent->children()) old->destroyNow();
  for (int i = 0; i < lanternAmmount; ++i) {
    const Ref<SceneObject> lantern = lanternObj->copy(cloneParent);
    lantern->setLocalPosition({rng().real(minX, maxX), rng().real(minY, maxY), rng().real(minZ, maxZ)});
    lantern->setScale(lanternScale);
    lantern->setActive(true);
  }
  lanternCreated = true;
}

void VehicleController::onFrame() {
  for (const Ref<SceneObject>& wheel : wheels) spin(*wheel, angle * wheelsRotateSpeed);
}

void MeshMask::onCreated() {
  object().find<MeshRenderer>()->ownMaterial()->setDrawOrder(Material::transparentOrder + 2);
}
