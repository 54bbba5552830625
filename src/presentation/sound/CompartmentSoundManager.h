// Copies the engine's track sounds to a coach.
#pragma once

#include "presentation/sound/TrainSoundManager.h"
#include "presentation/sound/TrainTrackSoundSystem.h"

class CompartmentController;
class PhysicalPosition;
class TrainController;

class CompartmentSoundManager : public Component {
 public:
  Ref<TrainTrackSoundSystem> _trainTrackSoundSystem;  // the coach's own
  Ref<TrainSoundManager> trainSoundManager;           // its engine's
  Ref<PhysicalPosition> _physicalPosition;            // of the coach's model
  // The followers that carry the model: a coach's, and the engine's if it is one of them.
  Ref<CompartmentController> _compartmentController;
  List<Ref<CompartmentController>> _compartmentCountroller;
  Ref<TrainController> trainController;
  float TrainSpeed = 0;  // the engine's speed when Init was called

  // Call once the coach belongs to a train, and again after it is coupled to another.
  void Init();

  DESCRIBED(CompartmentSoundManager)
};
