// The oxygen for the hospital.
#include "SeasonLevels.h"

#include "trip/hud/TextController.h"

namespace {

TEST_F(SeasonLevels, ForTheOxygenEverySignalIsGreenAlsoTheOneBehindThePlatform) {
  level.isImpatient = true;
  ASSERT_TRUE(level.start(EventEnum::oxygenCylinder));
  for (const char* call : {"Kavitha", "the pilot"}) {
    ASSERT_TRUE(level.playToReport(60)) << call;
    level.goOn();
  }
  ASSERT_TRUE(level.playUntil(stage::isMoving));
  const TextData& signal = stage::hud().slot(TextTypes::upcomingSignal);
  const auto shows = [&](const char* aspect) { return signal.value->text.find(aspect) != std::string::npos; };
  ASSERT_TRUE(level.playUntil([&] { return shows("Green"); }, 20));
  ASSERT_TRUE(level.playUntil([&] { return stage::hasArrived() || shows("Yellow") || shows("Red"); }));
  EXPECT_TRUE(stage::hasArrived()) << stage::toStation() << " m before Mathura: " << signal.value->text;
}

}  // namespace
