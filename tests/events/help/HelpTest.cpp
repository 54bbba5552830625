/*
 * Checks the aids that guide a player: warnings, guide cards, lever hints, the hold bar, the door
 * tutorial, and the meter and pointer. The tests start a normal chapter, trigger one aid directly
 * or through a story, and step game time to look at it midway and after it ends. Several take over
 * the train's speed or its driver, and they check that an aid puts back what it moved and that a
 * newer request displaces an older one.
 */
#include <gtest/gtest.h>

#include "events/ChapterTrip.h"
#include "events/help/HelpController.h"
#include "events/help/HelpControllerForMessageType.h"
#include "events/lessons/DoorHelpEvent.h"
#include "missions/elephants/BarFillSystem.h"
#include "platform/interface/Layout.h"
#include "stage/Stage.h"
#include "stations/people/PeopleManager.h"
#include "trip/TestDriver.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/doors/DoorScript.h"
#include "trip/ending/EndController.h"
#include "trip/messages/MessageCard.h"

namespace {

struct Help : testing::Test {
  RunningTrip trip;
  TestDriver driver;

  void SetUp() override { ASSERT_TRUE(startChapter(trip, CareerGenerationType::Normal)); }
  static HelpController& help() { return *RunningTrip::hub().helpController; }
};

TEST_F(Help, AWarningCountsDownUntilTheTrainIsSlowEnough) {
  HelpConversationDisplay& warning = *help().helpConversationDisplay;
  warning.ShowWarningMessage(5, 20, "", "Slow down");
  driver.wait(0.5f);
  EXPECT_EQ(warning._canvasGroup->alpha, 0) << "the train stands";

  // Takes the driver out of play, so that the speeds written by hand here are the ones the warning
  // sees.
  trip.driver().instantiated = false;
  PlayerTrainManager::speed = 30;
  warning.ShowWarningMessage(5, 20, "", "Slow down");
  driver.wait(2.5f);
  // With 2.5 of the 5 seconds gone, the remaining 2.5 are shown rounded up, as 3.
  EXPECT_EQ(warning.messageCard->scoreText->text, "3 s");
  EXPECT_EQ(warning._canvasGroup->alpha, 1);
  PlayerTrainManager::speed = 0;
  driver.wait(1);
  EXPECT_FALSE(warning._helpRoutine);
  EXPECT_EQ(warning._canvasGroup->alpha, 0);
}

TEST_F(Help, AGuideCardHoldsTheTrainAndPutsBackWhatItLifted) {
  ASSERT_TRUE(trip.startEngine());
  HelpControllerForMessageType& guide = *help().helpControllerForMessageType;
  // Parent and position are noted before the card lifts the lever, as they are what it must get
  // back.
  const Ref<SceneObject> lever = trip.hub().drivingControls->accelerationHandle, home = lever->parent();
  const Vector3 place = lever->position();
  guide.ShowHelp(CharacterSides::Right, "Lever", "One that is soon replaced", lever);
  driver.wait(0.4f);
  // Arrives while the first card has the lever. If this call took the lifted place for the lever's
  // home, the lever would never return to its real parent.
  guide.ShowHelp(CharacterSides::Right, "Lever", "a b c d e f g h i j k l m", lever);
  driver.wait(0.6f);
  EXPECT_EQ(guide.characterHelpMechanisms[1]->helpdescription->text, "a b c");
  EXPECT_EQ(guide.characterHelpMechanisms[1]->helpTitle->text, "LEVER");
  EXPECT_EQ(lever->parent(), guide.parent);
  EXPECT_FALSE(trip.driver().instantiated);

  driver.tap(guide.skipButton->object());
  // The first tap leaves the card open with its message shown; it takes a second to close it and
  // release the train.
  EXPECT_TRUE(guide.IsHelpHappend() && guide.IsShowedMessage());
  driver.tap(guide.skipButton->object());
  EXPECT_FALSE(guide.IsHelpHappend() || guide.IsShowedMessage());
  driver.wait(0.6f);
  EXPECT_TRUE(trip.driver().instantiated);
  EXPECT_EQ(lever->parent(), home);
  EXPECT_LT(distance(lever->position(), place), 0.1f);
  EXPECT_EQ(lever->scale().x, 1);

  help().LeverAnimationStart(true, 2, true);
  driver.wait(0.6f);
  EXPECT_TRUE(help().leverParent->isActive());
  driver.setThrottle(50);
  EXPECT_FALSE(help().leverParent->isActive());

  help().LeverAnimationStart(true, 2, true);
  // Moving the lever must also cancel a hint that is still pending, or it would appear after the
  // player has already done what it asks.
  driver.setThrottle(100);  // before the hint has come
  driver.wait(0.6f);
  EXPECT_FALSE(help().leverParent->isActive());
}

TEST_F(Help, TheBarFillsWhileItIsHeldAndDrainsAfterwards) {
  BarFillSystem& bar = *spawn("help/hold-bar", help().object())->find<BarFillSystem>();
  bar.ChangeBarColor(AnimalCrossingEventState::State_FlameAction);
  // The end state has no wording of its own here: the text set for the flame must remain.
  bar.ChangeBarColor(AnimalCrossingEventState::State_End);
  EXPECT_EQ(bar.currentProgressText->text, "Show Flame");
  layOutNow();
  const Vector3 button = bar.barPressBtn->object().find<Rectangle>()->centre();
  pressTouch(0, {button.x, button.y});
  // Holding for 3.33 seconds at 12 percent a second gives 40.
  runSeconds(200 / 60.0f);
  EXPECT_NEAR(bar.currentPercentage, 40, 0.5f);
  releaseTouch(0);
  setTimeScale(2);  // half as many frames a second, as on a slow phone
  // Draining for 1.67 seconds at the same rate takes 20 off the 40. With only 50 frames in that
  // time, a fixed step of 0.2 per frame would take just 10 and leave 0.3.
  runSeconds(100 / 60.0f);
  EXPECT_NEAR(bar.fillImage->fill, 0.2f, 0.01f);
  EXPECT_FALSE(bar.IsAnimationPlay);
}

TEST_F(Help, TheDoorTutorialLeadsThroughTheDoorsAndBrakesForTheStation) {
  trip.record()._gameDataForCareerWeekDays->isAutoBreak = true;
  Ref<ListOfEventItem> story = findTemplate("Final Event Prefab/Door Tutorial")->find<ListOfEventItem>();
  MainController::_eventSystemManager->StartSearching(story, Game::playerTrainManager, trip.record().targetStop().city);
  Ref<DoorHelpEvent> lesson = currentMission<DoorHelpEvent>();
  const auto handShows = [] { return help().helpIcon && help().helpIcon->object().isActiveInScene(); };
  driver.startEngine();
  for (int objective : {0, 1}) {
    driver.waitFor("the hand", [&] { return handShows() && TestDriver::offersDoors(); });
    EXPECT_EQ(lesson->_objectiveData[objective]->objectiveStatus, ObjectiveStatusEnum::None);
    EXPECT_FALSE(stage::crowds().peopleInOutRoutine.running()) << "it asks to leave passengers behind";
    // The hand is attached to the control it points at, so its parent is what the player should
    // tap.
    driver.tap(help().helpIcon->object().parent());
    driver.wait(1);
    EXPECT_EQ(lesson->_objectiveData[objective]->objectiveStatus, ObjectiveStatusEnum::Completed);
  }
  // Progress belongs to the running lesson. Written into the template, it would make the next play
  // begin with objectives already completed.
  EXPECT_EQ(story->sub_list_of_Event[0]->_objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::None);

  driver.topSpeed = 60;
  // The simulated driver now ignores stations and signals, so the completed trip cannot be owed to
  // its braking.
  driver.stopsAtStations = driver.obeysSignals = false;
  driver.driveToTheEnd();
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_FALSE(lesson);
}

TEST_F(Help, AMeterShowsOnlyItsNewestDistanceAndAPointerFacesItsTarget) {
  Ref<SceneObject> holder = SceneObject::make("meter");
  CommonMeter& meter = *holder->add<CommonMeter>();
  meter.nextStationName = holder->add<Label>();
  meter.distanceToNextStation = SceneObject::make("distance")->add<Label>();
  meter.start(meter.ShowNextStationDistance("Far", Game::player->position() + Vector3{0, 50, 0}));
  // Both routines write to the same label. If the older one kept running, 50 m could overwrite the
  // 2 m expected below.
  meter.start(meter.ShowNextStationDistance("Near", Game::player->position() + Vector3{0, 2, 0}));
  PointingOnTarget& pointer = *holder->add<PointingOnTarget>();
  pointer.pointingGameObject = holder;
  pointer.InitPointingOnTarget(Game::player, {2, 0, 0}, 1, 3, 0);
  driver.wait(3);
  EXPECT_EQ(meter.distanceToNextStation->text, "2 m");
  // Six units along the holder's forward axis must end at the player, which tests its direction
  // and its distance together.
  EXPECT_LT(distance(holder->position() + holder->forward() * 6, Game::player->position()), 0.01f);
}

}  // namespace
