// Every engine and coach that the catalogues offer makes a train.
#include <gtest/gtest.h>

#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/TrainLength.h"
#include "trip/RunningTrip.h"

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
    expectParts(*unit, {"model/cabin/seat_driver", "model/nose", "model/banner", "model/cab/interior/front/desk",
                        "model/body/lamp_marker_front", "trainsoundmanager"});
    expectCouplerAtItsEnd(*unit);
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

void driveToTheFirstStop(TrainEngine engine, TrainCoach coach) {
  SCOPED_TRACE(std::string(nameOf(engine)) + " with " + std::string(nameOf(coach)));
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.engine = engine, .coach = coach}));
  ASSERT_TRUE(trip.startEngine());
  EXPECT_GE(Game::player->find<TrainData>()->units().count(), 6);
  EXPECT_TRUE(trip.runToNextStop());
}

TEST(Fleet, ADieselATwinAndATrainsetReachTheirStop) {
  driveToTheFirstStop(TrainEngine::WDM_3D, TrainCoach::ICF_Blue);
  driveToTheFirstStop(TrainEngine::WAG_12, TrainCoach::Tanker);
  driveToTheFirstStop(TrainEngine::Train_18, TrainCoach::None);
}

// Takes about a minute: run it with --gtest_also_run_disabled_tests after changing the fleet.
TEST(Fleet, DISABLED_EveryEngineAndCoachReachesItsStop) {
  for (int i = 1; i <= static_cast<int>(TrainEngine::Train_18_Orange); ++i) {
    auto coach = static_cast<TrainCoach>(i);
    driveToTheFirstStop(static_cast<TrainEngine>(i), coach == TrainCoach::Dummy ? TrainCoach::Classic_Rajdhani : coach);
  }
  for (TrainCoach coach : {TrainCoach::VandeBharat, TrainCoach::Vistadome, TrainCoach::Classic_Shatabdi})
    driveToTheFirstStop(TrainEngine::WAP4, coach);  // those above had a train set ahead of them
}

}  // namespace
