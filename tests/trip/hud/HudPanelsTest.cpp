// The smaller panels of the driving screen: timer bar, signal lamps, passenger count, objectives, notice and side bar.
#include "events/help/HelpController.h"
#include "presentation/cameras/CameraController.h"
#include "stations/stops/StationStopController.h"
#include "trip/TimeData.h"
#include "trip/cab/CabNotification.h"
#include "trip/cab/InTheCab.h"
#include "trip/doors/DoorScript.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/hud/PassengerCounter.h"
#include "trip/hud/SignalStatusController.h"
#include "trip/hud/TimeMarker.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

namespace {

using HudPanels = InTheCab;

TEST(TimerBar, EstimatesInClockTicksAndHasThreeBands) {
  for (auto [metres, ticks] : {std::pair{0.f, 0.f}, {200.f, 12.f}, {201.f, 8.323f}, {1100.f, 29.f}})
    EXPECT_NEAR(TimeMarker::GetTimerCalculation(metres), ticks * 0.016f, 1e-5f) << metres;
  for (auto [x, band] : {std::pair{-179.8f, 0}, {-58.1f, 0}, {-58.f, 1}, {62.f, 1}, {62.1f, 2}, {180.f, 0}})
    EXPECT_EQ(TimeMarker::ReturnColor(x), band) << x;
}

TEST_F(HudPanels, TheTimerBarsMarkerCreepsToTheSpareTimeAndStaysOnceTheTrainIsOverdue) {
  ASSERT_TRUE(readyToLeave());
  TimeMarker& bar = *hud().timeMarker;
  auto position = [&] { return bar.marker->anchoredPosition().x; };
  float& due = trip.record().targetStop().arrivalTimer;
  due = MainController::_gameData->timer + 10;
  ASSERT_TRUE(reach(3));
  throttle(-150);
  EXPECT_EQ(position(), 179.8f) << "it jumps at the departure";
  EXPECT_EQ(bar._headerTextIndication[2]->color, bar._colorIndication[2]);

  MainController::_gamePlayTripData->wholeTimer = 1;  // past midnight
  due = 24 + MainController::_gameData->timer + bar.estimated_timeLeft / 2;
  ASSERT_TRUE(runUntil([&] { return position() < 179.8f; }, 3));
  runSeconds(25);
  EXPECT_NEAR(position(), 179.8f - 25 * 6, 2);
  EXPECT_EQ(bar.markerPointer->color, bar._colorIndication[1]);
  EXPECT_EQ(bar._headerTextIndication[2]->color, (Color{1, 1, 1, 1}));

  due = 24;
  bar.target = position();
  runSeconds(3);
  const float overdueAt = position();
  runSeconds(6);
  EXPECT_NEAR(position(), overdueAt, 0.3f);
}

TEST_F(HudPanels, AfterTheArrivalTheTimerBarSaysWhatTheMessageSays) {
  ASSERT_TRUE(readyToLeave());
  ASSERT_TRUE(reach(3));  // the countdown runs
  throttle(-150);
  TimeMarker& bar = *hud().timeMarker;
  for (auto [target, end] : {std::pair{179.8f, 0.0f}, {180, 179.8f}, {-200, -179.8f}}) {
    bar.target = target;
    EXPECT_EQ(bar.TargetModification(), end) << target;
  }
  for (auto [minutesEarly, band] : {std::pair{-5.0f, 0}, {1, 1}, {20, 1}, {30, 2}}) {
    trip.driver().stationStopController->currentTime = trip.record().targetStop().arrivalTimer - minutesEarly / 60;
    hub().messageSystem->MessageSystemFunctions->ReachedTimeLinessMessage();
    runSeconds(2.5f);
    bar.object().setActive(false);  // as in a pause
    bar.object().setActive(true);
    EXPECT_EQ(bar.markerPointer->color, bar._colorIndication[band]) << minutesEarly << " minutes early";
  }
}

TEST_F(HudPanels, TheSignalLampsAppearWithTheFirstAspectThatIsNotGreen) {
  ASSERT_TRUE(board());
  SignalStatusController& panel = *spawn("trip/hud/signal-panel")->find<SignalStatusController>();
  auto shownAfter = [&](SignalState aspect) {
    panel.ChangeSignalStatus(aspect);
    runSeconds(0.3f);
    return std::array<float, 4>{panel.signalStatusDisplay->alpha, panel.signalStatus[0]->alpha,
                                panel.signalStatus[1]->alpha, panel.signalStatus[2]->alpha};
  };
  runSeconds(0.3f);  // it fades out as it starts
  EXPECT_EQ(shownAfter(SignalState::Green)[0], 0);
  EXPECT_EQ(shownAfter(SignalState::Red), (std::array<float, 4>{1, 1, 0, 0}));
  EXPECT_EQ(shownAfter(SignalState::Green), (std::array<float, 4>{1, 0, 0, 1}));
}

TEST_F(HudPanels, PassengersCountOnlyThroughOpenDoors) {
  ASSERT_TRUE(board());
  PassengerCounter& counter = *hub().passengerCounter;
  GamePlayTripData& record = trip.record();
  counter.UpdateValue(10, true);
  EXPECT_EQ(counter.count->text, "0");
  EXPECT_EQ(record.totalPassengerCount, 0);

  DoorScript::MainDoorState = DoorState::open;
  counter.UpdateValue(10, true);
  const std::string shown = counter.count->text;
  EXPECT_TRUE((List<std::string>{"30", "40", "50", "60"}.contains(shown))) << shown;
  counter.UpdateValue(10, true);
  EXPECT_EQ(counter.count->text, shown);
  EXPECT_EQ(record.totalPassengerCount, 12);
  EXPECT_EQ(counter.upRectTransform->alpha, 1);

  runSeconds(0.3f);
  record.passengerCount = 10;
  counter.UpdateNegativeValue();
  EXPECT_EQ(counter.count->text, text(std::stoi(shown) / 10 * 9)) << "everybody stands for as many as before";
  EXPECT_EQ(counter.count->color, counter.colors[2]) << "the up arrow is still fading";
  runSeconds(0.5f);
  record.passengerCount = 0;
  counter.UpdateNegativeValue();
  EXPECT_EQ(counter.count->text, "0");
  EXPECT_EQ(counter.count->color, counter.colors[0]);
  EXPECT_EQ(counter.downRectTransform->alpha, 1);
}

TEST_F(HudPanels, ObjectivesComeOneAtATimeAndFailWhenTheirTimeIsUp) {
  ASSERT_TRUE(board());
  ObjectivesCanvasController& panel = *hub().objectivesCanvasController;
  List<std::string> heard;
  panel.ObjectivesEvent.add(&panel, [&](Shared<ObjectiveData> data) {
    heard.add(data->objectiveMessage + " " + nameOf(data->objectiveStatus));
  });
  auto show = [&](const char* message, float limit) {
    auto data = Shared<ObjectiveData>::make();
    *data = {.objectiveMessage = message, .delay = limit};
    panel.ObjectiveDisplay(data);
    return data;
  };
  auto cardX = [&] { return panel._objectiveParentTransform->anchoredPosition().x; };

  show("hoot", 3);
  panel.ObjectiveCompleted();  // before its time limit has started
  panel.ObjectiveFailed();
  const Shared<ObjectiveData> couple = show("couple", 0);
  runSeconds(0.5f);
  panel.ObjectiveCompleted();  // the player is faster than its card
  EXPECT_EQ(couple->objectiveStatus, ObjectiveStatusEnum::Completed);
  show("wait", 0);
  runSeconds(6);
  EXPECT_EQ(heard, (List<std::string>{"hoot None", "hoot Completed", "wait None"}));
  EXPECT_EQ(cardX(), 0);

  heard.clear();
  show("stop", 4);
  runSeconds(1.8f + 0.2f + 2);
  EXPECT_EQ(panel.objectiveParent->objectiveDetails->text, "stop");
  EXPECT_NEAR(panel.timerAmount->fill, 0.5f, 0.06f);
  ASSERT_TRUE(runUntil([&] { return panel.objectiveFailed->isPlaying(); }, 2.3f));
  runSeconds(2);
  EXPECT_EQ(heard, (List<std::string>{"wait None", "stop None", "stop Failed"}));
  EXPECT_EQ(cardX(), 686.6f);
  EXPECT_FALSE(panel.completedAnim);

  Ref<ObjectiveDisplay> row = spawn("trip/report/objective")->find<ObjectiveDisplay>();
  row->FeedObjectiveDisplay(panel.objectiveData);
  EXPECT_EQ(row->_icon->texture, panel.objectiveParent->objectiveStatusIcon->texture);
}

TEST_F(HudPanels, ATaskAndItsCountDownCoverNothing) {
  ASSERT_TRUE(readyToLeave());
  ObjectivesCanvasController& panel = *hub().objectivesCanvasController;
  auto data = Shared<ObjectiveData>::make();
  panel.ObjectiveDisplay(data);
  panel.objectiveTimerContainer->TimerUpdate("0:59");
  runSeconds(1);
  const auto areaOf = [](const SceneObject& widget) { return widget.find<Rectangle>()->worldRect(); };
  const std::array parts{
      areaOf(panel._objectiveParentTransform->object()), areaOf(panel.objectiveTimerContainer->timerObj->object()),
      areaOf(hud().signalStatusController->object()), areaOf(hub().cameraController->dropdown->object())};
  for (std::size_t upper = 0; upper < 2; ++upper)
    for (std::size_t other = upper + 1; other < parts.size(); ++other) {
      const Rect &a = parts[upper], &b = parts[other];
      EXPECT_FALSE(a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height)
          << "parts " << upper << " and " << other;
    }
}

TEST_F(HudPanels, ASecondNoticeReplacesTheFirstAndRunsItsWholeCycle) {
  ASSERT_TRUE(readyToLeave());
  CabNotification& bar = *CabNotification::_instance;
  bar.CallNotification("first");
  runSeconds(1.6f);  // it is fading out
  bar.CallNotification("second");
  runSeconds(1.4f);
  EXPECT_EQ(bar.notificationCanva->alpha, 1);
  EXPECT_FLOAT_EQ(bar.notification->anchoredPosition().y, 135.5258f);
  runSeconds(1.8f);
  EXPECT_EQ(bar.notificationText->text, "");
  EXPECT_FLOAT_EQ(bar.notification->anchoredPosition().y, -314.1f);
}

TEST_F(HudPanels, APointingHandFetchesItsSwitchAndKeepsItThere) {
  ASSERT_TRUE(readyToLeave());
  AutoHide& bar = *CabController::autohide;
  const Ref<SceneObject> wipers = &control(CabItemCategory::wiper).cabButton[0]->object();
  runSeconds(10);
  ASSERT_TRUE(bar.isSidebarHiding);
  hub().helpController->StartClickAnimation(wipers);
  runSeconds(12);
  EXPECT_NO_THROW(TestDriver().tap(wipers)) << "a finger can't follow the hand";
  hub().helpController->StopClickAnimation();
  runSeconds(10);
  EXPECT_TRUE(bar.isSidebarHiding);
}

TEST_F(HudPanels, TheSideBarLeavesWhenIdleAndATouchFetchesItWithoutThrowingASwitch) {
  ASSERT_TRUE(readyToLeave());
  AutoHide& bar = *CabController::autohide;
  auto height = [&] { return bar.sidebar->object().localPosition().y; };
  TestDriver().showSideBar();
  runSeconds(6.5f);
  EXPECT_EQ(height(), -483);
  runSeconds(1.5f);
  const Rect away = bar.sidebar->object().find<Rectangle>()->worldRect();
  EXPECT_LE(away.y + away.height, 0) << "buttons are cut in half";
  EXPECT_TRUE(bar.handle->isActiveInScene());

  pressTouch(0, centreOf(levers().accCollider));  // the other thumb stays on the throttle
  pressTouch(1, {centreOf(&control(CabItemCategory::cabLight).object()).x, 4});
  runSeconds(8);
  EXPECT_NEAR(height(), -483, 4);
  moveTouch(1, centreOf(&control(CabItemCategory::cabLight).object()));
  releaseTouch(1);
  releaseTouch(0);
  runSeconds(0.1f);
  EXPECT_EQ(control(CabItemCategory::cabLight)._status, CabObject::status::off);
  EXPECT_FALSE(bar.handle->isActive());
}

}  // namespace
