// Sets a trip's sky, weather and hour from the trip record. It also keeps the list of the route's sound zones.
#pragma once

#include "platform/atmosphere/Sky.h"
#include "platform/atmosphere/Weather.h"
#include "platform/platform.h"

class SoundObjectData;

class WeatherInitialiser : public Component {
 public:
  // Season chapter 1 plays in Kashmir: its backdrop, and its colours of the day without and with snow.
  Asset<Material> _kashmirSeason;
  List<Asset<DayColors>> kashmirProfile;
  List<WeatherPreset> kashmirPreset;

  List<Ref<SoundObjectData>> OtherSound;  // bridges and tunnels add themselves

  // Applies the trip's weather code and hour.
  void WeatherCalled();
  void FogSetting();
  void WeatherChanged(WeatherPreset weatherType);
  // Sets the sky's clock. Season chapter 1 keeps its hour unless isManual.
  void timeInit(TimeSpan myTimeSpan, bool isManual);
  void SetSeason(int id);        // spring, summer, autumn, winter; other ids are ignored
  void SetTimeProgress(int id);  // still, simulated, the device's clock; other ids are ignored
  Sequence SkyBoxUpdate();

  static bool IsPlayerAvailable();
  void CameraChangingRuntime(Ref<Camera> mainCamera);

  int count = 0;       // how often a change of weather was answered by applying the trip's again
  Ref<Camera> viewer;  // the camera that the sky surrounds

  DESCRIBED(WeatherInitialiser)

 protected:
  void onStart() override { start(Start()); }

 private:
  Sequence Start();
  void setShadows();

  Ref<Sky> sky_;
  Ref<Weather> weather_;
};

// Keeps a sky object above the main camera. The game does not use it: Sky is drawn around whichever camera renders.
class SkyboxApplying : public Component {
 public:
  Ref<SceneObject> mycam;

  DESCRIBED(SkyboxApplying)

 protected:
  void onFrame() override;
};
