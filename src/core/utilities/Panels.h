// How panels of the interface appear and leave. A panel takes touches exactly while it is shown, from the first moment
// of its fade on. Empty references are accepted.
#pragma once

#include "platform/interface/Canvas.h"

namespace panels {

inline constexpr float fadeTime = 0.25f;  // seconds

void show(const Ref<CanvasGroup>& panel, bool shown, float seconds = fadeTime);
void showAtOnce(const Ref<CanvasGroup>& panel, bool shown);
void fadeTo(const Ref<CanvasGroup>& panel, float alpha, float seconds = fadeTime);  // 0 hides it
bool isShown(const Ref<CanvasGroup>& panel);  // a fading panel counts as where it is heading

}  // namespace panels
