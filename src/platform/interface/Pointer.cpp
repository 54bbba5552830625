/*
 * Follows each finger from touch to release and calls the handlers at or above the object under
 * it. dispatchTouches() keeps one record per finger: begin() chooses the press and click handlers,
 * move() looks for a drag handler once the finger has gone far enough, and end() reports the
 * outcome. Objects are looked up among the widgets first, then with the registered world finders.
 */
#include "platform/interface/Pointer.h"

#include <map>

#include "platform/interface/CanvasContent.h"

namespace platform {

namespace {

// The handlers are remembered, so release and drag end reach the ones that got the press and the
// drag, wherever the finger is by then.
struct Finger {
  Press press;
  Ref<PressHandler> presses;
  Ref<ClickHandler> clicks;
  Ref<DragHandler> drags;
  bool dragging = false;
};
// A map leaves its entries in place when others are added, so references to a finger outlast a new
// one.
std::map<int, Finger>& fingers() {
  static std::map<int, Finger> all;
  return all;
}
// Created on first use, so finders can be registered while global variables are still being
// initialised.
std::vector<Ref<SceneObject> (*)(Vector2)>& landscapeFinders() {
  static std::vector<Ref<SceneObject> (*)(Vector2)> all;
  return all;
}

Ref<SceneObject> thingAt(Vector2 position) {
  Ref<SceneObject> thing = widgetAt(position);
  for (auto find : landscapeFinders())
    if (!thing) thing = find(position);
  return thing;
}

// In pixels. A resting finger jitters by less than this.
float dragThreshold() { return 0.07f * screenDpi(); }

template <class T, class Condition>
Ref<T> firstAbove(const Ref<SceneObject>& from, Condition fits) {
  // Starts with the object itself. On one object, the first active component that fits wins.
  for (SceneObject* object = from.get(); object; object = object->parent().get())
    for (Component* component : object->components())
      if (component->active())
        if (T* found = dynamic_cast<T*>(component); found && fits(*found)) return found;
  return nullptr;
}
template <class T>
Ref<T> firstAbove(const Ref<SceneObject>& from) {
  return firstAbove<T>(from, [](const T&) { return true; });
}

template <class T>
Ref<SceneObject> objectOf(const Ref<T>& taker) {
  // The handler classes don't derive from Component, so only a dynamic cast leads from one to the
  // other.
  Component* component = dynamic_cast<Component*>(taker.get());
  return component ? &component->object() : nullptr;
}

// An exception aborts only that widget's handler.
template <class T>
void tell(const Ref<T>& taker, void (T::*event)(const Press&), const Press& press) {
  if (taker) detail::guarded("a touch", [&] { (taker.get()->*event)(press); });
}

void begin(const Touch& touch) {
  // Clears whatever an earlier touch with the same number left behind.
  Finger& finger = fingers()[touch.finger] = {};
  finger.press = {touch.finger, touch.position, touch.position, {}, thingAt(touch.position)};
  finger.press.under = finger.press.pressed;
  finger.presses = firstAbove<PressHandler>(finger.press.pressed);
  finger.clicks = firstAbove<ClickHandler>(finger.press.pressed);
  tell(finger.presses, &PressHandler::onPress, finger.press);
}

void move(Finger& finger) {
  Press& press = finger.press;
  if (!finger.dragging) {
    // At 400 dots per inch the threshold is 28 pixels.
    if (distance(press.position, press.start) < dragThreshold()) return;
    finger.drags =
        firstAbove<DragHandler>(press.pressed, [&](const DragHandler& taker) { return taker.wantsDrag(press); });
    // No decision is stored, so the handlers are asked again at the next movement.
    if (!finger.drags) return;
    finger.dragging = true;
    press.dragged = objectOf(finger.drags);
    // A drag taken by another object, such as a list around a button, cancels the click. If the
    // clicked object itself takes the drag, the click remains possible.
    if (press.dragged != objectOf(finger.clicks)) finger.clicks = nullptr;
    tell(finger.drags, &DragHandler::onDragBegin, press);
  }
  tell(finger.drags, &DragHandler::onDrag, press);
}

void end(Finger& finger) {
  const Press& press = finger.press;
  tell(finger.presses, &PressHandler::onRelease, press);
  // Compares handlers rather than widgets, so sliding from a button's text to its picture still
  // counts as a click.
  if (finger.clicks && firstAbove<ClickHandler>(press.under) == finger.clicks)
    tell(finger.clicks, &ClickHandler::onClick, press);
  if (!finger.dragging) return;
  tell(firstAbove<DropHandler>(press.under), &DropHandler::onDrop, press);
  tell(finger.drags, &DragHandler::onDragEnd, press);
}

}  // namespace

// Adds a finder that is asked after the earlier ones. The result is constant, so a call can
// initialise a global variable.
bool setWorldPicker(Ref<SceneObject> (*find)(Vector2 position)) {
  landscapeFinders().push_back(find);
  return true;
}

void dispatchTouches() {
  // Loops over a copy, so that handlers can't disturb the loop by changing the list of touches.
  for (const Touch& touch : List<Touch>(touches())) {
    if (touch.phase == TouchPhase::began) begin(touch);
    // A finger whose beginning was not seen gets an empty record. Its handlers are null, and
    // tell() skips those.
    Finger& finger = fingers()[touch.finger];
    finger.press.position = touch.position;
    finger.press.movement = touch.movement;
    if (touch.phase == TouchPhase::moved || touch.phase == TouchPhase::ended)
      finger.press.under = thingAt(touch.position);
    if (touch.phase == TouchPhase::moved) move(finger);
    if (touch.phase != TouchPhase::ended) continue;
    Finger ended = finger;  // a copy: a handler may start a new press
    fingers().erase(touch.finger);
    end(ended);
  }
}

Ref<SceneObject> widgetAt(Vector2 position) {
  auto& contents = canvasContents();
  // Goes backwards, so the last canvas is asked first and its hit ends the search. Screen canvases
  // therefore hide world canvases, whatever the distance.
  for (auto content = contents.rbegin(); content != contents.rend(); ++content) {
    if ((*content)->canvas.outermost().place != CanvasPlace::screen) continue;
    constexpr float inFrontOfAll = 1e6f;
    if (auto hit = (*content)->hit({{position.x, position.y, -inFrontOfAll}, {0, 0, 1}}); hit.graphic)
      return hit.graphic->object();
  }
  // Among world canvases the nearest hit wins.
  CanvasContent::Hit nearest;
  for (auto& content : contents) {
    const Canvas& canvas = content->canvas.outermost();
    // A world canvas without a camera of its own uses the main one, and is skipped if there is
    // none either.
    Ref<Camera> camera = canvas.camera ? canvas.camera : Camera::main();
    if (canvas.place != CanvasPlace::world || !camera) continue;
    auto hit = content->hit(camera->rayThrough(position));
    if (hit.distance < nearest.distance) nearest = hit;
  }
  return nearest.graphic ? &nearest.graphic->object() : nullptr;
}

}  // namespace platform
