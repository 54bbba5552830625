#include "core/utilities/Panels.h"

#include "platform/interface/Tweens.h"

namespace panels {

void show(const Ref<CanvasGroup>& panel, bool shown, float seconds) { fadeTo(panel, shown ? 1 : 0, seconds); }

void fadeTo(const Ref<CanvasGroup>& panel, float alpha, float seconds) {
  if (!panel) return;
  if (fadeEndAlpha(panel) != alpha) fade(panel, alpha, seconds);
  panel->interactable = panel->blocksTouches = alpha != 0;
}

void showAtOnce(const Ref<CanvasGroup>& panel, bool shown) {
  if (!panel) return;
  stopTweens(panel);
  panel->alpha = shown ? 1 : 0;
  panel->interactable = panel->blocksTouches = shown;
}

bool isShown(const Ref<CanvasGroup>& panel) { return panel && fadeEndAlpha(panel) != 0; }

}  // namespace panels
