// The markers and the sign at the platform that the player heads for.
#include "stations/stops/Indication.h"

#include <gtest/gtest.h>

#include "network/track/PlatformController.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/Follower.h"
#include "trip/RunningTrip.h"

namespace {

struct StopMarkers : testing::Test, RunningTrip {
  static Indication& indication() { return *hub().indication; }
  // The band of every marker, in laying order.
  static std::string bands() {
    std::string digits;
    for (const Ref<SceneObject>& marker : indication().IndicationObj)
      for (int band = 0; band < 3; ++band)
        if (marker->find<MeshRenderer>()->material() == indication().mat[band]) digits += text(band);
    return digits;
  }
  static float lastPosition() { return indication().IndicationObj.back()->find<Follower>()->position; }
};

TEST(StopMarker, LiesAPercentageOfTheWayFromTheStart) {
  EXPECT_EQ(Indication::ColorIndication(500, 80, 25, true), 520);
  EXPECT_EQ(Indication::ColorIndication(500, 80, 25, false), 480);
}

TEST_F(StopMarkers, LieOnTheSideFromWhichTheTrainComes) {
  ASSERT_TRUE(start() && startEngine());
  runSeconds(3);
  Ref<SceneObject> platform = Game::target_station->object();
  Ref<Follower> stopPoint = platform->find<Follower>();
  EXPECT_EQ(bands(), "0000011111111122222222222");
  EXPECT_FLOAT_EQ(lastPosition(), stopPoint->position - 96);
  EXPECT_EQ(indication().markers->parent(), platform);

  // Two rows asked for in quick succession leave one.
  platform->find<PlatformController>()->direction = Direction::backward;
  for (int i = 0; i < 2; ++i) {
    indication().start(indication().IndicationPlacement(stopPoint));
    runSeconds(0.3f);
  }
  runSeconds(2);
  EXPECT_EQ(bands(), "0000011111111122222222222");
  EXPECT_FLOAT_EQ(lastPosition(), stopPoint->position + 96);

  // Coaches that wait to be coupled there have their markers on the same side.
  Ref<Follower> coupler = SceneObject::make("coupler", platform->parent())->add<Follower>();
  coupler->spline = stopPoint->spline;
  coupler->position = stopPoint->position - 10;
  indication().start(indication().IndicationPlacement(coupler));
  runSeconds(3);
  EXPECT_FLOAT_EQ(lastPosition(), coupler->position + 96);

  // Near the start of its track the row is shorter, and its bands with it.
  platform->find<PlatformController>()->direction = Direction::forward;
  stopPoint->position = 60;
  indication().start(indication().IndicationPlacement(stopPoint));
  runSeconds(2);
  EXPECT_EQ(bands(), "000111111222222");
}

}  // namespace
