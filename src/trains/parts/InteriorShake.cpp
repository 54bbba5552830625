/*
 * Moves the body from one random offset to the next for as long as the component is enabled. Each
 * target is measured from the pose stored at creation, so the offsets don't add up. The train's
 * speed sets how fast a move runs, and a standing train holds the body where it is.
 */
#include "trains/parts/InteriorShake.h"

#include "presentation/sound/CompartmentSoundManager.h"
#include "presentation/sound/TrainSoundManager.h"
#include "trains/parts/SoundData.h"

DESCRIPTION(InteriorShake, Component, body, positionOffset, lerp_speed)
DESCRIPTION(CoachShake, Component, shakeIntensity, shakeDuration, shakeFrequency, minShakeFrequency, maxShakeFrequency)

void InteriorShake::onCreated() {
  soundData = object().findAbove<SoundData>();
  original_position = body->localPosition();
}

// 1 at 200 km/h. A coach hears it from its engine.
float InteriorShake::trainSpeed() const {
  if (!soundData) return 0;
  Ref<TrainSoundManager> engine =
      soundData->CompartmentSound ? soundData->CompartmentSound->trainSoundManager : soundData->trainSound;
  return engine ? std::abs(engine->speed) : 0;
}

Sequence InteriorShake::sway() {
  for (;;) {
    sign = -sign;
    target_position = original_position + Vector3{rng().real(0, positionOffset.x) * sign,
                                                  rng().real(-positionOffset.y, positionOffset.y),
                                                  rng().real(-positionOffset.z, positionOffset.z)};
    // Starting from the present pose avoids a jump when the sway was stopped halfway and begins
    // again.
    current_position = body->localPosition();
    for (lerp_position = 0; lerp_position < 1;) {
      co_await nextFrame;
      // At 200 km/h a move takes about 20 frames (20 x 0.05 = 1), at 100 km/h about 40. Frames
      // without time add nothing.
      if (frameTime() > 0) lerp_position += lerp_speed * trainSpeed();
      body->setLocalPosition(blend(current_position, target_position, lerp_position));
    }
  }
}

void CoachShake::onStart() {
  shakeTimer = shakeDuration = 1;
  shakeIntensity = 0.03f;
  shakeFrequency = 0.2f;
  minShakeFrequency = 0.05f;
  maxShakeFrequency = 0.4f;
  originalPosition = object().localPosition();
}
