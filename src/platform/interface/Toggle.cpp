#include "platform/interface/Toggle.h"

namespace platform {

DESCRIPTION(Toggle, Control, oneOfSiblings, on_, onChange_, mark_, knob_, setOn)

void Toggle::setOn(bool on) {
  if (on == on_) return;
  on_ = on;
  if (on && oneOfSiblings)
    for (const Ref<SceneObject>& sibling : object().parent() ? object().parent()->children() : List<Ref<SceneObject>>())
      if (Ref<Toggle> other = sibling->find<Toggle>(); other && other != this) other->setOn(false);
  auto listeners = changed;
  runAll(onChange_);
  listeners.raise(on);
}

void Toggle::setOnSilently(bool on) { on_ = on; }

void Toggle::onClick(const Press&) {
  if (isUsable()) setOn(!on_ || oneOfSiblings);
}

void Toggle::onFrame() {
  constexpr float slideTime = 0.12f;
  if (shown_ != (on_ ? 1.0f : 0.0f)) showValue(realFrameTime() / slideTime);
}

void Toggle::showValue(float step) {
  shown_ = moveTowards(clamp01(shown_), on_ ? 1 : 0, step);
  if (mark_) mark_->color.a = shown_;
  if (!knob_) return;
  knob_->setPivot({shown_, 0.5f});
  knob_->setAnchors({{shown_, 0.5f}, {shown_, 0.5f}});
  knob_->setAnchoredX(0);
}

}  // namespace platform
