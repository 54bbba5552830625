// Walks beside the leader of a family.
#pragma once

#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"

class FollowBehaviour : public Component {
 public:
  Ref<Animator> parentController;  // the leader's
  Ref<SceneObject> destination;    // its place beside the leader

  Ref<NavAgent> agent;
  Ref<Animator> controller;

  // Leaves the leader's object, which would otherwise carry it along, and walks by itself.
  void setOut();
  // Back below the leader's object, at its place, to be hidden and moved with it.
  void rejoin();
  bool CheckDestinationReached() const;

  DESCRIBED(FollowBehaviour)

 protected:
  void onCreated() override;
  void onStart() override { agent->setEnabled(true); }
  void onFrame() override;

 private:
  Vector3 headingFor_;
};
