/*
 * Runs small visual parts of a unit. The crew is seated once at the start, then shown or hidden as
 * the interior changes. The lamp blinks in an endless sequence. The two refresh components set
 * their material's shader at the start, and one of them goes on adjusting its smoke to the
 * player's speed.
 */
#include "trains/parts/UnitExtras.h"

#include "core/start/MainController.h"
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/drawing/Renderer.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(CabCrew, Component, driver, assistant, model, interior)
DESCRIPTION(RedLight, Component)
DESCRIPTION(SmokeRefresh, Component, mat)
DESCRIPTION(SnowRefresh, Component, mat)

namespace {

constexpr const char* surfaceShader = "paint";  // lit, with vertex colours
constexpr Color lampLit{1, 1, 1, 1}, lampDim{0.521f, 0.521f, 0.521f, 1};
constexpr float fewestPuffs = 10, mostPuffs = 100, largestPuff = 100;

}  // namespace

void CabCrew::onStart() {
  const SceneObject& body = *model->child("body");
  // Without a rear desk the crew stays at the front, even on a trip that runs Back.
  const bool rearLeads = plan().direction == SideDetection::Back && body.child("desk_rear");
  const std::string end = rearLeads ? "rear" : "front";
  const SceneObject& desk = *body.child("desk_" + end);
  object().setPosition(desk.position());
  object().setRotation(desk.rotation());
  // Converted only after the object has taken the desk's position and rotation; done earlier, the
  // result would belong to the old pose.
  const Vector3 eyes = object().toLocal(body.child("driver_eyes_" + end)->position());
  driver->setLocalPosition(eyes);
  // Mirrored across the object's middle: a driver at x 0.6 puts the assistant at x -0.6.
  assistant->setLocalPosition({-eyes.x, eyes.y, eyes.z});
}

void CabCrew::onFrame() {
  const bool shown = !interior || !interior->isActive();
  // The driver's state stands for both, so the pair must be switched together.
  if (driver->isActive() == shown) return;
  driver->setActive(shown);
  assistant->setActive(shown);
}

Sequence RedLight::flash() {
  const Asset<Material> lens = object().find<Renderer>()->ownMaterial();
  for (bool lit = true;; lit = !lit) {
    lens->setColor(lit ? lampLit : lampDim);
    co_await seconds(0.5f);
  }
}

void SmokeRefresh::onStart() {
  mat->setShader(surfaceShader);
  smoke_ = object().find<ParticleEmitter>();
  smoke_->maxParticles = truncated(fewestPuffs);
}

void SmokeRefresh::onFrame() {
  // previousSpeed starts at 0, so the limit set in onStart holds until the speed first differs
  // from that.
  if (PlayerTrainManager::speed == previousSpeed) return;
  previousSpeed = PlayerTrainManager::speed;
  const auto topSpeed = static_cast<float>(PlayerTrainManager::maxspeed);
  // With a top speed of 120, speed 60 allows 55 puffs.
  smoke_->maxParticles = truncated(remap(previousSpeed, 0, topSpeed, fewestPuffs, mostPuffs));
  smoke_->sizeMultiplier = std::min(smoke_->sizeMultiplier, largestPuff);
}

void SnowRefresh::onStart() { mat->setShader(surfaceShader); }
