// Works the season screens of a running game by touches, from the main menu to the start of a story level. Every step
// raises an Error when the player could not take it.
#pragma once

#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonChapterScreenController.h"
#include "career/seasons/SeasonInGameAds.h"
#include "content/SeasonInfo.h"
#include "core/RunningGame.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MenuController.h"
#include "freedrive/FreeDriveMenus.h"
#include "mapview/MapHands.h"
#include "platform/interface/ScrollView.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"

struct SeasonMenus {
  // From the main menu to the season's levels, or to its map. It must be open.
  static void openSeason(int season) {
    tap(&MainController::mainMenuScreenController->object()
             .child("tiles/row/seasons/story")
             ->find<Control>()
             ->object());
    expect(ScreenNames::seansonChapterLobby);
    tap(&lobby().lobbySampleCards[season]->chapterBtn->object());
    tap(&lobby().continueNow->object());
    if (isOnMap(season)) {
      if (!MapHands::waitForMap()) throw Error("The map does not open");
      return;
    }
    expect(ScreenNames::seasonChapter);
    const SeasonInGameAds& offer = *AlertWindow::_instance->seasonInGameAds;  // of the next season, after some levels
    if (screens::isShown(offer.inGameAds)) tap(&offer.closeButton->object());
  }
  // Until the level is loading. It must be open.
  static void startLevel(int season, int level) {
    openSeason(season);
    if (isOnMap(season)) return startFromMap(level);
    const Ref<SceneObject> card = &levels().careerSeasonCards[level]->levelBtn->object();
    const Ref<ScrollView> path = levels().rectTransform->object().findAbove<ScrollView>();
    for (float share = 0; share < 1.05f && !FreeDriveMenus::isReachable(card); share += 0.1f)
      path->setHorizontalPosition(share);
    tap(card);
    if (MainController::seasonCareerData->levelSelection != level) throw Error("The level can't be chosen");
    tap(&levels().seasonCardLevelDetails->startTripWithAds->mainButton->object());
    if (!DynamicLoad::instance->container->isActive()) throw Error("The level does not start");
  }
  // Wins every level before this one.
  static void comeAsFarAs(int season, int level) {
    SeasonCareerData& progress = *MainController::seasonCareerData;
    for (int before = 0; before <= season; ++before) {
      progress.chapterSelection = before;
      const auto& levels = MainController::seasonInfo->seasonChapters[before]->seasonChapterLevels;
      for (int i = 0; i < (before == season ? level : levels.count()); ++i) progress.ChangeFinishedState(levels[i]);
      progress.UnlockChapter(before);
    }
  }
  // The title of the level that the panel offers to start.
  static std::string offeredLevel() { return levels().seasonCardLevelDetails->titleName->text; }

 private:
  static bool isOnMap(int season) {
    return MainController::seasonInfo->seasonChapters[season]->seasonDetails._seasontype == Seasontype::MapView;
  }
  static void startFromMap(int level) {
    runSeconds(0.5f);
    const Ref<MapFlag> flag = MapHands::flagOf(level);
    MapHands::lookAt(flag->place->position(), 60);
    runSeconds(0.5f);
    tap(&flag->button->object());
    tap(&MapHands::page().startLevel->object());
    if (!DynamicLoad::instance->container->isActive()) throw Error("The level does not start");
  }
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
