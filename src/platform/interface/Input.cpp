/*
 * Queues input events as small functions and applies them once per frame to one shared state, from
 * which the getters answer. updateInput() first clears what belonged to the last frame, then runs
 * the queue from the front until an event asks to wait, and then dispatches the touches. The
 * report functions at the end only add to the queue, so their effect shows after the next
 * updateInput().
 */
#include "platform/interface/Input.h"

#include <deque>
#include <functional>
#include <set>

#include "platform/drawing/Display.h"
#include "platform/interface/Pointer.h"
#include "platform/scene/Frame.h"
#include "platform/scene/FrameStepsInternal.h"
#include "platform/services/Application.h"

namespace platform {

namespace {

struct Input {
  // Queued input events. One that must wait for the next frame (a release right after its press) returns false, and
  // holds back those behind it.
  std::deque<std::function<bool()>> reports;

  List<Touch> touches;
  Vector2 pointer;
  float wheel = 0;
  std::set<Key> held, wentDown;
  bool backPressed = false;
  std::string text;
  List<Key> keys;

  // Also finds a touch that ended in this frame, so callers must check the phase.
  Touch* touch(int finger) {
    for (Touch& touch : touches)
      if (touch.finger == finger) return &touch;
    return nullptr;
  }
};
Input input;

// Drops the touches that ended, which were thus listed as ended for one frame. Held fingers and
// keys carry over.
void beginFrame() {
  std::erase_if(input.touches, [](const Touch& touch) { return touch.phase == TouchPhase::ended; });
  for (Touch& touch : input.touches) {
    touch.phase = TouchPhase::resting;
    touch.movement = {};
  }
  input.wheel = 0;
  input.wentDown.clear();
  input.backPressed = false;
  input.text.clear();
  input.keys.clear();
}

void report(std::function<bool()> change) { input.reports.push_back(std::move(change)); }

}  // namespace

void updateInput() {
  Display::readEvents();
  fitCanvasesToScreen();  // the window may have been resized
  // Must come before the queue runs, or it would wipe the changes just applied.
  beginFrame();
  while (!input.reports.empty() && input.reports.front()()) input.reports.pop_front();
  // A touch overrides what moveMouse() set; without touches the pointer stays where it was.
  if (!input.touches.empty()) input.pointer = input.touches[0].position;
  dispatchTouches();
}

int screenWidth() { return Display::width(); }
int screenHeight() { return Display::height(); }

const List<Touch>& touches() { return input.touches; }
bool pointerWentDown() { return !input.touches.empty() && input.touches[0].phase == TouchPhase::began; }
bool pointerHeld() { return !input.touches.empty() && input.touches[0].phase != TouchPhase::ended; }
bool pointerReleased() { return !input.touches.empty() && input.touches[0].phase == TouchPhase::ended; }
Vector2 pointerPosition() { return input.pointer; }
float wheel() { return input.wheel; }

// The exchange clears the press, so a second caller in the same frame gets false.
bool takeBackPress() { return std::exchange(input.backPressed, false); }
void allowDeveloperKeys(bool on) { setDeveloperMode(on); }
bool keyWentDown(Key key) { return developerMode() && !keyboardShown() && input.wentDown.contains(key); }
bool keyHeld(Key key) { return developerMode() && !keyboardShown() && input.held.contains(key); }
const std::string& typedText() { return input.text; }
const List<Key>& typedKeys() { return input.keys; }

// Reports -------------------------------------------------------------------------------------------------------------

void pressTouch(int finger, Vector2 position) {
  report([=] {
    // If the finger's last touch ended in this frame, the press waits until beginFrame() has
    // removed it.
    if (Touch* touch = input.touch(finger)) return touch->phase != TouchPhase::ended;  // held already
    input.touches.add({finger, position, {}, TouchPhase::began});
    return true;
  });
}

void moveTouch(int finger, Vector2 position) {
  report([=] {
    Touch* touch = input.touch(finger);
    if (!touch || touch->phase == TouchPhase::ended) return true;
    // A touch that has just begun keeps its first position for a frame, so a move elsewhere waits.
    if (touch->phase == TouchPhase::began) return touch->position == position;
    // Several moves in one frame add up: from x = 0 to 3 and then to 5 gives a movement of 5.
    touch->movement += position - touch->position;
    touch->position = position;
    touch->phase = TouchPhase::moved;
    return true;
  });
}

void releaseTouch(int finger) {
  report([=] {
    Touch* touch = input.touch(finger);
    if (!touch || touch->phase == TouchPhase::ended) return true;
    if (touch->phase == TouchPhase::began) return false;
    touch->phase = TouchPhase::ended;
    return true;
  });
}

void moveMouse(Vector2 position) {
  report([=] {
    input.pointer = position;
    return true;
  });
}

void turnWheel(float turns) {
  report([=] {
    input.wheel += turns;
    return true;
  });
}

void pressKey(Key key) {
  report([=] {
    input.keys.add(key);
    // An auto-repeat reaches typedKeys() but doesn't count as going down again.
    if (!input.held.insert(key).second) return true;
    input.wentDown.insert(key);
    if (key == Key::back) input.backPressed = true;
    return true;
  });
}

void releaseKey(Key key) {
  report([=] {
    // Waits a frame, so that the key counts as held in the frame in which it went down.
    if (input.wentDown.contains(key)) return false;
    input.held.erase(key);
    return true;
  });
}

void typeText(std::string text) {
  report([text = std::move(text)] {
    input.text += text;
    return true;
  });
}

}  // namespace platform
