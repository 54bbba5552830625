// The shunting game, played from the career's card by touches.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "Setting.h"
#include "core/RunningGame.h"
#include "minigames/shunting/YardHands.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/lesson/TutorialManager.h"
#include "minigames/shunting/messages/ConversationController.h"
#include "minigames/shunting/shell/ShuntingPanels.h"
#include "minigames/shunting/switches/TrackSwitchHighlightArrow.h"
#include "minigames/shunting/units/RailYardTrainEngine.h"
#include "minigames/shunting/yard/StationTrack.h"
#include "minigames/shunting/yard/YardTrack.h"

namespace shunting {
namespace {

struct Shunting : testing::Test, YardHands {
  RunningGame running;
  List<int> losses;

  ~Shunting() override {
    releaseTouch(0);  // a failed move leaves the lever held
    runFrame();
  }

  void openLesson() {
    ASSERT_TRUE(running.startAtMenu());
    enterYard();
  }
  void openGame() {
    preferences::set("IS_SHUNTING_TUTORIAL", 1);
    openLesson();
    RailYardShuntingManager::OnGameLost.add(&game(), [this](int reason) { losses.add(reason); });
  }
  static void dealAgain() {
    const Ref<RailYardShuntingManager> last = game();
    DynamicLoad::instance->OpenScene(5, false);
    runUntil([&] { return !last; });
    waitForYard();
  }

  // Stands a coach in the middle siding for each letter, from the switch backward: w is wanted, x is not. The rest go
  // to the far siding. Sets the switch for the middle siding.
  static List<Coach> arrange(const std::string& order) {
    List<Coach> left = game().compartments(), row;
    for (const char letter : order) {
      const auto found =
          std::ranges::find(left, letter == 'w', [](const Coach& coach) { return coach->ToBeAssembled; });
      row.add(*found);
      left.erase(found);
    }
    const auto standIn = [](const char* siding, const List<Coach>& coaches) {
      for (int i = 0; i < coaches.count(); ++i)
        coaches[i]->SetCompartmentStartPosition(26 - 3.9f * static_cast<float>(i), track(siding), "coach " + text(i));
    };
    standIn("middle siding", row);
    standIn("far siding", left);
    setRoute("sidings", "middle siding");
    return row;
  }
  static Ref<Spline> track(const std::string& name) { return game().object().child("tracks/" + name)->find<Spline>(); }
  static void coupleUpTo(const Coach& last) {
    drive(backward, [&] { return train().contains(last); });
  }
  static std::string wanted(int fewer = 0) { return std::string(game().stopPoints().count() - fewer, 'w'); }
  static int shownButtons() { return game().object().child("couplings")->findAllBelow<Button>().count(); }
  static float speed() {
    const float before = engine().Position().x;
    runSeconds(0.5f);
    return (engine().Position().x - before) / 0.5f;
  }
  // Lets the yard master finish. Returns for how long the line that stood there whole for the shortest time did so.
  static double secondsToReadALine() {
    const ConversationController& panel = *game().object().findBelow<ConversationController>();
    double least = 100, changedAt = gameTime();
    for (std::string last; panel.isTalking(); runFrame()) {
      const std::string& shown = panel.characterConversation[1]->characterDialogue->text;
      if (shown == last) continue;
      if (!shown.starts_with(last)) least = std::min(least, gameTime() - changedAt);
      changedAt = gameTime();
      last = shown;
    }
    return std::min(least, gameTime() - changedAt);
  }
  static void expectCloseCoupled() {
    for (const Coach& coach : train()) {
      const Ref<CoupleCollider> end = coach->ForwardCollider();
      EXPECT_LT(distance(end->object().position(), end->coupledWith->object().position()), 0.25f);
      EXPECT_NEAR(distance(end->object().position(), coach->BackwardCollider()->object().position()), 3.2f, 0.05f);
    }
  }
};

// Whole games ---------------------------------------------------------------------------------------------------------

TEST_F(Shunting, TheFirstVisitIsALessonAndTheSecondAGame) {
  openLesson();
  EXPECT_EQ(game().GameState(), GameState::Tutorial);
  EXPECT_TRUE(preferences::has("IS_SHUNTING_TUTORIAL")) << "before the lesson has ended";
  pressTouch(1, {100, 300});  // the other thumb rests on the yard
  playLesson([](const std::string& moment) {
    EXPECT_FALSE(game().RailYardShuntingUI()->_timerTextConatiner->isActive()) << moment;
    if (moment.starts_with("message")) {
      EXPECT_GE(secondsToReadALine(), 2) << moment;
    }
  });
  EXPECT_EQ(game().GameState(), GameState::Win);
  ASSERT_EQ(train().count(), 2);
  EXPECT_TRUE(train()[0]->ToBeAssembled && train()[1]->ToBeAssembled);
  releaseTouch(1);

  RunningGame::tap(&findInScenes<EndScreenControllerCommonly>()->nextButton->object());
  ASSERT_TRUE(runUntil([] { return !RailYardShuntingManager::instance; }));
  runSeconds(3);
  enterYard();
  EXPECT_EQ(game().GameState(), GameState::Playing);
}

TEST_F(Shunting, TheLessonRefusesWhatItHasNotAskedFor) {
  openLesson();
  playLesson([](const std::string& moment) {
    if (moment == "lever") {
      const float start = engine().Position().x;
      holdLever(forward);
      runSeconds(1);
      releaseLever();
      EXPECT_EQ(engine().Position().x, start);
      tap(trackSwitch("switch")->object().position());
      EXPECT_EQ(trackSwitch("switch")->selectedRoute().spline1, track("near siding"));
    } else if (moment == "hand-on-engine") {
      tap(game().CompartmentsParent()->child(1)->find<RailYardShuntingCompartment>()->Position());
      EXPECT_FALSE(game().object().child("lesson/button")->isActive()) << "that coach is not in the train";
    } else if (moment == "switch-again") {
      runSeconds(1);
      EXPECT_FALSE(game().RailYardShuntingUI()->container->isActiveInScene())
          << "whoever drove on would lose sight of the switch";
    }
  });
  EXPECT_EQ(game().GameState(), GameState::Win);
}

TEST_F(Shunting, TheLessonSaysItsStepAgainToWhoeverDoesNothing) {
  openLesson();
  const ConversationController& panel = *game().object().findBelow<ConversationController>();
  pressTouch(1, {100, 300});  // the other thumb rests on the yard
  playLesson([&](const std::string& moment) {
    if (moment != "lever" && moment != "hand-on-engine" && moment != "switch-set") return;
    runSeconds(19);
    EXPECT_FALSE(panel.isTalking()) << moment;
    runSeconds(4);
    EXPECT_TRUE(panel.isTalking()) << moment;
    EXPECT_FALSE(game().RailYardShuntingUI()->container->isActive()) << "below the message";
    if (moment == "switch-set") {
      EXPECT_TRUE(panel.characterConversation[1]->characterDialogue->text.starts_with("Excellent!"));
    }
  });
  EXPECT_EQ(game().GameState(), GameState::Win);
  releaseTouch(1);
  runSeconds(25);
  EXPECT_FALSE(panel.isTalking()) << "it is won";
}

TEST_F(Shunting, TheWonLessonLeadsToAYardWithAClock) {
  openLesson();
  const Ref<RailYardShuntingManager> lesson = game();
  lesson->InvokeGameWonEvent();
  runSeconds(0.5f);
  RunningGame::tap(&findInScenes<EndScreenControllerCommonly>()->nextYardButton->object());
  ASSERT_TRUE(runUntil([&] { return !lesson; }));
  waitForYard();
  EXPECT_EQ(game().GameState(), GameState::Playing);
  EXPECT_TRUE(game().RailYardShuntingUI()->_timerTextConatiner->isActive());
}

// YARD_DEALS=500 ./test Shunting.Every
TEST_F(Shunting, EveryDealIsSolvedInTime) {
  openGame();
  std::set<TrainCoach> asked;
  float leastTimeLeft = 240;
  // A kind of coach may not be asked for in twelve deals.
  for (int deal = 0; deal < setting("YARD_DEALS", 12) || (asked.size() < 4 && deal < 60); ++deal, dealAgain()) {
    SCOPED_TRACE("deal " + text(deal));
    const TrainCoach type = game().stopPoints().front()->RequiredCoach;
    asked.insert(type);
    std::set<TrainCoach> dealt;
    for (const Coach& coach : game().compartments()) {
      dealt.insert(coach->CoachType);
      EXPECT_EQ(coach->ToBeAssembled, coach->CoachType == type);
      EXPECT_EQ(coach->CoachMarker->IsActive(), coach->ToBeAssembled);
    }
    EXPECT_EQ(dealt.size(), 2u);
    EXPECT_EQ(std::ranges::count(game().compartments(), type, [](const Coach& coach) { return coach->CoachType; }),
              game().stopPoints().count());
    EXPECT_TRUE(trackSwitch("sidings")->IsActive() && trackSwitch("platform")->IsActive());

    solve([&](const std::string& moment) {
      if (moment == "drawn-out") expectCloseCoupled();
      if (moment == "station-engine") leastTimeLeft = std::min(leastTimeLeft, game().RailYardShuntingUI()->Time());
    });
    for (const Coach& coach : game().compartments()) EXPECT_EQ(coach->Position().x < -45, coach->ToBeAssembled);
  }
  EXPECT_EQ(asked.size(), 4u);
  EXPECT_GT(leastTimeLeft, 40) << "a player needs time to think";
  if (std::getenv("YARD_DEALS")) std::printf("The slowest deal left %.0f s\n", leastTimeLeft);
}

// Coaches are left on switches and rammed there, trains run into stops at full speed, the lever is thrown about.
TEST_F(Shunting, CarelessShuntingNeverTearsOrTelescopesATrain) {
  openGame();
  Random hands;
  for (int deal = 0; deal < setting("YARD_DEALS", 6) && !HasFailure(); ++deal, dealAgain()) {
    SCOPED_TRACE("deal " + text(deal));
    while (game().RailYardShuntingUI()->Time() > 15 && !HasFailure()) {
      const int roll = hands.integer(0, 10);
      if (roll < 2) {
        tap(trackSwitch(hands.chance(0.8f) ? "sidings" : "platform")->object().position());
      } else if (roll < 4 && !train().empty()) {
        uncoupleAheadOf(hands.pick(train()));
      } else {
        holdLever(hands.chance(0.7f) ? static_cast<float>(hands.integer(0, 2)) : hands.real());
        runSeconds(hands.real(0.1f, 4));
        if (hands.chance(0.5f)) RailYardShuntingUI::OnLeverMoved.raise(hands.real());
        runSeconds(0.1f);
        releaseLever();
      }
      if (game().GameState() != GameState::Playing) break;
      expectCloseCoupled();
      for (const Coach& coach : game().compartments()) {
        EXPECT_GT(distance(coach->Position(), engine().Position()), 3.3f);
        for (const Coach& other : game().compartments())
          EXPECT_TRUE(coach == other || distance(coach->Position(), other->Position()) > 2.7f);
      }
    }
  }
}

TEST_F(Shunting, AWrongCoachOnAStopPointLosesOnceAndForAll) {
  openGame();
  coupleUpTo(arrange("x").back());
  pushToPlatform();
  EXPECT_EQ(game().GameState(), GameState::CompartmentsMismatch);
  runSeconds(240);
  EXPECT_EQ(losses, List<int>{1});
}

TEST_F(Shunting, TheTimeEndsAfter240Seconds) {
  openGame();
  runSeconds(237);
  EXPECT_EQ(game().GameState(), GameState::Playing);
  runSeconds(1.5f);
  EXPECT_EQ(game().GameState(), GameState::TimeExceeded);
  EXPECT_FALSE(game().RailYardShuntingUI()->container->isActive());
  game().SetGameState(GameState::TimeExceeded);
  EXPECT_EQ(losses, List<int>{0});
}

TEST_F(Shunting, OneCoachSatisfiesOneStopPoint) {
  openGame();
  const List<Coach> row = arrange(wanted(1));
  coupleUpTo(row.back());
  drawClearOf("platform");
  setRoute("platform", "platform line");
  drive(backward, [&] { return row.front()->Position().x < -35; });
  EXPECT_EQ(game().GameState(), GameState::Playing);
}

TEST_F(Shunting, TheStationEngineLeavesTheCoachesThatItWasNotSentFor) {
  openGame();
  const List<Coach> row = arrange("x" + wanted());
  coupleUpTo(row.back());
  pushToPlatform();
  ASSERT_EQ(game().GameState(), GameState::TrainAssembled);
  const Vector3 wrongCoach = row.front()->Position();
  ASSERT_TRUE(runUntil([] { return game().GameState() == GameState::Win; }));
  EXPECT_LT(distance(row.front()->Position(), wrongCoach), 0.3f);
  EXPECT_LT(row[1]->Position().x, -45);
  EXPECT_GT(distance(engine().Position(), wrongCoach), 12) << "the shunter has moved away for a second";
}

TEST_F(Shunting, TheStationEngineGathersCoachesThatStandApart) {
  openGame();
  const List<Coach> row = arrange(wanted());
  coupleUpTo(row[0]);
  if (train().contains(row[1])) uncoupleAheadOf(row[1]);
  drawClearOf("platform");
  setRoute("platform", "platform line");
  drive(backward, [&] { return row[0]->Position().x < -26; });
  uncoupleAheadOf(row[0]);
  drawClearOf("platform");
  setRoute("platform", "lead");
  coupleUpTo(row.back());
  pushToPlatform();
  ASSERT_EQ(game().GameState(), GameState::TrainAssembled);
  EXPECT_GT(distance(row[0]->Position(), row.back()->Position()), 6);
  ASSERT_TRUE(runUntil([] { return game().GameState() == GameState::Win; }));
  for (const Coach& coach : row) EXPECT_LT(coach->Position().x, -45);
}

TEST_F(Shunting, ADealThatDoesNotFitItsSidingIsRefused) {
  openGame();
  expectComplaint("coaches array length and empty markers length mismatch");
  findInScenes<YardTrack>()->SetSpawnCoaches({TrainCoach::Tanker});
}

// Clumsy hands --------------------------------------------------------------------------------------------------------

struct ClumsyShunting : Shunting {
  using State = TutorialManager::TutorialState;
  Random hands;

  ~ClumsyShunting() override { releaseTouch(1); }

  static const RailYardShuntingUI& hud() { return *game().RailYardShuntingUI(); }
  static State lessonState() { return game().object().findBelow<TutorialManager>()->state(); }
  static Vector2 middleOf(const SceneObject& widget) {
    const Vector3 middle = widget.find<Rectangle>()->centre();
    return {middle.x, middle.y};
  }
  static bool isInView(Vector3 place) {
    const Vector2 at = onScreen(place);
    return at.x > 0 && at.x < static_cast<float>(screenWidth()) && at.y > 0 &&
           at.y < static_cast<float>(screenHeight());
  }
  static void takeLever(int finger, float value) {
    const Vector2 grip = middleOf(*hud().accCollider);
    pressTouch(finger, grip);
    moveTouch(finger, grip + Vector2{0, (value - 0.5f) * 400});
  }
  static void pressBack() {
    pressKey(Key::back);
    releaseKey(Key::back);
  }
  static void runFrames(int frames) {  // also while the game is paused
    while (frames-- > 0) runFrame();
  }
  static void resumeIfPaused() {
    runFrames(30);
    if (!hud().active()) {
      pressTouch(0, middleOf(findInScenes<PauseMenuCommonController>()->cancelButton->object()));
      releaseTouch(0);
    }
    runFrames(60);
    ASSERT_EQ(timeScale(), 1);
  }

  // A few seconds of two fingers, the back key and the wheel, at 60 or at 10 frames a second.
  void fumble(Vector3 target) {
    const float frameLength = hands.chance(0.5f) ? 0.1f : 1 / 60.0f;
    const auto anywhere = [&] {
      return Vector2{hands.real() * static_cast<float>(screenWidth()),
                     hands.real() * static_cast<float>(screenHeight())};
    };
    const GameState state = game().GameState();
    for (int actions = hands.integer(1, 12); actions > 0 && game().GameState() == state; --actions) {
      const int finger = hands.integer(0, 2), roll = hands.integer(0, 20);
      const auto touch = [&](Vector2 position) {
        releaseTouch(finger);
        pressTouch(finger, position);
      };
      const auto tapAt = [&](Vector2 position) {
        if (!hud().active()) return;  // it might leave the yard
        touch(position);
        releaseTouch(finger);
      };
      if (roll < 6 && hud().active()) releaseTouch(finger), takeLever(finger, static_cast<float>(roll % 2));
      if (roll == 6 || roll == 7) releaseTouch(finger);
      if (roll == 8 || roll == 9) tapAt(onScreen(target));
      if (roll == 10) tapAt(middleOf(hud()._focsuShuntingTrainButton->object()));
      if (roll == 11) tapAt(middleOf(*game().object().child("messages/panel/box/skip")));
      if (roll == 12) pressBack();
      if (roll == 13) turnWheel(hands.real(-10, 10));
      if (roll >= 14 && roll < 17 && hud().active()) touch(anywhere()), moveTouch(finger, anywhere());
      if (roll == 17 && hud().active()) tapWithTwoFingers(target);
      for (float left = hands.real(0.2f, 1) * hands.real(0.3f, 2); left > 0; left -= frameLength) runFrame(frameLength);
    }
    for (const int finger : {0, 1}) releaseTouch(finger);
    resumeIfPaused();
  }
  static void tapWithTwoFingers(Vector3 place) {
    for (const int finger : {0, 1}) releaseTouch(finger);
    for (const int finger : {0, 1}) pressTouch(finger, onScreen(place));
    for (const int finger : {0, 1}) releaseTouch(finger);
  }

  void expectTheFocusButtonToFindAStandingEngine() {
    EXPECT_NEAR(speed(), 0, 0.1f) << "no finger is on the lever";
    if (!hud().container->isActive()) return;
    RunningGame::tap(&hud()._focsuShuntingTrainButton->object());
    runSeconds(2);
    if (hud().container->isActive()) {
      EXPECT_TRUE(isInView(engine().Position()));
    }
  }

  // Does a little of what the lesson asks for.
  static void obey() {
    const State asked = lessonState();
    const auto isAny = [&](const List<State>& states) { return states.contains(asked); };
    const auto move = [](float value) {
      takeLever(0, value);
      runSeconds(1.5f);
      releaseLever();
    };
    if (isAny({State::IntroPhraseEnded, State::ExcellentNowPushBackwardPhrasesEnded,
               State::SecondClickOnTrackConnection}))
      return move(backward);
    if (isAny({State::AfterConnectedWrongPhrasesEnd, State::MoveForwardPhrasesEnded, State::MoveForwardAndStopPhrase}))
      return move(forward);
    if (isAny({State::WeNeedToTrackSwitchPhrase, State::NowYouNeedToStopAtMarkerPhrasesEnded}))
      return tap(trackSwitch("switch")->object().position());
    if (asked != State::ToDecoupleTapOnTheTrainPhrasesEnded) return;
    const Ref<SceneObject> button = game().object().child("lesson/button");
    tap(button->isActive() ? button->position() : engine().Position());
  }
};

// YARD_HANDS=200 ./test Fumbling
struct Fumbling : ClumsyShunting, testing::WithParamInterface<int> {};

TEST_P(Fumbling, FinishesTheLessonAndNeverLosesTheEngine) {
  hands.seed(static_cast<std::uint64_t>(GetParam()));
  rng().seed(static_cast<std::uint64_t>(GetParam()));
  const auto switchOrEngine = [&] { return hands.chance(0.6f) ? Vector3{} : engine().Position(); };
  openLesson();
  for (int round = 0; game().GameState() != GameState::Win && !HasFailure(); ++round) {
    SCOPED_TRACE(nameOf(lessonState()));
    ASSERT_LT(round, 120);
    fumble(switchOrEngine());
    if (hands.chance(0.3f)) expectTheFocusButtonToFindAStandingEngine();
    if (hands.chance(0.5f)) obey();
  }

  dealAgain();
  while (game().GameState() == GameState::Playing && hud().Time() > 120 && !HasFailure()) {
    fumble(switchOrEngine());
    if (game().GameState() == GameState::Playing) expectTheFocusButtonToFindAStandingEngine();
  }
}

INSTANTIATE_TEST_SUITE_P(Seeds, Fumbling, testing::Range(0, setting("YARD_HANDS", 3)));

TEST_F(ClumsyShunting, TheLeverBelongsToTheFingerThatTookItUntilAPause) {
  openGame();
  pressTouch(0, {100, 300});  // the other thumb rests on the yard
  takeLever(1, backward);
  runSeconds(0.2f);
  releaseTouch(0);
  EXPECT_NEAR(speed(), -10, 0.5f);

  pressBack();
  const float pausedAt = engine().Position().x;
  resumeIfPaused();
  EXPECT_NEAR(engine().Position().x, pausedAt - 2.2f, 0.5f) << "it has only coasted";
}

TEST_F(ClumsyShunting, ATwoFingerTapThrowsTheLessonsSwitchOnce) {
  openLesson();
  while (lessonState() != State::WeNeedToTrackSwitchPhrase) obey(), runSeconds(1);
  tapWithTwoFingers(trackSwitch("switch")->object().position());
  runSeconds(0.3f);
  EXPECT_EQ(trackSwitch("switch")->selectedRoute().spline1, track("middle siding"));
}

// Driving -------------------------------------------------------------------------------------------------------------

TEST_F(Shunting, TheLeverSetsTheSpeed) {
  openGame();
  const std::pair<float, float> speeds[] = {{1, 10}, {0.25f, -5}, {0.47f, -0.6f}, {0.75f, 5}, {0, -10}, {0.51f, 0}};
  for (const auto& [lever, expected] : speeds) {
    holdLever(lever);
    runSeconds(0.1f);
    EXPECT_NEAR(speed(), expected, 0.05f * std::abs(expected) + 0.01f) << lever;
    releaseLever();
    runSeconds(0.5f);
  }
  holdLever(forward);
  runSeconds(0.2f);
  const float letGoAt = engine().Position().x;
  releaseLever();
  EXPECT_NEAR(engine().Position().x - letGoAt, 2.2f, 0.45f) << "0.2 in the first step, and 0.9 times that in each next";
}

TEST_F(Shunting, WhoTakesTheLeverSeesWhereTheEngineGoes) {
  openGame();
  for (const float lever : {backward, forward}) {
    holdLever(lever);
    runSeconds(1);
    const float x = onScreen(engine().Position()).x / static_cast<float>(screenWidth());
    EXPECT_TRUE(x > 0.2f && x < 0.8f) << x;
    releaseLever();
  }
}

TEST_F(Shunting, ATrainStopsAtABufferStopAndCanLeaveIt) {
  openGame();
  const List<Coach> row = arrange("wxw");
  // Two of them are picked up as a chain, and it is the last of those that meets the buffer stop.
  coupleUpTo(row.back());
  uncoupleAheadOf(row[1]);
  for (int bump = 0; bump < 3; ++bump) {
    drive(backward, [] { return engine().stoppedDirection == DirectionEnum::Backward; });
    EXPECT_NEAR(row.back()->Position().x, -40 + 1.6f, 0.02f);
    EXPECT_NEAR(engine().Position().x, -40 + 3 * 3.2f + 5.55f / 2, 0.05f);
    drive(forward, [&] { return row.back()->Position().x > -37; });
  }
  drive(forward, [] { return engine().stoppedDirection == DirectionEnum::Forward; });
  EXPECT_NEAR(engine().Position().x, 64 - 5.55f / 2, 0.02f);
  expectCloseCoupled();
}

// Coupling ------------------------------------------------------------------------------------------------------------

TEST_F(Shunting, CoachesCoupleOnContactAndPartAtTheTappedButton) {
  openGame();
  const List<Coach> row = arrange("wxwx");
  const auto markers = [&] {
    std::string shown;
    for (const Coach& coach : row)
      shown += !coach->CoachMarker->IsActive() ? '-' : coach->CoachMarker->Color() == Color{1, 0, 0, 1} ? 'r' : 'y';
    return shown;
  };
  EXPECT_EQ(markers(), "y-y-");
  tap(row[0]->Position());
  EXPECT_EQ(shownButtons(), 0);

  coupleUpTo(row.back());
  EXPECT_EQ(train(), row);
  EXPECT_EQ(markers(), "-r-r");
  EXPECT_EQ(shownButtons(), 0);
  tap(engine().Position());
  EXPECT_EQ(shownButtons(), 4);

  uncoupleAheadOf(row[2]);
  EXPECT_EQ(train(), (List<Coach>{row[0], row[1]}));
  EXPECT_EQ(markers(), "-ry-");
  const Vector3 left = row[2]->Position();
  holdLever(forward);
  EXPECT_EQ(shownButtons(), 0);
  runSeconds(0.5f);
  releaseLever();
  EXPECT_EQ(row[2]->Position(), left);
  tap(engine().Position());
  EXPECT_EQ(shownButtons(), 2) << "none for the coupling between the coaches that were left";

  uncoupleAheadOf(row[0]);
  EXPECT_TRUE(train().empty());
  EXPECT_FALSE(engine().BackwardConnection);
  EXPECT_EQ(markers(), "y-y-");
}

TEST_F(Shunting, ACoachLeftOnASwitchCouplesThereAgainAndAgain) {
  openGame();
  const Coach coach = arrange("w").front();
  const Ref<CoupleCollider> end = coach->ForwardCollider();
  coupleUpTo(coach);
  drive(0.6f, [&] { return end->object().position().x > 2.6f; });
  for (int push = 0; push < 2; ++push) {
    uncoupleAheadOf(coach);
    ASSERT_NE(end->Spline(), coach->BackwardCollider()->Spline());
    coupleUpTo(coach);
    EXPECT_LT(distance(end->object().position(), engine().BackwardCollider()->object().position()), 0.05f);
  }
}

// Switches ------------------------------------------------------------------------------------------------------------

TEST_F(Shunting, ATapSelectsTheNextRouteAndTheArrowsShowIt) {
  openGame();
  const Ref<RailYardSwitch> points = trackSwitch("sidings");
  for (const char* siding : {"middle siding", "far siding", "near siding"}) {
    tap(points->object().position());
    ASSERT_EQ(points->arrows().count(), 20);
    for (int i = 0; i < 10; ++i) {
      const SceneObject &inSiding = points->arrows()[i]->object(), &onLead = points->arrows()[10 + i]->object();
      const auto away = static_cast<float>(i);
      EXPECT_LT(distance(inSiding.position(), track(siding)->positionAt(track(siding)->length() - away)), 0.01f);
      EXPECT_LT(distance(onLead.position(), {away, 0, 0}), 0.01f);
      EXPECT_GT(inSiding.forward().x, 0.8f) << "towards the engine";
      EXPECT_LT(inSiding.child("arrow")->forward().x, -0.8f) << "what the player sees leads on";
    }
  }
}

TEST_F(Shunting, AStandingCoachLocksASwitchAndATapShowsHowFar) {
  openGame();
  const Coach coach = arrange("w").front();
  const Ref<RailYardSwitch> points = trackSwitch("sidings");
  coach->SetCompartmentStartPosition(40 - 12.7f, track("middle siding"), "clear");
  runFrame();
  EXPECT_EQ(points->arrows()[7]->Color(), (Color{1, 1, 1, 1}));
  coach->SetCompartmentStartPosition(40 - 12.5f, track("middle siding"), "near");
  runFrame();
  EXPECT_EQ(points->arrows()[7]->Color(), (Color{0.5f, 0.5f, 0.5f, 1}));

  tap(points->object().position());  // takes 0.3 s
  runSeconds(0.4f);
  tap(points->object().position());
  EXPECT_EQ(points->selectedRoute().spline1, track("middle siding"));
  for (const bool shown : {true, false, true, false, false}) {
    const Ref<CircleHighlightPlane> circle = game().object().child("circles")->findBelow<CircleHighlightPlane>();
    EXPECT_EQ(circle && circle->Radius() == 12.6f, shown);
    runSeconds(0.5f);
  }
}

TEST_F(Shunting, ASwitchThatIsSetAgainstATrainStopsIt) {
  openGame();
  const Coach coach = arrange("w").front();
  drive(backward, [] { return engine().Position().x < -13; });
  setRoute("sidings", "far siding");
  drive(forward, [] { return engine().stoppedDirection == DirectionEnum::Forward; });
  EXPECT_NEAR(engine().Position().x, -5.55f / 2, 0.02f);

  drive(backward, [] { return engine().Position().x < -13; });
  setRoute("sidings", "middle siding");
  drawClearOf("sidings");
  EXPECT_GT(coach->Position().x, 12);
}

}  // namespace
}  // namespace shunting
