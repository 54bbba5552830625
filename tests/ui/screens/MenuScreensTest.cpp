// The top bar, the backgrounds, the news, the community screen and the multiplayer screen in the running game.
#include <gtest/gtest.h>

#include "content/delivery/AssetInstaller.h"
#include "core/Settings.h"
#include "core/records/SeasonCareerData.h"
#include "core/wallet/PlayerDetails.h"
#include "network/cities/CityClass.h"
#include "network/cities/StationListClass.h"
#include "platform/interface/TextInput.h"
#include "platform/services/FakePrograms.h"
#include "stage/GameData.h"
#include "ui/OptionsMenus.h"
#include "ui/community/CommunityScreenController.h"
#include "ui/multiplayer/MultiPlayerScreenController.h"
#include "ui/screens/Announcement.h"
#include "ui/screens/BackgroundManager.h"
#include "ui/transitions/TweenBase.h"

namespace {

// Copies the shared settings before a test changes them. Members are built in the order of their
// declaration, so the copy is taken once RunningGame exists.
struct InTheMenu : testing::Test, FreeDriveMenus {
  RunningGame game;
  const Settings usualSettings = settings();

  void SetUp() override {
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
  }
  // gtest calls this even after a failed assertion, so changed settings don't reach the next test.
  void TearDown() override { settings() = usualSettings; }
  static UIManager& menu() { return *MenuController::ui_manager; }
  static Ref<SceneObject> inMainMenu(const char* path) {
    return MainController::mainMenuScreenController->object().child(path);
  }
};

TEST_F(InTheMenu, WhoHasWonEveryStoryFindsTheWayBackToThem) {
  const Ref<SceneObject> challenge = inMainMenu("tiles/row/seasons/challenge");
  EXPECT_FALSE(challenge->isActiveInScene());
  // The levels are marked as finished directly in the records, behind the menu's back. Going to
  // the community screen and returning is what makes the menu look at them again and show the
  // challenge tile.
  for (CareerSeasonChapter& season : MainController::seasonCareerData->careerSeasonChapters)
    for (const auto& level : season.seasonLevel) level->state_Chapter_Level = State_Chapter_Level::finished;
  tap(inMainMenu("buttons/community"));
  pressBack();
  runSeconds(0.5f);
  EXPECT_TRUE(challenge->isActiveInScene() && isReachable(challenge));
  tap(inMainMenu("tiles/row/seasons/story"));
  runSeconds(0.5f);
  EXPECT_EQ(menu()._currentScreenNames, ScreenNames::seansonChapterLobby);
}

TEST_F(InTheMenu, TheTopBarWaitsForTheWalletAndForDownloads) {
  MainController::playerDetails->CreditCoinSystem(500, true, false, false);
  RunningGame::tap(CommonPop::_commonPopController->settingsBtn->object());
  // Without a wallet routine still running, the check that the tap was ignored would prove
  // nothing, hence the assertion.
  ASSERT_TRUE(MainController::playerDetails->IsCoreRoutineRunning());
  EXPECT_EQ(menu()._currentScreenNames, ScreenNames::MainMenu);
  runUntil([] { return !MainController::playerDetails->IsCoreRoutineRunning(); });

  MainController::assetInstaller->downloadstate = AssetDownloadState::Downloading;
  // The preference serves as the witness: it stays 0 when open() is refused during a download and
  // becomes 1 when the same call gets through.
  open();
  EXPECT_EQ(preferences::getInt("FirstTimeClicked"), 0);
  MainController::assetInstaller->downloadstate = AssetDownloadState::Not_downloading;
  open();
  EXPECT_EQ(preferences::getInt("FirstTimeClicked"), 1);
  next();
  // Going home from a later step must hide the next button too, as it belongs to the overlay and
  // not to the screen that was left.
  tap(CommonPop::_commonPopController->homeBtn);
  EXPECT_EQ(menu()._currentScreenNames, ScreenNames::MainMenu);
  EXPECT_FALSE(screens::isShown(CommonPop::_commonPopController->nextB->canvasGroup));
}

TEST_F(InTheMenu, TheStoryPictureComesAndGoesBehindACoverThatLiftsAgain) {
  const BackgroundManager& background = *BackgroundManager::_backgroundManager;
  Ref<SceneObject> lobby = SceneObject::make("lobby");
  // MenuScreens is indexed by the value of the enum. A bare object takes the lobby's place, so
  // ShowScreen can switch to it without a real lobby.
  menu().MenuScreens[static_cast<int>(ScreenNames::seansonChapterLobby)] = lobby->add<ScreenType>();
  for (auto [screen, hasPicture] :
       {std::pair{ScreenNames::seansonChapterLobby, true}, {ScreenNames::MainMenu, false}}) {
    TweenBase::maxDelay = 0.5f;  // the darkening outlasts the lightening
    menu().ShowScreen(screen);
    // The cover has to catch touches from the moment of the call, before any frame has run, and
    // must let them through again once it is clear.
    EXPECT_TRUE(background.blocker->blocksTouches);
    runSeconds(1);
    EXPECT_EQ(background.image->active(), hasPicture);
    EXPECT_EQ(background.blocker->alpha, 0);
    EXPECT_FALSE(background.blocker->blocksTouches);
  }
}

TEST_F(InTheMenu, TheNewsMoveOnEveryFiveSecondsAndAnArrowRestartsTheWait) {
  const Announcement& news = *inMainMenu("news")->find<Announcement>();
  // Gives the index of the card that is both marked by its circle and within reach of a finger, or
  // -1 if no card is both. A circle that runs ahead of its card therefore fails the test.
  const auto shown = [&] {
    for (int i = 0; i < news.circles.count(); ++i)
      if (news.circles[i]->icon->texture == news.circleState[1] && isReachable(&news.allCards[i]->object())) return i;
    return -1;
  };
  // The head start moves the samples away from the moments of change, so a frame more or less
  // can't alter what is seen.
  runSeconds(2);
  List<int> seen;
  for (int step = 0; step < 6; ++step) {
    if (step > 0) runSeconds(5);
    seen.add(shown());
  }
  // Six samples for five cards: the last one shows that the news begin again at 0.
  EXPECT_EQ(seen, (List<int>{0, 1, 2, 3, 4, 0}));
  tap(news.left);
  runSeconds(4);
  // The arrow went back from card 0 to card 4. The old wait was already more than two seconds old,
  // so without a restart it would have run out within these four seconds.
  EXPECT_EQ(shown(), 4);
  runSeconds(1);
  EXPECT_EQ(shown(), 0);
}

TEST_F(InTheMenu, TheCommunityShowsOnlyLinksThatLeadSomewhere) {
  // Stands in for the desktop's opener and records its calls, so no browser or mail program
  // starts.
  FakePrograms desktop({"xdg-open"});
  tap(inMainMenu("buttons/community"));
  const auto screen = menu().currentScreen.as<CommunityScreenController>();
  EXPECT_TRUE(screen->noLinks->isActive());
  pressBack();

  settings().appDetailsPage = "https://shop.test/details?id=";
  settings().supportAddress = "help@kestrova.test";
  // The settings changed while the screen was closed, and opening it again is what brings the
  // links up to date.
  tap(inMainMenu("buttons/community"));
  EXPECT_FALSE(screen->noLinks->isActive());
  List<int> shown;
  for (int i = 0; i < screen->SupportButtonButtons.count(); ++i)
    if (screen->SupportButtonButtons[i]->active()) shown.add(i);
  // Asserted because the taps below rely on it: button 1 belongs to the page and button 2 to the
  // mail address, and the others have no target.
  ASSERT_EQ(shown, (List<int>{1, 2}));
  tap(screen->SupportButtonButtons[1]);
  // The setting ends in "id=" and the game's own identifier is appended to it.
  EXPECT_EQ(desktop.calls(1), "[xdg-open][https://shop.test/details?id=com.kestrova.tarvalo]\n");
  tap(screen->SupportButtonButtons[2]);
  EXPECT_NE(desktop.calls(2).find("mailto:help@kestrova.test?subject=Suggestions"), std::string::npos);
}

TEST_F(InTheMenu, TheMultiplayerPagesLeadToAPreparedTripAndBack) {
  const auto screen = spawn("menu/Multiplayer")->find<MultiPlayerScreenController>();
  // The multiplayer screen is spawned here and put in the place of Home, so that ShowScreen and
  // the back key treat it like any other screen.
  menu().MenuScreens[static_cast<int>(ScreenNames::Home)] = screen;
  menu().ShowScreen(ScreenNames::Home);
  runSeconds(0.5f);
  const auto widget = [&](const std::string& path) { return screen->object().child("stage/" + path); };
  const auto page = [&] { return screen->currentSubScreen->object().name(); };
  tap(widget("home/friend"));
  tap(widget("friend/choice/join"));
  for (const char* code : {"AB", "ABC"}) {
    widget("friend/join/code")->find<TextInput>()->setText(code);
    // The third character decides: in "AB" it is the closing zero, so the button must be locked,
    // and in "ABC" it is a letter, so the button must work.
    EXPECT_EQ(widget("friend/join/submit")->find<Button>()->interactable, code[2] != 0);
  }
  // Leads from the code back to the choice between joining and hosting, where the host button can
  // be tapped.
  pressBack();
  tap(widget("friend/choice/host"));
  runSeconds(6);
  // The pages change by themselves after a host is chosen; the taps below need the confirmation
  // page, so another page ends the test here.
  ASSERT_EQ(page(), "confirmation");
  tap(widget("confirmation/engine 2"));
  tap(widget("confirmation/select"));
  std::string stops;
  for (const auto& stop : MainController::_gameData->StationList) stops += stop->city->object().name() + " ";
  EXPECT_EQ(stops, "Chennai Arakkonam Vaaniyambadi Bengaluru ");
  // The engine chosen on the confirmation page must have reached the last of the four stops as
  // well as the game data.
  EXPECT_EQ(MainController::_gameData->StationList[3]->engineId, MainController::_gameData->engine_id);
  EXPECT_EQ(Game::gamemode, GameMode::multi_player);
  // The page of the choice is passed over on the way back: from the confirmation one press leads
  // to "friend" and the next to "home".
  for (const char* before : {"friend", "home"}) {
    pressBack();
    EXPECT_EQ(page(), before);
  }
  tap(widget("home/match"));
  tap(widget("rooms/search"));
  runSeconds(4.5f);
  // The list has been moved sideways by the search and must have come to rest at this offset after
  // 4.5 seconds.
  EXPECT_NEAR(widget("rooms/list/content")->find<Rectangle>()->anchoredPosition().x, -2490, 1);
}

}  // namespace
