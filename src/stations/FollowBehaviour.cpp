/*
 * Keeps a companion walking towards its destination at the pace of the parent it belongs to, and
 * switches its animation between walking and standing.
 */
#include "stations/FollowBehaviour.h"

#include "stations/PeopleVocabulary.h"

DESCRIPTION(FollowBehaviour, Component, parentController, destination)

void FollowBehaviour::onStart() {
  agent = object().find<Walker>();
  controller = object().find<Animator>();
  agent->setEnabled(true);
  agent->speed = parentController->object().find<Walker>()->speed;
}

void FollowBehaviour::onFrame() {
  if (!agent->onSurface() || !destination) return;
  agent->setDestination(destination->position());
  controller->set("state", static_cast<float>(CheckDestinationReached() ? PeopleActions::Idle : PeopleActions::Walk));
}

bool FollowBehaviour::CheckDestinationReached() const {
  // A pending path has no usable remaining distance yet, so it counts as not arrived.
  if (agent->pathPending() || !agent->onSurface()) return false;
  if (agent->remainingDistance() > agent->stoppingDistance) return false;
  return !agent->hasPath() || agent->velocity() == Vector3{};
}
