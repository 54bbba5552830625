#include "missions/elephants/Animals.h"

#include "missions/elephants/AnimalCrossingEvent.h"
#include "missions/elephants/BarFillSystem.h"
#include "platform/drawing/Featured.h"
#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"

DESCRIPTION(Animals, Component, agent, animator)

namespace {

enum Gait { standing, walking };
constexpr float pace = 0.6f, paceOnLinks = 0.2f;

}  // namespace

void Animals::onStart() { object().setLayerBelow(featuredLayer); }

Sequence Animals::StartAnimation() {
  co_await seconds(rng().real(0, 3));
  animator->setEnabled(true);
}

Sequence Animals::MoveToPosition(Vector3 destination) {
  animator->set("state", walking);
  isAnimalRunning = false;
  agent->setDestination(destination);
  co_await until([this] { return CheckDestinationReached(); });
  animator->set("state", standing);
  isAnimalRunning = true;
}

bool Animals::CheckDestinationReached() const {
  return !agent->pathPending() && agent->onSurface() && agent->remainingDistance() <= agent->stoppingDistance &&
         (!agent->hasPath() || agent->velocity() == Vector3());
}

void Animals::StartMoving(Ref<AnimalCrossingEvent> mission, float minPer, Vector3 startPoint, Vector3 endPoint) {
  if (animalMove) return;
  animalCrossingAnimations = mission;
  outside_ = endPoint;
  animalMove = start(AnimalMovingControl(minPer, startPoint, endPoint));
}

Sequence Animals::AnimalMovingControl(float minPer, Vector3 startPoint, Vector3 endPoint) {
  for (;; co_await seconds(0.5f)) {
    const float percentage = animalCrossingAnimations->barFillSystem->currentPercentage;
    if (percentage == minPer || (percentage > minPer) == movingToOutsideTrack) continue;
    movingToOutsideTrack = !movingToOutsideTrack;
    walk_.stop();
    walk_ = start(MoveToPosition(movingToOutsideTrack ? endPoint : startPoint));
  }
}

void Animals::walkOn() {
  if (isAnimalRunning) walk_ = start(MoveToPosition(outside_));
}

void Animals::onFrame() { agent->speed = agent->onLink() ? paceOnLinks : pace; }
