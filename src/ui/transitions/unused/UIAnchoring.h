// Measures widgets in screen pixels. The game does not use it.
#pragma once

#include "platform/interface/Canvas.h"

class UIAnchoring : public Component {
 public:
  Ref<Canvas> canvasScaler;  // none: any canvas of the scene

  float ScreenCanvasRatio();  // the screen's width over the canvas's reference width; 1 without a canvas
  Vector2 GetRectTransformFitSize(Ref<Rectangle> rt) { return rt->size() * ScreenCanvasRatio(); }

  DESCRIBED(UIAnchoring)
};
