// Translates the window's touch, mouse and key events into game input.
#include <SDL.h>

#include <map>

#include "platform/drawing/Display.h"
#include "platform/drawing/passes/DisplayInternal.h"
#include "platform/interface/Input.h"
#include "platform/scene/Frame.h"

namespace platform {

namespace {

constexpr int mouse = 0;
bool keyboard = false;

// Fingers are counted from 1: the mouse is 0.
int fingerOf(SDL_FingerID id, bool ends) {
  static std::map<SDL_FingerID, int> fingers;
  auto known = fingers.find(id);
  if (known == fingers.end()) {
    int free = mouse + 1;
    for (bool taken = true; taken;) {
      taken = false;
      for (const auto& [other, finger] : fingers) taken |= finger == free;
      free += taken;
    }
    known = fingers.emplace(id, free).first;
  }
  int finger = known->second;
  if (ends) fingers.erase(known);
  return finger;
}

// SDL's origin is the upper left corner.
Vector2 place(float x, float y) { return {x, static_cast<float>(Display::height()) - y}; }
Vector2 placeOf(const SDL_TouchFingerEvent& event) {
  return place(event.x * static_cast<float>(Display::width()), event.y * static_cast<float>(Display::height()));
}

Key keyOf(SDL_Keycode code) {
  static const std::map<SDL_Keycode, Key> keys{{SDLK_AC_BACK, Key::back},  {SDLK_CAPSLOCK, Key::capsLock},
                                               {SDLK_LEFT, Key::left},     {SDLK_RIGHT, Key::right},
                                               {SDLK_UP, Key::up},         {SDLK_DOWN, Key::down},
                                               {SDLK_HOME, Key::home},     {SDLK_END, Key::end},
                                               {SDLK_PAGEUP, Key::pageUp}, {SDLK_PAGEDOWN, Key::pageDown},
                                               {SDLK_KP_0, Key::keypad0},  {SDLK_KP_ENTER, Key::enter}};
  if (auto known = keys.find(code); known != keys.end()) return known->second;
  if (code >= SDLK_KP_1 && code <= SDLK_KP_9)
    return static_cast<Key>(static_cast<int>(Key::keypad0) + 1 + code - SDLK_KP_1);
  return static_cast<Key>(code < 256 ? code : 0);
}

// The game is in the background while its window is minimised or has lost the keyboard focus.
void trackBackground(const SDL_WindowEvent& event) {
  static bool minimised = false, focused = true;
  const bool wasAway = minimised || !focused;
  if (event.event == SDL_WINDOWEVENT_MINIMIZED) minimised = true;
  if (event.event == SDL_WINDOWEVENT_RESTORED || event.event == SDL_WINDOWEVENT_MAXIMIZED) minimised = false;
  if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) focused = false;
  if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
    focused = true;
    minimised = false;
  }
  if (const bool away = minimised || !focused; away != wasAway) setInBackground(away);
}

bool isFullScreenKey(const SDL_Keysym& key) {
  return key.sym == SDLK_F11 || (key.mod & KMOD_ALT && (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER));
}

void keyDown(const SDL_KeyboardEvent& event) {
  if (!isFullScreenKey(event.keysym)) return pressKey(keyOf(event.keysym.sym));
  if (event.repeat) return;
  Display::setFullScreen(!(SDL_GetWindowFlags(SDL_GetWindowFromID(event.windowID)) & SDL_WINDOW_FULLSCREEN));
}

void take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_FINGERDOWN:
      return pressTouch(fingerOf(event.tfinger.fingerId, false), placeOf(event.tfinger));
    case SDL_FINGERMOTION:
      return moveTouch(fingerOf(event.tfinger.fingerId, false), placeOf(event.tfinger));
    case SDL_FINGERUP:
      return releaseTouch(fingerOf(event.tfinger.fingerId, true));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
      if (event.type == SDL_MOUSEBUTTONUP) return releaseTouch(mouse);
      return pressTouch(mouse, place(static_cast<float>(event.button.x), static_cast<float>(event.button.y)));
    case SDL_MOUSEMOTION: {
      if (event.motion.which == SDL_TOUCH_MOUSEID) return;
      Vector2 now = place(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y));
      moveMouse(now);
      return moveTouch(mouse, now);
    }
    case SDL_MOUSEWHEEL:
      return turnWheel(event.wheel.preciseY);
    case SDL_KEYDOWN:
      return keyDown(event.key);
    case SDL_KEYUP:
      return releaseKey(keyOf(event.key.keysym.sym));
    case SDL_WINDOWEVENT:
      return trackBackground(event.window);
    case SDL_TEXTINPUT:
      return typeText(event.text.text);
    default:
      return;
  }
}
}  // namespace

void drawing::handleWindowEvent(const SDL_Event& event) { take(event); }

float screenDpi() {
  float dpi = 0;
  if (!Display::isOpen() || SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) != 0 || dpi <= 0) return 96;
  return dpi;
}

bool keyboardShown() { return keyboard; }

void showKeyboard(bool on) {
  keyboard = on;
  if (!Display::isOpen()) return;
  on ? SDL_StartTextInput() : SDL_StopTextInput();
}

}  // namespace platform
