// A switch with two states: a tick box, a slide switch, a tab.
#pragma once

#include "platform/interface/Control.h"

namespace platform {

class Toggle : public Control, public TakesClicks {
 public:
  Event<bool> changed;
  // Exactly one of the toggles of its parent is on, like tabs.
  bool oneOfSiblings = false;

  bool isOn() const { return on_; }
  // Tells the listeners if it changes.
  void setOn(bool on);
  void setOnSilently(bool on);

  DESCRIBED(Toggle)
  void onClick(const Press&) override;

 protected:
  void onCreated() override { showValue(1); }
  void onFrame() override;

 private:
  void showValue(float step);

  bool on_ = false;
  List<Call> onChange_;
  // What shows the state, each if it is there: an image that is only seen while it is on, and a knob that moves from
  // the left end of its parent to the right one.
  Ref<Graphic> mark_;
  Ref<Rectangle> knob_;
  float shown_ = -1;  // between 0, off, and 1, on
};

}  // namespace platform
