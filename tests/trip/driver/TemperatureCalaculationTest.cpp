/*
 * Checks how engine and brakes warm up and cool down with levers and speed, what the heat costs in
 * power and braking, and how an overheated engine ends the trip. The short tests write
 * temperatures directly and then run frames, in which the trip turns them into factors, texts and
 * warnings. The long runs let a TestDriver heat the train by driving and hold the temperatures
 * reached against the limits found in the short tests.
 */
#include "trip/driver/TemperatureCalaculation.h"

#include "trip/cab/InTheCab.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/ending/EndController.h"

namespace {

struct Heat : InTheCab {
  static TemperatureCalaculation& heat() { return *levers().temperatureCalaculation; }
  static EngineTemperature& engine() { return heat().engineTemperature; }
  static BrakeTemperature& brake() { return heat().brakeTemperature; }
  // Takes a share of the item's own maximum: 50 percent of a maximum of 400 would be 200.
  static void heatTo(HeatedItem& item, float percent) { item.currentTemperature = item.maxTemperature * percent / 100; }
  // Empty unless the message is active and fully opaque, so a warning that is still fading counts
  // as none.
  static std::string warning() {
    const CommonItemTemperature& common = heat().commonItemTemperature;
    bool shows = common.warningMessage->object().isActiveInScene() && common.warningMessage->alpha == 1;
    return shows ? common.warningTemperatureValue->text : "";
  }
  static std::string loss(const HeatedItem& item) {
    // The text may outlast the loss, so it counts only while its sign is fully visible.
    return item.temperatureIndication->alpha == 1 ? item.temperatureIndicationValue->text : "";
  }
};

TEST_F(Heat, LeversAndSpeedSetHowFastEngineAndBrakesHeatAndCool) {
  // Two levers, so that throttle and brake can be set apart from each other.
  ASSERT_TRUE(readyToLeave({.twoLevers = true, .classicLevers = true}));
  const auto topSpeed = static_cast<float>(trip.driver().powerCalculator->top_speed);
  struct Case {
    float throttle, brake, shareOfTopSpeed;
    float engineRate, brakeRate;  // a second
  };
  // Each row starts at 20 and runs one frame, a sixtieth of a second, so the change times 60 is
  // the rate. Half the throttle holds the engine level, and 0.005 of the brake does so for the
  // brakes. Full brake heats only a moving train: 10.35 at half the top speed, 0 at a stand.
  for (Case c : {Case{1, 0, 0.2f, 3, -10.2f},
                 {0.5f, 0.005f, 0.2f, 0, 0},
                 {0.25f, 0.05f, 0.2f, -2.475f, 2.07f},
                 {0, 1, 0.5f, -4.5f, 10.35f},
                 {0, 1, 0, -4.5f, 0},
                 {0, 0, 0, -4.5f, -10.2f}}) {
    SCOPED_TRACE(text(c.throttle) + " " + text(c.brake));
    levers().accCounter = c.throttle * 100;
    levers().brakeCounter = c.brake * 100;
    levers().autoShaftMovement();
    speed() = c.shareOfTopSpeed * topSpeed;
    engine().currentTemperature = brake().currentTemperature = 20;
    runFrame();
    EXPECT_NEAR((engine().currentTemperature - 20) * 60, c.engineRate, 0.02f);
    EXPECT_NEAR((brake().currentTemperature - 20) * 60, c.brakeRate, 0.02f);
  }
  // The longest leg lasts seven minutes behind the slowest engine. Ten of them without a rest can be finished.
  constexpr float longestLeg = 420, flatOut = 3;
  // Full throttle heats by 3 a second, as in the first row above. So 420 seconds make 1260 and
  // cost nothing, 2520 make 7560 and leave 0.8 of the traction, and 4200 make 12600 and leave 0.7.
  for (auto [seconds, traction] : {std::pair{longestLeg, 1.0f}, {6 * longestLeg, 0.8f}, {10 * longestLeg, 0.7f}}) {
    engine().currentTemperature = seconds * flatOut;
    runFrame();
    EXPECT_EQ(trip.driver().speedFactor, traction) << "after " << seconds << " s without a rest";
  }
}

TEST_F(Heat, CostsPowerAndBrakingInStepsAndWarnsWhileItLasts) {
  ASSERT_TRUE(readyToLeave());
  struct Case {
    float percent, traction, braking;
    const char *engineLoss, *brakeLoss;
  };
  // The rows keep a little clear of the steps, as the brakes cool before they are read: 66 percent
  // has fallen to about 65.2 and must still cost half the braking.
  for (Case c : {Case{39, 1, 1, "", ""},
                 {41, 0.8f, 1, "-20%", ""},
                 {66, 0.7f, 0.5f, "-30%", "-50%"},
                 {76, 0.6f, 0.2f, "-40%", "-80%"},
                 {86, 0.4f, 0.05f, "-60%", "-95%"}}) {
    // Sees what the row before left behind, so 76 percent is the hottest state tested without a
    // warning. The last row, 86, is judged after the loop.
    EXPECT_EQ(warning(), "") << "only above 80 percent";
    heatTo(engine(), c.percent);
    heatTo(brake(), c.percent);
    runSeconds(0.3f);  // the brakes lose 0.8 percent
    EXPECT_EQ(trip.driver().speedFactor, c.traction);
    EXPECT_EQ(trip.driver().powerCalculator->brakingFactorBasedOnTemperature, c.braking);
    EXPECT_EQ(loss(engine()), c.engineLoss);
    EXPECT_EQ(loss(brake()), c.brakeLoss);
  }
  // Both are still near 86 percent here. With the engine cold, only the brakes can be the reason
  // for a warning.
  heatTo(engine(), 0);
  runSeconds(0.5f);
  EXPECT_EQ(warning(), "WHEEL OVERHEATING");
  // A sound that is stopped or started again in each frame would never get beyond 0.3 s.
  EXPECT_TRUE(runUntil([] { return heat().commonItemTemperature.warningAudio->position() > 0.3; }, 1))
      << "the cool engine must not cut the brakes' warning short";
  heatTo(engine(), 86);
  heatTo(brake(), 0);
  runSeconds(0.5f);
  EXPECT_EQ(warning(), "ENGINE OVERHEATING");
  heatTo(engine(), 0);
  runSeconds(0.5f);
  EXPECT_EQ(warning(), "");
  EXPECT_FALSE(engine().engineWarningIndication->object().isActive());
}

TEST_F(Heat, AnOverheatedEngineRollsOutAndEndsTheTrip) {
  ASSERT_TRUE(readyToLeave());
  EXPECT_FLOAT_EQ(engine().engineOffAudioSource->volume, MainController::optionData->audioData[5].audioPlaySlider);
  ASSERT_TRUE(reach(20));
  heatTo(engine(), 94.9f);
  // With the change switched off, the temperature must stay put for three seconds although the
  // train is running. It is switched on again before the engine is set to 100 percent.
  heat().TemperatureStateChange(false);
  runSeconds(3);
  EXPECT_FLOAT_EQ(engine().scaleValue(), 94.9f);

  heat().TemperatureStateChange(true);
  heatTo(engine(), 100);
  runSeconds(0.1f);
  EXPECT_EQ(MainController::endResult, TripResult::crashed);
  EXPECT_EQ(trip.hub().endController->failureCause, TripResult::FailureCause::overheated);
  EXPECT_TRUE(engine().engineOffAudioSource->isPlaying());
  EXPECT_FALSE(levers().container->isActive());
  // The train is still rolling when the trip ends, so its speed has to run down without the
  // levers, which are hidden by now.
  EXPECT_TRUE(runUntil([] { return speed() == 0; }, 5));
}

// The test driver uses full throttle wherever the line allows, and brakes hard.
struct BriskRun : Heat {
  // The limits fit the steps tested above: the engine still has full power at 39 percent and less
  // at 41, the brakes hold fully at 41 and only half at 66. More than 2 percent shows that the
  // engine was heated at all.
  void expectNoLoss(const TripPlan& plan, CabOptions options) {
    ASSERT_TRUE(board(options, plan));
    TestDriver driver;
    float hottestEngine = 0, hottestBrake = 0;
    // Replaces the driver's frame step, so that each frame is measured and no short peak is
    // missed. Set before startEngine(), so that the whole trip counts.
    driver.advance = [&] {
      runFrame();
      hottestEngine = std::max(hottestEngine, engine().scaleValue());
      hottestBrake = std::max(hottestBrake, brake().scaleValue());
    };
    driver.startEngine();
    driver.driveToTheEnd();
    EXPECT_EQ(MainController::endResult, TripResult::completed);
    EXPECT_GT(hottestEngine, 2);
    EXPECT_LT(hottestEngine, 40);
    EXPECT_LT(hottestBrake, 60);
  }
};

TEST_F(BriskRun, WithTheHeaviestTrainLosesNothingToHeat) {
  expectNoLoss({.via = {StationName::Chennai, StationName::Vaaniyambadi}, .engine = TrainEngine::WAM_4, .coaches = 15},
               {});
  EXPECT_EQ(hud().slot(TextTypes::time).hiddenItem->alpha, 1) << "only the seasons lose their clock";
}

// The slowest engine heats most, the fastest its brakes.
struct LongBriskRun : BriskRun, testing::WithParamInterface<std::tuple<TrainEngine, bool>> {};

// GoogleTest skips tests with the DISABLED_ prefix unless it is told to run them too.
TEST_P(LongBriskRun, DISABLED_EveryDriverLosesNothingToHeatOnTheLongestLeg) {
  const auto [engine, twoLevers] = GetParam();
  const List<StationName> via{StationName::Dahod, StationName::Ratlamjn};
  expectNoLoss({.via = via, .engine = engine, .coaches = 15}, {.twoLevers = twoLevers, .classicLevers = twoLevers});
}
// To and fro, so that the route never changes and the engine never rests.
TEST_P(LongBriskRun, DISABLED_EveryDriverFinishesTenLongestLegsInARow) {
  // Not named engine, as that would hide the method engine() which the last check calls.
  const auto [engineKind, twoLevers] = GetParam();
  List<StationName> via{StationName::Dahod};
  // Even numbers add Ratlamjn and odd ones Dahod, so ten legs make eleven names and end where they
  // began.
  for (int leg = 0; leg < 10; ++leg) via.add(leg % 2 == 0 ? StationName::Ratlamjn : StationName::Dahod);
  const CabOptions options{.twoLevers = twoLevers, .classicLevers = twoLevers};
  ASSERT_TRUE(board(options, {.via = via, .engine = engineKind, .coaches = 15}));
  TestDriver driver;
  driver.startEngine();
  driver.driveToTheEnd();
  EXPECT_EQ(MainController::endResult, TripResult::completed) << "at stop " << trip.record().currentStationIndex;
  // Power may be lost on the way, but the heat must stay short of ending the trip.
  EXPECT_LT(engine().scaleValue(), 95);
}

// Two engines, each with both lever settings, make four runs of each test.
INSTANTIATE_TEST_SUITE_P(, LongBriskRun,
                         testing::Combine(testing::Values(TrainEngine::WDS4D, TrainEngine::WDP_4), testing::Bool()));

}  // namespace
