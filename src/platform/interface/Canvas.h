// What widgets are drawn on, and groups of them that are shown, used and touched together.
//
// Widgets are drawn in the order of the tree: an owner before what it holds, later siblings over earlier ones.
#pragma once

#include "platform/drawing/Camera.h"
#include "platform/interface/Rectangle.h"
#include "platform/interface/Share.h"

namespace platform {

// On the screen, over everything else; or standing in the world, where units are metres.
ENUM(CanvasPlace, screen, world)

// On the screen the canvas gives its rectangle and its object their size and place, so that a widget's place in the
// world is in pixels, from the screen's lower left corner. A canvas that is switched off shows nothing and takes no
// touches; its objects go on.
class Canvas : public Component {
 public:
  CanvasPlace place = CanvasPlace::screen;
  // Higher ones are drawn over lower ones. A canvas below another one with order 0 is just a part of that one.
  int order = 0;
  // The room that every screen has at least, in the canvas's units; longer screens have more to the sides. Unscaled, a
  // unit is a pixel.
  Vector2 referenceSize{1920, 1080};
  bool scaled = true;
  bool takesTouches = true;
  // In the world: through which its widgets are touched; none: the one whose picture the player sees.
  Ref<Camera> camera;

  float scaleFactor() const;  // pixels in a unit

  DESCRIBED(Canvas)

  // The outermost one that holds it: that one is on the screen or in the world.
  const Canvas& outermost() const;
  // Whether it is drawn as a part of one that holds it.
  bool isPartOfAnother() const { return order == 0 && &outermost() != this; }
  // Those that show, from the lowest to the topmost.
  static List<Canvas*> shown();
  void fitScreen();

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onDisabled() override;
};

// Acts on everything below its object. The three values are independent: a group of alpha 0 still takes touches, and
// one that can't be used may still keep them from what lies behind.
class CanvasGroup : public Component {
 public:
  Share alpha = 1;            // multiplied with those of the groups above
  bool interactable = true;   // buttons and the like react
  bool blocksTouches = true;  // touches end here; otherwise they go to what lies behind

  DESCRIBED(CanvasGroup)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

// Shows of what it holds only what lies within its rectangle, and lets touches through elsewhere.
class Mask : public Component {
 public:
  DESCRIBED(Mask)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

// Whether all groups from here up let a widget be used.
bool usable(const SceneObject& object);

}  // namespace platform
