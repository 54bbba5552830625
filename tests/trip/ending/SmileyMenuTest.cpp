#include "trip/ending/unused/SmileyMenu.h"

#include <gtest/gtest.h>

#include "freedrive/endscreens/ReportMenu.h"
#include "stations/stops/StationStopController.h"
#include "trip/RunningTrip.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/ending/EndController.h"
#include "ui/widgets/TweenScale.h"

namespace {

struct ArrivalReport : testing::Test {
  RunningTrip trip;
  Ref<SmileyMenu> panel;

  void SetUp() override {
    ASSERT_TRUE(trip.start({.via = {StationName::Chennai, StationName::Bengalurujn}}));
    panel = SceneObject::make("report")->add<SmileyMenu>();
    SmileyMenu& p = *panel;
    p.menu = SceneObject::make("menu", p.object());
    p.reportMenu = spawn("trip/report")->find<ReportMenu>();
    for (Ref<SceneObject>* item : {&p.time, &p.estimated, &p.arrived, &p.centre, &p.bottom})
      (*item = SceneObject::make("item", p.menu))->setLocalPosition({0, 100, 0});
    p.pos2_time = p.pos2_estimated = p.pos2_arrived = p.pos2_centre = p.pos2_bottom = {0, 100, 0};
    for (Ref<TweenScale>* popUp : {&p.timeAnimator, &p.stopAnimator, &p.penaltyAnimator, &p.centreAnimator,
                                   &p.totalSmileysAnimator, &p.onTimeAnimator})
      *popUp = SceneObject::make("pop-up", p.menu)->add<TweenScale>();
    p.arrival = spawn("trip/hud/label", p.menu)->find<Label>();
    runFrame();
    ASSERT_FALSE(p.menu->isActive() || p.reportMenu->object().isActive());
    p.menu->setActive(true);
  }
};

TEST_F(ArrivalReport, ClosesItemByItemAfterASuccessOnlyAndThenChangesStation) {
  panel->HideMenu();
  EXPECT_FALSE(panel->hideMenuRoutine);

  ASSERT_TRUE(trip.startEngine());
  MainController::endResult = TripResult::completed;
  panel->HideMenu();
  runSeconds(0.7f);
  panel->HideMenu();
  runFrame();
  EXPECT_EQ(panel->time->localPosition().y, 0);
  EXPECT_NEAR(panel->estimated->localPosition().y, 50, 10);
  EXPECT_EQ(panel->arrived->localPosition().y, 100);
  runSeconds(2.5f);
  EXPECT_TRUE(panel->menu->isActive()) << "five moves of 0.48 s, and 1 s for the tallies";
  ASSERT_TRUE(runUntil([&] { return !panel->hideMenuRoutine; }, 0.5f));
  EXPECT_FALSE(panel->menu->isActive());
  EXPECT_EQ(trip.record().currentStationIndex, 1);

  MainController::_gameData->StationList[2]->stopState = StopState::skip;
  EXPECT_EQ(SmileyMenu::GetTargetStation(), 3);
  trip.record().currentStationIndex = 3;
  EXPECT_EQ(SmileyMenu::GetTargetStation(), -1);
}

TEST_F(ArrivalReport, OffersToDecoupleInsteadWhereTheNextStopAsksForIt) {
  ASSERT_TRUE(trip.startEngine());
  CoupleDeCoupleController& coupling = *trip.hub().coupleDeCoupleController;
  MainController::_gameData->StationList[coupling.stationIndex = 1]->trainState = TrainState::deCouple;
  MainController::endResult = TripResult::completed;
  panel->HideMenu();
  ASSERT_TRUE(runUntil([&] { return !panel->hideMenuRoutine; }, 4));
  EXPECT_TRUE(coupling.couple_DeCouple->object().isActive());
  EXPECT_EQ(trip.record().currentStationIndex, 0);
}

TEST_F(ArrivalReport, ItsCountersEndOnTheExactFigures) {
  auto finalText = [&](Sequence counting) {
    SequenceHandle running = panel->start(std::move(counting));
    EXPECT_TRUE(runUntil([&] { return !running.running(); }, 5));
    return panel->arrival->text;
  };
  EXPECT_EQ(finalText(panel->IncrementRoutine(panel->arrival, 5, 30, SmileyMenu::Type::penalty)), "-35");
  EXPECT_EQ(finalText(panel->IncrementRoutineDivision(panel->arrival, 14)), "14");
  trip.driver().stationStopController->currentTime = 10.25f;
  EXPECT_EQ(finalText(panel->TimerChanges(10.25f, 34.5f)), "10:15");
}

}  // namespace
