// A loading bar inside a trip, while the camera covers a change of place.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Label.h"

class inGameSceneLoadingCanvas : public Component {
 public:
  Ref<Slider> loadingBar;
  Ref<Label> loadingText;
  Ref<CanvasGroup> canvasGroup;

  Sequence Initialized(float _loadingTime);

  DESCRIBED(inGameSceneLoadingCanvas)
};
