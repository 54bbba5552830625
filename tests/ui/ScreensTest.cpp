#include <gtest/gtest.h>

#include "content/delivery/AssetInstaller.h"
#include "core/RunningGame.h"
#include "core/start/MenuController.h"
#include "ui/overlay/CommonPop.h"

namespace {

std::string story;

// Tells what happens to it.
class TellingScreen : public ScreenType {
 public:
  void onOpen() override { tell("opens"); }
  void onClose() override { tell("closes"); }
  void onBackButtonPressed() override { tell("goes back"); }
  DESCRIBED(TellingScreen)

 private:
  void tell(const char* what) { story += object().name() + " " + what + ". "; }
};
DESCRIPTION(TellingScreen, ScreenType)

TEST(MenuScreens, ShowOneAtATimeAndRememberTheWayBack) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  UIManager& menu = *MenuController::ui_manager;
  using enum ScreenNames;
  for (ScreenNames name : {Store, TrainBuilder, railNetwork}) {
    Ref<SceneObject> screen = SceneObject::make(nameOf(name));
    screen->add<Rectangle>();
    screen->add<Canvas>()->setEnabled(false);
    menu.MenuScreens[static_cast<int>(name)] = screen->add<TellingScreen>();
  }
  struct Case {
    List<ScreenNames> asked;
    bool isDownloading;
    std::string happens;
    ScreenNames wayBack;
  };
  for (const Case& each : {
           Case{{Store, TrainBuilder}, false, "Store opens. ", MainMenu},  // the second comes in mid-switch
           Case{{Store}, false, "", MainMenu},
           Case{{TrainBuilder}, true, "", MainMenu},
           Case{{TrainBuilder}, false, "Store closes. TrainBuilder opens. ", Store},
           Case{{railNetwork}, false, "TrainBuilder closes. railNetwork opens. ", Store},
       }) {
    story = "";
    MainController::assetInstaller->downloadstate =
        each.isDownloading ? AssetDownloadState::Downloading : AssetDownloadState::Not_downloading;
    for (ScreenNames name : each.asked) menu.ShowScreen(name);
    runSeconds(0.5f);
    EXPECT_EQ(story, each.happens);
    EXPECT_EQ(menu._previousScreenNames, each.wayBack) << each.happens;
    for (const Ref<ScreenType>& screen : menu.MenuScreens) {
      if (!screen || screen.as<::CommonPop>()) continue;
      EXPECT_EQ(screen->object().find<Canvas>()->enabled(), screen == menu.currentScreen) << screen->object().name();
    }
  }
  story = "";
  menu.TopBarSwitchItems();
  game.tap(::CommonPop::_commonPopController->backB->object());
  EXPECT_EQ(story, "railNetwork goes back. ");
}

TEST(MenuScreens, OnlineServicesStartBehindTheOpenMenu) {
  RunningGame game;
  device::pretendOnline(true);
  EXPECT_TRUE(game.startAtMenu());
  EXPECT_FALSE(UIManager::isInitializeAllInternet);
  DynamicLoad::instance->OpenScene(1, false);  // the menu that began with them ends meanwhile
  EXPECT_TRUE(runUntil([] { return UIManager::isInitializeAllInternet; }, 6));
  EXPECT_FALSE(DynamicLoad::instance->container->isActive());
  EXPECT_EQ(game.complaints(), "");
  device::pretendOnline(false);
}

}  // namespace
