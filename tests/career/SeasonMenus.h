// Works the season screens of a running game by touches, from the main menu to the start of a story level. Every step
// raises an Error when the player could not take it.
#pragma once

#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonChapterScreenController.h"
#include "content/SeasonInfo.h"
#include "core/RunningGame.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MenuController.h"

struct SeasonMenus {
  // Until the level is loading. It must be open.
  static void startLevel(int season, int level) {
    tap(&MainController::mainMenuScreenController->object()
             .child("tiles/row/seasons/story")
             ->find<Control>()
             ->object());
    expect(ScreenNames::seansonChapterLobby);
    tap(&lobby().lobbySampleCards[season]->chapterBtn->object());
    tap(&lobby().continueNow->object());
    expect(ScreenNames::seasonChapter);
    tap(&levels().careerSeasonCards[level]->levelBtn->object());
    if (MainController::seasonCareerData->levelSelection != level) throw Error("The level can't be chosen");
    tap(&levels().seasonCardLevelDetails->startTripWithAds->mainButton->object());
    if (!DynamicLoad::instance->container->isActive()) throw Error("The level does not start");
  }
  // The title of the level that the panel offers to start.
  static std::string offeredLevel() { return levels().seasonCardLevelDetails->titleName->text; }

 private:
  template <class Screen>
  static Screen& screen(ScreenNames name) {
    return *MenuController::ui_manager->MenuScreens[static_cast<int>(name)].as<Screen>();
  }
  static SeasonChapterLobbyScreenController& lobby() {
    return screen<SeasonChapterLobbyScreenController>(ScreenNames::seansonChapterLobby);
  }
  static SeasonChapterScreenController& levels() {
    return screen<SeasonChapterScreenController>(ScreenNames::seasonChapter);
  }
  static void tap(Ref<SceneObject> widget) {
    RunningGame::tap(widget);
    runSeconds(0.8f);
  }
  static void expect(ScreenNames name) {
    if (MenuController::ui_manager->_currentScreenNames != name) throw Error(nameOf(name) + " does not open");
  }
};
