#include "missions/cement/WorkerMovement.h"

#include "missions/cement/CementTransportEvent.h"
#include "platform/motion/Animator.h"
#include "platform/motion/Follower.h"
#include "platform/motion/OverTime.h"

DESCRIPTION(WorkerMovement, Component, cementWorker, workerSpline, cementTransportEvent)

namespace {

constexpr float secondsAlongAll = 4;
constexpr float pace = 0.7f;  // metres a second of the motions "walk" and "carry crate"

}  // namespace

float dropPoint(int sacksAboard) {
  constexpr std::array<float, 4> points{0.9f, 0.7f, 0.5f, 0.65f};
  return points[std::min<std::size_t>(sacksAboard / 2, points.size() - 1)];
}

Sequence WorkerMovement::PeopleMovement() {
  isProgress = true;
  CementTransportEvent& mission = *cementTransportEvent;
  do {
    const float target = dropPoint(mission.workerMovement);
    cementWorker->hold("sacks");
    cementWorker->act("carry crate");
    co_await PeopleMoving(true, target);
    cementWorker->emptyHands();
    mission.sacksArrived();
    cementWorker->act("walk");
    co_await PeopleMoving(false, target);
  } while (mission.needsSacks());
  cementWorker->act("idle");
  isProgress = false;
}

Sequence WorkerMovement::PeopleMoving(bool isForward, float target) {
  Follower& way = *workerSpline;
  way.spline = cementTransportEvent->wayOf(isForward);
  cementWorker->object().find<Animator>()->set("animSpeed", way.spline->length() / secondsAlongAll / pace);
  co_await overTime(target * secondsAlongAll, [&](float share) {
    way.position = target * (isForward ? share : 1 - share);
    way.refresh();
    // Upright on the ramp too.
    const Vector3 ahead = way.object().forward() * (isForward ? 1.0f : -1.0f);
    cementWorker->object().setRotation(lookRotation({ahead.x, 0, ahead.z}));
  });
}
