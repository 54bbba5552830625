// The base class of visible widgets: images and labels.
#pragma once

#include <memory>

#include "platform/interface/Canvas.h"

namespace platform {

class Painter;

// The shader inputs that the components in Effects.h set.
struct EffectParameters {
  Fraction grey, colored, pixelation, dissolved;
  float shine = -1;  // the gleam's position, 0 to 1 across the image; none outside that range
  Color paint;       // the colour of the `colored` effect and of the dissolving edge
  friend bool operator==(const EffectParameters&, const EffectParameters&) = default;
};

class Graphic : public Component {
 public:
  Color color;
  bool touchable = true;  // false lets touches pass through

  DESCRIBED(Graphic)

  // Used by the canvas -----------------------------------------------------------------------------------------

  // Whether anything but colour and size has changed since the last call.
  virtual bool lookChanged() = 0;
  virtual void draw(Painter& painter) = 0;
  std::shared_ptr<struct DrawnGraphic> drawn;

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
