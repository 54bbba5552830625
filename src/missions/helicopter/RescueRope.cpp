#include "missions/helicopter/RescueRope.h"

#include "core/utilities/Geometry.h"
#include "platform/interface/Control.h"
#include "platform/interface/Input.h"
#include "ui/ScreenTools.h"

DESCRIPTION(RopeControllerSimple, Component, whatTheRopeIsConnectedTo, whatIsHangingFromTheRope, lineRenderer,
            ropeWidth, ropeLength, minRopeLength, maxRopeLength, loadMass, winchSpeed)
DESCRIPTION(RopeMovement, Component, rope, ropeDisplay, ropeIcons, caption)

void RopeControllerSimple::onStart() {
  springJoint = whatTheRopeIsConnectedTo->find<SpringJoint>();
  UpdateSpring();
  whatIsHangingFromTheRope->mass = loadMass;
}

void RopeControllerSimple::UpdateSpring() {
  constexpr float section = 0.00125663704f, density = 7750, gravity = 9.81f, stretch = 0.01f;  // m², kg/m³, m/s², m
  springJoint->spring = (ropeLength * section * density + loadMass) * gravity / stretch;
  springJoint->damper = springJoint->spring * 0.8f;
  springJoint->maxDistance = ropeLength;
}

// The helicopter never hovers quite still, which keeps the load swinging; the air holds it back. In physics steps, so
// that it swings alike at any frame rate.
void RopeControllerSimple::RopeFly() {
  constexpr float sway = 0.25f, swaySeconds = 5, drag = 0.35f;  // metres; drag per second
  if (!springJoint || ropeWidth == 0) return;
  swung_ += frameTime();
  const float turn = 2 * pi * swung_ / swaySeconds;
  springJoint->anchor = {sway * std::sin(turn), 0, sway * std::sin(0.8f * turn)};
  RigidBody& load = *whatIsHangingFromTheRope;
  load.addForce(load.velocity * (-drag * load.mass));
}

void RopeControllerSimple::onFrame() {
  const float way = keyHeld(Key('o')) ? 1 : keyHeld(Key('i')) ? -1 : 0;
  if (way == 0) return;
  ropeLength = std::clamp(ropeLength + way * winchSpeed * frameTime(), minRopeLength, maxRopeLength);
  UpdateSpring();
}

void RopeControllerSimple::onLateFrame() {
  lineRenderer->startWidth = lineRenderer->endWidth = ropeWidth;
  const SceneObject &winch = *whatTheRopeIsConnectedTo, &load = whatIsHangingFromTheRope->object();
  const Vector3 top = winch.position(), end = load.position();
  const float length = distance(top, end);
  BezierCurve::GetBezierCurve(top, top - winch.up() * (0.1f * length), end + load.up() * (0.5f * length), end,
                              allRopeSections);
  lineRenderer->points = allRopeSections;
}

// The button ----------------------------------------------------------------------------------------------------------

void RopeMovement::onStart() {
  Button& button = *object().find<Button>();
  button.pressed.add(this, &RopeMovement::press);
  button.released.add(this, &RopeMovement::release);
  showDirection();
}

void RopeMovement::press() {
  constexpr float moveSeconds = 5;
  if (ropeMovement.running() || lerpTime >= 1) return;
  const float full = RopeControllerSimple::fullLength;
  ropeMovement = start(RopeLength(moveSeconds, isUp ? full : 0, isUp ? 0 : full));
}

void RopeMovement::release() { std::exchange(ropeMovement, nullptr).stop(); }

Sequence RopeMovement::RopeLength(float totalTimer, float fromValue, float toValue) {
  while (lerpTime < 1) {
    lerpTime = std::min(lerpTime + frameTime() / totalTimer, 1.0f);
    rope->springJoint->maxDistance = blend(fromValue, toValue, lerpTime);
    co_await nextFrame;
  }
  if (isUp) {
    raised.raise();
  } else {
    isUp = true;
    lerpTime = 0;
    showDirection();
    lowered.raise();
  }
}

void RopeMovement::startOver() {
  isUp = false;
  lerpTime = 0;
  showDirection();
}

void RopeMovement::showDirection() {
  ropeDisplay->texture = ropeIcons[isUp ? 1 : 0];
  caption->text = screens::translated(isUp ? "UP" : "DOWN");
}
