#include "stations/people/FollowBehaviour.h"

#include "stations/people/PeopleVocabulary.h"

DESCRIPTION(FollowBehaviour, Component, parentController, destination)

void FollowBehaviour::onStart() {
  agent = object().find<NavAgent>();
  controller = object().find<Animator>();
  agent->setEnabled(true);
  agent->speed = parentController->object().find<NavAgent>()->speed;
}

void FollowBehaviour::onFrame() {
  if (!agent->onSurface() || !destination) return;
  // Asked first: a new destination is never reached at once, and the follower would tread on the spot for ever.
  controller->set("state", static_cast<float>(CheckDestinationReached() ? PeopleActions::Idle : PeopleActions::Walk));
  agent->setDestination(destination->position());
}

bool FollowBehaviour::CheckDestinationReached() const {
  if (agent->pathPending() || !agent->onSurface()) return false;
  if (agent->remainingDistance() > agent->stoppingDistance) return false;
  return !agent->hasPath() || agent->velocity() == Vector3{};
}
