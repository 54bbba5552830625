// A card in the panel of waiting trains: the train, its distance and its location.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

class TrainWaitCardData : public Component {
 public:
  Ref<Label> train, distance, station;
  Ref<Image> trainImage, signalLight;
  Ref<SceneObject> RenderData;        // the view of the train
  Color runningColor, standingColor;  // of the signal light
  bool isUsed = false;

  void showRunning(bool runs) { signalLight->color = runs ? runningColor : standingColor; }

  DESCRIBED(TrainWaitCardData)
};
