// Values from one end to another: sliders, scroll bars and progress bars.
#pragma once

#include "platform/interface/Control.h"

namespace platform {

ENUM(SlideDirection, right, left, up, down)

class Slider : public Control, public TakesDrags {
 public:
  Event<float> changed;

  float value() const { return value_; }
  // Kept between its ends. Tells the listeners if it changes.
  void setValue(float value);
  void setValueSilently(float value);
  float from() const { return from_; }
  float to() const { return to_; }
  void setRange(float from, float to);
  float share() const;  // of the way, 0 to 1

  DESCRIBED(Slider)

  void onPress(const Press& press) override;
  bool wantsDrag(const Press& press) const override;
  void onDrag(const Press& press) override;

 protected:
  void onCreated() override { setValueSilently(value_); }

 private:
  bool isUpright() const { return direction_ == SlideDirection::up || direction_ == SlideDirection::down; }
  float fitting(float value) const;
  void follow(Vector2 position);
  void showValue();

  float from_ = 0, to_ = 1, value_ = 0;
  bool wholeNumbers_ = false;
  SlideDirection direction_ = SlideDirection::right;
  List<Call> onChange_;
  // Both lie below the room that the slider moves in: what is filled up to the value, and what stands at it.
  Ref<Rectangle> filled_, handle_;
};

// Shows which part of something long is seen, and moves it. Value 0 is the left or the lower end. There is nothing to
// see of it while all is seen.
class ScrollBar : public Control, public TakesDrags {
 public:
  Event<float> changed;

  float value() const { return value_; }
  void setValue(float value);
  void setValueSilently(float value);
  float handleSize() const { return handleSize_; }  // the share that is seen
  void setHandleSize(float size);

  DESCRIBED(ScrollBar)

  void onPress(const Press& press) override;
  void onDrag(const Press& press) override;

 protected:
  void onCreated() override { showValue(); }

 private:
  void showValue();

  Share value_ = 0, handleSize_ = 1;
  bool upright_ = false;
  Ref<Rectangle> handle_;
};

// Only shows a value: how much is loaded, earned, left.
class ProgressBar : public Component {
 public:
  float value() const { return value_; }
  void setValue(float value);

  DESCRIBED(ProgressBar)

 protected:
  void onCreated() override { setValue(value_); }

 private:
  Share value_ = 0;
  Ref<Rectangle> filled_;  // grows from its parent's left end
};

}  // namespace platform
