// The map's page, played by touches: what is offered, how a level starts, and how one leaves.
#include "mapview/MapHands.h"

#include <gtest/gtest.h>

#include "Complaints.h"
#include "ExpectLegible.h"
#include "career/GameDataForCareerWeekDays.h"
#include "content/AllAssetManager.h"
#include "core/records/OptionsData.h"
#include "freedrive/endscreens/CareerModeEndScreenController.h"
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "mapview/page/CameraControl.h"
#include "mapview/train/MapTrainManager.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"
#include "presentation/SoundManager.h"
#include "stage/Stage.h"
#include "trip/RunningTrip.h"
#include "ui/overlay/AlertWindow.h"

using Hands = MapHands;
using Zelvoran2::MiniMap::MapTrain::MapTrain;
using Zelvoran2::MiniMap::MapTrain::MapTrainManager;

namespace {

// Asks the manager of the map that is loaded, so it can be used once the map is open, and for
// stations that have a node there.
Vector3 stationAt(StationName station) { return MapTrainManager::instance->GetStationNodeItem(station)->position(); }

}  // namespace

// One long way through the page: a new player's map, the first lesson, its end screen, the map
// again with the train's trip, and last a restart that must find the same progress.
TEST(MapPage, LeadsToALessonAndTheLessonBackToTheMap) {
  RunningTrip trip;
  ASSERT_TRUE(trip.game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  EXPECT_TRUE(Hands::flagOf(0)->next->isActive());
  EXPECT_TRUE(Hands::flagOf(1)->locked->isActive());
  EXPECT_EQ(Hands::page().score->text, "0 / 11");

  // A locked level may be read about, but its card must not let it start.
  Hands::tap(&Hands::flagOf(1)->button->object());
  EXPECT_FALSE(Hands::page().startLevel->interactable);
  Hands::tap(&Hands::page().closeCard->object());
  Hands::tap(&Hands::flagOf(0)->button->object());
  EXPECT_EQ(Hands::page().title->text, "Lesson one");
  EXPECT_EQ(Hands::page().leg->text, "Surat – Bharuch");
  Hands::tap(&Hands::page().startLevel->object());
  ASSERT_TRUE(Hands::waitFor(GameConstants::SceneIndex::GAME));
  // The scene alone would not show which level was loaded; the day's event does.
  EXPECT_EQ(stage::day()->_chapterEventType, EventEnum::gameStartHelp);

  // A function and not a reference, so the end screen is looked up at each call, when the game
  // scene is there.
  const auto report = [] {
    return RunningTrip::hub().smileyMenuController->careerModeEndScreenController->mapViewEndScreenMapViewController;
  };
  // Nobody touches the controls here. The lesson has to reach its end screen without help, which
  // is why the limit is so much longer than elsewhere.
  ASSERT_TRUE(runUntil([&] { return report()->continueCanvas->alpha == 1; }, 150)) << "the guide drives";
  Hands::tap(&report()->continueBtn->object());
  ASSERT_TRUE(Hands::waitForMap());
  // Taken after the return, because the map has been loaded anew and has a train of its own.
  const Ref<MapTrain> train = MapTrainManager::instance->_mapTrain;
  EXPECT_TRUE(runUntil([&] { return train->isRunning(); }, 3)) << "it runs the leg that was won";
  EXPECT_TRUE(Hands::flagOf(1)->next->isActive());
  const SceneObject& view = Hands::page().rig->object();
  // The height while the train is still on its way, to measure the later rise against.
  const float low = view.position().y;
  // A short tap in the middle of the trip. It must neither stop the train nor cancel the camera's
  // move that follows the arrival.
  pressTouch(0, {0.5f * static_cast<float>(screenWidth()), 0.2f * static_cast<float>(screenHeight())});
  runSeconds(0.1f);
  releaseTouch(0);
  EXPECT_TRUE(runUntil([&] { return !train->isRunning(); }, 20));
  EXPECT_LT(distance(train->object().position(), stationAt(StationName::Bharuch)), 5);
  // The camera starts its rise after the train has stopped, so it gets time of its own before its
  // height is read.
  runSeconds(3.5f);
  EXPECT_GT(view.position().y, low + 30) << "it rises to show what is next, whoever tapped on the way";
  EXPECT_TRUE(Hands::page().card->interactable);
  EXPECT_EQ(Hands::page().title->text, "Lesson two");

  // Leaving the game and starting it again shows that the won level, the score and the train's
  // place outlast the run.
  trip.game.leave();
  ASSERT_TRUE(trip.game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  EXPECT_TRUE(Hands::flagOf(0)->won->isActive());
  EXPECT_TRUE(Hands::flagOf(1)->next->isActive());
  EXPECT_EQ(Hands::page().score->text, "1 / 11");
  // No trip is awaited this time: the train has to stand at the last station reached as soon as
  // the map is open.
  EXPECT_LT(distance(MapTrainManager::instance->_mapTrain->object().position(), stationAt(StationName::Bharuch)), 5);
}

TEST(MapPage, ALevelThatCannotBeOpenedLeavesTheMapAsItWas) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  // With the route missing and the device offline, as it is at the start of each test, the level
  // has nothing to load.
  game.setRoutes(DownloadState::not_downloaded);
  // No flag was tapped before this. The map opens with the card of the next level already up.
  Hands::tap(&Hands::page().startLevel->object());
  ASSERT_TRUE(Hands::waitForMap()) << "there is no network to download the route";
  runSeconds(3);
  EXPECT_EQ(Hands::page().description->text, "PLEASE CHECK YOUR NETWORK");
  // The attempt to start must be undone completely: the music plays, the listener is on at full
  // volume, and the picture has its colours back.
  EXPECT_TRUE(MainController::soundManager->menuBGLoop->isPlaying());
  EXPECT_TRUE(Hands::page().rig->gameCamera->object().find<Listener>()->enabled() && Listener::volume == 1);
  EXPECT_FALSE(Hands::page().view->cameraGrayScale->enabled());

  // The second failure differs in one point: the player turns to another level before the message
  // is due.
  Hands::tap(&Hands::page().startLevel->object());
  ASSERT_TRUE(Hands::waitForMap());
  Hands::tap(&Hands::page().closeCard->object());
  Hands::tap(&Hands::flagOf(1)->button->object());
  // Read before the 3 s in which the message of the failed level would arrive, so a late message
  // would show as a change.
  const std::string about = Hands::page().description->text;
  runSeconds(3);
  EXPECT_EQ(Hands::page().description->text, about) << "the message belongs to another level";
  Hands::tap(&Hands::page().closeCard->object());
  Hands::lookAt(stationAt(StationName::Bharuch), 60);  // from above there is nowhere to go
  runSeconds(0.5f);
  const SceneObject& view = Hands::page().rig->object();
  const float before = view.position().x;
  Hands::swipeLeft();
  // A finger that goes left pulls the map along, so the view moves towards greater x.
  EXPECT_GT(view.position().x, before + 5);

  Hands::page().ShowLevel(0);
  Hands::tap(&Hands::page().startLevel->object());
  ASSERT_TRUE(Hands::waitForMap());
  runSeconds(3);
  // The route comes back after three failed attempts, so this also shows that none of them left
  // the button dead.
  game.setRoutes(DownloadState::built_in);
  Hands::tap(&Hands::page().startLevel->object());
  EXPECT_TRUE(Hands::waitFor(GameConstants::SceneIndex::GAME)) << "the card still starts the level";
}

TEST(MapPage, ALevelWhoseLandIsDamagedLeadsToTheMenuWhichSaysWhy) {
  // Announced before anything is loaded, because the complaint comes in the middle of the trip's
  // start.
  expectComplaint("cannot be loaded");
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  offerAllLevels();
  Hands::stateOf(0) = State_Chapter_Level::finished;  // from then on trips end on the map
  ASSERT_TRUE(Hands::open());
  Hands::page().ShowLevel(1);
  // Every route loses its file, so it does not matter which of them the level would use.
  for (const Ref<RouteClass>& route : MainController::routeInfo->routeClass)
    route->object().find<AssetBundleClass>()->local_link = "Lost";
  Hands::tap(&Hands::page().startLevel->object());
  ASSERT_TRUE(Hands::waitFor(GameConstants::SceneIndex::MENU));
  // The window may open a little after the menu has come up, so it is awaited and not asked for at
  // once.
  ASSERT_TRUE(runUntil([] { return AlertWindow::_instance->isOpen(); }, 2));
  EXPECT_EQ(AlertWindow::_instance->title->text, "THE TRIP CANNOT START");
}

TEST(MapPage, OnlyClaimingAWonLevelOpensTheNext) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  offerAllLevels();
  Hands::stateOf(0) = State_Chapter_Level::finished;  // as the end screen leaves it
  // Finishing a level does not open the next by itself. Opening the map does, as the same question
  // shows after open().
  EXPECT_EQ(Hands::stateOf(1), State_Chapter_Level::locked);
  ASSERT_TRUE(Hands::open());
  EXPECT_EQ(Hands::stateOf(1), State_Chapter_Level::playable);
  EXPECT_TRUE(Hands::flagOf(0)->won->isActive());
  EXPECT_TRUE(Hands::flagOf(1)->next->isActive());

  Hands::tap(&Hands::flagOf(0)->button->object());
  EXPECT_TRUE(Hands::page().startLevel->interactable) << "a finished level can be played again";
  // A fixed place and height, so that the check of the writing sees the same part of the map on
  // each run.
  Hands::lookAt({6, 1, 34}, 106);
  runSeconds(0.5f);
  expectLegible("the map");
}

TEST(MapPage, HasAFlagAWayAndATrainForEveryLevel) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  // Collected once before the loop, since the models in the scene are the same for all levels.
  const auto models = findAllInScenes<Zelvoran2::MiniMap::MapTrain::MapTrainCompartmentData>();
  for (const Ref<SeasonChapterLevel>& level :
       MainController::seasonInfo->seasonChapters[Hands::mapSeason]->seasonChapterLevels) {
    // The same checks run for each level, and this adds the level's name to whatever fails.
    SCOPED_TRACE(level->object().name());
    const GameDataForCareerWeekDays& trip = *level->playingData._gameDataForCareerWeekDays;
    // A level finds its flag through this name, so a place that is called otherwise would leave
    // the level without one.
    EXPECT_TRUE(Hands::page().places->child(nameOf(trip._chapterEventType)));
    // Each stop needs a node on the map's railway, or the train could not be sent there.
    for (const Shared<StationListClass>& stop : trip.stationList)
      EXPECT_TRUE(MapTrainManager::instance->GetStationNodeItem(stop->stationName));
    EXPECT_TRUE(std::ranges::any_of(models, [&](const auto& model) { return model->trainEngine == trip.engineId; }));
    EXPECT_TRUE(std::ranges::any_of(models, [&](const auto& model) { return model->trainCoach == trip.coachId; }));
  }
}

TEST(MapPage, TellsWhatALevelIsAboutInEveryLanguage) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  MapPage& page = Hands::page();
  const int levels = MainController::seasonInfo->seasonChapters[Hands::mapSeason]->seasonChapterLevels.count();
  for (int language = 0; language < 9; ++language) {
    // Set before ShowLevel, which fills in the labels, so that they are written in this language.
    MainController::optionData->language = language;
    for (int level = 0; level < levels; ++level) {
      page.ShowLevel(level);
      if (level == 0) runSeconds(0.5f);  // until the card is up
      for (const Ref<Label>& label : {page.title, page.description}) legible::checkLetters(*label, "");
    }
  }
}

TEST(MapPage, FingersMoveTheViewAndItStaysOverTheMap) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  // The card is up when the map opens, and the gestures are meant for the map.
  Hands::tap(&Hands::page().closeCard->object());
  const SceneObject& view = Hands::page().rig->object();
  const Vector2 screen{static_cast<float>(screenWidth()), static_cast<float>(screenHeight())};
  const float highest = view.position().y;
  for (int pinch = 0; pinch < 12; ++pinch) {
    for (int frame = 0; frame <= 15; ++frame) {
      // In 16 frames the fingers go from 0.05 to 0.35 of the width on either side of the middle,
      // so they end at 0.15 and 0.85.
      const float apart = 0.05f + 0.02f * static_cast<float>(frame);
      for (int finger : {0, 1}) {
        const Vector2 place = Vector2{0.5f + (finger == 0 ? -apart : apart), 0.55f} * screen;
        frame == 0 ? pressTouch(finger, place) : moveTouch(finger, place);
      }
      // Runs after both fingers have been placed, so the page sees them move in the same frame.
      runFrame();
    }
    releaseTouch(0), releaseTouch(1);
    runSeconds(0.2f);
  }
  EXPECT_LT(view.position().y, highest - 50);

  const float before = view.position().x;
  Hands::swipeLeft();
  EXPECT_GT(view.position().x, before + 5);
  // One swipe moves the view by more than 5 units. Twenty more would carry it far off if nothing
  // held it at the edge.
  for (int i = 0; i < 20; ++i) Hands::swipeLeft();
  EXPECT_LT(view.position().x, 100) << "Surat's bay is the end of the map";

  // Two thumbs that only touch the glass leave the view to the train that it follows.
  shunting::CameraControl& rig = *Hands::page().rig;
  // A flag stands in for the train, as any object can be followed.
  rig.SetFollowTarget(Hands::flagOf(0)->object());
  for (int finger : {0, 1}) pressTouch(finger, Vector2{0.3f + 0.3f * static_cast<float>(finger), 0.3f} * screen);
  runSeconds(0.2f);
  for (int finger : {0, 1}) releaseTouch(finger);
  runSeconds(0.2f);
  EXPECT_TRUE(rig.FollowTarget());
  // A finger that really moves takes the view over, and the camera lets go of what it followed.
  Hands::swipeLeft();
  EXPECT_FALSE(rig.FollowTarget());
}

// In the season's mode the lobby would send the player straight back to the map.
TEST(MapPage, TheBackKeyLeadsToTheMenu) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  ASSERT_TRUE(Hands::open());
  Game::gamemode = GameMode::seasonChapter;
  Hands::tap(&Hands::flagOf(0)->button->object());
  const auto pressBack = [] {
    pressKey(Key::back);
    releaseKey(Key::back);
    runSeconds(0.5f);
  };
  pressBack();  // closes the card
  // The first press is used up by the card, and the player is still on the map.
  EXPECT_EQ(Hands::page().card->alpha, 0);
  pressBack();
  EXPECT_TRUE(Hands::waitFor(GameConstants::SceneIndex::MENU));
  // Leaving has to change the mode as well, or the lobby would act on the season's mode again.
  EXPECT_EQ(Game::gamemode, GameMode::custom_mode);
}
