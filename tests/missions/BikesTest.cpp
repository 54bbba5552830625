// Three motorbikes, ridden onto the train by thumb.
#include "SeasonLevels.h"

#include <set>

#include "missions/bikes/LoadBikeEvent.h"
#include "missions/goods/GoodsTrain.h"
#include "network/laying/PlacedPieces.h"
#include "platform/interface/Layout.h"
#include "platform/space/RigidBody.h"

namespace {

// LoadBikeEvent::loadedBikes is both the count of parked bikes and the index of the one to ride.
// It reaches 3 after the last, so isRiding compares it before it calls bike(), which would
// otherwise read past the list.
struct Motorbikes : SeasonLevels {
  static LoadBikeEvent& mission() { return *currentMission<LoadBikeEvent>(); }
  static BikeControl& bike() { return *mission().bikes[LoadBikeEvent::loadedBikes]; }
  static bool isRiding() { return LoadBikeEvent::loadedBikes < 3 && bike().isActiveToMove; }
  // In the yard as it is authored, for a platform on the left.
  static Vector3 inYard(const SceneObject& thing) {
    // The ramp's x scale carries the mirroring of the yard. Multiplying by it gives x the same
    // sign on both sides: with a scale of -1, a place at 1.7 becomes -1.7.
    const Vector3 place = mission().yard->toLocal(thing.position());
    return {mission().steelRamp->scale().x * place.x, place.y, place.z};
  }

  // Starts the level and plays on until the first bike can be ridden. Tests call it before they
  // touch bike().
  void come() {
    ASSERT_TRUE(level.start(EventEnum::Himalayan_Bikes_Transport));
    ASSERT_TRUE(level.playUntil(isRiding, 120)) << mission().eventState;
  }
  // Lays out the interface first, so that the rectangle is current. A fromLeft of 0.5 is the
  // middle of the widget, and 0.2 lies well to its left.
  static Vector2 placeOn(const SceneObject& widget, float fromLeft = 0.5f) {
    layOutNow();
    const Rect place = widget.find<Rectangle>()->worldRect();
    return {place.x + fromLeft * place.width, place.y + place.height / 2};
  }
  // One thumb holds the throttle until the bike is parked. The other steers for the middle of the way, roughly.
  void ride(float seconds = 60) {
    // Keeps the number of this bike, because bike() means the next one as soon as this is parked.
    // The loop ends at that change, when riding stops, or when the seconds are used up.
    const int number = LoadBikeEvent::loadedBikes;
    const SceneObject& handlebar = bike().handlebar->object();
    pressTouch(1, placeOn(bike().throttleButton->object()));
    pressTouch(2, placeOn(handlebar));
    for (float ridden = 0; ridden < seconds && isRiding() && LoadBikeEvent::loadedBikes == number; ridden += 0.2f) {
      // The way runs at x = -1.7 up to z = -13 and at 0 beyond it. A bike at x = -1.2 before that
      // point is 0.5 aside, so turn is -0.3 and the thumb goes to 0.2 of the handlebar. In a
      // mirrored yard the sign flips and it goes to 0.8. Within 0.3 of the middle the thumb
      // returns to the centre.
      const float middle = inYard(bike().object()).z < -13 ? -1.7f : 0;
      const float aside = inYard(bike().object()).x - middle;
      const float turn = mission().steelRamp->scale().x * (aside > 0.3f ? -0.3f : aside < -0.3f ? 0.3f : 0);
      moveTouch(2, placeOn(handlebar, 0.5f + turn));
      driver.wait(0.2f);
    }
    releaseTouch(1);
    releaseTouch(2);
  }
};

TEST_F(Motorbikes, ThreeAreRiddenAboardAndArrive) {
  come();
  for (const Ref<BikeControl>& each : mission().bikes)
    EXPECT_EQ(each->model->childCount(), 2) << "a machine and its rider, and no second machine in it";
  const double from = gameTime();
  for (int parked = 0; parked < 3; ++parked) {
    ASSERT_TRUE(level.playUntil(isRiding, 20)) << parked;
    ride();
    ASSERT_EQ(CheckPointMiniGame::totalBikesParked, parked + 1);
  }
  // 120 / 1.3 is about 92 s, so a rider who needs 1.3 times as long would still stay within 120 s.
  EXPECT_LT(gameTime() - from, 120 / 1.3f) << "leaves no time for a clumsier rider";
  ASSERT_TRUE(level.playUntil([] { return stage::speed() > 50; }, 120)) << mission().eventState;
  // The bikes stand on wagons 11, 12 and 13 in the order they were ridden, each at the middle of
  // its deck.
  for (int i = 0; i < 3; ++i) {
    const Vector3 place = stage::wagon(11 + i)->toLocal(mission().bikes[i]->object().position());
    EXPECT_NEAR(distance(place, {0, stage::deckHeight, 0}), 0, 0.05f) << i;
  }
  EXPECT_TRUE(mission().bg->isPlaying());
  ASSERT_TRUE(level.playUntil([] { return mission().eventState == LoadBikeEvent::State_BikerKarthikCon; }, 600));
  driver.wait(3);
  EXPECT_FALSE(mission().bg->isPlaying()) << "the race is over, and the last talk has its own tune";
  EXPECT_TRUE(level.playToReport(60)) << mission().eventState;
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Himalayan_Bikes_Transport), State_Chapter_Level::finished);
}

// The station's benches tell on which side of the train its platform lies.
bool isPlatformLeft() {
  // Takes the first bench less than 4 to either side of wagon 11 in the wagon's own coordinates.
  // Benches further aside are passed over, and the sign of x gives the side.
  for (const Matrix& bench : PlacedPieces::copiesOf("models/station/bench.glb"))
    if (const Vector3 place = stage::wagon(11)->toLocal(bench.point({})); std::abs(place.x) < 4) return place.x < 0;
  throw Error("there is no bench");
}

TEST_F(Motorbikes, WaitOnThePlatformOnEitherSide) {
  std::set<bool> sides;
  // Tries the seeds 1 to 11 until both sides have come up. A side that was already in the set
  // makes insert report false, and that start is skipped without a ride.
  for (std::uint64_t chance = 1; sides.size() < 2; ++chance) {
    ASSERT_LT(chance, 12) << "it is always the same platform";
    rng().seed(chance);
    ASSERT_TRUE(level.start(EventEnum::Himalayan_Bikes_Transport));
    if (!sides.insert(isPlatformLeft()).second) continue;
    for (const Ref<BikeControl>& waiting : mission().bikes)
      EXPECT_EQ(stage::wagon(13)->toLocal(waiting->object().position()).x < 0, isPlatformLeft()) << chance;
    ASSERT_TRUE(level.playUntil(isRiding, 120)) << mission().eventState;
    ride();
    EXPECT_EQ(CheckPointMiniGame::totalBikesParked, 1) << chance;
  }
}

TEST_F(Motorbikes, TheRiddenOneIsPutBackAndWhoComesTooLateTriesAgain) {
  come();
  // The time is taken before the first ride and never again, so the 120 s checked below also cover
  // the second bike and its retry.
  const double from = gameTime();
  ride();
  ASSERT_TRUE(level.playUntil(isRiding, 20));
  const SceneObject& first = mission().bikes[0]->object();
  const Vector3 parked = first.position(), start = bike().object().position();
  ride(4);
  ASSERT_GT(distance(bike().object().position(), start), 5);
  driver.tap(mission().bikeDriving->object().child("retry"));
  // Retry puts only the current bike back to its start. The parked one must not move at all, hence
  // the exact comparison further down.
  EXPECT_NEAR(distance(bike().object().position(), start), 0, 0.05f);
  EXPECT_TRUE(bike().bikeIdle->isPlaying() && bike().bikeRunning->isPlaying()) << "its engine still runs";
  EXPECT_EQ(first.position(), parked) << "it has its place on the wagon";
  EXPECT_TRUE(level.playToReport(200));
  EXPECT_NEAR(gameTime() - from, 120, 5);
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);

  level.goOn();
  ASSERT_TRUE(level.trip.waitForMenu());
  come();
  ride();
  // loadedBikes is static and outlives a trip. A count left over from the failed try would make
  // this 2 instead of 1.
  EXPECT_EQ(LoadBikeEvent::loadedBikes, 1) << "the first place is free again";
}

// Where a bike comes to in the yard if somebody steers it like that for 24 s, tenth by tenth.
using Hands = float (*)(int tenth);
// Rides one bike in a bare yard, without mission or touches: steering and throttle are set
// directly. The frame rate should be a multiple of 10, since each tenth is cut into whole frames:
// 60 gives 6 frames of 1/60 s and 20 gives 2 of 1/20 s, but 25 would give 2 of 1/25 s and lose
// time.
Vector3 ridden(Hands hands, int framesASecond = 60) {
  const Ref<SceneObject> yard = spawn("missions/season2/bike-yard");
  yard->child("physics")->setActive(true);
  const Ref<SceneObject> bike = spawn("missions/season2/motorbike", yard);
  spawn("models/payloads/motorbike_red.glb", bike->child("drawn/body"))->rename("bike");
  bike->setLocalPosition({-1.7f, 0.42f, -52});
  bike->child("standing")->setActive(false);
  bike->find<RigidBody>()->setEnabled(true);
  BikeControl& control = *bike->find<BikeControl>();
  control.lane = yard;
  control.isActiveToMove = control.throttle = true;
  for (int tenth = 0; tenth < 240; ++tenth) {
    control.steering = hands(tenth);
    for (int i = 0; i < framesASecond / 10; ++i) runFrame(1.0f / static_cast<float>(framesASecond));
  }
  // Read before the yard is destroyed, because the bike is its child and goes with it.
  const Vector3 place = yard->toLocal(bike->position());
  yard->destroyNow();
  return place;
}

// Past parcels, cow and churns, and up the ramp.
TEST_F(Motorbikes, ForgiveClumsyHands) {
  // These rides need a running game but no level, so the menu is enough.
  ASSERT_TRUE(level.trip.game.startAtMenu());
  const std::pair<const char*, Hands> riders[]{
      {"never steers", [](int) { return 0.0f; }},
      {"always left", [](int) { return -1.0f; }},
      {"always right", [](int) { return 1.0f; }},
      {"from side to side", [](int tenth) { return tenth % 20 < 10 ? -1.0f : 1.0f; }},
  };
  for (const auto& [name, hands] : riders) {
    const Vector3 place = ridden(hands);
    EXPECT_GT(place.z, 5) << name;
    EXPECT_NEAR(place.y, 0.66f, 0.03f) << name;
  }
}

TEST_F(Motorbikes, RideAlikeAtAnyFrameRate) {
  ASSERT_TRUE(level.trip.game.startAtMenu());
  // Repeats every 3 s: 0.4 s to the right, 0.5 s to the left, then 2.1 s straight.
  const Hands busy = [](int tenth) { return tenth % 30 < 4 ? 1.0f : tenth % 30 < 9 ? -1.0f : 0.0f; };
  const Vector3 smooth = ridden(busy);
  EXPECT_GT(smooth.z, 0);
  EXPECT_NEAR(distance(ridden(busy, 20), smooth), 0, 0.1f);
  // At the same frame rate the ride must repeat exactly, so nothing random or left over from an
  // earlier ride may enter it. Between 60 and 20 frames a second, 0.1 is allowed.
  EXPECT_EQ(ridden(busy), smooth);
}

}  // namespace
