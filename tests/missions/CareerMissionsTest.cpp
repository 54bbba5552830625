/*
 * Plays the chain pull and maintenance missions of the career on whole trips, and checks how the
 * event director picks, starts and clears them. The fixture owns a running trip and a test driver;
 * a test usually sets out on a chapter, drives until some state of the mission is reached,
 * interferes there, and then drives on until the mission is over. The outcome is read from what a
 * player would notice: the message card, the conversation history, the camera, the speed limit and
 * the end result. The last tests call the director directly, without driving.
 */
#include <gtest/gtest.h>

#include "Complaints.h"
#include "events/ChapterTrip.h"
#include "events/challenges/ChallengeEvent.h"
#include "missions/chainpull/ChainPullEvent.h"
#include "missions/maintenance/MaintenanceEvent.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraController.h"
#include "trains/parts/PantoAnim.h"
#include "trip/TestDriver.h"
#include "trip/cab/CabObject.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/ending/ScoreController.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"

namespace {

struct CareerMissions : testing::Test {
  RunningTrip trip;
  TestDriver driver;
  List<int> verdicts;  // the chain pull's messages, as they come onto the card

  // A failed ASSERT in a helper like this one leaves only the helper, and the test that called it
  // goes on.
  void setOut(CareerGenerationType chapter) {
    ASSERT_TRUE(startChapter(trip, chapter));
    driver.startEngine();
  }
  void driveUntilTheMissionIsOver() {
    ASSERT_TRUE(driver.driveUntil([&] {
      // The card is looked at again and again during the drive, because it holds one active
      // message at a time and a verdict may be replaced before the mission ends. Each verdict is
      // noted once, so a list with one entry shows that the other was not seen.
      const int shown = trip.hub().messageSystem->activeCard->messageIndex;
      const bool isVerdict = shown == MessageId::chainPullFailed || shown == MessageId::chainPullHandled;
      if (isVerdict && !verdicts.contains(shown)) verdicts.add(shown);
      return !currentMission<EventBaseClass>() && PlayerTrainManager::speed > 30;
    }));
  }
  // Exactly once: a line that was said twice fails as well as one that was never said.
  static bool wasSaid(const std::string& line) {
    return std::ranges::count(conversations()._communicationHistory, line, &History::content) == 1;
  }
  static bool showsTheTrip() { return Camera::main() == RunningTrip::hub().cameraController->mainCamera; }
  // The trip's own camera must be back and no cut scene left before the train is driven to its
  // end.
  void expectArrival() {
    EXPECT_TRUE(showsTheTrip());
    EXPECT_FALSE(findInScenes<CutsceneController>());
    driver.driveToTheEnd();
    EXPECT_EQ(MainController::endResult, TripResult::completed);
  }
  // Without a mission, this driver is 15 minutes early.
  static void expectNoTimeLost() {
    // The timers count hours, so a difference of 0.25 becomes 15 minutes. A mission that cost the
    // driver more than 5 of them would fail here.
    const StationListClass& last = *MainController::_gameData->StationList.back();
    EXPECT_NEAR((last.arrivalTimer - last.reachedTimer) * 60, 15, 5);
  }
};

TEST_F(CareerMissions, AChainPullIsHandledByStandingUntilTheGuardsWord) {
  setOut(CareerGenerationType::chainPull);
  const float leg = trip.driver().GetNextStationDistance();
  // The share still to go after start_percentage. It enters twice, since the director and the
  // mission each wait for it: with a leg of 10000 and 30 per cent, left is 0.7, and 10000 * 0.7 *
  // 0.7 - 10 = 4890 should remain, give or take 12.
  const float left = 1 - currentMission<ChainPullEvent>()->start_percentage / 100;
  ASSERT_TRUE(driver.driveUntil([] { return currentMission<ChainPullEvent>()->mustStand; }));
  // The director waits for the share, looking once a second, and the mission for the same share of the rest.
  EXPECT_NEAR(trip.driver().GetNextStationDistance(), leg * left * left - 10, 12);
  EXPECT_EQ(findAllInScenes<ChainPullEvent>().count(), 1);

  // Kept so that the player's chosen view can be compared once the cut scene has had the camera.
  const CameraPermitType view = trip.hub().cameraController->currentAngleTemp;
  ASSERT_TRUE(driver.driveUntil([] { return !showsTheTrip(); }));
  EXPECT_LT(PlayerTrainManager::speed, 1);
  driver.wait(1);
  // Pausing and resuming inside the cut scene must not bring back the score display, whose canvas
  // has to stay off.
  driver.pause();
  driver.tap(trip.hub().pauseMenuManager->resume_btn->object());
  EXPECT_FALSE(trip.hub().scoreController->object().find<Canvas>()->enabled());
  driveUntilTheMissionIsOver();
  EXPECT_EQ(verdicts, List<int>{MessageId::chainPullHandled});
  EXPECT_EQ(trip.hub().cameraController->currentAngleTemp, view);
  expectArrival();
  expectNoTimeLost();
}

TEST_F(CareerMissions, MovingOffEarlyFailsAChainPullEvenIfTheTrainStandsAgain) {
  setOut(CareerGenerationType::chainPull);
  // The driver moves off without the guard's word, and waits for it again only once the train is
  // faster than 8. It then stands as it should have, and the verdict must still be the failure.
  driver.waitsForGuard = false;
  ASSERT_TRUE(driver.driveUntil([] { return wasSaid("Standing still, Guard.") && PlayerTrainManager::speed > 8; }));
  driver.waitsForGuard = true;
  driveUntilTheMissionIsOver();
  EXPECT_EQ(verdicts, List<int>{MessageId::chainPullFailed});
  EXPECT_TRUE(wasSaid("Not yet! I'm still down by the wheels!"));
  expectArrival();
}

TEST_F(CareerMissions, AFreeDriveHasItsChainPullWithoutAWatchEvenForALightEngine) {
  ASSERT_TRUE(trip.prepare({.coach = TrainCoach::None}));
  // The event is put into the first stop between prepare and open, when the station list exists
  // but the trip is not yet open.
  MainController::_gameData->StationList[0]->eventEnumForStation = EventCustom::ChainPull;
  ASSERT_TRUE(trip.open());
  driver.startEngine();
  // This driver neither waits for the guard nor answers soon. In the chapter moving off early is a
  // failure; in a free drive the pull must still count as handled.
  driver.waitsForGuard = false;
  driver.repliesAfter = 100;
  driveUntilTheMissionIsOver();
  EXPECT_EQ(verdicts, List<int>{MessageId::chainPullHandled});
}

TEST_F(CareerMissions, TheWorksArePassedAtCautionSpeedUnderFiveCameras) {
  setOut(CareerGenerationType::Maintenance);
  Ref<MaintenanceEvent> mission = currentMission<MaintenanceEvent>();
  ASSERT_TRUE(driver.driveUntil([] { return conversations().isTalking(); }));
  EXPECT_NEAR(distance(mission->position_object->position(), Game::player->position()), 375, 3);
  driver.wait(0.25f);  // until the HUD is written again
  const std::string limit = trip.hub().textController->slot(TextTypes::currentspeedLimit).value->text;
  EXPECT_EQ(limit, "70");

  List<int> shots;
  ASSERT_TRUE(driver.driveUntil([&] {
    // While the trip's camera shows, shot is -1. Otherwise it is the index of the chosen camera in
    // the mission's list, and each index is noted at its first appearance, so the list 0 to 4 also
    // proves the order. During the last shot the speed must lie between 28.5 and 51.5.
    const int shot = showsTheTrip() ? -1 : mission->allCameras.indexOf(VirtualCamera::chosen());
    if (shot >= 0 && !shots.contains(shot)) shots.add(shot);
    if (shot == 4) {
      EXPECT_NEAR(PlayerTrainManager::speed, 40, 11.5f);
    }
    return mission->isStoppedSpeed;
  }));
  EXPECT_EQ(shots, (List<int>{0, 1, 2, 3, 4}));
  // The spoken limit is built from the text on the HUD, so that the two cannot differ.
  EXPECT_TRUE(wasSaid("Caution order: " + limit + " past the works, please."));

  // Asked for while the mission still runs, to be compared with the announcement made by its end.
  const int platform = trip.driver().trainController->pathFinder->getTargetPlatform();
  driveUntilTheMissionIsOver();
  EXPECT_TRUE(wasSaid("You will be entering platform number " + text(platform)));
  // The caution limit of 70 must be lifted again after the works.
  EXPECT_EQ(trip.driver().current_speedlimit, 140);
  EXPECT_FALSE(radio().is_menu_open);
  expectArrival();
  expectNoTimeLost();
}

TEST_F(CareerMissions, AnEmergencyStopAtTheWarningLeavesTheLeversFreeAfterTheWorks) {
  setOut(CareerGenerationType::Maintenance);
  ASSERT_TRUE(driver.driveUntil([] { return conversations().isTalking(); }));
  // The brake is pulled during the warning talk, just before the cut scene takes over the train.
  // If the levers stayed locked afterwards, the drive to the end could not succeed.
  driver.press(CabItemCategory::emergencybrake);
  driveUntilTheMissionIsOver();
  expectArrival();
}

TEST_F(CareerMissions, PantographsLoweredAtTheWarningDoNotStrandTheTrainInTheCutScene) {
  setOut(CareerGenerationType::Maintenance);
  Ref<MaintenanceEvent> mission = currentMission<MaintenanceEvent>();
  ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 30; }));
  driver.press(CabItemCategory::pantograph);
  ASSERT_TRUE(driver.driveUntil([] { return conversations().isTalking(); }));
  const Ref<CabObject> pantographs = trip.hub().FindCabObject(CabItemCategory::pantograph);
  bool wereDown = false;
  // Notes isAvailable at the moment of the click itself. After press returns, the value may
  // already be another one.
  pantographs->cabButton[0]->clicked.add(mission.get(), [&] { wereDown = PantoAnim::isAvailable; });
  driver.press(CabItemCategory::pantograph);
  ASSERT_TRUE(wereDown);
  EXPECT_TRUE(runUntil([&] { return mission->isStoppedSpeed; }, 120));
}

TEST_F(CareerMissions, ATripThatEndsInTheMiddleOfAMissionLeavesNothingOverTheReportOrInTheNextTrip) {
  // The first round leaves through the pause menu, the second ends in a crash and stays at the
  // report. The second setOut thus also shows that a trip can start after a mission was broken
  // off.
  for (const bool leaves : {true, false}) {
    setOut(CareerGenerationType::Maintenance);
    ASSERT_TRUE(driver.driveUntil([] { return !showsTheTrip(); }));
    if (leaves) {
      driver.pause();
      driver.leaveFromPause();
      ASSERT_TRUE(trip.waitForMenu());
      driver.wait(3);
    } else {
      trip.hub().endController->GameEndStatus(TripResult::crashed);
      driver.wait(3);
      EXPECT_TRUE(showsTheTrip());
      EXPECT_FALSE(radio().is_menu_open);
    }
    EXPECT_FALSE(currentMission<EventBaseClass>());
    // The active sequence is static, so one that was not cleared would outlast its trip.
    EXPECT_FALSE(CutsceneController::_activeSequence);
  }
}

TEST_F(CareerMissions, NoChainIsPulledOnATrainThatRollsOnAfterAFailure) {
  setOut(CareerGenerationType::chainPull);
  ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 60; }));
  ASSERT_TRUE(MainController::_eventSystemManager->searchEventStart);
  Ref<ChainPullEvent> mission = currentMission<ChainPullEvent>();
  // Moves the chain pull to a tenth of a per cent of the way, so it would be due almost at once.
  // The trip is then ended as failed while the train still rolls, and in the 8 s that follow the
  // mission must not begin.
  mission->start_percentage = 0.1f;
  trip.hub().endController->GameEndStatus(TripResult::signalMissed);
  driver.wait(8);
  EXPECT_FALSE(mission->mustStand);
  EXPECT_FALSE(radio().is_menu_open);
}

// Takes a minute or two: other lines, the other direction, a later leg, and a turn-round.
TEST_F(CareerMissions, DISABLED_EveryChapterIsPlayedOnOtherLines) {
  using enum StationName;
  // Four ways with four chapters each make 16 trips. The way from Chennai to Arakkonam and back
  // holds the turn-round.
  const List<List<StationName>> ways{
      {Arakkonam, Vaaniyambadi}, {Vaaniyambadi, Chennai}, {Chennai, Arakkonam, Chennai}, {Kharagpur, Bhubaneshwar}};
  for (const List<StationName>& via : ways)
    for (CareerGenerationType chapter :
         {CareerGenerationType::chainPull, CareerGenerationType::Maintenance, CareerGenerationType::Brake_Competitive,
          CareerGenerationType::NewTopSpeed_Competitive}) {
      SCOPED_TRACE(nameOf(chapter) + " from " + nameOf(via[0]));
      // Every trip after the first finds a game still running, which has to be left before the
      // next chapter starts.
      if (MainController::instance) trip.game.leave();
      ASSERT_TRUE(startChapter(trip, chapter, {.via = via}));
      driver.startEngine();
      driver.driveToTheEnd();
      EXPECT_EQ(MainController::endResult, TripResult::completed);
      EXPECT_TRUE(currentMission<ChallengeEvent>() || wasSaid("Confirmed. Right away!") ||
                  wasSaid("Understood. Put the tea on!"));
    }
}

TEST_F(CareerMissions, TheDirectorPicksOnlyStopsAtWhichTheTrainCalls) {
  ASSERT_TRUE(
      prepareChapter(trip, CareerGenerationType::chainPull, {.via = {StationName::Chennai, StationName::Bengalurujn}}));
  EventSystemManager& director = *MainController::_eventSystemManager;
  const auto& stops = MainController::_gameData->StationList;
  stops[1]->stopState = StopState::skip;
  const auto hasStory = [](const auto& stop) { return stop->game_event != nullptr; };
  // The choice varies, so it is drawn 30 times. Exactly one stop may hold a story after each draw,
  // which also shows that the one before was cleared. The start has to fall between 20 and 39 per
  // cent.
  for (int draw = 0; draw < 30; ++draw) {
    director.SetEventData();
    EXPECT_EQ(std::ranges::count_if(stops, hasStory), 1);
    EXPECT_FALSE(hasStory(stops[0]) || hasStory(stops[1]));
    EXPECT_NEAR(director.GetEventBaseClass(EventEnum::chainPull)->sub_list_of_Event[0]->start_percentage, 29.5f, 9.5f);
  }

  for (const auto& stop : stops) stop->stopState = StopState::skip;
  expectComplaint("it calls at no station");
  // Reset so that the true checked below can only come from this call: with no stop to choose
  // from, the director complains but still counts as started, and no stop gets a story.
  director.isSelectedEventStarted = false;
  director.SetEventData();
  EXPECT_TRUE(director.isSelectedEventStarted);
  EXPECT_EQ(std::ranges::count_if(stops, hasStory), 0);
}

TEST_F(CareerMissions, ASeasonWithoutItsPackageStillStartsAndItsNextEventRemovesTheRig) {
  setOut(CareerGenerationType::Maintenance);
  EventSystemManager& director = *MainController::_eventSystemManager;
  // Hands a spawned rig to the current event, as if its cut scene had left it there. The season
  // mode is set only while the event ends; the next event is called in career mode and has to
  // remove the rig.
  Ref<SceneObject> rig = director._currentEvent->cutsceneObject = spawn("Assets/Cutscene Controller");
  Game::gamemode = GameMode::seasonChapter;
  director._currentEvent->EndEvent();
  Game::gamemode = GameMode::career_mode;
  director.CallNextEvent(EventEnum::none);
  // The rig may only vanish at the end of a frame. The Ref then tests as false.
  runFrame();
  EXPECT_FALSE(rig);
  EXPECT_TRUE(currentMission<MaintenanceEvent>());

  expectComplaint("the package of maintenance is missing");
  // Without this reset the check after ChapterSeasonStart would prove nothing, since the flag may
  // still be set from before.
  director.isSelectedEventStarted = false;
  director.ChapterSeasonStart();
  EXPECT_TRUE(director.isSelectedEventStarted);
}

}  // namespace
