/*
 * Starts the game up to its main menu and checks what lies above the screens: the dialog, the
 * icons that fly to a counter and the toast, along with signing in and the run counter. The tests
 * call the overlay directly, let game time pass with runSeconds, and then read alphas, texts and
 * whether a button can still be reached. The overlay, the dialog and the main menu are reached
 * through static pointers, so they may be used only after SetUp has succeeded.
 */
#include <gtest/gtest.h>

#include "core/start/MenuController.h"
#include "freedrive/FreeDriveMenus.h"
#include "garage/TrainBuilderScreenController.h"
#include "trip/messages/MessageCard.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/FlyAnimation.h"

namespace {

class Menu : public testing::Test, protected FreeDriveMenus {
 protected:
  RunningGame game;

  void SetUp() override {
    // A fatal failure here keeps gtest from running the test body, which would otherwise follow
    // static pointers that nobody has set.
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
  }
  static CommonPop& overlay() { return *CommonPop::_commonPopController; }
  static AlertWindow& dialog() { return *AlertWindow::_instance; }
  static MainMenuScreenController& mainMenu() { return *MainController::mainMenuScreenController; }
};

TEST_F(Menu, BackClosesTheDialogThenTheBlueprintsAndThenAsksToExit) {
  Ref<CanvasGroup> blueprints = TrainBuilderScreenController::_trainBuilderScreenController->blueprintPanel();
  // The panel is shown by its alpha alone, which gives the back key a second layer to close
  // beneath the dialog.
  blueprints->alpha = 1;
  overlay().CashRequired(500);
  runSeconds(0.5f);
  EXPECT_FALSE(dialog().confirm->object().isActive());
  EXPECT_FALSE(isReachable(mainMenu().object().child("buttons/language")));

  pressBack();
  EXPECT_FALSE(dialog().isOpen());
  EXPECT_EQ(blueprints->alpha, 1);
  // A press takes away one layer: the first closed the dialog and left the panel, this one hides
  // the panel, and the third finds neither and asks about leaving.
  pressBack();
  EXPECT_EQ(blueprints->alpha, 0);
  pressBack();
  EXPECT_EQ(dialog().description->text, "Are you sure you want to exit?");
  tap(dialog().cancel);
  EXPECT_FALSE(quitting());
  // Declining must also take the exit action off the confirm button, not merely hide the dialog.
  EXPECT_FALSE(dialog().confirm->mainButton->clicked.hasHandlers());
  EXPECT_TRUE(isReachable(mainMenu().object().child("buttons/language")));
}

TEST_F(Menu, TheDialogWorksInAPause) {
  setTimeScale(0);
  dialog().SetDetails("TITLE", "Text", nullptr, "YES", "NO", true);
  // No frame has run since SetDetails, so the dialog has to be fully visible within the call
  // itself; a fade in scaled time would stay at its first value.
  EXPECT_EQ(dialog().canvasGroup->alpha, 1);
  EXPECT_EQ(dialog().bgIcons->color.a, 1);
  dialog().cancel->mainButton->click();
  EXPECT_EQ(dialog().canvasGroup->alpha, 0);
}

TEST_F(Menu, RewardsFlyToTheirCounter) {
  Asset<Texture> coin = Asset<Texture>::load("interface/icons/coin.png");
  // Pairs of a reward and the number of icons expected for it: even a reward of 0 sends two, and
  // 5000 sends thirty.
  for (auto [reward, icons] : {std::pair{0, 2}, {1, 4}, {5000, 30}}) {
    int done = 0;
    overlay().FlyAnimation(coin, reward, {}, overlay().rupeesTm, [&] { ++done; });
    const FlyAnimation& layer = *overlay()._flyAnimation;
    auto flying = [&] { return std::ranges::count_if(layer.itemImages, [](auto& image) { return image->enabled(); }); };
    EXPECT_EQ(flying(), icons);
    runSeconds(2.9f);
    // Neither number can be negative, so a sum of zero says two things: the icons are hidden
    // again, and the callback has not run yet.
    EXPECT_EQ(flying() + done, 0);
    EXPECT_LT(distance(layer.itemRects[0]->centre(), overlay().rupeesTm->find<Rectangle>()->centre()), 2);
    runSeconds(0.5f);
    EXPECT_EQ(done, 1);
    // The pool keeps its 31 images from round to round, one more than the largest reward here
    // lights, so repeated rewards pile up no objects.
    EXPECT_EQ(layer.itemImages.count(), 31);
    EXPECT_FALSE(layer.canvasGroup->blocksTouches);
  }

  FlyAnimation& layer = *overlay()._flyAnimation;
  for (const Ref<Image>& icon : layer.itemImages) icon->setEnabled(true);
  layer.start(layer.DisapearAnimation());
  runSeconds(1.4f);
  // The icons stay lit for at least 1.4 seconds and are gone by 3.1.
  EXPECT_TRUE(std::ranges::all_of(layer.itemImages, [](auto& icon) { return icon->enabled(); }));
  runSeconds(1.7f);
  EXPECT_TRUE(std::ranges::none_of(layer.itemImages, [](auto& icon) { return icon->enabled(); }));
}

TEST_F(Menu, TheDialogNamesTheMoneyThatIsMissing) {
  overlay().GemsRequired();
  EXPECT_EQ(dialog().title->text, "INSUFFICIENT GEMS");
  EXPECT_EQ(dialog().description->text, "PLAY MORE TO GET MORE GEMS");
  EXPECT_FALSE(dialog().confirm->object().isActive());
  tap(dialog().cancel);
  EXPECT_FALSE(dialog().isOpen());
}

TEST_F(Menu, AToastShowsForAMoment) {
  overlay().ShowUnlockMessage("SKIN EQUIPPED", "<b>Classic</b>");
  runSeconds(1.4f);
  EXPECT_EQ(overlay().itemUnlock->alpha, 1);
  EXPECT_EQ(overlay().itemUnlockCard->header->text, "SKIN EQUIPPED");
  overlay().ShowUnlockMessage("HORN EQUIPPED", "<b>Classic</b>");
  runSeconds(1.4f);
  // The second toast came at 1.4 seconds and it is now 2.8. A timer left over from the first would
  // have hidden it, since a toast is gone 1.7 seconds after its call.
  EXPECT_EQ(overlay().itemUnlock->alpha, 1) << "the second has its own time";
  runSeconds(0.3f);
  EXPECT_EQ(overlay().itemUnlock->alpha, 0);
}

TEST_F(Menu, SigningInCanBeTriedAgainUntilItWorks) {
  Ref<Button> button = mainMenu().signIn->mainButton;
  button->object().parent()->setActive(true);
  tap(button);
  EXPECT_TRUE(button->interactable) << "offline";
  device::pretendOnline(true);
  button->click();
  // The connection is needed only during the click. After it the button stays locked until the
  // platform answers: 2 frees it for another try, 0 hides the sign-in object.
  device::pretendOnline(false);
  EXPECT_FALSE(button->interactable);
  PlatformServicesManager::platformSignInDelegate.raise(2);
  EXPECT_TRUE(button->interactable);
  PlatformServicesManager::platformSignInDelegate.raise(0);
  EXPECT_FALSE(mainMenu().signInObj->isActive());
}

TEST_F(Menu, CountsRunsAndNotOpenings) {
  EXPECT_EQ(preferences::getInt("GameInside"), 1);
  open();
  MenuController::ui_manager->ShowScreen(ScreenNames::None);  // the way back of a screen that was opened first
  runSeconds(0.5f);
  EXPECT_EQ(MenuController::ui_manager->_currentScreenNames, ScreenNames::MainMenu);
  EXPECT_EQ(preferences::getInt("GameInside"), 1);
}

}  // namespace
