// The season screens, worked by touches.
#include "career/Seasons.h"

#include "career/GameDataForCareerWeekDays.h"
#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonChapterScreenController.h"
#include "career/seasons/SeasonInGameAds.h"
#include "career/seasons/SeasonUnlockedScreenController.h"
#include "core/wallet/PlayerDetails.h"
#include "events/EventSystemManager.h"
#include "events/help/onboarding/MenuOnboarding.h"
#include "mapview/MapHands.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"
#include "platform/services/Preferences.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "store/RewardMenus.h"
#include "trip/InputController.h"
#include "trip/messages/MessageCard.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"

namespace {

using enum State_Chapter_Level;

struct Seasons : RewardMenus {
  static auto& lobby() { return screen<SeasonChapterLobbyScreenController>(ScreenNames::seansonChapterLobby); }
  static auto& path() { return screen<SeasonChapterScreenController>(ScreenNames::seasonChapter); }
  static auto& dialog() { return *AlertWindow::_instance; }
  static SeasonCareerData& saved() { return *MainController::seasonCareerData; }
  static State_Chapter_Level state(int season, int level) {
    return saved().careerSeasonChapters[season].seasonLevel[level]->state_Chapter_Level;
  }
  static void tap(const Ref<Component>& widget) {
    RunningGame::tap(&widget->object());
    runSeconds(0.8f);
  }
  static void setGems(int amount) { MainController::playerDetails->Credit_System(0, amount - gems(), 0, 0, true); }
  static void openStory() {
    offerAllLevels();
    MainController::mainMenuScreenController->onOpen();
    runSeconds(0.1f);
    tapInMainMenu("tiles/row/seasons/story");
  }
  static void finish(int season, int levels) {
    saved().chapterSelection = season;
    for (int i = 0; i < levels; ++i)
      saved().ChangeFinishedState(saved().careerSeasonChapters[season].seasonLevel[i]->eventEnum);
  }
};

TEST_F(Seasons, TheThirdOneLeadsToItsMapAndBackWhateverIsNotDownloaded) {
  openStory();
  for (const auto& package : MainController::allAssetManager->object().findAllBelow<AssetBundleClass>())
    package->downloadState = DownloadState::not_downloaded;
  tap(lobby().lobbySampleCards[2]->chapterBtn);
  tap(lobby().continueNow);
  ASSERT_TRUE(MapHands::waitForMap());
  EXPECT_EQ(MapHands::page().season->text, "A Hundred Days");
  MapHands::tap(&MapHands::page().back->object());
  ASSERT_TRUE(MapHands::waitFor(GameConstants::SceneIndex::MENU));
  runSeconds(1);
  EXPECT_EQ(shown(), ScreenNames::MainMenu);
}

TEST_F(Seasons, TheFirstStoryStartsInFourTaps) {
  openStory();
  ASSERT_EQ(shown(), ScreenNames::seansonChapterLobby);
  back();
  ASSERT_EQ(shown(), ScreenNames::MainMenu);
  MenuController::ui_manager->ShowScreen(ScreenNames::seansonChapterLobby);
  ASSERT_TRUE(runUntil([] { return shown() == ScreenNames::seansonChapterLobby; }));
  EXPECT_FALSE(BackgroundManager::_backgroundManager->blocker->object().isActive()) << "it covers the first frame";
  back();
  tapInMainMenu("tiles/row/seasons/story");
  tap(lobby().lobbySampleCards[0]->chapterBtn);
  EXPECT_EQ(lobby().levelStatusCount->text, "0/12 COMPLETED");
  EXPECT_EQ(lobby().lobbySampleCards[0]->goingOnText->text, "New");
  tap(lobby().continueNow);
  ASSERT_EQ(shown(), ScreenNames::seasonChapter);
  back();
  ASSERT_EQ(shown(), ScreenNames::seansonChapterLobby);
  tap(lobby().continueNow);

  tap(path().careerSeasonCards[1]->levelBtn);  // still locked
  EXPECT_EQ(path().seasonCardLevelDetails->titleName->text, "First day");
  tap(path().seasonCardLevelDetails->startTripWithAds->mainButton);
  ASSERT_TRUE(DynamicLoad::instance->container->isActive());
  EXPECT_EQ(Game::gamemode, GameMode::seasonChapter);
  EXPECT_EQ(stage::day()->_chapterEventType, EventEnum::trainingDay);
}

TEST_F(Seasons, BackLeavesALevelThatCannotBeDownloaded) {
  openStory();
  tap(lobby().continueNow);
  game.setRoutes(DownloadState::not_downloaded);
  tap(path().seasonCardLevelDetails->startTripWithAds->mainButton);
  ASSERT_TRUE(runUntil([] { return !DynamicLoad::instance->container->isActive(); }));
  ASSERT_EQ(overlay().itemUnlockCard->header->text, "DOWNLOAD FAILED");
  back();
  EXPECT_EQ(shown(), ScreenNames::seansonChapterLobby);
}

TEST_F(Seasons, TheWayLeadsOnToTheNextAvailableLevel) {
  openStory();
  for (int level : {1, 2})
    MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels[level]->availableState =
        AvailableState::notAvailable;
  finish(0, 1);
  EXPECT_EQ(state(0, 1), locked);
  EXPECT_EQ(state(0, 3), playable);

  // As after the trip.
  back();
  Game::gamemode = GameMode::seasonChapter;
  MenuController::ui_manager->ShowScreen(ScreenNames::seansonChapterLobby);
  runSeconds(1);
  ASSERT_EQ(shown(), ScreenNames::seasonChapter);
  EXPECT_EQ(saved().levelSelection, 3);
  EXPECT_EQ(path().seasonCardLevelDetails->titleName->text, "There are no elephants here");
  EXPECT_EQ(path().LastCompletion(), 3);
  EXPECT_EQ(lobby().lobbySampleCards[0]->goingOnText->text, "Going on");
}

TEST_F(Seasons, LevelsThatAnUpdateAddsStayToBePlayed) {
  const auto& levels = MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels;
  openStory();
  for (int level : {0, 1, 4}) levels[level]->availableState = AvailableState::notAvailable;
  for (int level : {2, 3, 5, 6})
    saved().ChangeFinishedState(saved().careerSeasonChapters[0].seasonLevel[level]->eventEnum);
  offerAllLevels();
  for (int level : {0, 1, 4, 7}) {
    for (int start : {1, 2}) {
      saved().Init();
      lobby().onOpen();
      EXPECT_EQ(saved().GetPlayableIndex(), level) << "at start " << start;
    }
    finish(0, level + 1);
  }
}

TEST_F(Seasons, GemsOpenTheNextOneEarlyAndAKillKeepsBothOrNeither) {
  const int price = MainController::seasonInfo->seasonChapters[1]->seasonDetails.gameValue;
  ASSERT_GT(price, 0);
  setGems(price - 1);
  openStory();
  tap(lobby().lobbySampleCards[1]->chapterBtn);
  EXPECT_TRUE(screens::isShown(lobby().insufficientGems));
  tap(lobby().unlockNow);
  const SeasonUnlockedScreenController& popUp = *dialog().seasonUnlockedScreenController;
  ASSERT_TRUE(screens::isShown(popUp.insufficientGems));
  tap(popUp.closeBtn);
  EXPECT_FALSE(dialog().isOpen());

  setGems(price);
  tap(lobby().lobbySampleCards[1]->chapterBtn);
  EXPECT_FALSE(screens::isShown(lobby().insufficientGems));
  tap(lobby().unlockNow);
  tap(dialog().cancel->mainButton);
  EXPECT_EQ(state(1, 0), locked);
  tap(lobby().unlockNow);
  const Ref<Button> confirm = dialog().confirm->mainButton;
  tap(confirm);
  tap(confirm);
  EXPECT_EQ(gems(), 0);
  EXPECT_EQ(state(1, 0), playable);
  killAndStart();
  EXPECT_EQ(gems(), 0);
  EXPECT_EQ(state(1, 0), playable);
}

TEST_F(Seasons, ExactlyEnoughGemsBuyTheAdvertisedOne) {
  offerAllLevels();
  finish(0, 3);
  setGems(MainController::seasonInfo->seasonChapters[1]->seasonDetails.gameValue);
  MenuController::ui_manager->ShowScreen(ScreenNames::seasonChapter);
  runSeconds(1);
  tap(dialog().seasonInGameAds->seasonUnlock);
  tap(dialog().confirm->mainButton);
  EXPECT_EQ(gems(), 0);
  EXPECT_EQ(state(1, 0), playable);
}

TEST_F(Seasons, AFinishedOneOpensTheNextForFree) {
  offerAllLevels();
  finish(0, 11);
  openStory();
  EXPECT_EQ(state(1, 0), locked);
  back();
  finish(0, 12);
  tapInMainMenu("tiles/row/seasons/story");
  EXPECT_EQ(state(1, 0), playable);
  EXPECT_EQ(saved().chapterSelection, 1);
}

TEST_F(Seasons, AFinishedOneOpensAtItsOwnLevelAndALostReplayIsOfferedAgain) {
  offerAllLevels();
  finish(0, 12);
  finish(1, 5);
  openStory();
  tap(lobby().lobbySampleCards[1]->chapterBtn);
  tap(lobby().continueNow);
  EXPECT_EQ(saved().levelSelection, 5);
  back();
  tap(lobby().lobbySampleCards[0]->chapterBtn);
  tap(lobby().continueNow);
  EXPECT_EQ(path().seasonCardLevelDetails->titleName->text, "First day");
  tap(path().careerSeasonCards[1]->levelBtn);
  EXPECT_NE(path().seasonCardLevelDetails->titleName->text, "First day") << "each can be played again";
  EXPECT_TRUE(path().seasonCardLevelDetails->startTripWithAds->mainButton->isUsable());

  GamePlayTripData& last = *MainController::_gamePlayTripData;
  last.seasonChapterLevel = MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels[3];
  for (const auto& [isWon, offered] : {std::pair{false, "There are no elephants here"}, {true, "First day"}}) {
    last.isLevelWon = isWon;
    saved().levelSelection = 0;
    back();
    tap(lobby().continueNow);
    EXPECT_EQ(path().seasonCardLevelDetails->titleName->text, offered);
  }
}

TEST_F(Seasons, ALockedOneThatWasLookedAtDoesNotStaySelected) {
  openStory();
  tap(lobby().lobbySampleCards[1]->chapterBtn);
  back();
  tapInMainMenu("tiles/row/seasons/story");
  EXPECT_EQ(saved().chapterSelection, 0);

  setGems(0);
  tap(lobby().lobbySampleCards[1]->chapterBtn);
  tap(lobby().unlockNow);
  tap(dialog().seasonUnlockedScreenController->seasonCardBtn->mechanismBtn);
  ASSERT_EQ(shown(), ScreenNames::seasonChapter);
  back();
  EXPECT_EQ(saved().chapterSelection, 0) << "as after the trip to which the offer has led";
}

TEST_F(Seasons, OnceAllAreWonTheMenuStillLeadsToThemAndToTheChallenges) {
  offerAllLevels();
  EXPECT_FALSE(inMainMenu("tiles/row/seasons/challenge")->isActive());
  MainController::instance->SeasonFinished();
  openStory();
  EXPECT_EQ(shown(), ScreenNames::seansonChapterLobby);
  back();
  tapInMainMenu("tiles/row/seasons/challenge");
  EXPECT_EQ(shown(), ScreenNames::Career);
}

TEST_F(Seasons, TheNextOneIsOfferedOnceEachAtTwoLevels) {
  const SeasonInGameAds& offer = *dialog().seasonInGameAds;
  setGems(100);
  for (int level : {3, 5}) {
    offerAllLevels();
    finish(0, level);
    for (bool isFirst : {true, false}) {
      MenuController::ui_manager->ShowScreen(ScreenNames::seasonChapter);
      runSeconds(1);
      EXPECT_EQ(screens::isShown(offer.inGameAds), isFirst) << "level " << level;
      if (isFirst) tap(offer.closeButton);
      EXPECT_FALSE(dialog().isOpen());
      back();
    }
  }

  preferences::set("promtshowing", 0);
  MenuController::ui_manager->ShowScreen(ScreenNames::seasonChapter);
  runSeconds(1);
  tap(offer.seasonUnlock);
  tap(dialog().cancel->mainButton);
  EXPECT_EQ(saved().chapterSelection, 0) << "whoever cancels stays in their own season";
  EXPECT_FALSE(dialog().isOpen());

  setGems(0);
  back();
  preferences::set("promtshowing", 0);
  saved().inGameAdsShowed = false;
  MenuController::ui_manager->ShowScreen(ScreenNames::seasonChapter);
  runSeconds(1);
  tap(offer.seasonUnlock);
  const SeasonUnlockedScreenController& popUp = *dialog().seasonUnlockedScreenController;
  EXPECT_EQ(popUp.seasonCardBtn->messageText->text, "UNLOCK <b>SEASON 2</b> FOR <b> FREE</b>");
  tap(popUp.gotoStoreBtn->mechanismBtn);
  EXPECT_EQ(shown(), ScreenNames::Store);
  EXPECT_FALSE(screens::isShown(offer.inGameAds)) << "the next dialog would show it again";
}

// A season is offered as soon as it has a story that is built, and what is offered can be driven.
TEST_F(Seasons, WhatTheCatalogueOffersExists) {
  for (const Ref<SeasonChapter>& season : MainController::seasonInfo->seasonChapters) {
    bool hasStory = false;
    for (const Ref<SeasonChapterLevel>& level : season->seasonChapterLevels) {
      const GameDataForCareerWeekDays& trip = *level->playingData._gameDataForCareerWeekDays;
      const std::string name = nameOf(trip._chapterEventType);
      const List_Of_Event* story = MainController::_eventSystemManager->GetListEventBaseClass(trip._chapterEventType);
      EXPECT_TRUE(story && story->subLevelCount > 0) << name << " has no parts";
      if (level->availableState != AvailableState::available) continue;
      hasStory = true;
      EXPECT_TRUE(level->object().find<AssetBundleClass>()->builtInContent()) << name;
      for (const Shared<StationListClass>& stop : trip.stationList)
        EXPECT_TRUE(MainController::routeInfo->GetCityClassFromStationName(stop->stationName)) << name;
    }
    EXPECT_EQ(season->seasonDetails.isAvailable, hasStory) << season->seasonDetails.seasonName;
  }
}

struct NewPlayer : Seasons {
  NewPlayer() {
    for (const char* key : {"firstDriveAnswered", "storyShown"}) preferences::set(key, 0);
    UIManager::firstGame = false;  // of an earlier test's trip
  }
  static MenuOnboarding& cards() { return *MenuController::menuOnboarding; }
  static bool isCardUp() { return cards().onboardingCard->object().isActiveInScene(); }
  static void openMainMenu() {
    offerAllLevels();
    MainController::mainMenuScreenController->onOpen();
    runSeconds(1);
  }
};

TEST_F(NewPlayer, IsShownAShortDriveOnceAndThenTheStory) {
  openMainMenu();
  ASSERT_TRUE(isCardUp());
  EXPECT_EQ(cards().onboardingCard->messageText->text, "First, a short drive");
  back();
  EXPECT_FALSE(isCardUp());
  EXPECT_FALSE(screens::isShown(cards().mainBG)) << "nothing dark stays over the menu";
  EXPECT_FALSE(dialog().isOpen()) << "one press is one step";
  EXPECT_EQ(overlay().itemUnlockCard->messageText->text, "They wait for you here: <b>Story, A Hundred Days</b>");
  runSeconds(3);
  EXPECT_EQ(overlay().itemUnlock->alpha, 1) << "gone before it is read";

  openMainMenu();
  ASSERT_TRUE(isCardUp());
  tap(cards().onboardingCard->continueBtn->mainButton);
  EXPECT_EQ(shown(), ScreenNames::seansonChapterLobby);
  killAndStart();
  openMainMenu();
  EXPECT_FALSE(isCardUp());
}

TEST_F(NewPlayer, WhoClosesTheGameInTheMiddleOfTheFirstDriveIsOfferedItAgain) {
  openMainMenu();
  tap(cards().onboardingCard->continueBtn->mainButton);
  ASSERT_TRUE(runUntil([] { return InputController::everythingInitialised; }, 40));
  const int declined = preferences::getInt("firstDriveAnswered");
  killAndStart();
  preferences::set("firstDriveAnswered", declined);
  preferences::set("storyShown", 0);
  openMainMenu();
  ASSERT_TRUE(isCardUp());
  EXPECT_EQ(cards().onboardingCard->messageText->text, "First, a short drive");
}

TEST_F(NewPlayer, IsLedFromLessonToLessonAndThenToTheStory) {
  constexpr const char* greetings[] = {"First, a short drive", "<b>Lesson two", "<b>Lesson three"};
  int won = 0;
  for (EventEnum lesson : {EventEnum::gameStartHelp, EventEnum::speedLimitHelp, EventEnum::doorEvent}) {
    SCOPED_TRACE(nameOf(lesson));
    openMainMenu();
    ASSERT_TRUE(isCardUp());
    const std::string& words = cards().onboardingCard->messageText->text;
    EXPECT_TRUE(words.starts_with(greetings[won])) << words;
    tap(cards().onboardingCard->continueBtn->mainButton);
    EXPECT_TRUE(DynamicLoad::instance->container->isActive());
    EXPECT_EQ(stage::day()->_chapterEventType, lesson);
    const int offered = preferences::getInt("firstDriveAnswered");
    killAndStart();
    preferences::set("firstDriveAnswered", offered);
    preferences::set("storyShown", 0);
    ++won;
    for (int i = 0; i < won; ++i)
      MainController::seasonCareerData->careerSeasonChapters[2].seasonLevel[i]->state_Chapter_Level =
          State_Chapter_Level::finished;
  }
  openMainMenu();
  EXPECT_EQ(cards().onboardingCard->messageText->text, "The story begins here. Who eats Karthik's lunch?");
}

}  // namespace
