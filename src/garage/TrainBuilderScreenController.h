// The garage.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/platform.h"

// stand-in: what the start, the scene loader and the overlay ask of the garage
class TrainBuilderScreenController : public Component {
 public:
  static inline Ref<TrainBuilderScreenController> trainBuilderScreenController;
  Ref<SceneObject> buildingGarage;
  Ref<CanvasGroup> blueprintPanel;  // where blueprints are bought; the back key closes it
  DESCRIBED(TrainBuilderScreenController)
};
