#include "missions/tourists/TourProps.h"

#include "platform/motion/Animator.h"
#include "platform/motion/OverTime.h"

DESCRIPTION(BoatController, Component, splineController, boatSpeed)
DESCRIPTION(Ropeway, Component, towers, cabins, upRope, downRope, speed, sag)
DESCRIPTION(CameraSequenceController, Component, allCameras, currentActiveCamera)
DESCRIPTION(PeopleSpecificMove, Component, speed, hasMovingToPoint, currentPoint, startPoint, endPoint, controller)

// Ropeway -------------------------------------------------------------------------------------------------------------

void Ropeway::onStart() {
  List<Ref<SceneObject>> back = towers;
  std::ranges::reverse(back);
  hang("up", towers, *upRope);
  hang("down", back, *downRope);
}

void Ropeway::hang(const char* side, const List<Ref<SceneObject>>& order, LineRenderer& rope) {
  constexpr int parts = 10;  // of a span, as it is drawn
  for (int i = 0; i + 1 < order.count(); ++i) {
    const Vector3 from = order[i]->child(side)->position(), to = order[i + 1]->child(side)->position();
    spans_.add({from, to, length_, distance(from, to)});
    length_ += spans_.back().length;
    for (int part = i == 0 ? 0 : 1; part <= parts; ++part)
      rope.points.add(pointOf(spans_.back(), float(part) / float(parts)));
  }
}

Vector3 Ropeway::pointOf(const Span& span, float share) const {
  return blend(span.from, span.to, share) - Vector3{0, 4 * sag * share * (1 - share), 0};
}

Ref<SceneObject> Ropeway::cabinNear(Vector3 place) const {
  return *std::ranges::min_element(cabins, {},
                                   [&](const Ref<SceneObject>& cabin) { return distance(cabin->position(), place); });
}

void Ropeway::onFrame() {
  if (length_ == 0) return;
  travelled_ = std::fmod(travelled_ + speed * frameTime(), length_);
  for (int i = 0; i < cabins.count(); ++i) {
    const float place = std::fmod(travelled_ + length_ * float(i) / float(cabins.count()), length_);
    const Span& span =
        *std::ranges::find_if(spans_, [=](const Span& each) { return place <= each.start + each.length; });
    const Vector3 way = span.to - span.from;
    cabins[i]->setPosition(pointOf(span, (place - span.start) / span.length));
    cabins[i]->setRotation(lookRotation({way.x, 0, way.z}));  // they hang upright
  }
}

// Cameras -------------------------------------------------------------------------------------------------------------

void CameraSequenceController::ShowCamera(Ref<VirtualCamera> camera) {
  for (const Ref<VirtualCamera>& each : allCameras) each->object().setActive(false);
  camera->object().setActive(true);
  currentActiveCamera = camera;
}

Sequence CameraSequenceController::MoveTrolleyCamera(Ref<VirtualCamera> cam, int timeToLerp, float waitTime) {
  co_await overTime(float(timeToLerp), [&](float share) { cam->trackPosition = share; });
  co_await seconds(waitTime);
}

Sequence CameraSequenceController::RotateCameraAngle(Vector3 startRot, Vector3 endRot, int timeToLerp) {
  co_await overTime(float(timeToLerp), [&](float share) {
    currentActiveCamera->object().setRotation(rotationOf(blend(startRot, endRot, share)));
  });
}
