// Tweens of what widgets have: see motion/Tween.h for how they run and end.
//
//   fade(panel, 1, 0.25f);
//   co_await slideTo(card, {0, -40}, 0.3f);
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Graphic.h"
#include "platform/interface/Rectangle.h"
#include "platform/motion/Tween.h"

namespace platform {

// How opaque a group is.
Tween fade(Ref<CanvasGroup> group, float alpha, float seconds, const Gliding& how = {});
// What it will be when its fade has ended: whoever asks whether a fade is needed compares with this.
float comingAlpha(Ref<CanvasGroup> group);

Tween fade(Ref<Graphic> graphic, float alpha, float seconds, const Gliding& how = {});
Tween tint(Ref<Graphic> graphic, Color color, float seconds, const Gliding& how = {});

// From its anchors to its pivot.
Tween slideTo(Ref<Rectangle> widget, Vector2 anchoredPosition, float seconds, const Gliding& how = {});
Tween sizeTo(Ref<Rectangle> widget, Vector2 size, float seconds, const Gliding& how = {});

}  // namespace platform
