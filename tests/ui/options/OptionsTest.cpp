#include <gtest/gtest.h>

#include "core/records/OptionsData.h"
#include "platform/drawing/Quality.h"
#include "platform/services/Files.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "ui/OptionsMenus.h"
#include "ui/options/OptionsPages.h"
#include "ui/options/OptionsStoreScreenController.h"

namespace {

using Menus = FreeDriveMenus;

struct Options : testing::Test, OptionsMenus {
  RunningGame game;

  void SetUp() override { startAndOpen(); }
  void TearDown() override {
    device::pretendOnline(false);
    setQuality(3);
    setShadowsOn(true);
  }
  void startAndOpen() {
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
    open();
  }
  // Without the save that a proper quit makes.
  void killAndStartAgain() {
    finishWriting();
    game.kill();
    startAndOpen();
  }
  static OptionsData& saved() { return *MainController::optionData; }
  static std::string percent(const std::string& row) { return widget(row + "/controls/value")->find<Label>()->text; }
  static List<int> graphics() {
    List<int> levels;
    for (const GraphicsData& row : saved().graphicsData) levels.add(row.graphicsLevel);
    return levels;
  }
};

TEST_F(Options, GamePlayChoicesSurviveAKillAndReachTheTrip) {
  killAndStartAgain();
  EXPECT_EQ(saved().gamePlayData[1].gamePlayButton, 0);
  EXPECT_EQ(saved().gamePlayData[5].gamePlayButton, 1);
  EXPECT_EQ(percent("sensitivity"), "33 %");
  showTab("game play");  // opening a page again must not double its listeners
  choose("sensitivity", "lower");
  EXPECT_NEAR(saved().gamePlayData[2].gamePlaySlider, 540, 0.01f);
  choose("brake", "two levers");
  choose("lever set", "classic");
  choose("unit", "miles");

  killAndStartAgain();
  EXPECT_EQ(percent("sensitivity"), "23 %");
  EXPECT_EQ(widget("unit/controls/miles/mark")->find<Image>()->color.a, 1);
  EXPECT_EQ(widget("unit/controls/kilometres/mark")->find<Image>()->color.a, 0);
  EXPECT_EQ(saved().gamePlayData[1].gamePlayButton, 1);
  Menus::pressBack();
  Menus::startTrip();
  TestDriver driver;
  driver.startEngine();
  EXPECT_EQ(PlayerTrainManager::accelsimple, 0);
  EXPECT_NO_THROW(driver.setBrake(50));
}

TEST_F(Options, TheQualityLevelLimitsShadowsAndTraffic) {
  showTab("graphics");
  const auto page = hub().currentSubScreen.as<OptionsGraphicScreenController>();
  EXPECT_EQ(page->levelForMemory(2048), 0);
  EXPECT_EQ(page->levelForMemory(5800), 3);
  EXPECT_EQ(graphics(), (List<int>{std::min(*page->levelForMemory(device::memory()), 3), 0, 0}));
  const struct {
    const char* quality;
    List<int> then;
    bool hasShadows, hasMediumTraffic, hasHighTraffic;
  } cases[] = {{"very high", {4, 1, 2}, true, true, true},
               {"high", {3, 1, 1}, true, true, false},
               {"medium", {2, 0, 1}, false, true, false},
               {"low", {1, 0, 0}, false, false, false}};
  for (const auto& each : cases) {
    choose("quality", "ultra");
    choose("shadows", "on");
    choose("traffic", "high");
    choose("quality", each.quality);
    EXPECT_EQ(graphics(), each.then);
    EXPECT_EQ(quality(), each.then[0]);
    EXPECT_EQ(widget("shadows/controls/on")->find<Button>()->isUsable(), each.hasShadows) << each.quality;
    EXPECT_EQ(Menus::isReachable(widget("traffic/controls/medium")), each.hasMediumTraffic) << each.quality;
    EXPECT_EQ(Menus::isReachable(widget("traffic/controls/high")), each.hasHighTraffic) << each.quality;
  }
  setQuality(3);
  killAndStartAgain();
  EXPECT_EQ(quality(), 1);
}

TEST_F(Options, VolumesStepByFivePercentAndAreSavedWhenTheHomeButtonLeaves) {
  showTab("audio");
  const SoundSource& music = *MainController::soundManager->menuBGLoop;
  const float usualVolume = music.volume;
  choose("horn", "lower");
  EXPECT_EQ(percent("horn"), "65 %");
  for (auto [dragged, button, then] : {std::tuple{0.73f, "raise", 0.8f}, {0.95f, "raise", 1}, {0.04f, "lower", 0}}) {
    widget("menu/controls/slider")->find<Slider>()->setValue(dragged);
    choose("menu", button);
    EXPECT_FLOAT_EQ(saved().audioData[0].audioPlaySlider, then);
    EXPECT_EQ(widget("menu/controls/raise")->find<Button>()->isUsable(), then < 1);
    EXPECT_EQ(widget("menu/controls/lower")->find<Button>()->isUsable(), then > 0);
  }
  widget("menu/controls/slider")->find<Slider>()->setValue(0.736f);
  EXPECT_EQ(percent("menu"), "74 %");
  choose("menu", "slider");  // its middle
  EXPECT_EQ(percent("menu"), "50 %");
  EXPECT_NEAR(music.volume, usualVolume * 5 / 7, 0.01f);
  Menus::tap(CommonPop::_commonPopController->homeBtn);
  EXPECT_EQ(MenuController::ui_manager->_currentScreenNames, ScreenNames::MainMenu);
  killAndStartAgain();
  showTab("audio");
  EXPECT_EQ(percent("menu") + percent("horn") + percent("track"), "50 %65 %70 %");
}

TEST_F(Options, TheLanguageChangesAtOnce) {
  showTab("language");
  Menus::tap(widget("Tamil"));
  for (int run = 0; run < 2; ++run) {
    EXPECT_EQ(hub().object().child("title")->find<Label>()->text, "அமைப்புகள்");
    if (run == 0) killAndStartAgain();
  }
}

TEST_F(Options, TheAccountPageNeverWaitsForAPassThatDoesNotRun) {
  showTab("account");
  const auto page = hub().currentSubScreen.as<OptionsStoreScreenController>();
  EXPECT_FLOAT_EQ(page->gameServicesCanvas->alpha, 0.4f);
  EXPECT_FALSE(page->signOut->object().isActive());
  Menus::tap(page->saveGame);
  EXPECT_EQ(page->saveGame->buttonText->text, "Back up");

  device::pretendOnline(true);
  Menus::tap(page->signIn);
  ASSERT_TRUE(runUntil([&] { return page->isRestoredSaveData; }));
  EXPECT_FALSE(page->notSignedInGO->isActive());
  EXPECT_NE(page->playerName->text, "");
  showTab("account");
  EXPECT_EQ(page->loadGame->buttonText->text, "Restored");
  EXPECT_FALSE(page->loadGame->mainButton->isUsable());

  Menus::tap(page->statistics);
  EXPECT_FALSE(consent::isGiven());
  Menus::tap(page->signOut);
  EXPECT_TRUE(runUntil([&] { return page->notSignedInGO->isActive(); }));
  EXPECT_EQ(page->playerName->text + page->loadGame->buttonText->text, "Restore");

  Menus::pressBack();
  const MainMenuScreenController& mainMenu = *MainController::mainMenuScreenController;
  EXPECT_EQ(mainMenu.signIn->buttonText->text, "Sign in");
  mainMenu.signIn->mainButton->click();
  phone().signIn->signOut();  // cancels it
  runSeconds(0.1f);
  EXPECT_TRUE(mainMenu.signIn->mainButton->interactable);
}

}  // namespace
