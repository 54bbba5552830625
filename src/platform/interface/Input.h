// Touches, keys and the mouse wheel. All state is per frame; positions are pixels from the screen's lower left corner.
// The mouse counts as a touch while its button is held.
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
  Vector2 position, movement;  // movement: since the last frame
  TouchPhase phase = TouchPhase::began;
};

// A touch is still listed in the frame in which it ends.
const List<Touch>& touches();

// The first finger, or the mouse, which has a position even with no button held.
bool pointerWentDown();
bool pointerHeld();
bool pointerReleased();
Vector2 pointerPosition();
float wheel();  // notches this frame, forward is positive

// Consumes a press of the back key (Escape on a keyboard). Returns true once per press, in the frame in which the key
// went down, so a page that is not open must not call it.
//   if (isOpen && takeBackPress()) close();
bool takeBackPress();

// Letters and digits have their lower-case ASCII code: Key('v').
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
// Keys are developer shortcuts: unless this is on, only the back key is reported.
void allowDeveloperKeys(bool on);
bool keyWentDown(Key key);
bool keyHeld(Key key);

// For text fields: typed text and keys, with auto-repeat. While the keyboard is shown (on screen if the device has no
// other), keys are not reported as shortcuts.
void showKeyboard(bool on);
bool keyboardShown();
const std::string& typedText();
const List<Key>& typedKeys();

// Input injection, used by the window and by tests. Events take effect in the next frame; a press and release within
// one frame are spread over two, so that neither is lost.
void pressTouch(int finger, Vector2 position);
void moveTouch(int finger, Vector2 position);
void releaseTouch(int finger);
void moveMouse(Vector2 position);
void turnWheel(float turns);
void pressKey(Key key);  // a second call while held is an auto-repeat
void releaseKey(Key key);
void typeText(std::string text);

}  // namespace platform
