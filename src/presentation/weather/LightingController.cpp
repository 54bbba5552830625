/*
 * Runs the lightning and switches the night and thunder lights. scheduleStrike draws a strike
 * ahead; onFrame then alternates between startFlash and fadeFlash, with the light's enabled state
 * telling which is due, until the drawn flashes are used up and the next strike is scheduled.
 */
#include "presentation/weather/LightingController.h"

#include "platform/drawing/Light.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(Lightning, Component, MinLightningTimeDistance, MaxLightningTimeDistance, MinLightningFlashLength,
            MaxLightningFlashLength, MaxLightningFlashes, MinFlashTimeDistance, MaxFlashTimeDistance,
            FlashStartIntensity, LightningSounds)
DESCRIPTION(LightingController, Component, nightLight, thunderLight, Initialize, StartThunder, TurnOnNightLights)

void Lightning::scheduleStrike() {
  NextLightningTime = gameTime() + rng().real(MinLightningTimeDistance, MaxLightningTimeDistance);
  NextLightningLength = rng().real(MinLightningFlashLength, MaxLightningFlashLength);
  // The upper bound is left out, hence the + 1: a maximum of 2 gives one or two flashes.
  NextLightningFlashes = rng().integer(1, MaxLightningFlashes + 1);
}

void Lightning::onFrame() {
  if (object().find<Light>()->enabled()) return fadeFlash();
  // A positive cooldown means that the strike has flashes left, so its start time is not looked at
  // again until the next strike.
  const bool inStrike = FlashCooldown > 0;
  if (inStrike) FlashCooldown -= frameTime();
  if (inStrike ? FlashCooldown <= 0 : gameTime() >= NextLightningTime) startFlash();
}

void Lightning::startFlash() {
  Light& light = *object().find<Light>();
  // The flashes of a strike share one length. An intensity of 1.5 over 0.5 seconds loses 3 per
  // second, so the light is nearly dark when fadeFlash turns it off.
  FlashIntensityStep = FlashStartIntensity / NextLightningLength;
  light.intensity = FlashStartIntensity;
  light.setEnabled(true);
  if (const Ref<Camera> camera = Camera::main(); camera && !LightningSounds.empty())
    playAt(rng().pick(LightningSounds), camera->object().position(), effectsSlider());
}

void Lightning::fadeFlash() {
  Light& light = *object().find<Light>();
  CurrentFlashLength += frameTime();
  if (CurrentFlashLength < NextLightningLength) {
    light.intensity -= FlashIntensityStep * frameTime();
    return;
  }
  CurrentFlashLength = 0;
  light.setEnabled(false);
  if (--NextLightningFlashes > 0)
    FlashCooldown = rng().real(MinFlashTimeDistance, MaxFlashTimeDistance);
  else
    scheduleStrike();
}

void LightingController::Initialize() {
  nightLight->setActive(false);
  thunderLight->setActive(false);
}

void LightingController::StartThunder() {
  thunderLight->setActive(true);
  // thunderLight must carry a Lightning, as the result of find is used unchecked.
  thunderLight->find<Lightning>()->setEnabled(true);
}
