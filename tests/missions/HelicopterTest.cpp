// The rescue by helicopter.
#include "SeasonLevels.h"

#include <set>

#include "missions/helicopter/PeopleRecuseEvent.h"
#include "platform/interface/Control.h"
#include "platform/interface/Layout.h"
#include "platform/motion/Spline.h"

namespace {

using Rescue = PeopleRecuseEvent;

struct HelicopterRescue : SeasonLevels {
  static Rescue& mission() { return *currentMission<Rescue>(); }

  void holdRopeButton(float seconds) {
    ASSERT_TRUE(level.playUntil([] { return mission().ropeMovementCanvas->interactable; }, 60));
    layOutNow();
    const Vector3 middle = mission().ropeButton->object().find<Rectangle>()->centre();
    pressTouch(1, {middle.x, middle.y});
    driver.wait(seconds);
    releaseTouch(1);
    driver.wait(0.1f);
  }
  void tapGrabWhile(GrabStatus pointer) {
    ASSERT_TRUE(level.playUntil(
        [=] { return mission().grapPeopleCanvas->interactable && mission().barSystem->currentHit == pointer; }, 60));
    driver.hold(mission().grapPeople->object(), 0.5f);  // the pointer moves on meanwhile
    driver.wait(0.1f);
  }
};

TEST_F(HelicopterRescue, BringsEachPersonAboardAndHomeByTouches) {
  ASSERT_TRUE(level.start(EventEnum::People_Rescue));
  ASSERT_TRUE(level.playUntil([] { return mission().doorOpenCanvas->interactable; }, 120)) << mission().eventState;
  driver.tap(mission().doorOpen->object());

  const float full = RopeControllerSimple::fullLength;
  holdRopeButton(2);
  EXPECT_NEAR(mission().controllerSimple->springJoint->maxDistance, 0.4f * full, 0.2f) << "stays where it was let go";
  holdRopeButton(3.2f);
  for (int rescued = 0; rescued < 3; ++rescued) {
    tapGrabWhile(GrabStatus::far);
    EXPECT_FALSE(mission().selectedPeople);
    tapGrabWhile(GrabStatus::grab);
    mission().grapPeople->pressed.raise();  // a second tap before the button has gone
    const Ref<Actor> person = mission().groundPeople[rescued];
    EXPECT_EQ(mission().selectedPeople, person);
    holdRopeButton(5.2f);
    ASSERT_TRUE(level.playUntil([=] { return mission().peopleCount == rescued + 1; }, 10));
    EXPECT_EQ(person->object().parent(), mission().peoplePosHeli[rescued]);
    EXPECT_TRUE(person->object().isActiveInScene());
    if (rescued < 2) holdRopeButton(5.2f);
  }
  ASSERT_TRUE(level.playToReport(120)) << mission().eventState;
  EXPECT_TRUE(wasSaid("One guest is aboard. The rope again, please."));
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::People_Rescue), State_Chapter_Level::finished);
  level.goOn();
  expectTheMenuAndASoundFreeDrive();
}

TEST_F(HelicopterRescue, IsFinishedByTheCrewForWhoOnlyLowersTheRope) {
  ASSERT_TRUE(level.start(EventEnum::People_Rescue));
  ASSERT_TRUE(level.playUntil([] { return mission().eventState == Rescue::State_RopeAngle; }, 200));
  holdRopeButton(5.2f);
  EXPECT_TRUE(level.playToReport(400)) << mission().peopleCount << " people aboard";
  EXPECT_EQ(MainController::endResult, TripResult::completed);
}

TEST_F(HelicopterRescue, IsLostByWhoTapsTheFlightsAwayAndLeavesTheRopeUp) {
  ASSERT_TRUE(level.start(EventEnum::People_Rescue));
  pressTouch(2, {300, 300});  // the other thumb rests on the glass
  for (const auto& [flight, end] : {std::pair(Rescue::State_HelicopterFly, 0), {Rescue::State_HelicopterFlyAgain, 1}}) {
    ASSERT_TRUE(level.playUntil([flight] { return mission().eventState == flight; }, 120)) << flight;
    driver.wait(1);
    pressTouch(1, {10, 10});
    driver.wait(0.1f);
    releaseTouch(1);
    EXPECT_NE(mission().eventState, flight) << "the flight is over";
    EXPECT_EQ(mission().chopperObject->helicopterSpline->position, end);
  }
  releaseTouch(2);
  ASSERT_TRUE(level.playUntil([] { return mission().ropeMovementCanvas->interactable; }, 200));
  const double from = gameTime();
  EXPECT_TRUE(level.playToReport(120));
  EXPECT_NEAR(gameTime() - from, 92, 2);
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
}

// A mission in an empty scene, with what its unused words need.
TEST(HelicopterFlight, ShowsEachViewOnceAndCarriesHimAboard) {
  const Ref<SceneObject> scene = SceneObject::make("scene");
  const Ref<Rescue> mission = SceneObject::make("mission", scene)->add<Rescue>();
  const Ref<SceneObject> chopper = SceneObject::make("helicopter", scene);
  mission->chopperObject = chopper->add<Helicopter>();
  for (Ref<SceneObject> Helicopter::*part :
       {&Helicopter::airframe, &Helicopter::doorOpenObject, &Helicopter::doorBottom})
    (*mission->chopperObject).*part = SceneObject::make("part", chopper);
  mission->chopperObject->helicopterSpline = chopper->add<Follower>();
  const Ref<SceneObject> course = SceneObject::make("course", scene);
  for (int i = 0; i < 2; ++i) SceneObject::make("CP000" + text(i), course)->setPosition({0, 0, 50.0f * float(i)});
  mission->chopperObject->helicopterSpline->spline = course->add<Spline>();
  for (const char* name : {"left", "right", "below"})
    mission->choppersAngle.add(SceneObject::make(name, scene)->add<VirtualCamera>());
  const SequenceHandle views = mission->start(mission->ChangeCameraAutomatically());
  std::set<const VirtualCamera*> seen;
  for (int i = 0; i < 3; ++i) {
    runSeconds(5);
    seen.insert(VirtualCamera::chosen().get());
  }
  EXPECT_EQ(seen.size(), 3u);
  mission->eventState = Rescue::State_RopeAngle;
  runSeconds(5.1f);
  EXPECT_FALSE(views.running());

  mission->player = spawn("missions/cast/Karthik", scene)->find<Actor>();
  mission->playerDoorDestination = SceneObject::make("door", chopper);
  mission->playerDoorDestination->setPosition({10, 0, 0});
  mission->chopperPlayerInside = SceneObject::make("inside", chopper)->add<VirtualCamera>();
  mission->start(mission->MovePlayerToDoor());
  const SceneObject& karthik = mission->player->object();
  runSeconds(2.5f);
  EXPECT_NEAR(karthik.position().x, 5, 0.1f);
  runSeconds(2.6f);
  EXPECT_EQ(karthik.parent(), mission->playerDoorDestination);
  EXPECT_EQ(karthik.localPosition(), Vector3{});
  EXPECT_EQ(VirtualCamera::chosen(), mission->chopperPlayerInside);
  EXPECT_EQ(mission->eventState, Rescue::State_HelicopterFlyAgain);
  scene->destroyNow();
}

// Where a load hangs each second, on a rope that is let out in 5 s.
List<Vector3> swingsAt(float framesPerSecond) {
  const Ref<SceneObject> winch = SceneObject::make("winch"), load = SceneObject::make("load");
  const Ref<SceneObject> line = SceneObject::make("line");
  const Ref<RopeControllerSimple> rope = line->add<RopeControllerSimple>();
  winch->add<SpringJoint>()->other = load;
  rope->whatTheRopeIsConnectedTo = winch;
  rope->whatIsHangingFromTheRope = load->add<RigidBody>();
  rope->lineRenderer = line->add<LineRenderer>();
  rope->ropeWidth = 0.02f;
  List<Vector3> places;
  for (int second = 1; second <= 30; ++second) {
    for (float frame = 1; frame <= framesPerSecond; ++frame) {
      runFrame(1 / framesPerSecond);
      const float time = float(second - 1) + frame / framesPerSecond;
      rope->springJoint->maxDistance = RopeControllerSimple::fullLength * std::min(time / 5, 1.0f);
    }
    places.add(load->position());
  }
  for (const Ref<SceneObject>& object : {winch, load, line}) object->destroyNow();
  return places;
}

TEST(RescueRope, SwingsAlikeAtAnyFrameRate) {
  const List<Vector3> smooth = swingsAt(60), coarse = swingsAt(20);
  float widest = 0;
  for (int i = 0; i < smooth.count(); ++i) {
    // A step of the physics may fall into the next frame.
    EXPECT_LT(distance(smooth[i], coarse[i]), 0.2f) << "after " << i + 1 << " s";
    widest = std::max(widest, std::hypot(smooth[i].x, smooth[i].z));
  }
  EXPECT_NEAR(length(smooth.back()), RopeControllerSimple::fullLength, 0.4f);
  EXPECT_GT(widest, 0.3f);
  EXPECT_LT(widest, 1.5f);
}

}  // namespace
