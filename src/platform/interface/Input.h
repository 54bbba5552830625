// What the player does: touches, keys, the wheel. Everything holds for one frame; places are in pixels from the lower
// left corner of the screen. The mouse is a touch while its button is held.
#pragma once

#include <string>

#include "platform/basics/List.h"
#include "platform/basics/Maths.h"

namespace platform {

int screenWidth();
int screenHeight();
float screenDpi();

enum class TouchPhase { began, moved, resting, ended };

struct Touch {
  int finger = 0;
  Vector2 position, movement;  // since the last frame
  TouchPhase phase = TouchPhase::began;
};

// An ended one is still among them in the frame in which it ends.
const List<Touch>& touches();

// The first finger, or the mouse, which has a place even while no button is held.
bool pointerWentDown();
bool pointerHeld();
bool pointerReleased();
Vector2 pointerPosition();
float wheel();  // turns, forward is positive

// The device's back key; Escape on a keyboard. Whoever acts on a press takes it: true once for each press, and only in
// the frame in which the key went down. So a page that is not open must not ask.
//   if (isOpen && takeBackPress()) close();
bool takeBackPress();

// Letters, digits and the blank are their small letters: Key('v').
enum class Key : int {
  back = 27,
  enter = 13,
  space = ' ',
  backspace = 8,
  tab = 9,
  erase = 127,
  capsLock = 256,
  left,
  right,
  up,
  down,
  home,
  end,
  pageUp,
  pageDown,
  keypad0,  // up to 9
  keypad9 = keypad0 + 9
};
// Keys are the developers' short cuts: without this switch none but the back key ever seems pressed.
void allowDeveloperKeys(bool on);
bool keyWentDown(Key key);
bool keyHeld(Key key);

// For text fields: what was typed, and the keys with their repetitions. While the keyboard is shown (on the screen,
// where the device has no other) its keys write and are no short cuts.
void showKeyboard(bool on);
bool keyboardShown();
const std::string& typedText();
const List<Key>& typedKeys();

// What the window reports, and what tests do in its place. It counts from the next frame on; what begins and ends
// between two frames is spread over several, so that nothing gets lost.
void pressTouch(int finger, Vector2 position);
void moveTouch(int finger, Vector2 position);
void releaseTouch(int finger);
void moveMouse(Vector2 position);
void turnWheel(float turns);
void pressKey(Key key);  // again while it is held: it repeats
void releaseKey(Key key);
void typeText(std::string text);

}  // namespace platform
