// The base class of buttons, toggles, sliders and other interactive widgets.
#pragma once

#include "platform/interface/Call.h"
#include "platform/interface/Graphic.h"
#include "platform/interface/Pointer.h"

namespace platform {

// A control's tint per state. `normal` tints only its own image; the others also multiply its descendants.
struct StateColors {
  Color normal;
  Color pressed{0.82f, 0.82f, 0.82f, 1};
  Color disabled{0.8f, 0.8f, 0.8f, 0.55f};
  float disabledGrey = 0.85f;  // desaturation while disabled, 0 to 1
  DESCRIBED_RECORD
};

class Control : public Component, public PressHandler {
 public:
  bool interactable = true;
  StateColors colors;

  // True if the control and all groups above it are interactable.
  bool isUsable() const;
  // True from press to release, even if the finger has left the control.
  bool isHeld() const { return finger_.has_value(); }

  DESCRIBED(Control)

  // The current appearance, eased between states; read by the canvas when it draws.
  struct Look {
    Color tint;
    float grey = 0;  // 0 to 1
    float sunk = 0;  // downward offset while pressed, in canvas units
  };
  void changeLook(bool groupsAllow);
  const Look& look() const { return look_; }

  void onPress(const Press& press) override;
  void onRelease(const Press& press) override;

 protected:
  void onEnabled() override;
  void onDisabled() override;
  // Called on press and on release, always in pairs.
  virtual void held() {}
  virtual void letGo() {}
  virtual float sinksBy() const { return 0; }
  // Only the finger that pressed the control moves it and lets it go.
  bool isHeldBy(const Press& press) const { return finger_ == press.finger; }

 private:
  std::optional<int> finger_;
  Look look_;
};

class Button : public Control, public ClickHandler {
 public:
  // Raised after the authored calls (onClick, onPress, onRelease), which removing listeners does not affect.
  Event<> clicked, pressed, released;

  // Simulates a tap.
  void click();

  DESCRIBED(Button)
  void onClick(const Press&) override { click(); }

 protected:
  void held() override;
  void letGo() override;
  float sinksBy() const override { return 4; }

 private:
  List<Call> onClick_, onPress_, onRelease_;
};

}  // namespace platform
