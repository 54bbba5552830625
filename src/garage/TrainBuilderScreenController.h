// The garage.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/platform.h"

class DownloadLoadingItem;

// stand-in: what the start, the scene loader, the download queue and the overlay ask of the garage
class TrainBuilderScreenController : public Component {
 public:
  static inline Ref<TrainBuilderScreenController> trainBuilderScreenController;
  Ref<SceneObject> buildingGarage;
  Ref<CanvasGroup> blueprintPanel;  // where blueprints are bought; the back key closes it
  Ref<DownloadLoadingItem> downloadLoadingItem;
  // Redraws the open view after each package. `isComplete`: the whole batch has arrived.
  void refreshAfterDownload(bool /*isComplete*/) {}
  DESCRIBED(TrainBuilderScreenController)
};
