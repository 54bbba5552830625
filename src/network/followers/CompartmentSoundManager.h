// Makes the rails below a coach sound like those below its engine.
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
  // The points that carry the model: its own, those of coaches, and the engine's if it is one of them.
  Ref<CompartmentController> _compartmentController;
  List<Ref<CompartmentController>> _compartmentCountroller;
  Ref<TrainController> trainController;
  float TrainSpeed = 0;  // as the engine sounded when this was set up

  // Once the coach belongs to a train, and again when it is coupled to another.
  void Init();

  DESCRIBED(CompartmentSoundManager)
};
