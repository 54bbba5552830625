/*
 * Runs one short sequence when the scene starts: free assets, save, wait, then open the next
 * scene. takeNextScene() makes the choice and also changes state, so it is to be called once per
 * transition.
 */
#include "services/advertising/AdShowing.h"

#include "content/SeasonInfo.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "events/EventSystemManager.h"
#include "services/account/PlatformServicesManager.h"
#include "stage/Stage.h"
#include "trip/Game.h"

using stage::inSeason;

DESCRIPTION(AdShowing, Component)

namespace {

using GameConstants::SceneIndex;

constexpr double breakSeconds = 1;
// Chapters count from 0, so this is the third one.
constexpr int firstMapChapter = 2;

bool comesFromMapSeason(const SeasonCareerData& seasons) {
  const List<Ref<SeasonChapter>>& chapters = MainController::seasonInfo->seasonChapters;
  const int chapter = seasons.chapterSelection;
  // The range is tested before the list is read: a selection of -1 gives false, and the menu
  // opens.
  return inSeason() && chapter >= 0 && chapter < chapters.count() &&
         chapters[chapter]->seasonDetails._seasontype == Seasontype::MapView;
}

// The map opens only after the first level of the first map chapter has been won.
bool isMapStillClosed(const SeasonCareerData& seasons) {
  return seasons.chapterSelection == firstMapChapter && seasons.levelSelection == 0 &&
         seasons.careerSeasonChapters[firstMapChapter].seasonLevel[0]->state_Chapter_Level !=
             State_Chapter_Level::finished;
}

}  // namespace

Sequence AdShowing::takeBreak() {
  releaseUnusedAssets();
  MainController::platformServicesManager->SaveGame(false);
  co_await seconds(breakSeconds);
  SceneChanging();
}

void AdShowing::SceneChanging() {
  MainController::_eventSystemManager->stopStartSearch();
  MainController::_eventSystemManager->RemovedAllEvent();
  // Kept in a variable because a second call could answer differently: after a win the first call
  // returns the map and clears isGameSucess.
  const int scene = takeNextScene();
  DynamicLoad::instance->OpenScene(scene, scene == SceneIndex::MAP_MENU);
}

int AdShowing::takeNextScene() {
  SeasonCareerData& seasons = *MainController::seasonCareerData;
  // A win goes to the map before the season or chapter is looked at. The cleared flag is saved at
  // once, so that the same win is not used again from the stored record.
  if (seasons.isGameSucess) {
    seasons.isGameSucess = false;
    seasons.SerializedSeasonCareerData();
    return SceneIndex::MAP_MENU;
  }
  if (!comesFromMapSeason(seasons)) return SceneIndex::MENU;
  if (!isMapStillClosed(seasons)) return SceneIndex::MAP_MENU;
  // The menu must not open in season mode while the map is closed. With chapter 2 and level 0
  // selected and that level unfinished, the trip ends here; with level 1 selected it goes to the
  // map.
  Game::gamemode = GameMode::custom_mode;
  return SceneIndex::MENU;
}
