/*
 * Starts the whole game offline from an empty data folder, running frames by hand until the menu
 * is open, then reloads the menu scene twice, with and without clouds. Both ways must replace the
 * old menu, keep the services as they are and leave no overlay behind.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "core/loading/DynamicLoad.h"
#include "core/loading/LoadingScreenAnimation.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "platform/services/Device.h"
#include "platform/services/Files.h"
#include "ui/MainMenuScreenController.h"
#include "ui/UIManager.h"

namespace {

// Plays the whole start, from the first scene to the open menu; the seconds that it took, or -1.
float startGame() {
  Scene::open(0);
  // Gives up after 3600 frames, a minute at 60 frames a second, so that a start that hangs fails
  // instead of running forever.
  for (int frame = 0; frame < 60 * 60; ++frame) {
    runFrame();
    if (DynamicLoad::instance && DynamicLoad::instance->isFirstTime) return static_cast<float>(frame) / 60;
  }
  return -1;
}

TEST(Start, OpensTheMenuWithEverythingInItAndComesBackToIt) {
  std::string folder = testing::TempDir() + "start";
  std::filesystem::remove_all(folder);
  useDataFolder(folder);
  device::pretendOnline(false);
  // The log is shared by the process; lines of earlier tests would otherwise count in the check
  // for warnings below.
  clearLog();

  float seconds = startGame();
  // Stops the test here, because what follows uses the loader's instance.
  ASSERT_GE(seconds, 0) << "the overlay never closed";
  EXPECT_LT(seconds, 3);
  for (const LogLine& line : logLines()) EXPECT_EQ(line.severity, Severity::note) << line.text;
  EXPECT_EQ(Scene::current()->number(), 1);
  EXPECT_FALSE(DynamicLoad::instance->container->isActiveInScene());
  EXPECT_TRUE(MenuController::ui_manager->currentScreen.as<MainMenuScreenController>());

  // Back to the menu, as from a trip: by the loading screen, then through the clouds.
  for (bool withClouds : {false, true}) {
    Ref<SceneObject> oldMenu = findObject("MenuController");
    const int objects = MainController::instance->object().childCount();
    DynamicLoad::instance->OpenScene(1, withClouds);
    // The reference turns false once the old menu is destroyed, which tells that the scene was
    // really replaced. The ten seconds after it let the overlay close.
    for (int frame = 0; frame < 60 * 20 && oldMenu; ++frame) runFrame();
    EXPECT_FALSE(oldMenu);
    for (int frame = 0; frame < 60 * 10; ++frame) runFrame();
    EXPECT_FALSE(DynamicLoad::instance->container->isActiveInScene());
    EXPECT_EQ(MainController::instance->object().childCount(), objects) << "services made twice";
    EXPECT_TRUE(MenuController::ui_manager->currentScreen.as<MainMenuScreenController>());
    const LoadingScreenAnimation& clouds = *DynamicLoad::instance->_loadingScreenAnimation;
    EXPECT_FALSE(clouds.cloudsParentGameobject->isActive());
    EXPECT_EQ(clouds.fillImageCanvasGroup->alpha, 0);
    EXPECT_FALSE(clouds.zelvoran2LogoImage->object().isActive());
  }
}

}  // namespace
