// Pausing, leaving, ending and scoring a running trip.
#include <gtest/gtest.h>

#include "core/records/CategorygameData.h"
#include "core/records/SeasonCareerData.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "platform/interface/Layout.h"
#include "platform/services/Files.h"
#include "trip/RunningTrip.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/ExitMenuController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/ending/ScoreController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/messages/Message.h"

namespace {

struct Ending : testing::Test, RunningTrip {
  // A fatal failure in SetUp() keeps GoogleTest from running the test itself, so the tests can
  // rely on a running trip.
  void SetUp() override { ASSERT_TRUE(start() && startEngine()); }

  static PauseMenuManager& pause() { return *hub().pauseMenuManager; }
  static bool reportAskedFor() { return hub().smileyMenuController->reportMenu->showReportMenu; }
  static void runFrames(int count) {
    while (count-- > 0) runFrame();
  }
  // The key is down for one frame and up for the next, so that a second press counts as a new one.
  static void pressBack() {
    pressKey(Key::back);
    runFrame();
    releaseKey(Key::back);
    runFrame();
  }
  // By frames: game time stands still during a pause.
  static void tap(const Ref<Button>& button) {
    // A panel that has just opened may not have its final places yet, and the touch would then
    // miss the button.
    layOutNow();
    Vector3 centre = button->object().find<Rectangle>()->centre();
    pressTouch(0, {centre.x, centre.y});
    releaseTouch(0);
    runFrames(6);
  }
};

TEST_F(Ending, EveryWayToPauseStopsTimeAndSoundUntilThePlayerResumes) {
  // Pairs of a way to pause and a way to resume. The last one leaves and comes back at once, and
  // the pause must outlast the return.
  const std::pair<std::function<void()>, std::function<void()>> ways[] = {
      {[] { tap(pause().pause_btn); }, [] { tap(pause().resume_btn); }},
      {pressBack, pressBack},
      {[] { setInBackground(true), setInBackground(false); }, pressBack}};
  for (const auto& [stop, resume] : ways) {
    stop();
    float hour = MainController::_gameData->timer;
    // Five seconds' worth of frames, in which the clock must not move at all.
    runFrames(300);
    EXPECT_TRUE(pause().pauseMenu->isActiveInScene());
    EXPECT_EQ(Listener::volume, 0);
    EXPECT_EQ(MainController::_gameData->timer, hour);

    resume();
    // Asserted, as the run by seconds below needs time that passes.
    ASSERT_EQ(timeScale(), 1);
    EXPECT_EQ(Listener::volume, 1);
    runSeconds(4.1f);
    EXPECT_GT(MainController::_gameData->timer, hour);
  }
}

TEST_F(Ending, LeavingSavesShowsNoReportAndEndsInTheMenu) {
  // Leaves a mark in the player's data, which the last line looks for after a new start.
  MainController::categorygameData->CategoryRewardValueFeed(achievementType::signalFollowed, -1, 7, true);
  tap(pause().pause_btn);
  tap(pause().exit_btn);
  EXPECT_EQ(MainController::endResult, TripResult::left);
  EXPECT_TRUE(pause().ExitObj->object().isActiveInScene());
  pressBack();
  EXPECT_EQ(timeScale(), 1) << "no pause over the exit panel";
  EXPECT_FALSE(reportAskedFor());
  ASSERT_TRUE(waitForMenu());
  EXPECT_EQ(Listener::volume, 1);

  // The writes begun so far are finished first, as the new game can know only what has reached the
  // files before the kill.
  finishWriting();
  game.kill();
  ASSERT_TRUE(game.start());
  EXPECT_TRUE(MainController::categorygameData->CategoryAvailable(achievementType::signalFollowed, -1));
}

TEST_F(Ending, APhoneThatEndsTheGameInTheBackgroundLosesNothing) {
  MainController::categorygameData->CategoryRewardValueFeed(achievementType::signalFollowed, -1, 7, true);
  // Going into the background is the only occasion to save here, since the player neither leaves
  // nor ends the trip.
  setInBackground(true);
  finishWriting();
  game.kill();
  // Comes after the kill, so that the old game does not see the return.
  setInBackground(false);
  ASSERT_TRUE(game.start());
  EXPECT_TRUE(MainController::categorygameData->CategoryAvailable(achievementType::signalFollowed, -1));
}

// A pause and two endings compete. The crash is the first ending: it takes the pause away, asks
// for the report one frame later and remains the result. The listener hears a single false and
// nothing of the later success.
TEST_F(Ending, TheFirstEndingDecidesAndMissionsHearItsResult) {
  List<bool> heard;
  EndController& end = *hub().endController;
  end.gameEndEvent.add(&end, std::function([&](bool success) { heard.add(success); }));
  pause().PauseBtn(true);  // in the very frame of the crash
  end.GameEndStatus(TripResult::crashed);
  EXPECT_FALSE(pause().pauseMenu->isActive());
  EXPECT_EQ(timeScale(), 1);
  EXPECT_FALSE(reportAskedFor());
  runFrame();
  EXPECT_TRUE(reportAskedFor());
  EXPECT_EQ(Game::engineState, EngineState::Off);
  EXPECT_EQ(driver().gameState, GameState::gameover);

  end.GameEndStatus(TripResult::completed);
  EXPECT_EQ(MainController::endResult, TripResult::crashed);
  EXPECT_EQ(heard, List<bool>{false});
  pressBack();
  EXPECT_FALSE(pause().is_pause);
  EXPECT_FALSE(pause().pause_btn->object().isActive());
}

// Success comes while the train is not at a stop. Three seconds later the controller is still in
// Stopping and the report has not been asked for, although the game counts as over.
TEST_F(Ending, AMissionsSuccessOnTheLineOpensNoReport) {
  hub().endController->GameEndStatus(TripResult::completed);
  runSeconds(3);
  EXPECT_EQ(hub().endController->EndGameState, EndGameState::Stopping);
  EXPECT_EQ(driver().gameState, GameState::gameover);
  EXPECT_FALSE(reportAskedFor());
}

TEST_F(Ending, ACinematicLevelLeavesTheEngineOnAndReportsOnlyFailure) {
  // Mode, chapter and level together make the level cinematic. The assertion stops the test if
  // this choice should no longer be one.
  Game::gamemode = GameMode::seasonChapter;
  MainController::seasonCareerData->chapterSelection = 0;
  MainController::seasonCareerData->levelSelection = 1;
  ASSERT_TRUE(EndController::isCinematic());
  // Success goes first: the crash asks for the report, and that would still show in a round after
  // it.
  for (int code : {TripResult::completed, TripResult::crashed}) {
    // A controller keeps to its first ending, so each result needs a new one.
    Ref<EndController> end = hub().endController = hub().object().add<EndController>();
    pause().PauseBtn(true);  // in the very frame in which the part ends
    end->GameEndStatus(code);
    EXPECT_FALSE(pause().pauseMenu->isActive() || pause().pause_btn->object().isActive());
    EXPECT_EQ(timeScale(), 1);
    EXPECT_EQ(MainController::endResult, code);
    EXPECT_EQ(reportAskedFor(), code == TripResult::crashed);
    EXPECT_EQ(end->EndGameState, EndGameState::Running);
    EXPECT_EQ(Game::engineState, EngineState::On);
  }
}

TEST_F(Ending, TheCardOfALostTaskLeavesBeforeTheReport) {
  ObjectivesCanvasController& tasks = *hub().objectivesCanvasController;
  tasks.ObjectiveDisplay(Shared<ObjectiveData>::make());
  runSeconds(1);
  const Rectangle& card = *tasks._objectiveParentTransform;
  // A copy of the place where the card is shown. `card` itself is a reference and follows the
  // movement, so the last line can compare the two.
  const float shown = card.anchoredPosition().x;
  hub().endController->GameEndStatus(TripResult::signalMissed);
  runSeconds(3);
  EXPECT_GT(card.anchoredPosition().x, shown + 600);
}

TEST_F(Ending, OverlappingPointsCountUpToTheTrueScore) {
  runSeconds(5);
  // Cleared after the first five seconds, so that points from the start of the trip do not enter
  // the sums.
  record().CurrentScoreValue = record().totalScoreValue = 0;
  ScoreController& score = *hub().scoreController;
  score.start(score.TotalScoreForPlayerBehaviour({.polarity = polarities::positive, .score = 50}));
  // After one second about half of the 50 is counted. The loss of 60 then begins while the rest of
  // the gain is still running, and neither may swallow the other: 50 - 60 = -10.
  runSeconds(1);
  EXPECT_NEAR(std::stoi(score.scoreValue->text), 25, 2);
  score.start(score.TotalScoreForPlayerBehaviour({.polarity = polarities::negative, .score = 60}));
  runSeconds(2.1f);
  EXPECT_EQ(score.scoreValue->text, "-10");
  // The total adds the size of each award whatever its sign: 50 + 60 = 110.
  EXPECT_EQ(record().totalScoreValue, 110);
  EXPECT_TRUE(score.scoreCard->isActiveInScene());
}

}  // namespace
