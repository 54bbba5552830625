// Plays the map's page by touches. Every level counts as built.
#pragma once

#include "career/Seasons.h"
#include "core/GameConstants.h"
#include "core/RunningGame.h"
#include "mapview/page/MapFlag.h"
#include "mapview/page/MapPage.h"

// Helpers through which the tests open the map of one season and act on it as a player's finger
// would. open() offers the levels, picks the season and loads the scene; page(), flagOf() and the
// gestures then look into whatever is loaded, so they need a map that has come up. Nothing is kept
// between calls, since the progress belongs to MainController.
struct MapHands {
  static constexpr int mapSeason = 2;

  static SeasonCareerData& progress() { return *MainController::seasonCareerData; }
  static State_Chapter_Level& stateOf(int level) {
    return progress().careerSeasonChapters[mapSeason].seasonLevel[level]->state_Chapter_Level;
  }
  // From the menu; false if the map does not show.
  static bool open() {
    offerAllLevels();
    progress().chapterSelection = mapSeason;
    DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MAP_MENU, true);
    return waitForMap();
  }
  static bool waitForMap() { return waitFor(GameConstants::SceneIndex::MAP_MENU); }
  static bool waitFor(int scene) {
    // The scene's number is not enough: the loader's container must be inactive too.
    return runUntil(
        [scene] { return Scene::current()->number() == scene && !DynamicLoad::instance->container->isActive(); }, 40);
  }
  static MapPage& page() { return *findAllInScenes<MapPage>()[0]; }
  static void lookAt(Vector3 place, float height) { page().start(page().lookAt(place, height)); }
  static Ref<MapFlag> flagOf(int level) {
    const std::string event = nameOf(progress().careerSeasonChapters[mapSeason].seasonLevel[level]->eventEnum);
    for (const Ref<MapFlag>& flag : findAllInScenes<MapFlag>())
      if (flag->place && flag->place->name() == event) return flag;
    // Null if no flag's place bears the name of the level's event.
    return nullptr;
  }
  // One finger, from right to left.
  static void swipeLeft() {
    const Vector2 screen{static_cast<float>(screenWidth()), static_cast<float>(screenHeight())};
    for (int frame = 0; frame <= 15; ++frame) {
      // Frame 0 presses at 0.8 of the width and frame 15 ends at 0.8 - 0.6 = 0.2.
      const Vector2 place = Vector2{0.8f - 0.04f * static_cast<float>(frame), 0.3f} * screen;
      frame == 0 ? pressTouch(0, place) : moveTouch(0, place);
      runFrame();
    }
    releaseTouch(0);
    runSeconds(0.2f);
  }
  static void tap(const Ref<SceneObject>& widget) {
    RunningGame::tap(widget);
    runSeconds(0.5f);
  }
};
