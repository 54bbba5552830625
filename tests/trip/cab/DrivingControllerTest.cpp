/*
 * Moves the throttle, the brake and the reverser by touch and checks both the counts behind them
 * and what the train does. accCounter and brakeCounter run from 0 to 100, and their Translation
 * twins hold the same position as a fraction of 1. A drag counts from where the lever stood, so
 * the drags within a test add up. Story tests start the levers' own sequences instead, which move
 * the throttle or bring the train to a stand without a finger. Nearly all tests begin with
 * readyToLeave, since the levers answer only once the engine runs.
 */
#include "content/SeasonInfo.h"
#include "events/help/HelpController.h"
#include "core/records/SeasonCareerData.h"
#include "network/followers/TrainController.h"
#include "trip/cab/CabControl.h"
#include "trip/cab/EngineStartController.h"
#include "trip/cab/InTheCab.h"
#include "trip/driver/TemperatureCalaculation.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

struct Levers : InTheCab {};

TEST_F(Levers, ANewPlayersOneLeverFollowsTheFingerFromWhereItStood) {
  ASSERT_TRUE(readyToLeave());
  // A new player gets a single lever, so the brake handle must not be on the screen.
  EXPECT_FALSE(levers().brakeHandle->isActiveInScene());

  Vector2 handle = centreOf(levers().accelerator);
  pressTouch(0, handle);
  runFrame();
  moveTouch(0, handle + up(40.5f));
  runFrame();
  // The whole travel is 100, so a drag of 40.5 is the fraction 0.405. The label drops the half and
  // says 40%.
  EXPECT_NEAR(levers().accCounterTranslation, 0.405f, 0.001f);
  EXPECT_NEAR(centreOf(levers().accelerator).y, (handle + up(40.5f)).y, 1);
  EXPECT_EQ(cab().throttleValue->text, "<b>Throttle</b><br>40%");
  // The throttle on the desk turns with it through 40 degrees, starting from -20: here it comes to
  // -3.8.
  EXPECT_NEAR(cab().throttleControl->object().angles().x, -20 + 0.405f * 40, 0.1f);
  releaseTouch(0);
  runFrame();

  // Each drag goes on from the last count: 40.5 + 20 = 60.5, then 150 more stops at 100, 30 back
  // gives 70, and 90 back stops at 0.
  for (auto [dragged, count] : {std::pair{20.0f, 60.5f}, {150.0f, 100.0f}, {-30.0f, 70.0f}, {-90.0f, 0.0f}}) {
    throttle(dragged);
    EXPECT_NEAR(levers().accCounter, count, 0.1f) << dragged;
  }
  // A drag that begins on a label of the display must not move the lever.
  drag(&hud().slot(TextTypes::upcomingStation).object(), 50);
  EXPECT_EQ(levers().accCounter, 0);
}

TEST_F(Levers, TwoThumbsWorkTheEnginesOwnHandlesAtOnce) {
  ASSERT_TRUE(readyToLeave({.twoLevers = true, .classicLevers = true}));
  ASSERT_EQ(levers().levertype, DrivingController::LeverType::Rot);
  Vector2 left = centreOf(levers().brakeCollider), right = centreOf(levers().accCollider);
  auto width = static_cast<float>(screenWidth());
  // Each handle lies in the outer eighth of its side, within reach of one thumb.
  ASSERT_TRUE(left.x > 0 && left.x < width / 8 && right.x > width * 7 / 8 && right.x < width);
  pressTouch(0, left);
  pressTouch(1, right);
  runSeconds(0.05f);
  // The brake goes to 40.5 and is let go first, while the other finger still brings the throttle
  // from 50 down to 10.5. Lifting one finger must not disturb the other lever.
  moveTouch(0, left + up(40.5f));
  moveTouch(1, right + up(50));
  runFrame();
  releaseTouch(0);
  runFrame();
  moveTouch(1, right + up(10.5f));
  runFrame();
  releaseTouch(1);
  runFrame();
  // One label serves both levers and shows the throttle less the brake: 10.5 - 40.5 = -30.
  EXPECT_EQ(cab().throttleValue->text, "<b>Throttle</b><br>-30%");
  // The brake handle turns through 112 degrees from 56, so 40.5% leaves it at about 10.6.
  EXPECT_NEAR(levers().brake->angles().z, 56 - 0.405f * 112, 0.2f);

  // A hair's breadth above 0 would heat the wheels for as long as the train stands.
  drag(levers().accCollider, -levers().accCounter + 0.5f);
  drag(levers().brakeCollider, -levers().brakeCounter + 0.5f);
  EXPECT_EQ(levers().accCounterTranslation, 0);
  EXPECT_EQ(levers().brakeCounterTranslation, 0);
}

TEST_F(Levers, TheEmergencyBrakeLocksThemUntilTheTrainStands) {
  ASSERT_TRUE(readyToLeave({.twoLevers = true}));
  CabObject& emergency = control(CabItemCategory::emergencybrake);
  // At 7 km/h the tap changes nothing and the throttle stays where reach has left it, at 100.
  ASSERT_TRUE(reach(7));
  tap(CabItemCategory::emergencybrake);
  EXPECT_EQ(levers().accCounter, 100);  // too slow for it

  ASSERT_TRUE(reach(30));
  tap(CabItemCategory::emergencybrake);
  EXPECT_EQ(emergency.Icon->texture, emergency.onIndication);
  // This tries to open the throttle against the lock. It must stay at 0 with the brake full on.
  throttle(50);
  EXPECT_EQ(levers().accCounter, 0);
  EXPECT_EQ(levers().brakeCounter, 100);

  ASSERT_TRUE(runUntil([] { return speed() == 0; }));
  // The lock is lifted in a frame after the one in which the speed came to 0.
  runFrame();
  EXPECT_EQ(emergency.Icon->texture, emergency.OffIndication);
  drag(levers().brakeCollider, 5);  // starts from released, though the handle stood at full
  EXPECT_NEAR(levers().brakeCounter, 5, 0.1f);
}

TEST_F(Levers, AStoryMayResetThemAndTakeThemAway) {
  ASSERT_TRUE(readyToLeave({.twoLevers = true}));
  struct Lever {
    Ref<SceneObject> grip;
    Ref<CanvasGroup> group;
    // A reference to the live counter, so every check reads the present value and not a copy from
    // the start.
    float& count;
    void (DrivingController::*setInteractable)(bool, float);
  };
  for (const Lever& lever : {Lever{levers().brakeCollider, levers()._brakeCanvasGroup, levers().brakeCounter,
                                   &DrivingController::SetBrakeInteractable},
                             Lever{levers().accCollider, levers()._acceleratorCanvasGroup, levers().accCounter,
                                   &DrivingController::SetAcceleratorInteractable}}) {
    // Both levers have the same types, so the address of the counter tells which one this is.
    const bool isThrottle = &lever.count == &levers().accCounter;
    // The place on the screen is taken while the lever is released, to compare with after the
    // reset.
    const Vector2 released = centreOf(isThrottle ? levers().accelerator : levers().brake);
    drag(lever.grip, 40);
    EXPECT_NEAR(lever.count, 40, 0.1f);
    // The first argument resets the throttle and the second the brake. This call names the other
    // lever, so the count of 40 must survive it.
    levers().ResetLeversInUI(!isThrottle, isThrottle);
    EXPECT_NEAR(lever.count, 40, 0.1f) << "that was the other one";
    levers().ResetLeversInUI(isThrottle, !isThrottle);
    EXPECT_EQ(lever.count, 0);
    EXPECT_NEAR(centreOf(isThrottle ? levers().accelerator : levers().brake).y, released.y, 1);

    (levers().*lever.setInteractable)(false, 0.4f);
    // The second argument of the setter is the opacity of the lever, which can fade it while it is
    // locked.
    EXPECT_FLOAT_EQ(lever.group->alpha, 0.4f);
    drag(lever.grip, 40);
    EXPECT_EQ(lever.count, 0);
    (levers().*lever.setInteractable)(true, 1);
    drag(lever.grip, 40);
    EXPECT_NEAR(lever.count, 40, 0.1f);
    // Both levers go back to 0 so that the second pass starts as the first did.
    levers().ResetLeversInUI(true, true);
  }
}

TEST_F(Levers, TheReverserWorksOnlyAtAStand) {
  ASSERT_TRUE(readyToLeave());
  ReverserData& reverser = *cab().reverser;
  TrainController& train = *trip.driver().trainController;
  RunningGame::tap(&reverser.object());
  // The tap has already set the reverser back, so asking for position 1 must leave it there and
  // not switch it over.
  levers().FwdRevBtnFunc(true, 1, false);
  EXPECT_TRUE(train.isReverse);
  EXPECT_EQ(reverser.icon->texture, reverser.state[1]);
  levers().FwdRevBtnFunc(true, 0, false);  // as before each leg
  EXPECT_FALSE(train.isReverse);
  EXPECT_EQ(reverser.icon->texture, reverser.state[0]);

  // With the train rolling, neither a tap nor a call from code may turn it.
  ASSERT_TRUE(reach(3));
  RunningGame::tap(&reverser.object());
  levers().FwdRevBtnFunc(false, 0, false);
  EXPECT_FALSE(train.isReverse);
}

// Unless a story asks for it, nobody wants to leave backwards for a stop that lies ahead.
TEST_F(Levers, WhoOpensTheThrottleWithTheReverserSetBackIsShownTheReverser) {
  ASSERT_TRUE(readyToLeave());
  const Ref<SceneObject> reverser = cab().reverser->button->object();
  const auto isPointedAt = [&] { return hub().helpController->isPointingAt(reverser); };
  // Opens the throttle, notes whether the reverser is pointed at, then closes it and waits for the
  // train to stand. The wait matters because the next tap on the reverser works only at a stand.
  // The result is true only if the hint was seen.
  const auto leave = [&] {
    throttle(20);
    const bool wasPointedAt = isPointedAt();
    throttle(-20);
    return runUntil([] { return speed() == 0; }, 10) && wasPointedAt;
  };
  EXPECT_FALSE(leave());
  RunningGame::tap(reverser);
  EXPECT_TRUE(leave());
  RunningGame::tap(reverser);
  // The hint has to be gone as soon as the reverser is forward again, even before the throttle is
  // touched.
  EXPECT_FALSE(isPointedAt() || leave());
  RunningGame::tap(reverser);
  // From here on backwards is what the story wants, so the reverser is set back and still no hint
  // may appear.
  levers().hasToSetBack = true;
  EXPECT_FALSE(leave());
}

TEST_F(Levers, ASeasonHasItsOwnSetAndTakesTheThrottleOnlyInItsQuarterOfTheScreen) {
  ASSERT_TRUE(trip.prepare());
  constexpr int mapSeason = 2;  // a cinematic one gives no levers without a mission
  MainController::seasonCareerData->chapterSelection = mapSeason;
  Ref<SeasonChapterLevel> level = MainController::seasonInfo->seasonChapters[mapSeason]->seasonChapterLevels[0];
  // The level is completed before the trip opens, as the set of levers is chosen from it then.
  level->levelDetailsData.leverType = LeverType::Both;
  trip.record().seasonChapterLevel = level;
  Game::gamemode = GameMode::seasonChapter;
  ASSERT_TRUE(trip.open() && trip.startEngine());
  runSeconds(0.6f);
  EXPECT_TRUE(levers().temperatureCalaculation && levers().needle);
  EXPECT_EQ(findAllInScenes<DrivingController>().count(), 1);
  // Controls that the season does without are scaled to 0: they still exist and can be looked up,
  // but cannot be seen.
  EXPECT_EQ(control(CabItemCategory::emergencybrake).object().scale().x, 0);
  EXPECT_EQ(hud().slot(TextTypes::time).container->scale().x, 0);

  // Moves the start of the drag half a screen to the left of the throttle, out of the quarter in
  // which a season accepts it.
  float halfAcross = static_cast<float>(-screenWidth() / 2);
  drag(levers().accCollider, 30, halfAcross);
  EXPECT_EQ(levers().accCounter, 0);
  ASSERT_TRUE(reach(5));
  // The same start is accepted outside a season. reach has left the throttle at 100, so a drag of
  // -30 gives 70.
  Game::gamemode = GameMode::custom_mode;
  drag(levers().accCollider, -30, halfAcross);
  EXPECT_NEAR(levers().accCounter, 70, 0.1f);
}

TEST_F(Levers, AMissionDrivesOffAndStopsAtTheMarker) {
  ASSERT_TRUE(readyToLeave({.twoLevers = true}));
  // The count climbs to 30 over about two seconds, which makes it 15 after the first. accelsimple
  // is 1 while the sequence runs and 0 after it.
  SequenceHandle opening = levers().start(levers().AutoAcceleration(30, 0.5f, true));
  runSeconds(1);
  EXPECT_NEAR(levers().accCounter, 15, 0.5f);
  EXPECT_EQ(PlayerTrainManager::accelsimple, 1);
  runSeconds(1.1f);
  EXPECT_FALSE(opening.running());
  EXPECT_EQ(PlayerTrainManager::accelsimple, 0);

  PlayerTrainManager::accelsimple = 1;                              // as in every story
  levers().temperatureCalaculation->TemperatureStateChange(false);  // the forced speed would burn the brakes
  // The comma first writes the speed, again in every frame, and then tests the distance, so the
  // train holds 130 until it is less than 300 from the stop.
  ASSERT_TRUE(runUntil([&] { return speed() = 130, trip.driver().GetNextStationDistance() < 300; }, 200));
  speed() = 60;
  SequenceHandle stopping = levers().start(levers().SpeedReducing(false));
  ASSERT_TRUE(runUntil([&] { return !stopping.running() && speed() == 0; }, 200));
  EXPECT_NEAR(trip.driver().GetNextStationDistance(), 0, 15);
}

TEST_F(Levers, AScriptedStopEndsJustBeforeTheMarkerHoweverTheTrainComes) {
  // Pairs of speed and remaining distance at which the scripted stop begins, from a slow approach
  // to 30 km/h with 5 metres left.
  for (const auto& [kmh, metres] : {std::pair(12, 40), {30, 5}, {60, 15}, {130, 60}}) {
    ASSERT_TRUE(readyToLeave({}));
    levers().temperatureCalaculation->TemperatureStateChange(false);
    // Holds the given pace by writing the speed in every frame, until the stop is nearer than
    // toStation.
    const auto runTo = [&](int toStation, int pace) {
      return runUntil([&] { return speed() = float(pace), trip.driver().GetNextStationDistance() < float(toStation); },
                      200);
    };
    // The way up to 200 metres is covered at 130 to save time, and the rest at the pace under
    // test.
    ASSERT_TRUE(runTo(200, 130) && runTo(metres, kmh));
    const SequenceHandle stopping = levers().start(levers().SpeedReducing(false));
    ASSERT_TRUE(runUntil([&] { return !stopping.running(); }, 60)) << kmh;
    EXPECT_EQ(speed(), 0) << kmh;
    // The distance must stay above 0, so the train may not pass the marker, and it must end less
    // than 10 short of it.
    EXPECT_GT(trip.driver().GetNextStationDistance(), 0) << kmh << " km/h, " << metres << " m before it";
    EXPECT_LT(trip.driver().GetNextStationDistance(), 10) << kmh;
  }
}

TEST_F(Levers, ComeBackAfterAPauseInTheMomentTheyAppear) {
  ASSERT_TRUE(board());
  runSeconds(2);
  cab().start(hub().engineStartController->EngineStartButton());
  // Waits for the very frame in which the display appears. The player has no path yet, so this
  // pause falls before the start is complete.
  ASSERT_TRUE(runUntil([] { return hud().container->enabled(); }));
  ASSERT_EQ(trip.driver().playerPathStatus, PlayerPathStatus::no_path);
  for (bool paused : {true, false}) {
    // Pausing must hide the levers, the panel and the display, and resuming must bring back all
    // three, although they have only just appeared.
    hub().pauseMenuManager->pauseEvent.raise(paused);
    EXPECT_EQ(levers().container->isActive(), !paused);
    EXPECT_EQ(cab().CabCanvas->enabled(), !paused);
    EXPECT_EQ(hud().container->enabled(), !paused);
  }
}

}  // namespace
