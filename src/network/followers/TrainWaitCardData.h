// A card of the panel that shows the trains which wait: the train, how far off it is, and where.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

class TrainWaitCardData : public Component {
 public:
  Ref<Label> train, distance, station;
  Ref<Image> trainImage, signalLight;
  Ref<SceneObject> RenderData;  // the view of the train
  bool isUsed = false;

  DESCRIBED(TrainWaitCardData)
};
