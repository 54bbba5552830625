// What players use: the common part of buttons, toggles, sliders and the like.
#pragma once

#include "platform/interface/Call.h"
#include "platform/interface/Graphic.h"
#include "platform/interface/Pointer.h"

namespace platform {

// How a control shows its state. The normal colour tints only its own image; the others are multiplied with all that it
// holds.
struct StateColors {
  Color normal;
  Color pressed{0.82f, 0.82f, 0.82f, 1};
  Color disabled{0.8f, 0.8f, 0.8f, 0.55f};
  float disabledGrey = 0.85f;  // how much of their colours they lose then
  DESCRIBED_RECORD
};

class Control : public Component, public TakesPresses {
 public:
  bool interactable = true;
  StateColors colors;

  // Whether it reacts: it is interactable, and all groups above are.
  bool isUsable() const;
  // While a finger holds it, wherever that has moved.
  bool isHeld() const { return held_; }

  DESCRIBED(Control)

  // How its state looks now, for whoever draws. It changes softly.
  struct Look {
    Color tint;
    float grey = 0;  // 0 to 1
    float sunk = 0;  // in units: it gives way to the finger
  };
  void changeLook(bool groupsAllow);
  const Look& look() const { return look_; }

  void onPress(const Press& press) override;
  void onRelease(const Press& press) override;

 protected:
  void onEnabled() override;
  void onDisabled() override;
  // The finger came down on it, and left it, in this order always.
  virtual void held() {}
  virtual void letGo() {}
  virtual float sinksBy() const { return 0; }

 private:
  bool held_ = false;
  Look look_;
};

class Button : public Control, public TakesClicks {
 public:
  // Listeners of code come after the operations that the layout names; removing them leaves those.
  Event<> clicked, pressed, released;

  // As if it was tapped.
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
