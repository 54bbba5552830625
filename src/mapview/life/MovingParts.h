// What else moves on the map by itself: vehicles that shuttle, engines that shake, propellers and wheels that turn.
#pragma once

#include "platform/motion/Follower.h"
#include "platform/platform.h"
#include "platform/sound/SoundSource.h"

// Runs to and fro on its spline. It pauses at both ends, then gathers speed, and its sound with it.
class VechicleAiMovement : public Component {
 public:
  float totalSpeed = 1;         // cruising speed
  Ref<SoundSource> planeSound;  // the engine's; may be null
  Ref<Follower> _splineController;
  Ref<SceneObject> body;  // turns round at the ends; none: the vehicle runs backwards

  DESCRIBED(VechicleAiMovement)

 protected:
  void onStart() override { start(shuttle()); }

 private:
  Sequence shuttle();
  Sequence changeSpeed(float from, float to);  // over 2 s
};

// Lets a vehicle's height pulse, as if its engine shook it.
class MapAIVehicleAnimation : public Component {
 public:
  float _animationSpeed = 1;  // two pulses per second
  float _yScaleLowerLimit = 0.9f, _yScaleUpperLimit = 1;

  DESCRIBED(MapAIVehicleAnimation)

 protected:
  void onEnabled() override;
  void onFrame() override;
  void onDisabled() override { object().setScale(_startLocalScale); }

 private:
  Vector3 _startLocalScale{1, 1, 1};
  float _timer = 0;
};

ENUM(LocalAxis, forward, backward, right, left, up, down)

// Spins its object about one of its own axes.
class RotateAroundLocalAxis : public Component {
 public:
  LocalAxis localAxisToRotateAround = LocalAxis::forward;
  float speed = 1;   // 30 degrees per second
  float offset = 0;  // degrees that it has turned at the start

  DESCRIBED(RotateAroundLocalAxis)

 protected:
  void onEnabled() override { object().turn(localAxis(), offset); }
  void onFrame() override { object().turn(localAxis(), speed * frameTime() * 30); }

 private:
  Vector3 localAxis() const;
};
