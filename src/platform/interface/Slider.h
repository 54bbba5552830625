// Sliders, scroll bars and progress bars.
#pragma once

#include "platform/interface/Control.h"

namespace platform {

ENUM(SlideDirection, right, left, up, down)

class Slider : public Control, public DragHandler {
 public:
  Event<float> changed;

  float value() const { return value_; }
  // Clamps to the range, and raises `changed` if the value differs.
  void setValue(float value);
  void setValueSilently(float value);
  float from() const { return from_; }
  float to() const { return to_; }
  void setRange(float from, float to);
  float fraction() const;  // the value normalised to [0, 1]

  DESCRIBED(Slider)

  void onPress(const Press& press) override;
  bool wantsDrag(const Press& press) const override;
  void onDrag(const Press& press) override;

 protected:
  void onCreated() override { setValueSilently(value_); }

 private:
  bool isVertical() const { return direction_ == SlideDirection::up || direction_ == SlideDirection::down; }
  float fitting(float value) const;
  void follow(Vector2 position);
  void showValue();

  float from_ = 0, to_ = 1, value_ = 0;
  bool wholeNumbers_ = false;
  SlideDirection direction_ = SlideDirection::right;
  List<Call> onChange_;
  // The fill and the handle. Each moves within its parent's rectangle.
  Ref<Rectangle> filled_, handle_;
};

// Value 0 is the left or bottom end. The bar is hidden while the whole content is visible.
class ScrollBar : public Control, public DragHandler {
 public:
  Event<float> changed;

  float value() const { return value_; }
  void setValue(float value);
  void setValueSilently(float value);
  float handleSize() const { return handleSize_; }  // the visible fraction of the content
  void setHandleSize(float size);

  DESCRIBED(ScrollBar)

  void onPress(const Press& press) override;
  void onDrag(const Press& press) override;

 protected:
  void onCreated() override { showValue(); }

 private:
  void showValue();

  Fraction value_ = 0, handleSize_ = 1;
  bool vertical_ = false;
  Ref<Rectangle> handle_;
};

// Displays a value from 0 to 1; not interactive.
class ProgressBar : public Component {
 public:
  float value() const { return value_; }
  void setValue(float value);

  DESCRIBED(ProgressBar)

 protected:
  void onCreated() override { setValue(value_); }

 private:
  Fraction value_ = 0;
  Ref<Rectangle> filled_;  // grows from its parent's left end
};

}  // namespace platform
