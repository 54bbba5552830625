#include <gtest/gtest.h>

#include "Complaints.h"
#include "core/records/OptionsData.h"
#include "core/records/PlayerData.h"
#include "core/records/SeasonCareerData.h"
#include "core/texts/LocalizationManager.h"
#include "events/help/HelpController.h"
#include "network/signals/SignalController.h"
#include "platform/scene/SceneClock.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/cab/DrivingController.h"
#include "trip/doors/DoorScript.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"
#include "trip/messages/SpecialMessageClass.h"

namespace {

using Rules = MessageSystemFunctions;
using enum SpecialMessageType;

TEST(MessageRules, JudgeTheStopAndThePunctuality) {
  const std::pair<float, int> stops[] = {{0, 11},  {5, 11},  {5.1f, 12}, {20, 12},  {55, 13},
                                         {56, 14}, {-3, 13}, {-5, 14},   {120, 14}, {NAN, 14}};
  for (auto [percent, id] : stops) EXPECT_EQ(Rules::stopAccuracyMessage(percent), id) << percent;

  // The last two: due at 24:10 and there at 0:05 or 0:15.
  const std::pair<float, std::optional<int>> arrivals[] = {{10, 15},    {24.5f, 15}, {25.5f, {}}, {30, 52},  {0.5f, {}},
                                                           {-0.5f, {}}, {-2, 16},    {1445, 15},  {1435, 16}};
  for (auto [minutesEarly, id] : arrivals) EXPECT_EQ(Rules::punctualityMessage(minutesEarly / 60), id) << minutesEarly;
}

struct Messages : testing::Test {
  RunningTrip trip;
  TestDriver driver;

  void start(const TripPlan& plan = {}) {
    ASSERT_TRUE(trip.start(plan));
    driver.startEngine();
  }
  // Out on the line, with nothing on either card.
  void startAndLeave() {
    start();
    driver.topSpeed = 10;
    ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 5; }));
    driver.brakeToStand();
    driver.wait(8);
    trip.record().CurrentScoreValue = 0;
  }
  static MessageSystem& system() { return *RunningTrip::hub().messageSystem; }
  static Rules& rules() { return *system().MessageSystemFunctions; }
  static MessageCard& card() { return *system().activeCard; }
  static MessageCard& warning() { return *system().specialActiveCard; }
  static float score() { return RunningTrip::record().CurrentScoreValue; }
  static bool shows(const MessageCard& card) {
    return std::ranges::any_of(card.object().findAllBelow<CanvasGroup>(), [](auto group) { return group->alpha > 0; });
  }
};

TEST_F(Messages, ShowOneAfterAnotherAndSingleOnesOncePerLeg) {
  startAndLeave();
  rules().HornSoundMessage();
  rules().HornSoundMessage();
  rules().EmergencyMessage();
  system().messageQueue(15);
  const std::pair<const char*, const char*> cards[] = {
      {"Horn sounded correctly", "+50"}, {"Emergency brake used", "-50"}, {"On time arrival", ""}};
  runSeconds(1.5f);
  EXPECT_EQ(score(), 50);
  for (auto [phrase, points] : cards) {
    EXPECT_EQ(card().messageText->text, phrase);
    EXPECT_EQ(card().scoreText->text, points);
    runSeconds(3.05f);
  }
  EXPECT_FALSE(shows(card()));
  EXPECT_EQ(score(), 0);

  rules().ResetMessageEveryStation();
  rules().HornSoundMessage();
  rules().HeadLightMessage(true);  // by day
  runSeconds(4);
  EXPECT_EQ(score(), 50);

  expectComplaint("there is no message 57");
  system().messageQueue(57);
}

TEST_F(Messages, AFaultAndAMissedBoardCostPoints) {
  startAndLeave();
  rules().TrainFaultMessageSystem(29);
  rules().StationMessage();
  rules().SignaCrossed(SignalState::Yellow, false);
  runSeconds(1.5f);
  EXPECT_EQ(card().messageText->text + " " + card().scoreText->text, "Air conditioner malfunction -10");
  runSeconds(3.05f);
  EXPECT_EQ(card().messageText->text + " " + card().scoreText->text, "Overshot stopping range -200");
  EXPECT_EQ(score(), -210);
  runSeconds(3.05f);
  EXPECT_EQ(card().messageText->text, "Crossed yellow signal");
}

TEST_F(Messages, PointsThatStillWaitCountWhenTheTripEnds) {
  startAndLeave();
  for (int id : {3, 3, 4}) system().messageQueue(id);
  trip.hub().endController->GameEndStatus(TripResult::stationMissed);
  runFrame();
  runFrame();
  EXPECT_EQ(score(), 350);
  runSeconds(10);
  EXPECT_EQ(score(), 350);
}

TEST_F(Messages, SpeedingCostsPointsOnlyIfItOutlastsTheCountdown) {
  startAndLeave();
  const auto runAt = [&](float speed, float time) {
    for (const double end = gameTime() + time; gameTime() < end; runFrame()) PlayerTrainManager::speed = speed;
  };
  runAt(40, 0.5f);
  runAt(55, 3);  // the limit is 50
  EXPECT_EQ(warning().header->text, "<b>Overspeeding</b>");
  EXPECT_EQ(warning().scoreText->text, "4 s");
  runAt(40, 6);
  EXPECT_FALSE(shows(warning()));
  EXPECT_NE(card().messageText->text, "Speed Limit Exceeded");

  runAt(55, 6.2f);
  EXPECT_NE(card().messageText->text, "Speed Limit Exceeded");
  runAt(55, 0.6f);
  EXPECT_EQ(card().messageText->text, "Speed Limit Exceeded");
  EXPECT_EQ(card().scoreText->text, "-150");
  EXPECT_FALSE(trip.hub().endController->hasEnded());
}

// At the limit nobody is over it, nor with a fraction more that the dial does not show.
TEST_F(Messages, TheFiguresOnTheDialTellWhoIsSpeeding) {
  startAndLeave();
  trip.driver().trainSpeedCondition = TrainSpeedCondition::AcceleartionOnly;  // the speeds hold
  const TextController& hud = *trip.hub().textController;
  for (auto [speed, figure, isOver] : {std::tuple{50.0f, "50", false}, {50.4f, "50", false}, {50.6f, "51", true}}) {
    SCOPED_TRACE(speed);
    PlayerTrainManager::speed = 40;
    runSeconds(1);
    system().ResetAllMessage();
    PlayerTrainManager::speed = speed;
    runSeconds(1.5f);
    rules().SpeedLimit();
    EXPECT_EQ(hud.slot(TextTypes::currentspeedLimit).value->text, "50");
    EXPECT_EQ(hud.slot(TextTypes::trainSpeed).value->text, figure);
    EXPECT_EQ(hud.slot(TextTypes::trainSpeed).value->color.g < 0.5f, isOver);
    EXPECT_EQ(shows(warning()), isOver);
    EXPECT_EQ(system().message[MessageId::underLimit]->isCalled, !isOver);
  }
}

TEST_F(Messages, PastTheStopBoardNothingIsLeftToRunUntilItIsOvershot) {
  start();
  ASSERT_TRUE(driver.driveUntil([] { return TestDriver::read().toStation.value_or(INFINITY) < 90; }));
  int framesPast = 0;
  while (!system().message[MessageId::overshot]->isCalled && trip.driver().toStopPoint() > -40) {
    PlayerTrainManager::speed = 30;
    runFrame();
    if (trip.driver().toStopPoint() > -1 || trip.driver().toStopPoint() < -24) continue;
    ++framesPast;
    ASSERT_EQ(warning().scoreText->text, "0 m");
  }
  EXPECT_GT(framesPast, 60);
  EXPECT_NEAR(trip.driver().toStopPoint(), -25, 0.5f);
}

// Who has declined the lesson on braking learns at the first platform which lever does it.
TEST_F(Messages, ANewDriverIsShownTheLeverThatBrakes) {
  for (const bool hasTwoLevers : {false, true}) {
    SCOPED_TRACE(hasTwoLevers);
    ASSERT_TRUE(trip.prepare());
    MainController::optionData->gamePlayData[5].gamePlayButton = !hasTwoLevers;
    MainController::playerdata->stationStopped = 0;
    ASSERT_TRUE(trip.open());
    driver.startEngine();
    const HelpController& hints = *trip.hub().helpController;
    const Ref<SceneObject> arrows = hasTwoLevers ? hints.leverParent : hints.leverParentDown;
    ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 20; }));
    driver.setThrottle(30);
    for (const auto& [speed, metres] : {std::pair(130, 200), {20, 101}})
      runUntil([&] { return PlayerTrainManager::speed = float(speed), trip.driver().toStopPoint() < float(metres); }, 120);
    EXPECT_FALSE(arrows->isActiveInScene());
    runSeconds(2);
    ASSERT_TRUE(arrows->isActiveInScene());
    const Ref<SceneObject> lever = hasTwoLevers ? stage::levers().brake : stage::levers().accelerator;
    EXPECT_LT(distance(arrows->position(), lever->position()), 1);
    driver.setThrottle(0);
    if (hasTwoLevers) driver.setBrake(50);
    EXPECT_FALSE(arrows->isActiveInScene());
  }
}

TEST_F(Messages, AWarningYieldsOnlyToAHigherOneAndNeverSticks) {
  startAndLeave();
  system().SpecialMessageCalling(ReadyToDepartSpecialMessage);
  runSeconds(1);
  driver.setThrottle(9.2f);
  system().SpecialMessageCalling(LeaveStationSpecialMessage);
  runSeconds(1);
  EXPECT_EQ(warning().messageText->text, "Push Throttle to 10%");
  EXPECT_EQ(warning().scoreText->text, "9%");
  driver.brakeToStand();

  system().SpecialMessageCalling(ChainPulledEvent);
  runSeconds(2);
  EXPECT_EQ(warning().header->text, "<b>Alarm Chain Pulled</b>");
  runSeconds(10);
  EXPECT_FALSE(shows(warning()));

  // Called off before it has opened, and while it is opening.
  for (float delay : {0.2f, 0.6f}) {
    system().SpecialMessageCalling(StationStopSpecialMessage);
    runSeconds(delay);
    system().SpecialMessageStopCalling(StationStopSpecialMessage);
    runSeconds(3);
    EXPECT_FALSE(shows(warning())) << delay;
    EXPECT_FALSE(warning().currentSpecialMessage) << delay;
  }

  // "Leave now" shows once per standstill, and the second call leaves the card free.
  for (bool first : {true, false}) {
    rules().ReadytoDepartMessage();
    runSeconds(1.5f);
    EXPECT_EQ(shows(warning()), first);
    runSeconds(3);
    EXPECT_FALSE(warning().currentSpecialMessage);
  }
}

TEST_F(Messages, TheDriverIsAskedForThrottleAtEveryDeparture) {
  start({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Chennai}});
  for (const char* station : {"the first", "the second"}) {
    SCOPED_TRACE(station);
    ASSERT_TRUE(driver.driveUntil([] { return DoorScript::DoorTaskHandled; }, 10));
    for (float hesitation : {2.0f, 30.0f}) {
      driver.wait(hesitation);
      EXPECT_TRUE(system().container->enabled() && shows(warning()));
      EXPECT_EQ(warning().messageText->text, "Push Throttle to 10%");
    }
    driver.setThrottle(15);
    driver.wait(1.5f);
    EXPECT_FALSE(shows(warning()));
    if (StationStopController::stationStoppedCount > 0) break;
    ASSERT_TRUE(driver.driveToNextStop());
    driver.waitForLevers();
  }
}

TEST_F(Messages, AClosingCardNeitherDropsNorDisownsTheNextWarning) {
  startAndLeave();
  system().SpecialMessageCalling(StationStopSpecialMessage);
  runSeconds(2);

  // As at a stop: the request for throttle follows at once, and waits for the path while the card closes.
  trip.driver().playerPathStatus = PlayerPathStatus::no_path;
  system().SpecialMessageStopCalling(StationStopSpecialMessage);
  system().SpecialMessageCalling(ReadyToDepartSpecialMessage);
  runSeconds(2);
  trip.driver().playerPathStatus = PlayerPathStatus::in_path;
  runSeconds(0.1f);
  EXPECT_EQ(warning().messageText->text, "Push Throttle to 10%");
  driver.setThrottle(15);  // while the card is still opening
  runSeconds(3);
  EXPECT_FALSE(shows(warning()));
}

TEST_F(Messages, ACardCanBlinkAndHideItselfWhenItsTimeIsUp) {
  ASSERT_TRUE(trip.game.startAtMenu());
  Ref<SceneObject> toast = spawn("trip/message-card");
  MessageCard& timed = *toast->find<MessageCard>();
  timed.creationTime = static_cast<float>(secondsSinceSceneOpened());
  timed.duration = 1;
  Ref<MessageDestruct> timer = toast->add<MessageDestruct>();
  SceneObject& figure = timed.scoreText->object();
  figure.add<MessageBlink>();

  runSeconds(0.15f);
  for (bool shown : {false, true, false}) {
    EXPECT_EQ(figure.isActive(), shown);
    EXPECT_TRUE(toast->isActive());
    runSeconds(0.3f);
  }
  EXPECT_FALSE(toast->isActive() || timer);
}

TEST_F(Messages, TheFirstSeasonsShowNone) {
  startAndLeave();
  Game::gamemode = GameMode::seasonChapter;
  MainController::seasonCareerData->chapterSelection = 1;
  system().SeasonStatus();
  rules().EmergencyMessage();
  system().SpecialMessageCalling(ChainPulledEvent);
  EXPECT_FALSE(system().container->enabled());
  EXPECT_FALSE(warning().currentSpecialMessage);
  EXPECT_EQ(score(), 0);
}

TEST_F(Messages, TheClockWordsTheTimeLeftAndEveryTextIsTranslated) {
  start({.hour = 21});
  rules().HeadLightMessage(true);
  EXPECT_EQ(card().messageText->text, "Head light turned on correctly");

  EXPECT_EQ(Rules::GetArrivalMessage(0, 3, "Agra"),
            "Reach <b><#FFFFFF>Agra</color></b><br>in <b><#FFFFFF>3 minutes</color></b>");
  EXPECT_EQ(Rules::GetArrivalMessage(0, -4, "Agra"),
            "Running <b><#FFFFFF>late</color></b> by<br><b><#FF0000>4 minutes</color></b>");
  EXPECT_EQ(Rules::GetDepartureMessage(0, 0, "Agra"),
            "Leave <b><#FFFFFF>Agra</color></b><br><b><#FF0000>now</color></b>");
  EXPECT_EQ(Rules::GetDepartureMessage(-1, -2, "Agra"),
            "<b><#FFFFFF>Departure</color></b> late by<br><b><#FF0000>1 hour 2 minutes</color></b>");

  for (int language = 1; language < 9; ++language) {
    MainController::optionData->language = language;
    for (int id = 1; id <= 56; ++id)
      for (const std::string& english : {system().message[id]->phrase, system().message[id]->header})
        EXPECT_NE(LocalizationManager::TextWritten(english), english) << language;
    for (auto [hours, minutes] : {std::pair{1, 5}, {0, 5}, {0, 1}, {0, 0}, {0, -5}, {-1, -5}})
      for (auto wording : {Rules::GetArrivalMessage, Rules::GetDepartureMessage})
        for (const char* english : {"minute", "now"})
          EXPECT_EQ(wording(hours, minutes, "").find(english), std::string::npos) << language;
  }
}

}  // namespace
