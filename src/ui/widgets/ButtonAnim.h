// Wipes that reveal a button or open a pair of doors. No screen uses them yet.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

// Its image fills from the left, the text appears under it, and the image empties towards the right: about 1 s.
class ButtonAnim : public Component {
 public:
  Ref<Image> img;
  Ref<Label> text;

  void InitialSetup();  // hides the text
  Sequence LerpAnim();

  DESCRIBED(ButtonAnim)

 protected:
  void onFrame() override;
};

// The same wipe, after which two doors slide apart, up and down.
class SlideOpen : public Component {
 public:
  Ref<Image> leftImg, rightImg, lerpImg;
  float factor = 200;  // frames of sliding that are left: the doors slide once

  Sequence LerpAnim();
  Sequence SlideOutX();

  DESCRIBED(SlideOpen)

 protected:
  void onFrame() override;
};
