// Makes the rails below a coach sound like those below its engine.
#pragma once

#include "presentation/TrainTrackSoundSystem.h"

class CompartmentController;

class CompartmentSoundManager : public Component {
 public:
  Ref<TrainTrackSoundSystem> _trainTrackSoundSystem;  // the coach's own
  Ref<TrainSoundManager> trainSoundManager;           // its engine's
  Ref<CompartmentController> _compartmentController;
  float TrainSpeed = 0;  // as the engine sounded when this was set up

  // Once the coach belongs to a train, and again when it is coupled to another.
  void Init();

  COMPONENT(CompartmentSoundManager, Component, _trainTrackSoundSystem, Init)
};
