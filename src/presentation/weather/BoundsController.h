// Covered zones: which one the main camera is in, and the rain that goes with it.
#pragma once

#include "platform/platform.h"

ENUM(boundState, none, station, bridge, tunnel, underpass)

// A zone. Its extent is the box collider on the same object.
class Bound : public Component {
 public:
  ::boundState boundState = ::boundState::none;

  DESCRIBED(Bound)
};

class BoundsController : public Component {
 public:
  using RainDelegate = Event<boundState>;
  static inline RainDelegate StateEvent;  // the camera has entered another kind of zone

  List<Ref<Bound>> bounds;  // of overlapping zones the first counts
  Ref<SceneObject> mainCamera;
  bool checkBound = true;  // false ends the watch

  // Starts the watch. It tests one zone per frame.
  void Initialize();

  DESCRIBED(BoundsController)

 private:
  Sequence Watch();
};

// Switches between the rain or snow that travels with the camera and that which falls beyond a roof.
class ParticleController : public Component {
 public:
  Ref<SceneObject> cameraParticle, worldParticle;

  void Initialize();  // finds "cameraParticle" and "WorldRain", and hides both
  void InitializeRain();
  void InitializeSnow() { InitializeRain(); }  // the game does not use it
  void ParticleStatus(boundState state);

  DESCRIBED(ParticleController)

 protected:
  void onDestroyed() override { BoundsController::StateEvent.removeAll(this); }
};
