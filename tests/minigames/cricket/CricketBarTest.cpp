// The bar on its own, with zones that touch and overlap.
#include <gtest/gtest.h>

#include "minigames/cricket/CricketBarSystem.h"

namespace {

struct CricketBar : testing::Test {
  Ref<CricketBarSystem> bar = SceneObject::make("bar")->add<CricketBarSystem>();
  void SetUp() override {
    const Ref<SceneObject> pointer = SceneObject::make("pointer", bar->object());
    bar->pointer = pointer->add<Rectangle>();
    bar->marker = pointer->add<Image>();
    bar->bowledLimit = {{{-50, 50}}, {{90, 120}}};
    bar->sixLimit = {{{50, 100}}};
  }
  void TearDown() override { bar->object().destroyNow(); }
  HitStatus stopAt(float x) {
    bar->pointer->object().setLocalPosition({x, 0, 0});
    bar->Init();
    return bar->GetMarkerStatus();
  }
};

TEST_F(CricketBar, ABoundBelongsToNoZoneAndAWicketCountsBeforeASix) {
  const std::map<float, HitStatus> results{{0, HitStatus::Out},     {50, HitStatus::NoRun}, {51, HitStatus::Six},
                                           {90, HitStatus::Six},    {95, HitStatus::Out},   {120, HitStatus::NoRun},
                                           {-300, HitStatus::NoRun}};
  for (const auto& [x, result] : results) EXPECT_EQ(stopAt(x), result) << x;
}

// Stopped on its way up it runs slower the next time, and on its way back faster. It never stands still.
TEST_F(CricketBar, ThePointerChangesItsSpeedButAlwaysMoves) {
  bar->speed = -20;
  stopAt(0);
  EXPECT_EQ(bar->speed, -25);
  bar->speed = 20;
  stopAt(0);
  EXPECT_EQ(bar->speed, 15);
  for (int i = 0; i < 10; ++i) stopAt(0);
  EXPECT_GT(bar->speed, 0);
}

}  // namespace
