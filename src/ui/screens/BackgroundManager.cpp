#include "ui/screens/BackgroundManager.h"

#include "core/start/MainController.h"
#include "core/utilities/Panels.h"
#include "platform/motion/Tween.h"
#include "ui/ScreenTools.h"
#include "ui/transitions/TweenBase.h"

DESCRIPTION(BackgroundManager, Component, image, blocker, menuBG, storyModeBG)
DESCRIPTION(BackgroundZoom, Component, sprites, backgroundImage)
DESCRIPTION(BackgroundController, Component, loadingBase, filePath, CheckAvailableImages)

namespace {

constexpr float zoomTime = 15;

std::string pictureName(const Asset<Texture>& picture) { return picture ? picture->name : ""; }

}  // namespace

void BackgroundManager::BackgroundOn_Off(bool isStatus) {
  image->object().setActive(isStatus && MainController::gamePlayScreen == GamePlayScreen::MainMenu);
  blocker->object().setActive(isStatus);
}

void BackgroundManager::DarkenBackground(ScreenNames screen) {
  BackgroundOn_Off(true);
  if (!SameBackground(screen)) panels::show(blocker, true, TweenBase::maxDelay);
}

void BackgroundManager::TransitionBackground(ScreenNames screen) {
  if (SameBackground(screen)) return;
  screens::showPicture(image, GetBackground(screen));
  panels::show(blocker, false, 0.2f);
}

bool BackgroundManager::SameBackground(ScreenNames screen) const {
  return pictureName(image->texture) == pictureName(GetBackground(screen));
}

Asset<Texture> BackgroundManager::GetBackground(ScreenNames screen) const {
  return screen == ScreenNames::seansonChapterLobby || screen == ScreenNames::seasonChapter ? storyModeBG : menuBG;
}

void BackgroundZoom::slowZoom() {
  stopTweens(Ref<SceneObject>(&backgroundImage->object()));
  backgroundImage->object().setScale(1);
  backgroundImage->texture = sprites[index];
  scaleTo(&backgroundImage->object(), 1.5f, zoomTime);
}

Sequence BackgroundZoom::zoomForever() {
  for (index = 0;; index = (index + 1) % 4) {
    slowZoom();
    co_await seconds(zoomTime);
  }
}

void BackgroundController::CheckAvailableImages() {
  const std::string prefix = filePath.empty() ? picturesFolder() + "/Tarvalo/TarvaloSim_00" : filePath;
  availableImages.clear();
  for (int n = 0; n < 100; ++n)
    if (fileExists(prefix + text(n) + ".jpg")) availableImages.add(n);
}

Asset<Texture> BackgroundController::LoadPNG(const std::string& filePath) {
  if (!fileExists(filePath)) return nullptr;
  return Asset<Texture>(Texture::read(readFile(filePath), filePath));
}
