// Three motorbikes, ridden onto the train by thumb.
#include "SeasonLevels.h"

#include "missions/bikes/LoadBikeEvent.h"
#include "missions/goods/GoodsTrain.h"

namespace {

struct Motorbikes : SeasonLevels {
  static LoadBikeEvent& mission() { return *currentMission<LoadBikeEvent>(); }
  static BikeControl& bike() { return *mission().bikes[LoadBikeEvent::loadedBikes]; }
  static bool isRiding() { return LoadBikeEvent::loadedBikes < 3 && bike().isActiveToMove; }

  void come() {
    ASSERT_TRUE(level.start(EventEnum::Himalayan_Bikes_Transport));
    ASSERT_TRUE(level.playUntil(isRiding, 120)) << mission().eventState;
  }
  static void press(int finger, const SceneObject& widget, float fromLeft = 0.5f) {
    layOutNow();
    const Rect place = widget.find<Rectangle>()->worldRect();
    pressTouch(finger, {place.x + fromLeft * place.width, place.y + place.height / 2});
  }
  // One thumb holds the throttle, and the other steers for the ramp.
  void ride() {
    press(1, bike().throttleButton->object());
    const int number = LoadBikeEvent::loadedBikes;
    while (isRiding() && LoadBikeEvent::loadedBikes == number) driver.wait(0.1f);
    releaseTouch(1);
  }
};

TEST_F(Motorbikes, ThreeAreRiddenAboardAndArrive) {
  come();
  for (int parked = 0; parked < 3; ++parked) {
    ASSERT_TRUE(level.playUntil(isRiding, 20)) << parked;
    ride();
    EXPECT_EQ(CheckPointMiniGame::totalBikesParked, parked + 1);
  }
  ASSERT_TRUE(level.playUntil([] { return stage::speed() > 50; }, 120)) << mission().eventState;
  for (int i = 0; i < 3; ++i) {
    const Vector3 place = stage::wagon(11 + i)->toLocal(mission().bikes[i]->object().position());
    EXPECT_NEAR(distance(place, {0, stage::deckHeight, 0}), 0, 0.05f) << i;
  }
  EXPECT_TRUE(level.playToReport(600)) << mission().eventState;
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Himalayan_Bikes_Transport), State_Chapter_Level::finished);
}

TEST_F(Motorbikes, WhoeverDawdlesLeavesWithoutThem) {
  come();
  const double from = gameTime();
  EXPECT_TRUE(level.playToReport(200));
  EXPECT_NEAR(gameTime() - from, 120, 5);
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
}

}  // namespace
