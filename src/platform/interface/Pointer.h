// Touch events for widgets. The topmost widget under a finger is pressed; each kind of event bubbles up to the first
// component that handles it. So a list still scrolls when the drag began on one of its buttons, and that button is not
// clicked.
//
// Order of events: press, drag begin, drags, release, click, drop, drag end.
#pragma once

#include "platform/interface/Input.h"
#include "platform/scene/SceneObject.h"

namespace platform {

struct Press {
  int finger = 0;
  Vector2 start, position, movement;  // in pixels
  Ref<SceneObject> pressed;           // the widget or world object under the finger when it came down
  Ref<SceneObject> under;             // what is under the finger now
  Ref<SceneObject> dragged;           // the object that handles the drag, once it has begun
};

class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void onPress(const Press&) {}
  virtual void onRelease(const Press&) {}  // also if the finger has left the widget, or the widget is hidden
};

class ClickHandler {
 public:
  virtual ~ClickHandler() = default;
  virtual void onClick(const Press&) = 0;  // pressed and released on the same widget
};

class DragHandler {
 public:
  virtual ~DragHandler() = default;
  // Asked once the finger passes the drag threshold. If false, the drag is offered to the next handler above.
  virtual bool wantsDrag(const Press&) const { return true; }
  virtual void onDragBegin(const Press&) {}
  virtual void onDrag(const Press&) = 0;
  virtual void onDragEnd(const Press&) {}
};

// Receives press.dragged when it is released over this widget. The dragged widget must let touches through meanwhile,
// or it would hide the target.
class DropHandler {
 public:
  virtual ~DropHandler() = default;
  virtual void onDrop(const Press&) = 0;
};

// The topmost touchable widget at a screen position, or null.
Ref<SceneObject> widgetAt(Vector2 position);

// Sets the function that picks a world object where no widget is hit. That object gets the same events as a widget.
bool setWorldPicker(Ref<SceneObject> (*find)(Vector2 position));

// Sends this frame's touches to the widgets.
void dispatchTouches();

}  // namespace platform
