/*
 * Runs the whole game from its menu and changes scenes through the loader, checking what the
 * player sees, hears and can touch meanwhile. A change asked for with OpenScene puts up the
 * loading screen, waits for packages where the target needs them, puts a new load into
 * asyncOperation and makes its container inactive when it is over; the tests watch these fields
 * frame by frame. The game mode, the planned day and the package list are global, so a test sets
 * what its case depends on before it opens a scene.
 */
#include <gtest/gtest.h>

#include <set>

#include "Complaints.h"
#include "content/delivery/AssetInstaller.h"
#include "core/RunningGame.h"
#include "core/loading/CommonCanvasFunctions.h"
#include "core/loading/inGameSceneLoadingCanvas.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "garage/TrainBuilderScreenController.h"
#include "platform/interface/Pointer.h"
#include "presentation/SoundManager.h"
#include "stage/GameData.h"
#include "trip/loading/LoadRouteAssets.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/MainMenuScreenController.h"

namespace {

constexpr int menu = 1, trip = 2, wayBack = 3, map = 4;

// Each test gets a game of its own, standing at the menu. When the start fails, the assertion in
// SetUp keeps the test body from running with empty references.
struct SceneChange : testing::Test {
  RunningGame game;
  Ref<DynamicLoad> loader;
  Ref<LoadingScreenAnimation> clouds;
  Ref<SoundManager> sounds;

  void SetUp() override {
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
    loader = DynamicLoad::instance;
    clouds = loader->_loadingScreenAnimation;
    sounds = MainController::soundManager;
  }

  bool runUntilClosed() {
    return runUntil([&] { return !loader->container->isActive(); });
  }
  // Makes the installer look busy. A change that needs packages then waits until the test clears
  // assetList.
  void queuePackage() {
    Ref<AssetBundleClass> package = SceneObject::make("package")->add<AssetBundleClass>();
    package->file_size = 12;
    MainController::assetInstaller->assetList.add(package);
    MainController::assetInstaller->downloadstate = AssetDownloadState::Downloading;  // and never arrives
  }
};

TEST_F(SceneChange, BackToTheMenuMakesNothingTwice) {
  for (bool withClouds : {false, true}) {
    // A Ref turns false once its object is destroyed, so this one tells later whether the old menu
    // went away.
    Ref<SceneObject> oldMenu = findObject("MenuController");
    const int services = MainController::instance->object().childCount(), roots = allRoots().count();
    loader->OpenScene(menu, withClouds);
    ASSERT_TRUE(runUntilClosed());
    EXPECT_FALSE(oldMenu);
    EXPECT_EQ(MainController::instance->object().childCount(), services);
    EXPECT_EQ(allRoots().count(), roots);
    EXPECT_TRUE(MenuController::ui_manager->currentScreen.as<MainMenuScreenController>());
    EXPECT_TRUE(loader->object().findAllBelow<Image>().empty()) << "something stays on the screen";
  }
  EXPECT_EQ(game.complaints(), "");
}

TEST_F(SceneChange, HappensOnceAfterADoubleTapAlsoInAPausedGame) {
  int warnings = 0;
  loader->sceneReload.add(loader.get(), [&] { ++warnings; });
  // The loading screen has to come and go although game time stands still.
  setTimeScale(0);
  loader->OpenScene(menu, true);
  runFrame();
  loader->OpenScene(menu, false);
  Ref<SceneObject> covered = MainController::mainMenuScreenController->object().child("buttons/language");
  Vector3 place = covered->find<Rectangle>()->centre();
  // The widget found over the centre of a menu button belongs to the loader, so a tap there can't
  // reach the menu beneath.
  EXPECT_EQ(widgetAt({place.x, place.y})->findAbove<DynamicLoad>(), loader);
  // Starts with what the loader holds now, so a size of two means one new load. Holding the
  // pointers also keeps a finished load's address from being used again for the next one, which
  // would hide it.
  std::set<std::shared_ptr<SceneLoad>> loads{loader->asyncOperation};
  ASSERT_TRUE(runUntil([&] {
    loads.insert(loader->asyncOperation);
    return !loader->container->isActive();
  }));
  EXPECT_EQ(loads.size(), 2u);
  EXPECT_GT(warnings, 0);
}

TEST_F(SceneChange, WaitsUntilTheRouteIsGoneAndSilencesTheCounters) {
  Game::loadRouteAsstes = SceneObject::make("route")->add<LoadRouteAssets>();
  Game::loadRouteAsstes->setEnabled(false);  // it has no trip to load
  std::shared_ptr<SceneLoad> load = Scene::open("scenes/cities/City0", Opening::added);
  ASSERT_TRUE(runUntil([&] { return load->done(); }));
  Game::loadRouteAsstes->routeObject.add({"City0", 1});
  Ref<Scene> old = Scene::current(), city = load->scene();
  TrainBuilderScreenController::_trainBuilderScreenController = nullptr;  // or the counters would go with the garage
  loader->OpenScene(menu, false);
  // The added city has to go first, while the menu's scene is still there; that scene is gone by
  // the time the loading screen has closed.
  ASSERT_TRUE(runUntil([&] { return !city; }));
  EXPECT_TRUE(old);
  MainController::playerDetails->CreditCoinSystem(100, true, false, true);
  EXPECT_TRUE(sounds->currencyBGLoop->isPlaying());
  runSeconds(0.1f);  // the count would take twice as long
  EXPECT_FALSE(sounds->currencyBGLoop->isPlaying());
  EXPECT_FALSE(MainController::playerDetails->IsCoreRoutineRunning());
  ASSERT_TRUE(runUntilClosed());
  EXPECT_FALSE(old);
}

TEST_F(SceneChange, ShowsTheBackdropAndCardOfWhatIsComing) {
  auto day = Shared<GameDataForCareerWeekDays>::make();
  day->_chapterName = CareerGenerationType::Express;
  MainController::seasonCareerData->levelSelection = 2;
  struct Case {
    GameMode mode;
    int scene;
    Ref<CanvasGroup> backdrop;
    std::string card;  // empty: none is shown
  };
  using enum GameMode;
  // On the way to the map or back, the conversation backdrop appears without a card, whatever the
  // mode. Elsewhere a season has the game's backdrop and the other modes the normal one, and a
  // custom trip has no card.
  for (const Case& each :
       {Case{seasonChapter, trip, loader->gameBG, "SEASON 1: Twelve on the track"},
        Case{career_mode, trip, loader->normalBG, "CHALLENGE: Mail and Express"},
        Case{custom_mode, trip, loader->normalBG, ""},
        Case{seasonChapter, menu, loader->gameBG, "SEASON 1: Twelve on the track"},
        Case{seasonChapter, map, loader->conversationBG, ""}, Case{career_mode, wayBack, loader->conversationBG, ""}}) {
    SCOPED_TRACE(nameOf(each.mode) + " to " + text(each.scene));
    Game::gamemode = each.mode;
    // Only a trip gets a planned day; the season's card on the way to the menu has to do without
    // one.
    MainController::_gamePlayTripData->_gameDataForCareerWeekDays = each.scene == trip ? day : nullptr;
    loader->Initialize(each.scene);
    runSeconds(0.3f);
    for (const auto& backdrop : {loader->gameBG, loader->normalBG, loader->conversationBG, loader->instantiationBG})
      EXPECT_EQ(backdrop->alpha, backdrop == each.backdrop ? 1 : 0) << backdrop->object().name();
    const GameLoadingDetails& card = *loader->_gameLoadingDetails;
    // A card whose parent, object or picture is missing counts as none, whatever text its labels
    // still hold.
    bool shown = loader->mainLoadingParent->alpha > 0 && card.middleObj->isActiveInScene() && card.tripImage->texture;
    EXPECT_EQ(shown ? card.chapterName->text + ": " + card.chapterTitle->text : "", each.card);
  }
}

// A selection of -1 makes the change fail while the trip is prepared. The old scene must still be
// there, the loading screen must be closed, and the complaint must really have come.
TEST_F(SceneChange, ThatCannotBeginLeavesThePlayerWhereTheyAre) {
  expectComplaint("there is no item -1");
  Game::gamemode = GameMode::seasonChapter;
  MainController::seasonCareerData->levelSelection = -1;
  Ref<Scene> old = Scene::current();
  loader->OpenScene(trip, false);
  runSeconds(1);
  EXPECT_TRUE(old);
  EXPECT_FALSE(loader->container->isActive());
  EXPECT_NE(game.complaints(), "");
}

TEST_F(SceneChange, WaitsForPackagesOnlyWhereTheyAreNeeded) {
  expectComplaint("in a list of 0 in GamePlayTripData");  // no trip is planned
  struct Case {
    int scene;
    bool isRestart, waits, music;
  };
  // A trip waits for packages unless it is a restart; the map waits as well, the menu doesn't.
  for (const Case& each : {Case{map, false, true, true}, Case{trip, true, false, true}, Case{trip, false, true, false},
                           Case{menu, false, false, false}}) {
    SCOPED_TRACE(each.scene);
    queuePackage();
    Game::reLoadScene = each.isRestart;
    std::shared_ptr<SceneLoad> last = loader->asyncOperation;
    loader->OpenScene(each.scene, false);
    // A case that waits must let the whole second pass without a new load. Otherwise the load
    // begins although the package is still in the queue.
    EXPECT_EQ(runUntil([&] { return loader->asyncOperation != last; }, 1), !each.waits);
    EXPECT_EQ(sounds->listener->enabled(), !each.waits);
    EXPECT_EQ(sounds->menuBGLoop->isPlaying(), each.music);
    EXPECT_EQ(loader->loader->object().isActive(), !each.waits);
    MainController::assetInstaller->assetList.clear();
    // Also waits until dynamicLoad is empty, or the next case would meet a change that is still
    // under way.
    EXPECT_TRUE(runUntil([&] { return loader->asyncOperation != last && !loader->dynamicLoad; }, 1));
    runSeconds(0.1f);  // the map closes the loading screen
  }
}

TEST_F(SceneChange, AfterAFailedDownloadTheMenuIsAsItWas) {
  for (bool withClouds : {false, true}) {
    Ref<Scene> old = Scene::current();
    queuePackage();
    CommonPop::_commonPopController->ShowUnlockMessage("DOWNLOAD FAILED", "", 5);  // the try before
    runSeconds(0.5f);
    loader->OpenScene(trip, withClouds);
    runFrame();
    EXPECT_EQ(CommonPop::_commonPopController->itemUnlock->alpha, 0) << "it lies over the new try";
    runSeconds(4);
    EXPECT_EQ(Listener::volume, 0);
    loader->start(loader->CloseLoadingScreen(false));  // as the queue does when it gives up
    ASSERT_TRUE(runUntilClosed());
    // Cleared only after the screen has closed: emptied earlier, the queue would let the waiting
    // change go on.
    MainController::assetInstaller->assetList.clear();
    runSeconds(1);
    EXPECT_TRUE(old);
    EXPECT_EQ(Listener::volume, 1);
    EXPECT_TRUE(sounds->listener->enabled() && sounds->menuBGLoop->isPlaying());
    EXPECT_TRUE(loader->object().findAllBelow<Image>().empty()) << "something stays on the screen";
  }
}

TEST_F(SceneChange, TheCloudsCloseOnceAndEachHalfIsToldAfterItsCallback) {
  std::string story;
  auto tell = [&](const char* what) {
    return [&story, what](const LoadingScreenAnimationFinishedEventArgs&) { story += what; };
  };
  LoadingScreenAnimation::FadeInTransitionCompletedEvent.add(clouds.get(), tell("covered, "));
  LoadingScreenAnimation::FadeOutTransitionCompletedEvent.add(clouds.get(), tell("over"));
  // Runs frames until the story ends with the given text. The clouds are noted only in the frame
  // in which they become closed, not in each frame they stay so. Every call starts afresh, so
  // clouds still closed at its start would be noted again.
  auto watchUntil = [&](const char* end) {
    bool wasClosed = false;
    return runUntil([&] {
      bool closed = clouds->cloudsParentGameobject->isActiveInScene() &&
                    clouds->cloudsAnimator->state() == "LoadingScreenAnimationClosedIdle";
      if (!std::exchange(wasClosed, closed) && closed) story += "clouds, ";
      return story.ends_with(end);
    });
  };
  using enum LoadingScreenTransition;
  // Towards the main game the clouds close in the first half, towards the map in the second. The
  // first form comes again at the end to show that the other one leaves nothing behind.
  for (auto [form, expected] : {std::pair{MinimapToMainGame, "clouds, done, covered, done, over"},
                                {MainGameToMinimap, "done, covered, clouds, done, over"},
                                {MinimapToMainGame, "clouds, done, covered, done, over"}}) {
    story = "";
    loader->Initialize(map);
    clouds->TurnOnLoadingScreenAnimation([&] { story += "done, "; }, form);
    ASSERT_TRUE(watchUntil("covered, ")) << story;
    // The bar stops halfway while the screen is covered; the rest belongs to the second half.
    EXPECT_NEAR(clouds->fillImage->fill, 0.5f, 0.02f);
    EXPECT_EQ(clouds->fillImageCanvasGroup->alpha, 1);
    EXPECT_TRUE(clouds->zelvoran2LogoImage->object().isActiveInScene());
    EXPECT_TRUE(clouds->loadingText->text.starts_with("Loading"));
    clouds->TurnOffLoadingScreenAnimation([&] { story += "done, "; }, form);
    ASSERT_TRUE(watchUntil("over")) << story;
    EXPECT_EQ(story, expected);
    EXPECT_TRUE(runUntilClosed());
  }
}

TEST_F(SceneChange, InsideATripABarRunsForTheGivenTime) {
  Ref<CommonCanvasFunctions> between = spawn("loading/between-routes")->find<CommonCanvasFunctions>();
  between->Initialized();
  EXPECT_TRUE(between->object().findAllBelow<Button>().empty());

  Ref<inGameSceneLoadingCanvas> canvas = spawn("loading/bar-in-trip")->find<inGameSceneLoadingCanvas>();
  canvas->start(canvas->Initialized(10));
  // At 5.5 of 10 seconds the bar stands at 0.55 and the text has five dots. A second later the
  // dots have begun anew.
  runSeconds(5.5f);
  EXPECT_NEAR(canvas->loadingBar->value(), 0.55f, 0.01f);
  EXPECT_EQ(canvas->loadingText->text, "LOADING.....");
  runSeconds(1);
  EXPECT_EQ(canvas->loadingText->text, "LOADING");
  EXPECT_EQ(canvas->canvasGroup->alpha, 1);
  // Now 10.3 seconds have passed, so the canvas must vanish within 0.3 seconds of its time.
  runSeconds(3.8f);
  EXPECT_EQ(canvas->canvasGroup->alpha, 0);
  EXPECT_EQ(game.complaints(), "");
}

}  // namespace
