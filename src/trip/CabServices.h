// What the cab does for stories.
// stand-in: all of it comes with the trip and its cameras
#pragma once

#include "platform/platform.h"

class EngineStartController : public Component {
 public:
  Ref<SceneObject> startButton;
  bool asked = false;

  // Waits for the player to start the engine.
  Sequence EngineStartButton() {
    asked = true;
    co_return;
  }

  DESCRIBED(EngineStartController)
};

class DoorScript : public Component {
 public:
  static inline bool DoorTaskHandled = false;
  DESCRIBED(DoorScript)
};

class DrivingController : public Component {
 public:
  bool braking = false;

  // Stops the train at the station's marker, or before it.
  Sequence SpeedReducing(bool /*isStoppedBeforeMarker*/) {
    braking = true;
    co_return;
  }

  DESCRIBED(DrivingController)
};
