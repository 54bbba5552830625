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
  static void ActionEventData(const std::function<void()>& action) { action(); }

  DESCRIBED(BackgroundManager)

 protected:
  void onStart() override { _backgroundManager = this; }
};

// Zooms into its first four pictures in turn, 15 s each. The game does not use it.
class BackgroundZoom : public Component {
 public:
  List<Asset<Texture>> sprites;
  Ref<Image> backgroundImage;
  int index = 0;

  void slowZoom();

  DESCRIBED(BackgroundZoom)

 protected:
  void onStart() override { start(zoomForever()); }

 private:
  Sequence zoomForever();
};

// Finds the pictures for a screensaver. The game does not use it.
class BackgroundController : public Component {
 public:
  Ref<Image> loadingBase;
  std::string filePath;       // followed by 0 to 99 and ".jpg"; empty: the game's photos in the pictures folder
  List<int> availableImages;  // the numbers found

  void CheckAvailableImages();
  static Asset<Texture> LoadPNG(const std::string& filePath);  // PNG or JPEG; none if there is no such file

  DESCRIBED(BackgroundController)
};
