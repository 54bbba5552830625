// How widgets learn of touches. The topmost widget under a finger is pressed; each kind of event then goes to the first
// component from there upwards that takes it. So a list that is dragged still scrolls when the finger began on one of
// its buttons, and that button is not clicked.
//
// In order: press · begin of a drag · drags · release · click · drop · end of the drag.
#pragma once

#include "platform/interface/Input.h"
#include "platform/scene/SceneObject.h"

namespace platform {

struct Press {
  int finger = 0;
  Vector2 start, position, movement;  // in pixels
  Ref<SceneObject> pressed;           // the widget, or the thing in the landscape, under the finger when it came down
  Ref<SceneObject> under;             // and what is under it now
  Ref<SceneObject> dragged;           // whose component takes the drags, once it moves
};

class TakesPresses {
 public:
  virtual ~TakesPresses() = default;
  virtual void onPress(const Press&) {}
  virtual void onRelease(const Press&) {}  // wherever the finger went, and also when the widget is hidden by then
};

class TakesClicks {
 public:
  virtual ~TakesClicks() = default;
  virtual void onClick(const Press&) = 0;  // pressed and released on the same widget
};

class TakesDrags {
 public:
  virtual ~TakesDrags() = default;
  // Asked once the finger has moved far enough; otherwise the drag is offered to the next one above.
  virtual bool wantsDrag(const Press&) const { return true; }
  virtual void onDragBegin(const Press&) {}
  virtual void onDrag(const Press&) = 0;
  virtual void onDragEnd(const Press&) {}
};

// Something was dragged here: press.dragged. To be found, this widget must lie under the finger: what is dragged lets
// touches through meanwhile.
class TakesDrops {
 public:
  virtual ~TakesDrops() = default;
  virtual void onDrop(const Press&) = 0;
};

// The topmost widget at a place on the screen that takes touches; none where there is only landscape.
Ref<SceneObject> widgetAt(Vector2 position);

// Where no widget lies, things in the landscape are pressed in the same way: whoever knows them tells which one is
// there, or none. For the life of the program.
bool findInLandscapeWith(Ref<SceneObject> (*find)(Vector2 position));

// The input's turn calls this once its touches are known.
void tellWidgetsOfTouches();

}  // namespace platform
