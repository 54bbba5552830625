/*
 * Keeps a family member at a moving mark beside its leader. Each frame it copies the leader's
 * speed, chooses between walking and idling, and renews its path once the mark has moved far
 * enough. setOut takes it out of the leader's object so that its own agent drives it, and rejoin
 * reverses this.
 */
#include "stations/people/FollowBehaviour.h"

#include "stations/people/PeopleBehaviour.h"

DESCRIPTION(FollowBehaviour, Component, parentController, destination)

void FollowBehaviour::onCreated() {
  agent = object().find<NavAgent>();
  controller = object().find<Animator>();
}

void FollowBehaviour::setOut() {
  object().setParent(parentController->object().parent());
  agent->setEnabled(true);
}

void FollowBehaviour::rejoin() {
  if (agent) agent->setEnabled(false);
  object().setParent(parentController->object());
  object().setPosition(destination->position());
}

void FollowBehaviour::onFrame() {
  constexpr float slack = 0.2f;  // a new path every frame would cost much and never be walked
  if (!agent->onSurface() || !destination) return;
  const NavAgent& leader = *parentController->object().find<NavAgent>();
  agent->speed = leader.speed;
  controller->set("animSpeed", agent->speed / 0.7f);
  // While the leader still has a path the mark will move on, so arriving there is not yet a reason
  // to stand still.
  const bool rests = CheckDestinationReached() && !leader.hasPath();
  controller->set("state", static_cast<float>(rests ? PeopleActions::Idle : PeopleActions::Walk));
  // Measured from the last requested target, not from the last frame, so small steps add up: at
  // 0.06 a frame the fourth one, 0.24 in all, brings a new path.
  if (distance(headingFor_, destination->position()) > slack)
    agent->setDestination(headingFor_ = destination->position());
}

bool FollowBehaviour::CheckDestinationReached() const { return hasArrived(*agent); }
