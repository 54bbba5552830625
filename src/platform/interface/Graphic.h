// What there is to see of a widget: the common part of images and labels.
#pragma once

#include <memory>

#include "platform/interface/Canvas.h"

namespace platform {

class Painter;

// How an image's picture is changed before it is shown. See Effects.h.
struct PictureEffects {
  Share grey, colored, pixelation, dissolved;
  float shine = -1;  // where the gleam is: 0 to 1 across the image; outside there is none
  Color paint;       // it is coloured with this, or glows so where it dissolves
  friend bool operator==(const PictureEffects&, const PictureEffects&) = default;
};

class Graphic : public Component {
 public:
  Color color;
  bool takesTouches = true;  // otherwise they go to what lies behind

  DESCRIBED(Graphic)

  // For whoever draws ------------------------------------------------------------------------------------------

  // Whether it looks different from the last time it was asked. Colour and size are not meant.
  virtual bool lookChanged() = 0;
  virtual void draw(Painter& painter) = 0;
  std::shared_ptr<struct DrawnGraphic> drawn;

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
