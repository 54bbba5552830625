#include "missions/snow/SnowCutter.h"

#include "events/Staging.h"
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/interface/Canvas.h"
#include "platform/interface/Control.h"
#include "platform/interface/Tweens.h"
#include "platform/motion/OverTime.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(SnowInTrack, Component, snowRenderer)
DESCRIPTION(SnowCutter, Component, snowClearedBar, fillValue, snowCutterPart, snowSpreadingParticle, snowCutterSource,
            perPhrases, noOfSnowMeshes)
DESCRIPTION(SnowCutterButton, Component, snowCutter)
DESCRIPTION(AISnowCutter, Component, snowCutterPart, snowSpreadingParticle)
DESCRIPTION(CanvasGroupButton, Component, canvasGroup, clickablebutton)

namespace {

constexpr float turnSpeed = 180;  // degrees a second

void turn(SceneObject& head) {
  head.setLocalRotation(head.localRotation() * rotationOf({turnSpeed * frameTime(), 0, 0}));
}

Ref<SnowInTrack> driftOn(const Ref<Collider>& collider) {
  return collider && collider->object().tag() == "Snow" ? collider->object().find<SnowInTrack>() : nullptr;
}

}  // namespace

void SnowInTrack::onStart() {
  if (!snowRenderer) snowRenderer = object().findBelow<Renderer>();
}

Sequence SnowInTrack::giveWay() {
  constexpr float fadeSeconds = 2;
  const Asset<Material> snow = snowRenderer->ownMaterial();
  co_await overTime(fadeSeconds, [&](float share) {
    snow->setColor({1, 1, 1, 1 - share});
    object().setScale({1, 1 - 0.85f * share, 1});
  });
  snowRenderer->setEnabled(false);
}

// The player's machine ------------------------------------------------------------------------------------------------

void SnowCutter::onStart() {
  snowCutterSource->volume *= effectsSlider();
  start(CalculateClearedSnow());
}

void SnowCutter::StartClearingSnow() {
  canClearSnow = true;
  snowClearingRoutine = start(SnowParticleAnimation());
  if (!canShowSnowParticle) return;
  snowCutterSource->play();
  snowSpreadingParticle->play();
}

void SnowCutter::StopClearingSnow() {
  canClearSnow = false;
  snowSpreadingParticle->stop();
  snowCutterSource->stop();
  std::exchange(snowClearingRoutine, nullptr).stop();
}

void SnowCutter::onFrame() {
  if (canClearSnow) turn(*snowCutterPart);
}

void SnowCutter::onEnter(Ref<Collider> other) {
  const Ref<SnowInTrack> drift = canClearSnow ? driftOn(other) : nullptr;
  if (!drift) return;
  if (!canShowSnowParticle) snowCutterSource->play();
  canShowSnowParticle = true;
  ++noOfSnowCleared;
  drift->start(drift->giveWay());
}

Sequence SnowCutter::SnowParticleAnimation() {
  while (canClearSnow) {
    if (canShowSnowParticle) {
      snowSpreadingParticle->play();
      co_await seconds(rng().real(0.1f, 2));
      snowSpreadingParticle->stop();
    }
    co_await seconds(rng().real(0.1f, 0.3f));
  }
}

Sequence SnowCutter::CalculateClearedSnow() {
  constexpr float fillSeconds = 0.5f;
  snowClearedBar->fill = 0;
  for (int shown = 0; noOfSnowCleared < noOfSnowMeshes - 1;) {
    co_await until([&] { return noOfSnowCleared != shown; });
    shown = noOfSnowCleared;
    const float from = snowClearedBar->fill, to = std::min(float(shown) / float(noOfSnowMeshes), 1.0f);
    fillValue->text = text(rounded(100 * to)) + "%";
    co_await overTime(fillSeconds, [&](float share) { snowClearedBar->fill = blend(from, to, share); });
    tellHowFar(to);
  }
  fillValue->text = "100%";
  snowClearedBar->fill = 1;
  snowCleared = true;
}

void SnowCutter::tellHowFar(float cleared) {
  struct Message {
    SnowCutterMsg now;
    float above;
    SnowCutterMsg next;
  };
  using enum SnowCutterMsg;
  for (const Message& message :
       {Message{Per20, 0.15f, Per40}, {Per40, 0.35f, Per80}, {Per80, 0.8f, Per100}, {Per100, 0.95f, End}}) {
    if (snowCutterMsg != message.now || cleared <= message.above) continue;
    stage::say(perPhrases[static_cast<int>(message.now)]);
    snowCutterMsg = message.next;
    return;
  }
}

void SnowCutterButton::onStart() {
  Button& button = *object().find<Button>();
  button.pressed.add(snowCutter.get(), &SnowCutter::StartClearingSnow);
  button.released.add(snowCutter.get(), &SnowCutter::StopClearingSnow);
}

// Scenery -------------------------------------------------------------------------------------------------------------

void AISnowCutter::onStart() { snowSpreadingParticle->play(); }
void AISnowCutter::onFrame() { turn(*snowCutterPart); }

void AISnowCutter::onEnter(Ref<Collider> other) {
  const Ref<SnowInTrack> drift = driftOn(other);
  if (!drift) return;
  if (!snowSpreadingParticle->isPlaying()) snowSpreadingParticle->play();
  drift->start(drift->giveWay());
}

void CanvasGroupButton::CanvasGroupUpdate(float canvasValue, bool isInteractable) {
  fade(canvasGroup, canvasValue, 0.5f);
  canvasGroup->interactable = canvasGroup->blocksTouches = isInteractable;
}
