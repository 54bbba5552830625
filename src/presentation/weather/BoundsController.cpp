/*
 * Finds which covered zone holds the main camera and shows the matching rain. Watch raises
 * StateEvent when the kind of zone changes, and ParticleController, once InitializeRain has
 * subscribed it, answers by swapping its two particle objects.
 */
#include "presentation/weather/BoundsController.h"

#include "platform/space/Collider.h"
#include "presentation/cameras/CameraController.h"
#include "stage/Stage.h"
#include "trip/InputController.h"

using namespace stage;

DESCRIPTION(Bound, Component, boundState)
DESCRIPTION(BoundsController, Component, bounds, checkBound, Initialize)
DESCRIPTION(ParticleController, Component, Initialize, InitializeRain, InitializeSnow)

void BoundsController::Initialize() {
  mainCamera = cameras().mainCamera->object();
  start(Watch());
}

Sequence BoundsController::Watch() {
  constexpr float pause = 0.05f;  // seconds
  // The pause sits in the loop header, so the continue below passes through it too; without it an
  // empty list of zones would never yield. Ten zones without a hit take ten frames and the pause.
  for (boundState previous = boundState::station; checkBound; co_await seconds(pause)) {
    boundState current = boundState::none;
    for (int i = 0; i < bounds.count(); ++i) {
      if (mainCamera && bounds[i]->object().find<Collider>()->contains(mainCamera->position())) {
        current = bounds[i]->boundState;
        break;
      }
      co_await nextFrame;
    }
    if (current == previous) continue;
    previous = current;
    StateEvent.raise(current);
  }
}

void ParticleController::Initialize() {
  cameraParticle = findObject("cameraParticle");
  worldParticle = findObject("WorldRain");
  cameraParticle->setActive(false);
  worldParticle->setActive(false);
}

void ParticleController::InitializeRain() {
  // Removing first keeps a repeated call from subscribing twice.
  BoundsController::StateEvent.removeAll(this);
  BoundsController::StateEvent.add(this, &ParticleController::ParticleStatus);
}

void ParticleController::ParticleStatus(boundState state) {
  // Bridges and tunnels leave the rain as it was before them.
  if (state == boundState::bridge || state == boundState::tunnel) return;
  cameraParticle->setActive(state == boundState::none);
  worldParticle->setActive(state != boundState::none);
}
