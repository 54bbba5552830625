/*
 * Drives a trip frame by frame and checks the player's train: its speed, its place on the track,
 * its status at a stop and the ways in which a trip can end. A test calls depart(), or prepare()
 * and open() with changes to the game data in between. The train is then moved with setLevers(),
 * by a TestDriver or by forcing its speed, as runAt() and runTo() do. A forced run also stops when
 * the trip ends, so a test has to ask hasEnded() or result() afterwards to tell an arrival from an
 * ending.
 */
#include "trip/driver/PlayerTrainManager.h"

#include "content/EngineInfo.h"
#include "core/records/OptionsData.h"
#include "freedrive/endscreens/TripRating.h"
#include "network/cities/StationListClass.h"
#include "network/followers/CompartmentController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/drawing/Camera.h"
#include "presentation/cameras/CameraController.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainManager.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/CouplingAnim.h"
#include "trains/parts/PantoAnim.h"
#include "trains/parts/WheelData.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/ending/EndController.h"

namespace {

using Approach = PlayerTrainManager::TrainStoppingStatus;

struct PlayerTrain : testing::Test, RunningTrip {
  // A reference to the static speed, so an assignment in a test changes the running train at once.
  float& speed = PlayerTrainManager::speed;

  // The lever option is written on every call, after prepare() and before open(), so the trip
  // opens with it and no choice of an earlier trip lingers. If one step fails, the later ones are
  // not tried.
  bool depart(const TripPlan& plan = {}, bool oneLever = false) {
    if (!prepare(plan)) return false;
    MainController::optionData->gamePlayData[5].gamePlayButton = oneLever;
    return open() && startEngine();
  }
  // Shares from 0 to 1 become counters from 0 to 100, so 0.5 is written as 50. autoShaftMovement()
  // comes after both, so that it works with the new pair.
  static void setLevers(float throttle, float brake) {
    hub().drivingControls->accCounter = throttle * 100;
    hub().drivingControls->brakeCounter = brake * 100;
    hub().drivingControls->autoShaftMovement();
  }
  static TrainController& train() { return *driver().trainController; }
  static bool hasEnded() { return hub().endController->hasEnded(); }
  // Null while the trip goes on.
  static std::optional<int> result() {
    // An ending gets one second to show itself. The further half second lets its consequences run
    // before the result is read.
    if (!runUntil(hasEnded, 1)) return std::nullopt;
    runSeconds(0.5f);
    return MainController::endResult;
  }

  // Holds a speed, whatever the levers say, until the condition is met or the trip ends.
  void runAt(float kmh, const std::function<bool()>& arrived) {
    // Raised first, as a train is held at its top speed: 600 would be cut to 140. It is not put
    // back afterwards.
    PlayerTrainManager::maxspeed = std::max(PlayerTrainManager::maxspeed, truncated(kmh));
    // The comma operator sets the speed anew at each check, before the condition is asked, so the
    // levers cannot build up a change. Running into the 600 seconds is not reported here.
    runUntil([&] { return speed = kmh, arrived() || hasEnded(); }, 600);
  }
  // Ends, still creeping, within 0.05 m after that distance to the stop point.
  void runTo(float metres) {
    // Two stages save time. For 100.2 the train runs at 600 km/h down to 104.2 and creeps the last
    // 4 m at 20, where a frame covers far less ground. Negative distances lie beyond the stop
    // point and work alike.
    for (auto [kmh, margin] : {std::pair{600.f, 4.f}, {20.f, 0.f}})
      runAt(kmh, [&] { return driver().GetNextStationDistance() <= metres + margin; });
  }
  // The short run after the halt gives the trip some frames in which to notice that the train
  // stands.
  void stand() {
    speed = 0;
    runSeconds(0.1f);
  }
};

TEST_F(PlayerTrain, GainsAndLosesSpeedByItsPowerWeightAndBrake) {
  ASSERT_TRUE(depart());
  EnginePowerCalculation& power = *driver().powerCalculator;
  EXPECT_EQ(power.max_power, 928);
  EXPECT_EQ(PlayerTrainManager::maxspeed, 140);
  EXPECT_EQ(power.top_speed_Repeat, 170);
  // The sum is 425, less 100 makes 325, and 325 / 1600 = 0.203 leaves a factor of about 1.047.
  EXPECT_NEAR(power.weight_factor, 1.25f - (123 + 2 * 56 + 3 * 48 + 46 - 100) / 1600.f, 1e-5f);

  power.weight_factor = 0.8f;
  // With a single key the curve has the same value at every speed, so half of the 928 is at work:
  // the 464 of the first case.
  power.power_curve.keys = {{0, 0.5f}};
  struct Case {
    const char* name;
    float from, throttle, brake, after;  // km/h, and after a second
    std::function<void()> prepare = [] {};
  };
  // Full power gives 464 * 0.008 * 0.8 = 2.97, less 0.015 makes 2.95 km/h after the second.
  // Coasting from 100 costs 0.96 km/h, half the brake 4.14. The run from 139.9 must end at
  // maxspeed, 140, and not go on towards the 170 of top_speed_Repeat.
  for (const Case& c : std::vector<Case>{
           {"full power", 0, 1, 0, 464 * 0.008f * 0.8f - 0.015f},
           {"coasting", 100, 0, 0, 99.04f},
           {"rolling out until the dial says 0", 0.504f, 0, 0, 0},
           {"half brake", 100, 0, 0.5f, 95.86f},
           {"never backwards", 3, 0, 1, 0},
           {"top speed", 139.9f, 1, 0, 140},
           {"pantographs down", 0, 1, 0, 0, [] { PantoAnim::isAvailable = true; }},
           {"failed brake", 80, 0, 1, 80, [] { driver().trainSpeedCondition = TrainSpeedCondition::AcceleartionOnly; }},
           {"sudden stop", 80, 1, 0, 40, [] { driver().speedState = SpeedState::suddenstop; }}}) {
    // What a case prepares stays in force for those after it, which is why the three that change
    // the train's state come last.
    c.prepare();
    setLevers(c.throttle, c.brake);
    speed = c.from;
    for (int frame = 0; frame < 60; ++frame) runFrame();
    EXPECT_NEAR(speed, c.after, 0.03f) << c.name;
  }
  // The sudden stop took 40 of the 80 km/h in its first second. At that rate the other 40 are gone
  // after one more, with 0.1 s to spare.
  runSeconds(1.1f);
  EXPECT_EQ(speed, 0);
}

// The brake has to follow from the position of the one lever, although setLevers() passes a brake
// of 0 each time.
TEST_F(PlayerTrain, WithOneLeverBrakesByItselfAndBearsAPause) {
  ASSERT_TRUE(depart({}, true));
  setLevers(1, 0);
  runSeconds(10);
  EXPECT_EQ(hub().drivingControls->brakeCounterTranslation, 0);
  float before = speed;
  // A frame at time scale 0 lasts no time, so dividing by its length would spoil the speed. The
  // comparison is exact, as nothing may be gained or lost.
  setTimeScale(0);
  runFrame();
  setTimeScale(1);
  EXPECT_EQ(speed, before);

  speed = 100;
  // At a tenth of the lever the brake is partly on, between 0.2 and 0.8. At 0.02 it is fully on,
  // and the brake counter, written as 0 just before, must have moved to 100.
  setLevers(0.1f, 0);
  runFrame();
  EXPECT_GT(driver().braking, 0.2f);
  EXPECT_LT(driver().braking, 0.8f);
  setLevers(0.02f, 0);
  runFrame();
  EXPECT_EQ(hub().drivingControls->brakeCounter, 100);
}

TEST_F(PlayerTrain, KeepsItsDistancesItsSpacingAndItsWheelsOnTheRailsOverAWholeLeg) {
  ASSERT_TRUE(depart({.coaches = 15}));
  float leg = driver().GetNextStationDistance();
  List<Ref<CompartmentData>> units = Game::player->find<TrainData>()->units();
  float worstDistance = 0, worstBogie = 0, worstJolt = 0;
  Vector3 lastPlace = units[0]->object().position(), lastStep;
  int frame = 0;
  runAt(140, [&] {
    if (driver().GetNextStationDistance() < 110) return true;
    Vector3 step = units[0]->object().position() - lastPlace;
    lastPlace = units[0]->object().position();
    // The first frames are left out, since the speed jumps from 0 to 140 there and lastStep holds
    // no true step yet. After that the speed is constant, so a difference between two steps in a
    // row is a jolt.
    if (++frame > 3) worstJolt = std::max(worstJolt, length(step - lastStep));
    lastStep = step;
    // Two counts of the same distance are compared at each check, so a slow drift is caught as
    // well as a single jump.
    worstDistance = std::max(worstDistance,
                             std::abs(driver().GetNextStationDistance() - train().pathFinder->getDistanceToStation()));
    // On a connecting spline the distance to current_track would say nothing about the rails under
    // the bogie.
    if (frame % 20 == 0 && !train().checkIfConnectingSpline()) {
      Vector3 bogie = units[0]->object().child("model/bogie_front")->position();
      // Subtracts the nearest point of the track from the bogie's place. Only x and z are used
      // below, so a difference in height does not count.
      Vector3 aside = bogie - train().current_track->positionAt(train().current_track->nearestTo(bogie));
      worstBogie = std::max(worstBogie, length(Vector2{aside.x, aside.z}));
    }
    return false;
  });
  // runAt() also returns when the trip ends, and the worst values would then cover only a part of
  // the leg.
  ASSERT_FALSE(hasEnded());
  EXPECT_LT(worstDistance, 0.05f);
  EXPECT_LT(worstBogie, 0.005f);
  EXPECT_LT(worstJolt, 0.008f) << "also where it leaves a switch";
  runAt(20, [] { return driver().GetNextStationDistance() < 50; });
  // Starts with units 1 and 2, as the spacing of 12 is not expected between the first two.
  for (int i = 2; i < units.count(); ++i)
    EXPECT_NEAR(distance(units[i - 1]->object().position(), units[i]->object().position()), 12, 0.02f) << i;
  // The distance is booked in whole fifties, with the rest waiting in skillKiloMeterDistance. With
  // a leg of 1030, the 980 driven by now would stand as 950 and 30.
  EXPECT_NEAR(record().distanceDriven + driver().skillKiloMeterDistance, leg - 50, 4);
  EXPECT_EQ(std::fmod(record().distanceDriven, 50), 0);
}

// Distances count down to the stop point and turn negative beyond it, so the range reaches from
// 100 to -30. Both bounds are tried 0.2 m to either side.
TEST_F(PlayerTrain, IsInRangeFrom100ShortTo30PastTheStopPoint) {
  ASSERT_TRUE(depart({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Vaaniyambadi}}));
  runTo(201);
  EXPECT_EQ(driver().tStatus, Approach::approachingStation);
  runTo(100.2f);
  // Standing at 100.2 must not count as a stop, as the train is still outside the range.
  stand();
  EXPECT_EQ(driver().tStatus, Approach::approachingRange);
  runTo(99.8f);
  EXPECT_EQ(driver().tStatus, Approach::withinRange);

  // Setting back counts up again, and out of the range.
  speed = 0;
  driver().state = PlayerState::stopping;
  hub().drivingControls->FwdRevBtnFunc(false, 0, true);
  runAt(20, [] { return driver().GetNextStationDistance() > 105; });
  // Both counts, the driver's and the path finder's, must grow on the way back.
  EXPECT_NEAR(train().pathFinder->getDistanceToStation(), 105, 0.1f);
  EXPECT_EQ(driver().tStatus, Approach::approachingRange);
  stand();
  hub().drivingControls->FwdRevBtnFunc(false, 0, true);

  runTo(-29.8f);
  stand();
  EXPECT_EQ(driver().tStatus, Approach::stopped);
  EXPECT_NEAR(driver().stationStopController->stoppingDistance, -29.8f, 0.1f);
  // The distance stays near -29.8 until the stop is done, then jumps to the length of the next
  // leg.
  ASSERT_TRUE(runUntil([] { return driver().GetNextStationDistance() > 1000; }, 30));
  ASSERT_TRUE(waitUntilReadyToLeave());
  EXPECT_FALSE(hasEnded()) << "a stop past the point does not count against the next leg";
  EXPECT_EQ(driver().NextStationItemName(), "Vaaniyambadi");

  runTo(-29.8f);
  EXPECT_FALSE(hasEnded());
  runTo(-30.2f);
  EXPECT_EQ(result(), TripResult::stationMissed);
}

TEST_F(PlayerTrain, RunsThroughASkippedStationUnderGreenSignals) {
  ASSERT_TRUE(prepare({.via = {StationName::Vaaniyambadi, StationName::Chennai}}));
  // These three go in before open(), so that the trip starts with a station to skip, the rear end
  // leading and a second engine, which shows in the factor of 1.3.
  MainController::_gameData->StationList[1]->stopState = StopState::skip;
  MainController::_gameData->direction = SideDetection::Back;
  MainController::_gameData->is_DoubleEngine = true;
  ASSERT_TRUE(open() && startEngine());
  EXPECT_EQ(driver().powerCalculator->double_heading, 1.3f);
  bool wasWarned = false;
  runAt(140, [&] {
    // Until the path is complete, anything but green is a warning, and a single such frame is
    // remembered. After that the signal no longer counts.
    bool isFar = train().pathFinder->completion_state != PathCompletionState::full_path;
    wasWarned |= isFar && driver().traincon_state != static_cast<int>(SignalState::Green);
    return !isFar && driver().GetNextStationDistance() < 50;
  });
  EXPECT_FALSE(wasWarned);
  stand();
  runSeconds(5);
  EXPECT_EQ(result(), TripResult::completed);
}

// The report shows arrivals up to 12 minutes of the clock before the timetable in green.
TEST_F(PlayerTrain, ArrivesOnTimeWhenDrivenBrisklyWithinTheLimits) {
  for (int coaches : {6, 15}) {
    ASSERT_TRUE(
        depart({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Vaaniyambadi}, .coaches = coaches}));
    // Read before driving, as targetStop() means another stop once this one is done.
    float due = record().targetStop().arrivalTimer;
    // The speed from which half the brake slows the train to `kmh` within that distance.
    auto brakingCurve = [](float kmh, float metres) {
      // The rule is v² = v0² + 2ad with 3.5 km/h lost per second; dividing by unitsPerKmh turns
      // the distance into km/h times seconds. The maximum with 0 leaves `kmh` itself once the
      // distance is used up, so 48 holds for the last 200 m.
      return std::sqrt(kmh * kmh + 2 * 3.5f * std::max(metres, 0.f) / PlayerTrainManager::unitsPerKmh);
    };
    ASSERT_TRUE(runUntil(
        [&] {
          float left = driver().GetNextStationDistance();
          float allowed =
              std::min({driver().current_speedlimit - 1, brakingCurve(48, left - 200), brakingCurve(0, left - 3)});
          // The comparisons become 1 or 0, so each lever is full on or off. Between allowed - 1
          // and allowed both are off and the train coasts, which keeps it from flickering between
          // power and brake.
          setLevers(speed<allowed - 1, speed> allowed);
          return driver().tStatus == Approach::stopped;
        },
        400));
    // The clock counts in hours: due at 10.0 and stopped at 9.9 makes 6 minutes early.
    float minutesEarly = (due - MainController::_gameData->timer) * 60;
    EXPECT_GE(minutesEarly, 1) << coaches << " coaches";
    EXPECT_LE(minutesEarly, 12) << coaches << " coaches";
    runSeconds(1);  // the stop moves the trip's indices on, and must not do so to the next trip's
  }
}

TEST_F(PlayerTrain, EndsTheTripWhenItPassesARedSignal) {
  ASSERT_TRUE(depart());
  Ref<TrackItem> signal = train().pathFinder->getNextSignalItem();
  runAt(100, [&] {
    // Set again at every check, so that the signal is still red when the train gets there. It has
    // been passed when it drops out of the path.
    signal->_signalController->actualState = SignalState::Red;
    return !train().pathFinder->checkIfinPath(signal);
  });
  EXPECT_EQ(result(), TripResult::signalMissed);
}

TEST_F(PlayerTrain, IsDamagedByASwitchThatIsClosedBehindIt) {
  ASSERT_TRUE(depart({.via = {StationName::Arakkonam, StationName::Vaaniyambadi}}));
  hub().drivingControls->FwdRevBtnFunc(false, 0, true);
  // This condition is never met, so only the end of the trip or the time limit stops the run.
  runAt(60, [] { return false; });
  EXPECT_EQ(result(), TripResult::derailed);
  EXPECT_EQ(tripRating::failureReason(), "You reversed into a closed switch");
}

TEST_F(PlayerTrain, IsHeldByABufferStopAtWalkingPaceAndCrashesAboveIt) {
  ASSERT_TRUE(depart());
  hub().drivingControls->FwdRevBtnFunc(false, 0, true);
  // Goes back to the last unit and from its marker along the track, in that unit's direction,
  // until nothing follows. That last item is the buffer.
  Ref<TrainUnit> tail = train();
  while (tail->behind()) tail = tail->behind();
  TrackItem* buffer = tail->marker().get();
  while (buffer->next(tail->direction)) buffer = buffer->next(tail->direction);
  auto left = [&] { return std::abs(buffer->track_position - tail->current_position); };

  // Fast up to the last 2 m, then ten seconds of pushing at 4.9 km/h, which the buffer must
  // withstand. The second speed, 5.5, has to be a crash, so the limit lies between them.
  runAt(200, [&] { return left() < 2; });
  int frames = 0;
  runAt(4.9f, [&] { return ++frames > 600; });
  EXPECT_LT(left(), 0.1f);
  EXPECT_FALSE(hasEnded());
  speed = 5.5f;
  EXPECT_EQ(result(), TripResult::crashed);
}

// The dial shows 20 as the limit, and the train's speed without fractions.
TEST_F(PlayerTrain, CouplesOnlyWithinTheLimitOnTheDial) {
  for (float kmh : {20.4f, 20.6f}) {
    ASSERT_TRUE(depart({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Vaaniyambadi}}));
    // The coaches stand 30 beyond the station's position, and the stop's coachId is matched with
    // the trip's, so that this becomes a stop for coupling. Its range begins between 35.5 and 31.5
    // instead of at 100.
    Ref<SceneObject> front = SceneObject::make("waiting coaches", Game::GameScene);
    front->add<TrackItem>()->track_position = Game::target_station->track_position + 30;
    Ref<TrainParentData> waiting = Game::player->find<TrainData>()->connectedCoach = front->add<TrainParentData>();
    waiting->train_points = {front};
    record().targetStop().coachId = MainController::_gameData->coach_id;
    runTo(35.5f);
    EXPECT_EQ(driver().tStatus, Approach::approachingRange);
    runTo(31.5f);
    stand();
    EXPECT_EQ(driver().tStatus, Approach::withinRange);
    runAt(kmh, [] { return driver().tStatus == Approach::stopped; });
    EXPECT_EQ(result(), kmh > 20.5f ? std::optional(TripResult::crashed) : std::nullopt);
    if (result()) {
      EXPECT_EQ(tripRating::failureReason(), "You hit the coaches too fast");
    }
  }
}

TEST_F(PlayerTrain, RollsAllItsWheelsTheWayItMoves) {
  struct Case {
    const char* name;
    TripPlan plan;
    SideDetection leadingEnd = SideDetection::Front;
  };
  for (const Case& c : std::vector<Case>{{"down the line", {}},
                                         {"up the line", {.via = {StationName::Arakkonam, StationName::Chennai}}},
                                         {"rear cab first", {}, SideDetection::Back},
                                         {"back to back", {.engine = TrainEngine::WAG_12}},
                                         {"trainset", {.engine = TrainEngine::Train_18}}}) {
    ASSERT_TRUE(prepare(c.plan));
    MainController::_gameData->direction = c.leadingEnd;
    MainController::_gameData->is_DoubleEngine = record().engineClass->alwaysDoubleHeading;
    ASSERT_TRUE(open() && startEngine());
    for (const char* move : {"ahead", "setting back", "ahead again"}) {
      for (const Ref<CompartmentData>& unit : Game::player->find<TrainData>()->units()) {
        Ref<SceneObject> wheel = unit->wheelData->wheel[0]->wheel;
        // Keeps the point above the axle in the wheel's own frame. After four frames it must have
        // tipped towards the side the wheel has moved to; a wheel turning backwards gives a
        // negative product.
        Vector3 from = wheel->position(), top = wheel->toLocal(from + Vector3{0, 1, 0});
        for (int frame = 0; frame < 4; ++frame) {
          unit->SetActiveFun(true);
          speed = 10;
          runFrame();
        }
        EXPECT_GT(dot(wheel->rotation() * top, normalized(wheel->position() - from)), 0.05f)
            << c.name << ", " << move << ": " << unit->object().name();
      }
      stand();
      // Thrown at a stand after each move, which gives ahead, back and ahead again.
      hub().drivingControls->FwdRevBtnFunc(false, 0, true);
    }
  }
}

TEST_F(PlayerTrain, SetsBackBehindASignalAndGoesOnToItsStop) {
  ASSERT_TRUE(depart());
  runTo(1300);
  Ref<TrackItem> signal = train().pathFinder->getNextSignalItem();
  runAt(100, [&] { return !train().pathFinder->checkIfinPath(signal); });
  float passedAt = driver().GetNextStationDistance();
  stand();

  TestDriver player;
  player.throwReverser();
  player.setThrottle(100);
  // The distance grows while setting back, so 10 more than at the signal puts the train behind it
  // again.
  player.waitFor("the way back", [&] { return TestDriver::read().toStation > passedAt + 10; });
  player.brakeToStand();
  player.wait(1);
  player.throwReverser();
  ASSERT_TRUE(player.driveToNextStop());
  // The usual shortfall of the test driver shows that going back and forth has not shifted the
  // count.
  EXPECT_NEAR(driver().stationStopController->stoppingDistance, player.stopsShortBy, 2);
}

TEST_F(PlayerTrain, RaisesAPantographAndZoomsInOnACoupling) {
  ASSERT_TRUE(depart());
  SceneObject& engine = Game::player->find<TrainData>()->engine->trainModel[0]->object();
  // The pantograph needs time to rise. Its height is taken from the engine's own position, so the
  // level of the line does not matter.
  runSeconds(4);
  EXPECT_NEAR(
      engine.child("model/body/pantograph_rear_lower/pantograph_rear_upper/pantograph_rear_head")->position().y -
          engine.position().y,
      2.75f, 0.1f);

  Ref<CouplingAnim> coupler = engine.find<CouplingData>()->CoupAnim[1];
  SequenceHandle opening = coupler->start(coupler->ModeDeCoupling());
  runSeconds(2);
  // The view is narrowed while the coupling opens and must return to preFieldofview afterwards.
  // The 18 of the last line is something else, the angle to which the coupler has turned.
  EXPECT_EQ(hub().cameraController->mainCamera->fieldOfView, 18);
  ASSERT_TRUE(runUntil([&] { return !opening.running(); }, 6));
  EXPECT_EQ(hub().cameraController->mainCamera->fieldOfView, hub().cameraController->preFieldofview);
  EXPECT_NEAR(coupler->object().angles().y, 18, 0.01f);
}

}  // namespace
