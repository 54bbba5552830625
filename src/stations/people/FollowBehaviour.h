// Walks behind the leader of a family.
#pragma once

#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"

class FollowBehaviour : public Component {
 public:
  Ref<NavAgent> agent;
  Ref<Animator> parentController;  // the leader's
  Ref<Animator> controller;
  Ref<SceneObject> destination;  // its place beside the leader

  bool CheckDestinationReached() const;

  DESCRIBED(FollowBehaviour)

 protected:
  void onStart() override;
  void onFrame() override;
};
