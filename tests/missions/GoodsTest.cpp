// Goods for the works: loaded, driven and unloaded, as players meet it.
#include <gtest/gtest.h>

#include "events/SeasonTrip.h"
#include "missions/goods/DiggerDelivery.h"
#include "missions/goods/GoodsTrain.h"
#include "stage/Stage.h"

namespace {

struct Goods : testing::Test {
  SeasonTrip level;
  TestDriver& driver = level.driver;

  static State_Chapter_Level state(EventEnum story) {
    return MainController::seasonCareerData->GetChapterStateLevel(story);
  }
  // Where something stands, seen from the middle of a wagon: x to the side, y above the rails, z to the front.
  static Vector3 onWagon(const SceneObject& thing, int number) {
    return stage::wagon(number)->toLocal(thing.position());
  }
};

TEST_F(Goods, DiggersDriveAboardRideInEveryCurveAndDriveOff) {
  ASSERT_TRUE(level.start(EventEnum::DeliverJCBToQuary));
  auto& mission = *currentMission<DeliverJCBToQuaryEvent>();
  const SceneObject& first = *mission.JcbONTrackParent->child("first");
  ASSERT_TRUE(level.playUntil([&] { return mission.eventState == DiggerDelivery::JCBConversationStart; }, 60));
  const int last = stage::wagonCount() - 2;
  EXPECT_LT(onWagon(first, last).z, -stage::deckEnd) << "behind the train";

  ASSERT_TRUE(level.playUntil([] { return stage::speed() > 60; }, 200));
  for (int i = 0; i < 40; ++i) {
    driver.wait(1);
    EXPECT_NEAR(onWagon(first, last).y, stage::deckHeight, 0.02f);
    EXPECT_LT(std::abs(onWagon(first, last).z), stage::deckEnd);
  }
  ASSERT_TRUE(level.playUntil([] { return stage::tripHasEnded(); }, 400));
  EXPECT_LT(onWagon(first, last).z, -stage::deckEnd) << "it has left the train";
}

struct EveryDelivery : Goods, testing::WithParamInterface<EventEnum> {};

// Whoever only drives, and taps nothing away, gets through.
TEST_P(EveryDelivery, ArrivesAndIsFinished) {
  ASSERT_TRUE(level.start(GetParam()));
  level.answersNobody = true;
  ASSERT_TRUE(level.playUntil([] { return stage::tripHasEnded(); }, 500));
  driver.waitFor("the record", [] { return state(GetParam()) == State_Chapter_Level::finished; });
}

INSTANTIATE_TEST_SUITE_P(Goods, EveryDelivery,
                         testing::Values(EventEnum::FirstdeliveryQuarryToCementFactory, EventEnum::FactoryToSurat,
                                         EventEnum::DrivefromSuratToSOU, EventEnum::DeliverTurbineToDam,
                                         EventEnum::TurfGrassRollGianttree, EventEnum::SeatTvscreenBlackscreen,
                                         EventEnum::MoteraFinalSequence),
                         [](const auto& level) { return nameOf(level.param); });

}  // namespace
