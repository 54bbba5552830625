// A panel that opens from the middle, first in height and then in width, and closes the other way round.
#pragma once

#include "ui/ScreenType.h"

class ButtonAnim;

class CloseScreen : public Component {
 public:
  Ref<Rectangle> _image;
  int factor = 200;                  // the insets change by this much in a frame
  List<Ref<ButtonAnim>> buttonAnim;  // revealed once the panel is open
  SequenceHandle lerpC, lerpO;       // of closing and opening; kept by whoever starts them

  Sequence LerpOpen();
  // Then shows that screen, unless it is None, and moves `goB` to the top of the scene.
  Sequence LerpClose(ScreenNames screenNames, Ref<SceneObject> goB);
  static void SetRect(Ref<Rectangle> trs, int left, int top, int right, int bottom);

  DESCRIBED(CloseScreen)
};
