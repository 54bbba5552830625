// Moving pictures behind the menu. The game does not use them.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"

// Zooms into its first four pictures in turn, 15 s each.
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

// Finds the pictures for a screensaver.
class BackgroundController : public Component {
 public:
  Ref<Image> loadingBase;
  std::string filePath;       // followed by 0 to 99 and ".jpg"; empty: the game's photos in the pictures folder
  List<int> availableImages;  // the numbers found

  void CheckAvailableImages();
  static Asset<Texture> LoadPNG(const std::string& filePath);  // PNG or JPEG; none if there is no such file

  DESCRIBED(BackgroundController)
};
