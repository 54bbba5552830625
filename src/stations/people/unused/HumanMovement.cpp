/*
 * Places a person at a point once that is set, and on request walks it to the nearest door and
 * hides it. It moves the object itself, frame by frame, without path finding. The door lists are
 * shared by all instances and have to be filled before MoveTowardsDoor runs.
 */
#include "stations/people/unused/HumanMovement.h"

DESCRIPTION(HumanMovement, Component, point)

void HumanMovement::onStart() {
  animator = object().find<Animator>();
  animator->speed = 1.5f;
  isloaded = false;
  speed = 0.5f;
  start(IdleHumanInit());
}

void HumanMovement::onFrame() {
  // An empty shared list is not copied, so the mirror keeps the last doors.
  if (!possibleTargets.empty()) possibleTargetsPublic = possibleTargets;
  if (!possibleTargets2.empty()) possibleTargetsPublic2 = possibleTargets2;
}

void HumanMovement::onDestroyed() {
  if (!animator) return;
  showWalking(false);
  animator->speed = 0;
}

void HumanMovement::showWalking(bool walking) {
  animator->set("animint", walking);
  playingAnim = walking ? "walk" : "idle";
}

Sequence HumanMovement::IdleHumanInit() {
  co_await nextFrame;
  co_await nextFrame;
  co_await until([this] { return point != nullptr; });
  object().setPosition(point->position());
  object().setRotation(point->rotation());
  co_await nextFrame;
  showWalking(false);
}

Sequence HumanMovement::MoveTowardsDoor(bool entrain) {
  isloaded = true;
  const List<Ref<SceneObject>>& doors = entrain ? possibleTargets : possibleTargets2;
  if (doors.empty()) co_return;
  target =
      std::ranges::min(doors, {}, [&](const auto& door) { return distance(door->position(), object().position()); });
  // The two lists run in parallel: the position at an index belongs to the door at the same index.
  const Vector3 doorway = (entrain ? possibleTargetspos : possibleTargetspos2)[doors.indexOf(target)];
  // Goes first to a point 0.41 to 0.6 m beside the doorway, then into it.
  targetPos = doorway + target->right() * rng().real(0.41f, 0.6f);
  co_await walkToTarget(0.1f);
  targetPos = doorway;
  co_await walkToTarget(0.2f);
  object().setActive(false);
}

Sequence HumanMovement::walkToTarget(float within) {
  for (; distance(object().position(), targetPos) > within; co_await nextFrame) {
    const Vector3 at = object().position();
    // Levels the target to the person's own height, so that it neither climbs nor tilts and a
    // difference in height cannot keep it from arriving.
    targetPos.y = at.y;
    object().setRotation(blend(object().rotation(), lookRotation(targetPos - at), 5 * frameTime()));
    object().setPosition(moveTowards(at, targetPos, speed * frameTime()));
    showWalking(true);
  }
}
