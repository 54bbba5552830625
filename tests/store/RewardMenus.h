// The real menu at a fixed time of day, for the screens that give rewards.
#pragma once

#include <gtest/gtest.h>

#include "core/RunningGame.h"
#include "core/start/MenuController.h"
#include "core/wallet/bdtCLS.h"
#include "platform/services/Calendar.h"
#include "platform/services/Files.h"

// Starts the whole game in its menu under a stopped clock and gives derived tests the taps, waits
// and balances they share. The clock is stopped and the device put online before the game starts,
// so the start already sees both; the destructor lets the clock run again. A test moves time by
// changing now and the stopped clock together, as pass does. killAndStart finishes pending writes
// before the kill, so what a test finds afterwards has come from storage.
struct RewardMenus : testing::Test {
  RunningGame game;
  DateTime now = DateTime::of(2027, 3, 1, 9, 0, 0);

  RewardMenus() {
    stopClockAt(now);
    device::pretendOnline(true);
    start();
  }
  ~RewardMenus() override { letClockRun(); }

  void start() {
    EXPECT_TRUE(game.startAtMenu());
    runSeconds(1.5f);
  }
  void pass(TimeSpan span) { stopClockAt(now = now + span); }
  // As a kill would leave it if the disk had kept up.
  void killAndStart() {
    finishWriting();
    game.kill();
    start();
  }

  static ScreenNames shown() { return MenuController::ui_manager->_currentScreenNames; }
  template <class Screen>
  static Screen& screen(ScreenNames name) {
    return *MenuController::ui_manager->MenuScreens[static_cast<int>(name)]->object().find<Screen>();
  }
  static Ref<SceneObject> inMainMenu(const std::string& path) {
    return MainController::mainMenuScreenController->object().child(path);
  }
  static void tapInMainMenu(const std::string& path) {
    RunningGame::tap(inMainMenu(path));
    runSeconds(0.8f);
  }
  static void back() {
    pressKey(Key::back);
    releaseKey(Key::back);
    runSeconds(0.8f);
  }
  static int gems() { return MainController::bdt->GetGt(); }
  static int coins() { return MainController::bdt->GetCT(); }
};
