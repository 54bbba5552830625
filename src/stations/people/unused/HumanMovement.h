// A passenger without a navigation agent: it stands at a point, and can walk straight to the nearest door and vanish.
// The game does not use it.
#pragma once

#include "platform/motion/Animator.h"
#include "platform/platform.h"

class HumanMovement : public Component {
 public:
  // The doors for entering and for leaving, and where each is to be met. Whoever starts a door walk fills them.
  static inline List<Ref<SceneObject>> possibleTargets, possibleTargets2;
  static inline List<Vector3> possibleTargetspos, possibleTargetspos2;

  Ref<SceneObject> point;  // where it stands; may be set later

  Ref<Animator> animator;  // "animint": 0 idle, 1 walk
  std::string playingAnim;
  float speed = 0;        // m/s
  bool isloaded = false;  // a door walk has started
  Ref<SceneObject> target;
  Vector3 targetPos;
  List<Ref<SceneObject>> possibleTargetsPublic, possibleTargetsPublic2;  // mirror the shared lists

  // Does nothing more if there is no door.
  Sequence MoveTowardsDoor(bool entrain);

  DESCRIBED(HumanMovement)

 protected:
  void onStart() override;
  void onFrame() override;
  void onDestroyed() override;

 private:
  Sequence IdleHumanInit();
  Sequence walkToTarget(float within);
  void showWalking(bool walking);
};
