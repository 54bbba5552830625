// Small components for cameras and camera rigs. Each works on its own object.
#pragma once

#include "platform/atmosphere/CameraEffect.h"
#include "platform/platform.h"

// Bounces the view up and down about its local origin, the faster the faster the player's train runs.
class CameraShake : public Component {
 public:
  float shakeIntensity = 0.004f;            // follows the speed: 0.02 at rest, 0.04 at top speed
  Vector3 Initial_position, random_vector;  // start and target of the current move

  DESCRIBED(CameraShake)

 protected:
  void onEnabled() override;
  void onDisabled() override { std::exchange(shakingRoutine, nullptr).stop(); }
  void onFrame() override;

 private:
  Sequence Shake();

  SequenceHandle shakingRoutine;
};

// Samples the change of its object's heading once a second. Sits on every engine's point; nothing reads the values.
class CameraShakeValue : public Component {
 public:
  Vector3 PreviousValue, CurrentValue, diffValue;

  DESCRIBED(CameraShakeValue)

 protected:
  void onStart() override { start(Sample()); }

 private:
  Sequence Sample();
};

// Blends the camera's picture towards grey. For the map page.
class CameraGrayScale : public CameraEffect {
 public:
  static constexpr const char* imageEffectShadler = "Custom/ImageEffects/GrayScale";

  float transition = 0;  // 1 is full grey

  DESCRIBED(CameraGrayScale)

 protected:
  void onEnabled() override;
  void onBeforeApply() override { material->setNumber("_Transition", transition); }
};

// Turns slowly towards a target. The game does not use it.
class LookAtSmooth : public Component {
 public:
  Ref<SceneObject> target;

  DESCRIBED(LookAtSmooth)

 protected:
  void onPhysicsStep() override;
};

// Turns a showcase rig under a one-finger drag. The game does not use it.
class CameraLerp : public Component {
 public:
  static inline bool touchRestricted = false;

  float xSpeed = 80, ySpeed = 40;
  float xMinLimit = -30, xMaxLimit = 30, yMinLimit = 0, yMaxLimit = 80;
  float x = 0, y = 0;  // yaw and pitch in degrees
  bool updateCamera = false;
  Touch touch;

  void UpdateCamera(bool setUpdate);  // also resets yaw and pitch
  static float ClampAngle(float angle, float min, float max);

  DESCRIBED(CameraLerp)

 protected:
  void onCreated() override;
  void onLateFrame() override;
};

// Spins its object about its own axes.
class SpinCamera : public Component {
 public:
  Vector3 speeds;  // degrees per second

  DESCRIBED(SpinCamera)

 protected:
  void onFrame() override;
};
