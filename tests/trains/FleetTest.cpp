// Every engine and coach that the catalogues offer makes a train.
#include <gtest/gtest.h>

#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/PropsInfo.h"
#include "garage/TrainElements.h"
#include "network/cities/StationListClass.h"
#include "presentation/cameras/CameraController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/DoorData.h"
#include "trains/parts/PantoAnim.h"
#include "trains/parts/TrainLength.h"
#include "trip/TestDriver.h"
#include "trip/cab/InTheCab.h"

namespace {

void expectParts(const SceneObject& unit, std::initializer_list<const char*> paths) {
  for (const char* path : paths) EXPECT_TRUE(unit.child(path)) << unit.path() << " lacks " << path;
}

// A wrong length leaves a gap in the train, or pushes one vehicle into the next.
void expectCouplerAtItsEnd(const SceneObject& unit) {
  constexpr float knuckle = 0.29f;  // from the coupler's pivot to its tip
  float reach = std::abs(unit.toLocal(unit.child("model/body/coupler_rear")->position()).z) + knuckle;
  EXPECT_NEAR(reach, unit.find<TrainLength>()->length / 2, 0.03f) << unit.path();
}

Ref<SceneObject> contentOf(const Component& entry) {
  return findTemplate(entry.object().find<AssetBundleClass>()->local_link);
}

TEST(Fleet, EveryEngineHasItsAnchorsAndACabForEachDirection) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  for (const Ref<EngineClass>& entry : MainController::engineInfo->engineClass) {
    SCOPED_TRACE(entry->nameValue);
    ASSERT_TRUE(contentOf(*entry));
    bool isTrainset = entry->combineType == Combine::Combined;
    Ref<SceneObject> model = contentOf(*entry)->child("EngineModel");
    Ref<SceneObject> unit = (isTrainset ? model->child(0) : model)->copy(SceneObject::make("siding"));
    expectParts(*unit, {"model/cabin/seat_driver", "model/cabin/seat_assistant", "model/cabin/guest_2",
                        "model/cabin/cab_lamp", "model/nose", "model/banner", "model/cab/interior/front/desk",
                        "model/body/lamp_marker_front", "trainsoundmanager", "model/body/wiper_front_left",
                        "model/cabin/crew/driver", "model/decorations/front"});
    EXPECT_TRUE(unit->find<TrainElements>()->propsPoint->find<PropsPoint>());
    EXPECT_FALSE(unit->find<DoorData>()->engineDoor.empty()) << "no cab door";
    expectCouplerAtItsEnd(*unit);
    if (!isTrainset) expectParts(*unit, {"model/body/coupler_front"});
    if (!isTrainset && !entry->alwaysDoubleHeading) expectParts(*unit, {"model/body/desk_rear"});
    Vector3 eyes = unit->child("model/body/driver_eyes_front")->position();
    EXPECT_LT(distance(eyes, unit->child("model/cab/interior/front")->position()), 1);
    EXPECT_TRUE(MainController::engineInfo->GetThumbnail(entry->object().find<AssetBundleClass>()->id));
  }
}

TEST(Fleet, EveryKindOfCoachHasItsAnchors) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  for (const Ref<CoachClass>& entry : MainController::coachInfo->coachClass) {
    SCOPED_TRACE(entry->nameValue);
    ASSERT_TRUE(contentOf(*entry));
    for (const Ref<SceneObject>& kind : contentOf(*entry)->child("Coach")->children()) {
      Ref<SceneObject> unit = kind->copy(SceneObject::make("siding"));
      expectParts(*unit, {"model/load", "model/roof", "model/rear"});
      expectCouplerAtItsEnd(*unit);
    }
    EXPECT_TRUE(MainController::coachInfo->GetThumbnail(entry->object().find<AssetBundleClass>()->id));
  }
}

bool hasPantographUp() {
  for (const Ref<CompartmentData>& unit : Game::player->find<TrainData>()->units())
    for (const Ref<PantoAnim>& pantograph : unit->object().findAllBelow<PantoAnim>())
      if (pantograph->_moving == PantoAnim::Moving::up) return true;
  return false;
}

void driveToTheFirstStop(TrainEngine engine, TrainCoach coach) {
  SCOPED_TRACE(std::string(nameOf(engine)) + " with " + std::string(nameOf(coach)));
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.engine = engine, .coach = coach}));
  TestDriver driver;
  driver.startEngine();
  EXPECT_GE(Game::player->find<TrainData>()->units().count(), 6);
  EXPECT_TRUE(driver.driveUntil([] { return InTheCab::speed() >= 30; }, 120));
  driver.brakeToStand();
  EXPECT_EQ(InTheCab::speed(), 0);
  EXPECT_EQ(hasPantographUp(), RunningTrip::record().engineClass->engineType == EngineType::electric);
  EXPECT_TRUE(trip.runToNextStop());
}

TEST(Fleet, EveryEngineAndCoachDrivesOffBrakesAndReachesItsStop) {
  for (int i = 1; i <= static_cast<int>(TrainEngine::Train_18_Orange); ++i) {
    auto coach = static_cast<TrainCoach>(i);
    driveToTheFirstStop(static_cast<TrainEngine>(i), coach);
  }
  for (TrainCoach coach :
       {TrainCoach::VandeBharat, TrainCoach::Vistadome, TrainCoach::Classic_Shatabdi, TrainCoach::Classic_Rajdhani})
    driveToTheFirstStop(TrainEngine::WAP4, coach);  // those above had a train set ahead of them
}

// On time is 1 to 24 minutes before the timetable, which is drawn up from the engine's top speed. Engines slower than
// 120 km/h are given so long that their drivers must hold back.
TEST(Fleet, TheFastestAndTheSlowestExpressEnginesArriveOnTimeOnABriskRun) {
  for (const TripPlan& plan : {TripPlan{.engine = TrainEngine::WDP_4, .coaches = 15},
                               TripPlan{.engine = TrainEngine::Train_18}, TripPlan{.engine = TrainEngine::WAM_4}}) {
    SCOPED_TRACE(nameOf(plan.engine));
    RunningTrip trip;
    TestDriver driver;
    ASSERT_TRUE(trip.start(plan));
    driver.startEngine();
    float due = trip.record().targetStop().arrivalTimer;
    ASSERT_TRUE(driver.driveToNextStop());
    float minutesEarly = (due - MainController::_gameData->timer) * 60;
    EXPECT_GE(minutesEarly, 1);
    EXPECT_LT(minutesEarly, 25);
  }
}

TEST(Fleet, CoachWindowsGlowOnlyAtNight) {
  for (float hour : {12.f, 22.f}) {
    RunningTrip trip;
    ASSERT_TRUE(trip.start({.hour = hour}));
    const SceneObject& coach = Game::player->find<TrainData>()->currentCoach->trainModel[1]->object();
    EXPECT_EQ(coach.child("model/body/lamp_windows")->scale().x, hour > 20 ? 1 : 0);
  }
}

TEST(Fleet, APassengerSwaysInTheCoachOnlyWhileItRuns) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start() && trip.startEngine());
  runSeconds(3);  // the trip chooses its first view itself
  trip.hub().cameraController->ChangeAngleManualRefresh(CameraPermitType::Seated);
  runSeconds(0.5f);
  const SceneObject& eyes = trip.hub().cameraController->mainCamera->object();
  const SceneObject& coach = eyes.findAbove<CompartmentData>()->object();
  const Vector3 seat = coach.toLocal(eyes.position());
  const auto hasMoved = [&] { return distance(coach.toLocal(eyes.position()), seat) > 0.004f; };
  EXPECT_FALSE(runUntil(hasMoved, 1));
  InTheCab::speed() = 80;
  EXPECT_TRUE(runUntil(hasMoved, 5));
}

TEST(Fleet, EveryPayloadPropAndSkinHasItsContent) {
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare());
  for (const char* name : {"Tvq_Info/payLoadinfo", "Tvq_Info/propsinfo", "Tvq_Info/skininfo"})
    for (const Ref<AssetBundleClass>& package : findTemplate(name)->findAllBelow<AssetBundleClass>(Among::all))
      EXPECT_TRUE(findTemplate(package->local_link)) << package->asset_name;
}

}  // namespace
