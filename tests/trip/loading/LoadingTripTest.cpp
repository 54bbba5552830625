// The set-up of the driving scene: what it builds, and how it gives up.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "content/AllAssetManager.h"
#include "core/GameConstants.h"
#include "core/records/OptionsData.h"
#include "network/cities/Routeinfo.h"
#include "network/routing/TrainPathFinder.h"
#include "trains/building/TrainData.h"
#include "trip/RunningTrip.h"
#include "trip/cab/DrivingController.h"
#include "trip/loading/LoadRouteAssets.h"
#include "trip/loading/StationAssets.h"
#include "ui/overlay/AlertWindow.h"

namespace {

struct LoadingTrip : testing::Test, RunningTrip {
  static GameData& plan() { return *MainController::_gameData; }
  static AssetBundleClass& route() {
    return *MainController::routeInfo->routeClass[plan().route_id]->object().find<AssetBundleClass>();
  }
  static List<int> loadedCities() {
    List<int> ids;
    for (const RouteObject& city : Game::loadRouteAsstes->routeObject) ids.add(city.id);
    return ids;
  }
};

TEST_F(LoadingTrip, WhatIsMissingEndsInTheMenuWithAMessageEveryTime) {
  const std::pair<const char*, std::function<void()>> faults[] = {
      {"engine 9999 cannot be loaded", [] { plan().StationList[0]->engineId = 9999; }},
      {"no route to station", [] { plan().route_id += 1; }},
      {"coach 202 cannot be loaded", [] { MainController::allAssetManager->GetAssetFromID(202)->local_link = "Lost"; }},
      {"route 0 cannot be loaded", [] { route().local_link = "Lost"; }}};
  for (const auto& [cause, provoke] : faults) {
    SCOPED_TRACE(cause);
    expectComplaint(cause);
    ASSERT_TRUE(prepare());
    provoke();
    DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::GAME, false);
    ASSERT_TRUE(runUntil([] { return Scene::current()->number() == GameConstants::SceneIndex::AD_SHOW; }, 5));
    ASSERT_TRUE(waitForMenu());
    runSeconds(1);
    ASSERT_TRUE(AlertWindow::_instance->isOpen());
    EXPECT_EQ(AlertWindow::_instance->title->text, "THE TRIP CANNOT START");
    AlertWindow::_instance->CloseDialogueBox(false);
  }
}

TEST_F(LoadingTrip, GivesUpWhenAStepOfItsSetUpFails) {
  expectComplaint("there is no");
  expectComplaint("its set-up did not finish");
  ASSERT_TRUE(prepare());
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::GAME, false);
  ASSERT_TRUE(runUntil([] { return Game::inputController != nullptr; }));
  hub().scoreController = nullptr;
  EXPECT_TRUE(runUntil([] { return Scene::current()->number() == GameConstants::SceneIndex::MENU; }, 35));
}

TEST_F(LoadingTrip, KeepsTheCitiesOfTheLegLoadedUpToTheDetailLevel) {
  ASSERT_TRUE(start({.via = {StationName::Chennai, StationName::Vaaniyambadi}}));
  // Every city of the route gets one set: a piece for level 0, and one for a level that no device reaches.
  LoadRouteAssets& loader = *Game::loadRouteAsstes;
  loader.UnloadScene();
  ASSERT_TRUE(runUntil([&] { return !loader.exitRoutine; }));
  loader._BenchRouteData.clear();  // those of the real cities
  Ref<AssetDetail> scenery = SceneObject::make("scenery")->add<AssetDetail>();
  scenery->assets.add({List<Ref<SceneObject>>(7)});
  scenery->assets[0].details[0] = SceneObject::make("hut");
  scenery->assets[0].details[6] = SceneObject::make("flowers");
  loader.stationAssets = SceneObject::make("route")->add<StationAssets>();
  for (int id : {1, 3, 4, 5}) loader.stationAssets->_stationDetails.add({scenery->object(), id});

  loader.start(loader.InstantiateObject(false));
  runSeconds(1);
  EXPECT_EQ(loadedCities(), (List<int>{1, 3}));
  ASSERT_TRUE(Scene::named("scenes/cities/City0"));
  Ref<SceneObject> chennai = Scene::named("scenes/cities/City0")->roots()[0],
                   arakkonam = Scene::named("scenes/cities/City1")->roots()[0];
  EXPECT_EQ(chennai->childCount(), 1);

  ASSERT_TRUE(startEngine() && runToNextStop() && waitUntilReadyToLeave());
  EXPECT_EQ(loadedCities(), (List<int>{3, 4}));
  EXPECT_FALSE(chennai);
  EXPECT_TRUE(arakkonam) << "it stays as it is";
  EXPECT_EQ(loader._BenchRouteData.count(), 2);
}

TEST_F(LoadingTrip, NameBoardsAreLitAtNight) {
  for (const float hour : {10.0f, 22.0f}) {
    if (MainController::instance) game.kill();
    ASSERT_TRUE(start({.hour = hour}));
    EXPECT_EQ(Asset<Material>::load("materials/name-board.json")->keyword("_EMISSION"), hour == 22);
  }
}

TEST(StationScenery, DecorationsWaitForTheirDayAndAFinishedWingReplacesItsShell) {
  const Ref<SceneObject> hall = spawn("scenery/decked-hall");
  runFrame();
  for (const Ref<SceneObject>& decoration : hall->find<AssetDetail>()->stationDecorations)
    EXPECT_FALSE(decoration->isActive());
  hall->destroyNow();
  for (auto [state, isComplete] : {std::pair{State_Building_Status::under_Construction, false},
                                   {State_Building_Status::complete_Construction, true}}) {
    const Ref<SceneObject> building = spawn("scenery/new-wing");
    building->find<BuildingConstruction>()->constructionData.constructionObjects[0].state_Building_Status = state;
    runFrame();
    EXPECT_EQ(building->child("wing")->isActive(), isComplete);
    EXPECT_EQ(building->child("shell")->isActive(), !isComplete);
    building->destroyNow();
  }
}

TEST(SceneryDetail, FollowsQualityAndFreeMemory) {
  for (auto [quality, megabytes, level] : {std::array{1, 8000, 0}, {3, 900, 0}, {3, 1500, 2}, {3, 2000, 3}})
    EXPECT_EQ(LoadRouteAssets::detailLevel(quality, megabytes), level) << quality << ", " << megabytes;
}

TEST_F(LoadingTrip, TheOptionChoosesOneOfThreeLeverSets) {
  ASSERT_TRUE(prepare({.coaches = 15}));
  MainController::optionData->gamePlayData[1].gamePlayButton = 1;
  ASSERT_TRUE(open());
  EXPECT_EQ(findAllInScenes<DrivingController>(Among::all).count(), 1);
  EXPECT_FALSE(hub().drivingControls->object().findAbove<InputController>()) << "the engine's own set";
  EXPECT_EQ(Game::player->find<TrainData>()->currentCoach->trainModel.count(), 15);
  EXPECT_TRUE(startEngine());
}

TEST_F(LoadingTrip, CoachesToBeCoupledWaitAtTheTarget) {
  ASSERT_TRUE(prepare({.via = {StationName::Chennai, StationName::Vaaniyambadi}}));
  plan().StationList[1]->trainState = TrainState::couple;
  ASSERT_TRUE(open() && startEngine());
  Ref<TrainData> train = Game::player->find<TrainData>();
  EXPECT_EQ(train->units().count(), 1);
  ASSERT_TRUE(runUntil([&] { return train->connectedCoach != nullptr; }, 5));
  EXPECT_EQ(train->connectedCoach->trainModel.count(), 6);
}

}  // namespace
