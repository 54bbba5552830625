// How one widget of a screen moves in and out. TweenBase does the moving.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/motion/Ease.h"
#include "platform/platform.h"

ENUM(transitionType, moveIn, moveOut, initialize, None)
ENUM(AnimationType, scale, simpleMove, transparentMove)  // all move; only the last also fades
ENUM(originDirection, left, right, up, down)

class UIElement : public Component {
 public:
  AnimationType animation = AnimationType::transparentMove;
  originDirection origin = originDirection::left;  // the side it enters from and leaves to
  float delay = 0;                                 // of the move-in, in real seconds
  float outDistance = 10;                          // from its resting place, in canvas units
  float movementDuration = 0.3f, alphaDuration = 0.2f;
  Ease start = Ease::outQuad, end = Ease::inQuint;  // of the move-in and the move-out
  bool disappearMode = false;                       // fades away by itself after moving in

  Vector2 originalPosition;  // the resting place, recorded at the first transition
  bool isOriginalPosRecorded = false;
  float invertedDelay = 0;  // of the move-out: who enters last leaves first
  Ref<CanvasGroup> canvasGroup;
  Ref<Rectangle> rectTransform;
  Ref<SceneObject> go;

  // Finds the object's parts, and adds a canvas group if it has none.
  void Initialize();

  DESCRIBED(UIElement)

 protected:
  void onStart() override { Initialize(); }
};
