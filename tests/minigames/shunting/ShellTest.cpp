// The ways into the shunting yard and out of it, in the real game.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "career/CareerMenus.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/ServedEdition.h"
#include "core/GameConstants.h"
#include "core/records/OptionsData.h"
#include "core/start/MenuController.h"
#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/shell/ShuntingController.h"
#include "minigames/shunting/shell/ShuntingPanels.h"
#include "platform/drawing/Quality.h"
#include "platform/services/Files.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "ui/overlay/AlertWindow.h"

namespace shunting {
namespace {

using GameConstants::SceneIndex;

bool isShown(int scene) { return Scene::current()->number() == scene && !DynamicLoad::instance->container->isActive(); }
bool isInYard() { return isShown(SceneIndex::SHUNTING_YARD); }
bool isInCareer() {
  return isShown(SceneIndex::MENU) && MenuController::ui_manager->_currentScreenNames == ScreenNames::Career;
}

class YardShell : public testing::Test, public CareerMenus {
 protected:
  void showCard() {
    preferences::set(IS_SHUNTING_TUTORIAL, 1);
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
    openCareer();
    showChapter(Kind::Shunting_Competitive);
  }
  static void tapStart() { RunningGame::tap(&list().GetLargeSampleCard()->selectedButton->object()); }
  static AssetBundleClass& package() { return *chapter(Kind::Shunting_Competitive).object().find<AssetBundleClass>(); }
  static RailYardShuntingManager& yard() { return *ShuntingController::instance->railYardShuntingManager; }
  static PauseMenuCommonController& pause() { return *findInScenes<PauseMenuCommonController>(); }
  static EndScreenControllerCommonly& end() { return *findInScenes<EndScreenControllerCommonly>(); }
  // By frames, since game time may stand still.
  static void wait(float seconds) {
    for (int frame = 0; frame < seconds * 60; ++frame) runFrame();
  }
  static void pressBackKey() {
    pressKey(Key::back);
    releaseKey(Key::back);
    wait(0.05f);
  }
  static void touch(const Ref<Button>& button) {
    ASSERT_TRUE(isReachable(&button->object())) << button->object().path();
    const Vector3 middle = button->object().position();
    pressTouch(0, {middle.x, middle.y});
    releaseTouch(0);
    wait(0.05f);
  }

  RunningGame game;
};

TEST_F(YardShell, APauseStopsTheClockUntilItIsCancelledOrLeft) {
  showCard();
  MainController::_gameData->timer = 23;  // after a night trip
  MainController::optionData->graphicsData[0].graphicsLevel = 2;
  setShadowsOn(false);
  tapStart();
  ASSERT_TRUE(runUntil([] { return Scene::current()->number() == SceneIndex::SHUNTING_YARD; }));
  wait(0.2f);
  pressBackKey();
  ASSERT_TRUE(runUntil(isInYard)) << "no pause behind the loading screen";
  EXPECT_TRUE(shadowsOn());
  const RailYardShuntingUI& hud = *yard().RailYardShuntingUI();

  touch(pause().pauseButton);
  touch(pause().cancelButton);
  wait(0.5f);
  EXPECT_EQ(timeScale(), 1) << "cancelled during the fade";

  pressBackKey();
  wait(0.3f);
  const float left = hud.Time();
  pressBackKey();
  wait(1);
  EXPECT_EQ(hud.Time(), left);
  EXPECT_EQ(pause().exitMenuObj->alpha, 1);
  EXPECT_FALSE(hud.object().isActive());
  EXPECT_EQ(yard().CameraControl()->camState, CameraMovementState::CantMoveAndZoom);

  touch(pause().cancelButton);
  wait(1);
  EXPECT_NEAR(hud.Time(), left - 1, 0.1f);
  EXPECT_TRUE(hud.object().isActive());
  EXPECT_EQ(yard().CameraControl()->camState, CameraMovementState::CanMoveAndZoom);

  touch(pause().pauseButton);
  wait(0.5f);
  touch(pause().exitButton);
  EXPECT_EQ(timeScale(), 1);
  EXPECT_TRUE(runUntil(isInCareer));
}

TEST_F(YardShell, TheEndPanelTellsWhyAndLeadsToANewYardOrTheCareer) {
  showCard();
  for (auto [state, message] : {std::pair{GameState::TimeExceeded, "COACHES NOT DELIVERED IN TIME"},
                                {GameState::CompartmentsMismatch, "Incorrect coach es delivered"}}) {
    state == GameState::TimeExceeded ? tapStart() : touch(end().retryButton);
    ASSERT_TRUE(runUntil(isInYard));
    EXPECT_EQ(yard().GameState(), GameState::Playing);
    EXPECT_FALSE(isReachable(&end().retryButton->object()));
    yard().SetGameState(state);
    wait(0.3f);
    EXPECT_EQ(end().gameStatusMessage->text, screens::translated(message));
    EXPECT_EQ(end().sucessCanvasGroup->alpha, 0);
    EXPECT_FALSE(isReachable(&pause().pauseButton->object()));
    pressBackKey();
    wait(0.5f);
    EXPECT_EQ(pause().exitMenuObj->alpha, 0) << "nothing is left to pause";
  }
  touch(end().failednextButton);
  ASSERT_TRUE(runUntil(isInCareer));
  runSeconds(1);

  showChapter(Kind::Shunting_Competitive);
  tapStart();
  ASSERT_TRUE(runUntil(isInYard));
  yard().InvokeGameWonEvent();
  wait(0.3f);
  EXPECT_EQ(end().failureCanvasGroup->alpha, 0);
  EXPECT_TRUE(isReachable(&end().nextYardButton->object()));
  touch(end().nextButton);
  EXPECT_TRUE(runUntil(isInCareer));
  EXPECT_FALSE(RailYardShuntingManager::OnGameWon.hasHandlers());
}

TEST_F(YardShell, WithoutAYardThePlayerIsTakenBack) {
  showCard();
  expectComplaint("its package holds no yard");
  package().local_link = "shunting/tracks";
  tapStart();
  ASSERT_TRUE(runUntil(isInCareer));

  expectComplaint("no chapter with a content package has been started");
  MainController::_gamePlayTripData->_gameDataForCareerWeekDays->_chapterName = Kind::Normal;
  DynamicLoad::instance->OpenScene(SceneIndex::SHUNTING_YARD, false);
  EXPECT_TRUE(runUntil([] { return isShown(SceneIndex::MENU); }));
}

TEST_F(YardShell, TheSlimEditionDownloadsTheYardAndDropsADamagedOne) {
  constexpr int yardPackage = 701;
  const ServedEdition edition({yardPackage});
  ASSERT_FALSE(readAssetBytes("templates/shunting/yard.json"));
  showCard();
  tapStart();
  ASSERT_TRUE(waitUntil(isInYard));
  runSeconds(1.5f);
  EXPECT_EQ(yard().GameState(), GameState::Playing);
  yard().SetGameState(GameState::TimeExceeded);
  touch(end().retryButton);
  ASSERT_TRUE(waitUntil(isInYard));
  runSeconds(1.5f);
  EXPECT_EQ(yard().GameState(), GameState::Playing);
  yard().InvokeGameWonEvent();
  touch(end().nextButton);
  ASSERT_TRUE(waitUntil(isInCareer));
  runSeconds(1);

  expectComplaint("Not a zip archive");
  expectComplaint("its package could not be loaded");
  writeFile(packageFiles::path(package().local_link, package().asset_name), "damaged");
  showChapter(Kind::Shunting_Competitive);
  tapStart();
  EXPECT_TRUE(waitUntil(isInCareer));
  EXPECT_FALSE(AssetBundleDownload::checkIfLocal(&package())) << "the next visit downloads it again";
  runSeconds(1);
  EXPECT_TRUE(AlertWindow::_instance->isOpen()) << "nothing else says why the career is back";
  game.kill();
}

}  // namespace
}  // namespace shunting
