// Sways an interior from side to side, the quicker the faster the train runs.
#pragma once

#include "platform/platform.h"

class SoundData;

class InteriorShake : public Component {
 public:
  Ref<SceneObject> body;                           // what sways
  Vector3 positionOffset{0.009f, 0.005f, 0.009f};  // how far at most, in metres
  float lerp_speed = 0.05f;                        // share of a move per frame at 200 km/h

  Ref<SoundData> soundData;  // the unit's; it knows the speed
  Vector3 original_position, target_position, current_position;
  float lerp_position = 0;
  float sign = 1;  // the side of the last move

  DESCRIBED(InteriorShake)

 protected:
  void onCreated() override;
  void onEnabled() override { start(sway()); }
  void onDisabled() override { stopSequences(); }

 private:
  Sequence sway();
  float trainSpeed() const;
};

// The figures for a coach body's shake. Nothing moves by them.
class CoachShake : public Component {
 public:
  float shakeTimer = 0, shakeIntensity = 0.03f, shakeDuration = 1, shakeFrequency = 0.2f;
  float minShakeFrequency = 0.01f, maxShakeFrequency = 0.05f;
  Vector3 originalPosition;

  DESCRIBED(CoachShake)

 protected:
  void onStart() override;
};
