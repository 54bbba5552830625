/*
 * Turns presses and drags into a value, and a value into the anchors of a fill or a handle, so
 * that these keep their proportions when the parent is resized. Input runs from onPress() or
 * onDrag() through a fraction of a rectangle to setValue(), which stores the value, redraws and
 * then notifies; the silent setters skip the last step. The progress bar shares only the drawing.
 */
#include "platform/interface/Slider.h"

namespace platform {

DESCRIPTION(Slider, Control, from_, to_, value_, wholeNumbers_, direction_, onChange_, filled_, handle_, setValue)
DESCRIPTION(ScrollBar, Control, value_, handleSize_, vertical_, handle_, setValue)
DESCRIPTION(ProgressBar, Component, value_, filled_, setValue)

namespace {

// A screen position as fractions of an object's rectangle, from its lower left corner.
Vector2 fractionAt(const SceneObject& room, Vector2 position) {
  Rectangle* rectangle = rectangleOf(room);
  if (!rectangle) return {};
  Vector3 local = room.toLocal({position.x, position.y, room.position().z});
  Rect area = rectangle->rect();
  // Not clamped: a point outside gives less than 0 or more than 1. The lower bound of 1 avoids
  // dividing by an empty side.
  return {(local.x - area.x) / std::max(area.width, 1.0f), (local.y - area.y) / std::max(area.height, 1.0f)};
}

// Anchors the part between two fractions of its parent's width or height.
void stretch(const Ref<Rectangle>& part, bool vertical, float from, float to) {
  if (!part) return;
  Anchors anchors = part->anchors();
  (vertical ? anchors.lowerLeft.y : anchors.lowerLeft.x) = from;
  (vertical ? anchors.upperRight.y : anchors.upperRight.x) = to;
  // setAnchors() keeps the part in place by changing its offsets; restoring the old ones makes it
  // move with the new anchors instead.
  Vector2 low = part->lowerLeftOffset(), high = part->upperRightOffset();
  part->setAnchors(anchors);
  part->setOffsets(low, high);
}

}  // namespace

// Slider --------------------------------------------------------------------------------------------------------------

float Slider::fitting(float value) const {
  // The range may run backwards, such as 10 to 0, but std::clamp needs its bounds in order.
  value = std::clamp(value, std::min(from_, to_), std::max(from_, to_));
  return wholeNumbers_ ? static_cast<float>(rounded(value)) : value;
}

float Slider::fraction() const { return to_ == from_ ? 0 : (value_ - from_) / (to_ - from_); }

void Slider::setValue(float value) {
  if (fitting(value) == value_) return;
  setValueSilently(value);
  auto listeners = changed;
  runAll(onChange_);
  listeners.raise(value_);
}

void Slider::setValueSilently(float value) {
  value_ = fitting(value);
  showValue();
}

void Slider::setRange(float from, float to) {
  from_ = from;
  to_ = to;
  setValue(value_);
  // setValue() redraws only if the value changes; 5 stays valid when 0 to 10 becomes 0 to 20, yet
  // its fraction drops from 0.5 to 0.25.
  showValue();
}

void Slider::showValue() {
  bool reversed = direction_ == SlideDirection::left || direction_ == SlideDirection::down;
  // Reversed, a fraction of 0.3 puts the handle at 0.7 and fills from there to 1.
  float at = reversed ? 1 - fraction() : fraction();
  reversed ? stretch(filled_, isVertical(), at, 1) : stretch(filled_, isVertical(), 0, at);
  stretch(handle_, isVertical(), at, at);
}

void Slider::onPress(const Press& press) {
  Control::onPress(press);
  onDrag(press);
}

// A drag across the slider's axis goes to the enclosing scroll view.
bool Slider::wantsDrag(const Press& press) const {
  Vector2 way = press.position - press.start;
  return (std::abs(way.y) > std::abs(way.x)) == isVertical();
}

void Slider::onDrag(const Press& press) {
  if (isHeldBy(press)) follow(press.position);
}

void Slider::follow(Vector2 position) {
  // Measures in the parent of the part that shows the value, as stretch() anchors it there.
  SceneObject* part = handle_ ? &handle_->object() : filled_ ? &filled_->object() : &object();
  Vector2 at = fractionAt(part == &object() ? object() : *part->parent(), position);
  float share = direction_ == SlideDirection::right  ? at.x
                : direction_ == SlideDirection::left ? 1 - at.x
                : direction_ == SlideDirection::up   ? at.y
                                                     : 1 - at.y;
  setValue(from_ + clamp01(share) * (to_ - from_));
}

// ScrollBar -----------------------------------------------------------------------------------------------------------

void ScrollBar::setValue(float value) {
  if (Fraction(value) == value_) return;
  setValueSilently(value);
  auto listeners = changed;
  listeners.raise(value_);
}

void ScrollBar::setValueSilently(float value) {
  value_ = value;
  showValue();
}

void ScrollBar::setHandleSize(float size) {
  if (Fraction(size) == handleSize_) return;
  handleSize_ = size;
  showValue();
}

void ScrollBar::showValue() {
  // The handle travels only over the track it leaves free: value 0.5 and size 0.2 span 0.4 to 0.6.
  float from = value_ * (1 - handleSize_);
  stretch(handle_, vertical_, from, from + handleSize_);
  bool needed = handleSize_ < 1;
  if (handle_) handle_->object().setActive(needed);
  if (Ref<Graphic> groove = object().find<Graphic>()) groove->setEnabled(needed);
}

void ScrollBar::onPress(const Press& press) {
  Control::onPress(press);
  onDrag(press);
}

void ScrollBar::onDrag(const Press& press) {
  if (!isHeldBy(press) || !handle_ || handleSize_ >= 1) return;
  // Centre the handle on the finger.
  Vector2 at = fractionAt(*handle_->object().parent(), press.position);
  // Inverts showValue(): a finger at 0.5 with a handle of 0.2 gives (0.5 - 0.1) / 0.8 = 0.5. A
  // handle of full size has returned above, as it would divide by zero.
  setValue(((vertical_ ? at.y : at.x) - handleSize_ / 2) / (1 - handleSize_));
}

// ProgressBar ---------------------------------------------------------------------------------------------------------

void ProgressBar::setValue(float value) {
  value_ = value;
  // Draws the stored value rather than the argument, so the fill agrees with value().
  stretch(filled_, false, 0, value_);
}

}  // namespace platform
