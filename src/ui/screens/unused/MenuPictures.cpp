/*
 * Runs a loop of slowly growing pictures, and separately finds numbered picture files on disk and
 * reads single ones into textures.
 */
#include "ui/screens/unused/MenuPictures.h"

#include "platform/motion/Tween.h"
#include "platform/services/Files.h"

DESCRIPTION(BackgroundZoom, Component, sprites, backgroundImage)
DESCRIPTION(BackgroundController, Component, loadingBase, filePath, CheckAvailableImages)

static constexpr float zoomTime = 15;

void BackgroundZoom::slowZoom() {
  // The zoom before may still be running and would work against the reset of the scale.
  stopTweens(Ref<SceneObject>(&backgroundImage->object()));
  backgroundImage->object().setScale(1);
  backgroundImage->texture = sprites[index];
  scaleTo(&backgroundImage->object(), 1.5f, zoomTime);
}

Sequence BackgroundZoom::zoomForever() {
  // The remainder keeps the index from 0 to 3, so `sprites` needs at least four entries.
  for (index = 0;; index = (index + 1) % 4) {
    slowZoom();
    co_await seconds(zoomTime);
  }
}

void BackgroundController::CheckAvailableImages() {
  const std::string prefix = filePath.empty() ? picturesFolder() + "/Tarvalo/TarvaloSim_00" : filePath;
  // Emptied first, so that a repeated search does not list a number twice.
  availableImages.clear();
  // Gaps in the numbering are passed over. The number is appended without padding: after the
  // built-in prefix, 7 gives "007.jpg" and 12 gives "0012.jpg".
  for (int n = 0; n < 100; ++n)
    if (fileExists(prefix + text(n) + ".jpg")) availableImages.add(n);
}

Asset<Texture> BackgroundController::LoadPNG(const std::string& filePath) {
  if (!fileExists(filePath)) return nullptr;
  return Asset<Texture>(Texture::read(readFile(filePath), filePath));
}
