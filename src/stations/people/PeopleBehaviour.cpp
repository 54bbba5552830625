#include "stations/people/PeopleBehaviour.h"

#include "stations/people/FollowBehaviour.h"
#include "stations/people/PlatformPeople.h"

DESCRIPTION(PeopleBehaviour, Component, peopleType, location, controller, agent, currentPlatform, co_people)

Sequence PeopleBehaviour::PeopleStart() {
  co_await nextFrame;
  peopleAction = PeopleActions::Idle;
  agent->speed = baseSpeed = rng().real(0.5f, 0.9f);
  if (controller) controller->set("animSpeed", baseSpeed / 0.7f);
}

// People take their time in a door.
void PeopleBehaviour::onFrame() {
  if (agent->onLink()) {
    agent->speed = baseSpeed * 0.5f;
    isOnOffMesh = true;
  } else if (isOnOffMesh && agent->onSurface()) {
    agent->speed = baseSpeed;
    isOnOffMesh = false;
  }
}

void PeopleBehaviour::showState(PeopleActions action) {
  if (controller) controller->set("state", static_cast<float>(action));
}

void PeopleBehaviour::SetAnimation(PeopleActions action, float delay) {
  showState(PeopleActions::Idle);
  if (action != PeopleActions::Idle) start(SetAnimationRoutine(action, delay));
}

Sequence PeopleBehaviour::SetAnimationRoutine(PeopleActions action, float delay) {
  co_await seconds(delay);
  showState(action);
}

Sequence PeopleBehaviour::MoveToPosition(Vector3 point, PeopleActions action) {
  isPositionReached = false;
  SetAnimation(PeopleActions::Walk, 0.1f);
  if (agent->onSurface()) {
    agent->setDestination(point);
    co_await until([this] { return CheckDestinationReached(); });
    SetAnimation(action, 0.1f);
  } else {
    co_await seconds(0.5);
  }
  isPositionReached = true;
}

bool PeopleBehaviour::CheckDestinationReached() const {
  if (agent->pathPending() || !(agent->onSurface() || agent->onLink())) return false;
  if (agent->remainingDistance() > agent->stoppingDistance) return false;
  return !agent->hasPath() || agent->velocity() == Vector3{};
}
