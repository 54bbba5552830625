// A switch with two states: a tick box, a slide switch, a tab.
#pragma once

#include "platform/interface/Control.h"

namespace platform {

class Toggle : public Control, public ClickHandler {
 public:
  Event<bool> changed;
  // Radio behaviour: exactly one toggle among its siblings is on.
  bool oneOfSiblings = false;

  bool isOn() const { return on_; }
  // Raises `changed` if the state differs.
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
  // Both optional: a check mark shown only while on, and a knob that slides from its parent's left end to the right.
  Ref<Graphic> mark_;
  Ref<Rectangle> knob_;
  float shown_ = -1;  // animated state, from 0 (off) to 1 (on)
};

}  // namespace platform
