/*
 * Changes the picture behind the menu while a cover hides it. DarkenBackground has to come first
 * and brings the cover up; TransitionBackground then swaps the picture and takes the cover away.
 * Both ask SameBackground, so a switch between screens with the same picture leaves the cover out.
 */
#include "ui/screens/BackgroundManager.h"

#include "core/start/MainController.h"
#include "core/utilities/Panels.h"
#include "ui/ScreenTools.h"
#include "ui/transitions/TweenBase.h"

DESCRIPTION(BackgroundManager, Component, image, blocker, menuBG, storyModeBG)

namespace {

std::string pictureName(const Asset<Texture>& picture) { return picture ? picture->name : ""; }

}  // namespace

void BackgroundManager::BackgroundOn_Off(bool isStatus) {
  // The picture also needs the main menu to be the current play screen, while the cover's object
  // follows isStatus alone.
  image->object().setActive(isStatus && MainController::gamePlayScreen == GamePlayScreen::MainMenu);
  blocker->object().setActive(isStatus);
}

void BackgroundManager::DarkenBackground(ScreenNames screen) {
  BackgroundOn_Off(true);
  // The cover takes as long to appear as the longest delay in the latest group of widgets.
  if (!SameBackground(screen)) panels::show(blocker, true, TweenBase::maxDelay);
}

void BackgroundManager::TransitionBackground(ScreenNames screen) {
  if (SameBackground(screen)) return;
  screens::showPicture(image, GetBackground(screen));
  panels::show(blocker, false, 0.2f);
}

bool BackgroundManager::SameBackground(ScreenNames screen) const {
  // Pictures are compared by name, and two missing ones count as the same.
  return pictureName(image->texture) == pictureName(GetBackground(screen));
}

Asset<Texture> BackgroundManager::GetBackground(ScreenNames screen) const {
  return screen == ScreenNames::seansonChapterLobby || screen == ScreenNames::seasonChapter ? storyModeBG : menuBG;
}
