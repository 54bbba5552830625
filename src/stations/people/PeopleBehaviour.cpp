/*
 * Moves and animates one person. Walks go through the navigation agent, while the animator
 * receives the current action as a number in "state". Poses pass through showState, which drops
 * any delayed pose still waiting, so the latest request wins.
 */
#include "stations/people/PeopleBehaviour.h"

#include "stations/people/FollowBehaviour.h"
#include "stations/people/PlatformPeople.h"
#include "stations/people/StationMasterPeople.h"

DESCRIPTION(PeopleBehaviour, Component, peopleType, location, controller, agent, currentPlatform, co_people)

bool hasArrived(const NavAgent& agent) {
  // The remaining distance says nothing about the new target while its path is still pending, so
  // that is ruled out first.
  if (agent.pathPending() || !agent.onSurface() || agent.remainingDistance() > agent.stoppingDistance) return false;
  return !agent.hasPath() || agent.velocity() == Vector3{};
}

// A station master signals in the frame in which he is first shown, before his start step.
void PeopleBehaviour::onCreated() { stationMaster = object().find<StationMaster>(); }

Sequence PeopleBehaviour::PeopleStart() {
  co_await nextFrame;
  peopleAction = PeopleActions::Idle;
  agent->speed = baseSpeed = rng().real(0.5f, 0.9f);
  // A speed of 0.7 plays the walk at its normal rate; 0.9 plays it about 1.29 times as fast, to
  // keep the feet in step with the ground.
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
  delayedState_.stop();
  if (controller) controller->set("state", static_cast<float>(action));
}

void PeopleBehaviour::SetAnimation(PeopleActions action, float delay) {
  showState(PeopleActions::Idle);
  if (action != PeopleActions::Idle) delayedState_ = start(SetAnimationRoutine(action, delay));
}

Sequence PeopleBehaviour::SetAnimationRoutine(PeopleActions action, float delay) {
  co_await seconds(delay);
  showState(action);
}

void PeopleBehaviour::face(Vector3 point) { object().lookAt({point.x, object().position().y, point.z}); }

Sequence PeopleBehaviour::MoveToPosition(Vector3 point, PeopleActions action) {
  isPositionReached = false;
  SetAnimation(PeopleActions::Walk, 0.1f);
  if (agent->onSurface()) {
    agent->setDestination(point);
    co_await until([this] { return CheckDestinationReached(); });
    SetAnimation(action, 0.1f);
  } else {
    // Without a surface there is no walk: the person stays where it is, and the position still
    // counts as reached after half a second.
    co_await seconds(0.5);
  }
  isPositionReached = true;
}

bool PeopleBehaviour::CheckDestinationReached() const {
  // hasArrived demands a surface and would stay false on a link, so there the distance alone
  // decides.
  return agent->onLink() ? agent->remainingDistance() <= agent->stoppingDistance : hasArrived(*agent);
}
