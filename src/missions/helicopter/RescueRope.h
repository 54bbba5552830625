// The rope of a rescue from the air, and the button that lowers and raises it.
#pragma once

#include "platform/drawing/LineRenderer.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/platform.h"
#include "platform/space/RigidBody.h"

// A load swings on a spring joint, whose greatest distance is the length of the rope that is out.
class RopeControllerSimple : public Component {
 public:
  static constexpr float fullLength = 6.803966f;

  Ref<SceneObject> whatTheRopeIsConnectedTo;  // the winch; it carries the joint
  Ref<RigidBody> whatIsHangingFromTheRope;
  Ref<LineRenderer> lineRenderer;
  float ropeWidth = 0;  // 0 hides the rope
  float ropeLength = 0, minRopeLength = 0, maxRopeLength = fullLength;
  float loadMass = 80;   // kg
  float winchSpeed = 1;  // metres per second, for the developer's keys

  Ref<SpringJoint> springJoint;
  List<Vector3> allRopeSections;  // as drawn

  DESCRIBED(RopeControllerSimple)

 protected:
  void onStart() override;
  void onPhysicsStep() override { RopeFly(); }
  void onFrame() override;
  void onLateFrame() override;

 private:
  void UpdateSpring();
  void RopeFly();

  float swung_ = 0;
};

// The rope moves while the button is held, and goes on from there when it is held again.
class RopeMovement : public Component {
 public:
  Ref<RopeControllerSimple> rope;
  Ref<Image> ropeDisplay;
  List<Asset<Texture>> ropeIcons;  // down, up
  Ref<Label> caption;

  bool isUp = false;   // the rope is down: it goes up next
  float lerpTime = 0;  // how far the present movement has come, 0 to 1
  SequenceHandle ropeMovement;
  Event<> lowered, raised;

  void press();
  void release();
  void startOver();  // after the rope has come up

  DESCRIBED(RopeMovement)

 protected:
  void onStart() override;

 private:
  Sequence RopeLength(float totalTimer, float fromValue, float toValue);
  void showDirection();
};
