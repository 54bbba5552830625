// What lies behind the menu screens.
#pragma once

#include "platform/interface/Image.h"
#include "ui/ScreenType.h"

// A full-screen picture chosen by screen, and a dark cover that hides the moment at which it changes. Where a screen
// has no picture, the menu scene's station shows.
class BackgroundManager : public Component {
 public:
  static inline Ref<BackgroundManager> _backgroundManager;

  Ref<Image> image;
  Ref<CanvasGroup> blocker;            // the cover
  Asset<Texture> menuBG, storyModeBG;  // the second for the two season screens

  void BackgroundOn_Off(bool isStatus);           // off while a screen shows a scene of its own
  void DarkenBackground(ScreenNames screen);      // before a switch to that screen
  void TransitionBackground(ScreenNames screen);  // after it
  bool SameBackground(ScreenNames screen) const;
  Asset<Texture> GetBackground(ScreenNames screen) const;
  static void ActionEventData(const std::function<void()>& action) { action(); }  // the game does not use it

  DESCRIBED(BackgroundManager)

 protected:
  void onStart() override { _backgroundManager = this; }
};
