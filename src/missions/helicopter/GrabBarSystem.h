// Times a grab: a pointer runs to and fro over a bar, and counts while it is in a green zone.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Image.h"
#include "platform/interface/Rectangle.h"
#include "platform/platform.h"

ENUM(GrabStatus, far, grab)

class GrabBarSystem : public Component {
 public:
  Ref<Image> marker;  // shows by its colour whether the pointer counts
  Color grabColor, farColor;
  Ref<Rectangle> pointer;
  float speed = 10;         // 30 canvas units per second; below 0 it runs to the left
  Vector2 pointerLimit;     // the ends of its way, left and right
  List<Vector2> grabLimit;  // the zones' left and right ends
  Ref<CanvasGroup> barSystemCanvas;

  bool canMove = false;
  GrabStatus currentHit = GrabStatus::far;
  SequenceHandle checkMakerChecker;

  void Init();
  void StopCheckMarker();
  GrabStatus GetMarkerStatus();  // and stops the pointer

  DESCRIBED(GrabBarSystem)

 protected:
  void onFrame() override;

 private:
  Sequence CheckMarkerStatus();
  bool CheckInsideBoundary(const List<Vector2>& zones) const;
};
