// The report that closes a story's level, and what the menu offers after it.
#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "core/start/MenuController.h"
#include "events/EventSystemManager.h"
#include "events/SeasonTrip.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "services/SubstitutePhone.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

// Takes the place of the phone's sharing and only counts the requests. It reports no app as
// installed and never calls the callback, so no answer reaches whoever asked to share.
struct ShareSheet : Sharing {
  int shared = 0;

  bool installed(const std::string&) const override { return false; }
  void share(const Bitmap&, const std::string&, const std::string&, const std::string&, const std::string&,
             std::function<void(bool)>) override {
    ++shared;
  }
};

// Starts at the menu, then lets win jump to the report of a chosen level without driving it. The
// career data is shared through MainController, so what win changes there is what the report and
// the lobby read.
struct StoryEndScreen : testing::Test {
  SeasonTrip level;
  Substituted<ShareSheet, &Phone::sharing> sheet;

  void SetUp() override { ASSERT_TRUE(level.trip.game.startAtMenu()); }
  static SeasonCareerData& progress() { return *MainController::seasonCareerData; }
  static List<Shared<CareerSeasonLevel>>& firstSeason() { return progress().careerSeasonChapters[0].seasonLevel; }
  static ScreenNames shown() { return MenuController::ui_manager->_currentScreenNames; }
  // As after the last part of the level's story.
  void win(int index) {
    const EventEnum story = firstSeason()[index]->eventEnum;
    // Levels before the chosen one are marked finished, the chosen one is not: for index 2 that
    // means 0 and 1.
    for (int i = 0; i < index; ++i) firstSeason()[i]->state_Chapter_Level = State_Chapter_Level::finished;
    ASSERT_TRUE(level.start(story));
    // Parts count from zero, so a story of 3 parts gets index 2, its last one. This is set before
    // the report opens.
    firstSeason()[index]->chapterLevelIndex =
        MainController::_eventSystemManager->GetListEventBaseClass(story)->subLevelCount - 1;
    RunningTrip::hub().smileyMenuController->reportMenu->ShowMenu(true);
    // The report does not have to exist as soon as ShowMenu returns, so frames run until it does,
    // and one second more before anything is tapped.
    ASSERT_TRUE(runUntil([] { return SeasonTrip::report() != nullptr; }));
    runSeconds(1);
  }
};

TEST_F(StoryEndScreen, HidesThePauseButtonAndCanBeShared) {
  win(1);
  const SmileyMenuController& report = *RunningTrip::hub().smileyMenuController;
  EXPECT_FALSE(RunningTrip::hub().pauseMenuManager->pause_btn->object().isActive());
  RunningGame::tap(&report.reportMenuScreenShot->object());
  runSeconds(0.5f);
  EXPECT_EQ(sheet->shared, 1);
  EXPECT_EQ(report.reportMenuNextButton->object().scale().x, 0) << "a story has its own way on";
  level.goOn();
  ASSERT_TRUE(level.trip.waitForMenu());
}

TEST_F(StoryEndScreen, AfterTheLastLevelTheLobbyOffersTheNextSeason) {
  // With the last index, win has finished every earlier level of the season, so this one completes
  // it.
  win(firstSeason().count() - 1);
  level.goOn();
  ASSERT_TRUE(level.trip.waitForMenu());
  runSeconds(2);
  EXPECT_EQ(shown(), ScreenNames::seansonChapterLobby);
  // Seasons count from zero: firstSeason reads entry 0, so 1 is the one after it.
  EXPECT_EQ(progress().chapterSelection, 1);
}

}  // namespace
