// What a trip keeps of the trips before it.
#include <gtest/gtest.h>

#include "platform/drawing/BatchedModel.h"
#include "trip/RunningTrip.h"

namespace {

std::weak_ptr<Mesh> meshOf(const std::string& vehicle) {
  return findTemplate("models/vehicles/" + vehicle + ".glb")->find<BatchedModel>()->near.shared();
}

TEST(TripMemory, ATripFreesTheTrainsOfTheOneBeforeButNotItsOwn) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.engine = TrainEngine::WAP4}));
  const std::weak_ptr<Mesh> engine = meshOf("wap4"), coach = meshOf("lhb_generator");
  trip.game.leave();
  ASSERT_TRUE(trip.start({.engine = TrainEngine::WAP7}));
  EXPECT_TRUE(engine.expired());
  EXPECT_EQ(coach.lock(), meshOf("lhb_generator").lock());

  trip.game.leave();
  ASSERT_TRUE(trip.start({.engine = TrainEngine::WAP4}));
  EXPECT_TRUE(trip.startEngine());
}

}  // namespace
