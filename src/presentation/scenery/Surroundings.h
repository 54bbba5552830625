// Brings a trip's route to life. It adds speaker points, covered zones and moving scenery to what the route records,
// and then keeps the rain and the lights in step with the camera, the weather and the hour.
#pragma once

#include "platform/atmosphere/Weather.h"
#include "platform/platform.h"

class BoundsController;
class LightingController;
class ParticleController;
class SceneryAnimation;

// A template that goes with every copy of a model in the route. Along a laid model it is stretched to the whole run.
struct SceneryAttachment {
  std::string piece, attached;
  DESCRIBED_RECORD
};

class Surroundings : public Component {
 public:
  List<SceneryAttachment> attachments;
  std::string speakerPoint;  // template; its z axis is turned along the platforms
  Ref<BoundsController> zones;
  Ref<ParticleController> particles;
  Ref<LightingController> lights;  // its object follows the camera
  float nightIntensity = 0.3f;     // of its night light, once the lamps are fully on

  DESCRIBED(Surroundings)

 protected:
  void onStart() override { start(SetUp()); }
  void onCameraFrame() override;

 private:
  Sequence SetUp();
  void attachScenery(SceneObject& parent) const;
  void placeSpeakerPoints(SceneObject& parent) const;
  void followWeather(WeatherPreset weather);
  void followDaylight();
};

// Enables an animation once, when the camera first comes near: for a show that would be over before anybody saw it.
class StartWhenNear : public Component {
 public:
  Ref<SceneryAnimation> show;
  float range = 150;

  DESCRIBED(StartWhenNear)

 protected:
  void onFrame() override;
};
