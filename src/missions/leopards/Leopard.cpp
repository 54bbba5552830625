#include "missions/leopards/Leopard.h"

#include "core/utilities/CommonFunctions.h"
#include "missions/leopards/SpawnLeopardEvent.h"
#include "platform/motion/Animator.h"
#include "platform/space/NavAgent.h"
#include "presentation/sound/TripVolumes.h"
#include "stations/people/AutoGenerate.h"

DESCRIPTION(Leopard, Component, agent, animator, meshCollider, nearPoints, lookPoint, spotButtonCanvas, aimButton,
            steps, AimLeopard)
DESCRIPTION(SpawnLeopard, Component, leopardModel, autoGenerate)

namespace {

enum Gait { standing, walking, growling };
constexpr float clipPace = 0.47f;  // metres a second
constexpr float growlSeconds = 2.4f;
constexpr float buttonSize = 0.0011f;  // of a canvas unit, for each metre to the camera: as large as a thumb from afar

}  // namespace

void SpawnLeopard::Spawn(Ref<SpawnLeopardEvent> event) {
  leopardEvent = event;
  autoGenerate->Init();
  for (Vector3 place : autoGenerate->RemoveOutsideColliderPositions(autoGenerate->GetIdlePositions({}))) {
    place.y = stage::landAt(place);
    idlePositions.add(place);
  }
  CommonFunctions::Randomize(idlePositions);
  for (int count = rng().integer(1, 3); count > 0; --count) {
    const Ref<Leopard> leopard = leopardModel->copy(object())->find<Leopard>();
    animals.add(leopard);
    leopard->object().setActive(true);
    leopard->occupiedPosition = idlePositions.takeFirst();
    leopard->object().setPosition(leopard->occupiedPosition);
    leopard->StartMove(this);
  }
}

void Leopard::StartMove(Ref<SpawnLeopard> spawnLeopard) {
  spawnLeopardEvent = spawnLeopard;
  steps->volume *= effectsSlider();
  agent->speed = rng().real(0.4f, 0.8f);
  animator->set("pace", agent->speed / clipPace);
  spotButtonCanvas->camera = spawnLeopard->leopardEvent->cutsceneController->cutsceneCamera;
  moveLeopards = start(wander());
}

Sequence Leopard::wander() {
  agent->setEnabled(true);
  agent->warp(object().position());
  for (;;) {
    List<Vector3>& places = spawnLeopardEvent->idlePositions;
    places.add(occupiedPosition);
    occupiedPosition = places.takeFirst();
    agent->setDestination(occupiedPosition);
    walk(true);
    co_await until([this] { return hasArrived(); });
    walk(false);
    co_await seconds(rng().real(4, 6));
  }
}

void Leopard::walk(bool isWalking) {
  animator->set("state", isWalking ? walking : standing);
  isWalking ? steps->play() : steps->stop();
}

bool Leopard::hasArrived() const {
  return !agent->pathPending() && agent->onSurface() && agent->remainingDistance() <= agent->stoppingDistance &&
         (!agent->hasPath() || agent->velocity() == Vector3());
}

Sequence Leopard::growl() {
  moveLeopards.stop();
  agent->standStill();
  steps->stop();
  animator->set("state", growling);
  co_await seconds(growlSeconds);
  moveLeopards = start(wander());
}

void Leopard::AimLeopard() {
  wasAimedAt = true;
  spawnLeopardEvent->leopardEvent->AimLeopard(this);
}

void Leopard::onLateFrame() {
  if (!spawnLeopardEvent) return;
  const SpawnLeopardEvent& event = *spawnLeopardEvent->leopardEvent;
  const Vector3 eye = event.spotAnimalCamera->object().position(), way = aimButton->position() - eye;
  const bool isOffered = !wasAimedAt && event.canAimAt(*this);
  if (spotButtonCanvas->object().isActive() != isOffered) spotButtonCanvas->object().setActive(isOffered);
  if (!isOffered) return;
  aimButton->setRotation(lookRotation(way));
  aimButton->setScale(length(way) * buttonSize);
}
