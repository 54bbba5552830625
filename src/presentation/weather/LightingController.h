// The lights that the hour and the weather add around the camera.
#pragma once

#include "platform/platform.h"

// Flashes the light on its object, in strikes of one or more flashes, each with a clap of thunder. Times are seconds.
class Lightning : public Component {
 public:
  float MinLightningTimeDistance = 5, MaxLightningTimeDistance = 25;  // between strikes
  float MinLightningFlashLength = 0.2f, MaxLightningFlashLength = 0.8f;
  int MaxLightningFlashes = 2;
  float MinFlashTimeDistance = 0.3f, MaxFlashTimeDistance = 0.6f;  // between the flashes of a strike
  float FlashStartIntensity = 1.5f;
  List<Asset<SoundClip>> LightningSounds;

  DESCRIBED(Lightning)

 protected:
  void onCreated() override { scheduleStrike(); }
  void onFrame() override;

 private:
  void scheduleStrike();
  void startFlash();
  void fadeFlash();

  double NextLightningTime = 0;  // game time
  int NextLightningFlashes = 0;  // left in this strike
  float NextLightningLength = 0, CurrentFlashLength = 0, FlashCooldown = 0;
  float FlashIntensityStep = 0;  // lost per second
};

class LightingController : public Component {
 public:
  Ref<SceneObject> nightLight, thunderLight;

  void Initialize();  // hides both
  void StartThunder();
  void TurnOnNightLights() { nightLight->setActive(true); }

  DESCRIBED(LightingController)
};
