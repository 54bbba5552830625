// Canvases, which hold widgets, and the groups and masks that affect a subtree of widgets.
//
// Widgets are drawn in tree order: parents before children, later siblings over earlier ones.
#pragma once

#include "platform/drawing/Camera.h"
#include "platform/interface/Fraction.h"
#include "platform/interface/Rectangle.h"

namespace platform {

// An overlay on the screen, or a plane in the world, measured in world units.
ENUM(CanvasPlace, screen, world)

// A screen canvas sizes and positions its own object so that a widget's world position is in pixels from the screen's
// lower left corner. A disabled canvas is not drawn and takes no touches, but its objects keep running.
class Canvas : public Component {
 public:
  CanvasPlace place = CanvasPlace::screen;
  // Higher values draw on top. A nested canvas with order 0 is drawn as a part of its parent canvas.
  int order = 0;
  // The canvas is scaled so that this size, in canvas units, fits on every screen; wider screens have extra room at the
  // sides. If `scaled` is false, a unit is a pixel.
  Vector2 referenceSize{1920, 1080};
  bool scaled = true;
  bool touchable = true;
  // For a world canvas: the camera that touches are cast through. Null means the main camera.
  Ref<Camera> camera;

  float scaleFactor() const;  // pixels per canvas unit

  DESCRIBED(Canvas)

  // The root canvas, which decides between screen and world.
  const Canvas& outermost() const;
  bool isPartOfAnother() const { return order == 0 && &outermost() != this; }
  // The active canvases, bottom to top.
  static List<Canvas*> shown();
  void fitScreen();

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onDisabled() override;
};

// Applies to all widgets on and below its object. The three values are independent: a group with alpha 0 still takes
// touches, and one that is not interactable can still block them.
class CanvasGroup : public Component {
 public:
  Fraction alpha = 1;         // multiplied with those of the groups above
  bool interactable = true;   // false disables all controls
  bool blocksTouches = true;  // false lets touches pass through

  DESCRIBED(CanvasGroup)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

// Clips the drawing and hit testing of its descendants to its rectangle.
class Mask : public Component {
 public:
  DESCRIBED(Mask)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

// Whether every CanvasGroup on and above the object is interactable.
bool usable(const SceneObject& object);

}  // namespace platform
