#include "platform/interface/Control.h"

#include "platform/interface/CanvasContent.h"

namespace platform {

RECORD_DESCRIPTION(StateColors, normal, pressed, disabled, disabledGrey)
DESCRIPTION(Control, Component, interactable, colors)
DESCRIPTION(Button, Control, onClick_, onPress_, onRelease_, click)

bool Control::isUsable() const { return interactable && active() && usable(object()); }

void Control::changeLook(bool groupsAllow) {
  constexpr float fadeTime = 0.08f;
  bool disabled = !interactable || !groupsAllow;
  float step = realFrameTime() / fadeTime;
  look_.tint = blend(look_.tint, disabled ? colors.disabled : isHeld() ? colors.pressed : Color{}, step);
  look_.grey = moveTowards(look_.grey, disabled ? colors.disabledGrey : 0, step);
  look_.sunk = moveTowards(look_.sunk, isHeld() && !disabled ? sinksBy() : 0, step * sinksBy());
}

void Control::onPress(const Press& press) {
  if (isHeld() || !isUsable()) return;
  finger_ = press.finger;
  held();
}

void Control::onRelease(const Press& press) {
  if (!isHeldBy(press)) return;
  finger_.reset();
  letGo();
}

void Control::onEnabled() { canvasesChanged(); }
void Control::onDisabled() {
  canvasesChanged();
  if (isHeld()) onRelease({.finger = *finger_});  // so that a disabled control never stays held
}

void Button::click() {
  if (!isUsable()) return;
  auto listeners = clicked;  // a copy: a listener may change the list or destroy the button
  runAll(onClick_);
  listeners.raise();
}

void Button::held() {
  runAll(onPress_);
  pressed.raise();
}

void Button::letGo() {
  runAll(onRelease_);
  released.raise();
}

}  // namespace platform
