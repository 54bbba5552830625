/*
 * Shows a panel whose bar fills over the given number of seconds, by time alone and not by any
 * loading progress, and hides it at the end.
 */
#include "core/loading/inGameSceneLoadingCanvas.h"

#include "core/texts/LocalizationManager.h"
#include "core/utilities/Panels.h"

DESCRIPTION(inGameSceneLoadingCanvas, Component, loadingBar, loadingText, canvasGroup)

Sequence inGameSceneLoadingCanvas::Initialized(float _loadingTime) {
  constexpr std::size_t mostDots = 5;
  const std::string word = LocalizationManager::TextWritten("LOADING");
  float progress = 0, lastDot = 0;
  loadingBar->setValue(0);
  loadingText->text = word;
  panels::show(canvasGroup, true);
  while (progress <= 0.99f) {
    progress += frameTime() / _loadingTime;
    loadingBar->setValue(clamp01(progress));
    if (progress - lastDot > 0.1f) {
      lastDot = progress;
      loadingText->text += ".";
      // A sixth dot brings back the bare word, so zero to five dots show.
      if (loadingText->text.size() > word.size() + mostDots) loadingText->text = word;
    }
    co_await nextFrame;
  }
  panels::show(canvasGroup, false);
}
