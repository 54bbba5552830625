#include "missions/firstday/ClosingGate.h"

#include "platform/motion/OverTime.h"

DESCRIPTION(CarMovement, Component, carStartPos, carEndPos, stopsAtEnd, speed, wheelRotate)
DESCRIPTION(ClosingGate, Component, gate1, gate2, gateClosingSound, gateKepper, _carMovement, GateClosing,
            GateKepperAnimation, GateKeepAnimationStop, CarMovement, StopMovement)

namespace {

constexpr float closingTime = 5, driveTime = 12;  // seconds

}  // namespace

// A car ---------------------------------------------------------------------------------------------------------------

void CarMovement::StartMovement() {
  StopMovement();
  wheelRoatetRoutine = start(WheelRoate());
  movementRoutine = start(StartingMovement());
}

void CarMovement::StopMovement() {
  movementRoutine = wheelRoatetRoutine = nullptr;
  stopSequences();
}

Sequence CarMovement::StartingMovement() {
  for (float share = 0;; co_await nextFrame) {
    if (share == 1) break;
    share = std::min(share + frameTime() / driveTime, 1.0f);
    object().setLocalPosition(blend(carStartPos, carEndPos, stopsAtEnd ? 1 - (1 - share) * (1 - share) : share));
  }
  StopMovement();
}

Sequence CarMovement::WheelRoate() {
  for (;;) {
    co_await nextFrame;
    for (const Ref<SceneObject>& wheel : wheelRotate) wheel->turn({1, 0, 0}, speed * frameTime() * 30);
  }
}

// The gate ------------------------------------------------------------------------------------------------------------

void ClosingGate::onStart() {
  if (gateKepper) gateKepper->object().setActive(false);
}

Sequence ClosingGate::GateClosingHappen(float start, float end) {
  GateKepperAnimation();
  gateClosingSound->play();
  const auto lower = [&](const Ref<SceneObject>& arm, float angle) {
    const Vector3 own = arm->angles();
    arm->setAngles({angle, own.y, own.z});
  };
  co_await overTime(closingTime, [&](float share) {
    lower(gate1, blend(start, end, share));
    lower(gate2, blend(start, end, share));
  });
  gateClosingSound->stop();
}

void ClosingGate::GateKepperAnimation() {
  if (!gateKepper) return;
  gateKepper->object().setActive(true);
  gateKepper->act("flag");
}

void ClosingGate::GateKeepAnimationStop() {
  if (gateKepper) gateKepper->act("idle");
}

void ClosingGate::CarMovement() {
  for (const Ref<::CarMovement>& car : _carMovement) car->StartMovement();
}
