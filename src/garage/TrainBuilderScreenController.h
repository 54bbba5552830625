// The garage.
#pragma once

#include "platform/platform.h"

// stand-in: what the start and the scene loader ask of the garage
class TrainBuilderScreenController : public Component {
 public:
  static inline Ref<TrainBuilderScreenController> trainBuilderScreenController;
  Ref<SceneObject> buildingGarage;
  DESCRIBED(TrainBuilderScreenController)
};
