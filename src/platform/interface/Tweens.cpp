#include "platform/interface/Tweens.h"

namespace platform {

namespace {

float groupAlpha(const CanvasGroup& group) { return group.alpha; }
void setGroupAlpha(CanvasGroup& group, float alpha) { group.alpha = alpha; }
float graphicAlpha(const Graphic& graphic) { return graphic.color.a; }
void setGraphicAlpha(Graphic& graphic, float alpha) { graphic.color.a = alpha; }

}  // namespace

Tween fade(Ref<CanvasGroup> group, float alpha, float seconds, const TweenOptions& options) {
  return tween<groupAlpha, setGroupAlpha>(group, alpha, seconds, options);
}

float fadeEndAlpha(Ref<CanvasGroup> group) { return tweenEndValue<groupAlpha, setGroupAlpha>(group); }

Tween fade(Ref<Graphic> graphic, float alpha, float seconds, const TweenOptions& options) {
  return tween<graphicAlpha, setGraphicAlpha>(graphic, alpha, seconds, options);
}

Tween tint(Ref<Graphic> graphic, Color color, float seconds, const TweenOptions& options) {
  return tween<&Graphic::color, [](Graphic& target, Color color) { target.color = color; }>(graphic, color, seconds,
                                                                                            options);
}

Tween slideTo(Ref<Rectangle> widget, Vector2 position, float seconds, const TweenOptions& options) {
  return tween<&Rectangle::anchoredPosition, &Rectangle::setAnchoredPosition>(widget, position, seconds, options);
}

Tween sizeTo(Ref<Rectangle> widget, Vector2 size, float seconds, const TweenOptions& options) {
  return tween<&Rectangle::size, &Rectangle::setSize>(widget, size, seconds, options);
}

}  // namespace platform
