// Tweens for widgets. motion/Tween.h has the general rules.
//
//   fade(panel, 1, 0.25f);
//   co_await slideTo(card, {0, -40}, 0.3f);
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Graphic.h"
#include "platform/interface/Rectangle.h"
#include "platform/motion/Tween.h"

namespace platform {

Tween fade(Ref<CanvasGroup> group, float alpha, float seconds, const TweenOptions& options = {});
// The alpha that the running fade will end on, or the current one. Compare with this to see whether a fade is needed.
float fadeEndAlpha(Ref<CanvasGroup> group);

Tween fade(Ref<Graphic> graphic, float alpha, float seconds, const TweenOptions& options = {});
Tween tint(Ref<Graphic> graphic, Color color, float seconds, const TweenOptions& options = {});

Tween slideTo(Ref<Rectangle> widget, Vector2 anchoredPosition, float seconds, const TweenOptions& options = {});
Tween sizeTo(Ref<Rectangle> widget, Vector2 size, float seconds, const TweenOptions& options = {});

}  // namespace platform
