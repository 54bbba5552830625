/*
 * Exercises splines, the followers that ride them and the marks drawn along them. A spline takes
 * its control points from the children of its object and keeps that reading until refresh(), while
 * movement of the object itself counts at once. A follower turns its distance along the spline
 * into a place for its object each frame, after sequences have written and before the late steps,
 * or straight away through refresh(). The scene is shared between tests, so the fixture empties it
 * after each one.
 */
#include <gtest/gtest.h>

#include "platform/motion/DrawnPath.h"
#include "platform/motion/Follower.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// The control points are made before the Spline is added, so that it finds them without a
// refresh(). The parent still stands at the origin, which makes world and local positions the same
// here.
Ref<Spline> spline(const std::string& name, std::vector<Vector3> points) {
  Ref<SceneObject> object = SceneObject::make(name);
  for (std::size_t i = 0; i < points.size(); ++i)
    SceneObject::make("CP" + padded(static_cast<int>(i), 4), object)->setPosition(points[i]);
  return object->add<Spline>();
}

// The position is a distance from the start unless the test sets `relative` afterwards. The object
// itself is not on the track until a frame has run or refresh() is called.
Ref<Follower> follower(Ref<Spline> on, float position) {
  Ref<Follower> follower = SceneObject::make("point")->add<Follower>();
  follower->spline = on;
  follower->position = position;
  return follower;
}

struct Splines : testing::Test {
  ~Splines() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
  }
};

// The points lie on a quarter circle of radius 100 around `centre`, at uneven angles, so the
// expected length is 100 * pi / 2 = 50 * pi. Uneven gaps make sure that equal distances are not
// mistaken for equal shares between points.
TEST_F(Splines, RunSmoothlyThroughTheirPoints) {
  std::vector<Vector3> bend;
  for (float angle : {0.0f, 10.0f, 30.0f, 45.0f, 60.0f, 90.0f})
    bend.push_back({100 * std::sin(angle * toRadians), 5, 100 * std::cos(angle * toRadians)});
  Ref<Spline> track = spline("track", bend);
  EXPECT_NEAR(track->length(), 50 * pi, 0.1f);
  ASSERT_EQ(track->pointCount(), 6);
  for (int i = 0; i < 6; ++i)
    EXPECT_LT(distance(track->positionAt(track->distanceOf(i)), bend[static_cast<std::size_t>(i)]), 1e-4f) << i;
  EXPECT_EQ(track->distanceOf(5), track->length());
  Vector3 centre{0, 5, 0};
  for (float at = 0; at + 1 < track->length(); ++at) {
    EXPECT_NEAR(distance(track->positionAt(at), centre), 100, 0.12f) << at;
    EXPECT_NEAR(distance(track->positionAt(at), track->positionAt(at + 1)), 1, 0.01f) << "equal steps at " << at;
    // The forward axis must follow the track, and on a circle that is at right angles to the
    // radius, hence a dot product near 0.
    EXPECT_NEAR(dot(track->rotationAt(at) * Vector3{0, 0, 1}, normalized(track->positionAt(at) - centre)), 0, 0.02f)
        << at;
  }
  // A step sideways leaves the nearest place unchanged, because 30 is less than the radius of 100.
  EXPECT_NEAR(track->nearestTo(track->positionAt(70) + 30 * (track->rotationAt(70) * Vector3{1, 0, 0})), 70, 0.01f);
  // Distances outside the track are held to its ends, and not a number counts as the start.
  EXPECT_EQ(track->positionAt(-5), track->positionAt(0));
  EXPECT_EQ(track->positionAt(NAN), track->positionAt(0));
  EXPECT_EQ(track->positionAt(1e9f), bend[5]);
  EXPECT_EQ(track->fractionAt(track->length() / 2), 0.5f);
}

TEST_F(Splines, FollowTheirObjectAndTakeMovedPointsWhenTold) {
  Ref<Spline> track = spline("track", {{0, 0, 0}, {0, 0, 10}});
  EXPECT_FLOAT_EQ(track->length(), 10);
  track->object().setPosition({5, 0, 0});
  EXPECT_EQ(track->positionAt(5).x, 5);
  track->controlPoint(1)->setLocalPosition({0, 0, 30});
  // The moved point is not noticed yet; only refresh() measures the track again, from 10 to 30.
  EXPECT_FLOAT_EQ(track->length(), 10);
  track->refresh();
  EXPECT_FLOAT_EQ(track->length(), 30);
  EXPECT_FLOAT_EQ(track->rotationAt(3).w, 1);
}

// The first and last points of `between` are given no place of their own. Each carries a follower,
// at 20 on `left` and at 60 on `right`, and those followers decide where the connecting track
// begins and ends.
TEST_F(Splines, ConnectingTracksBeginAndEndWhereTheirPointsRide) {
  Ref<Spline> left = spline("left", {{0, 0, 0}, {0, 0, 100}}), right = spline("right", {{5, 0, 0}, {5, 0, 100}});
  Ref<Spline> between = spline("between", {{}, {2.5f, 0, 40}, {}});
  float at = 20;
  for (int i : {0, 2}) {
    Ref<Follower> end = between->controlPoint(i)->add<Follower>();
    end->spline = i == 0 ? left : right;
    end->position = at;
    at += 40;
  }
  // No frame has run since the followers were added, so refresh() itself has to put the end points
  // in place before it measures.
  between->refresh();
  EXPECT_LT(distance(between->positionAt(0), {0, 0, 20}), 1e-4f);
  EXPECT_LT(distance(between->positionAt(between->length()), {5, 0, 60}), 1e-4f);
  // The middle point lies on the straight line between the ends, so the length is about the root
  // of 5 * 5 + 40 * 40, or 40.3.
  EXPECT_GT(between->length(), 40);
}

TEST_F(Splines, FollowersStandWhereTheyAreWritten) {
  Ref<Spline> track = spline("track", {{0, 0, 0}, {0, 0, 100}}), siding = spline("siding", {{9, 0, 0}, {9, 0, 50}});
  Ref<Follower> point = follower(track, 30);
  runFrame();
  EXPECT_NEAR(point->object().position().z, 30, 1e-4f);
  point->position = 110;
  point->refresh();
  EXPECT_EQ(point->object().position().z, 100);
  // The held value is written back: 110 on a track of 100 becomes 100 in the field too, so later
  // movement starts from the real end.
  EXPECT_EQ(point->position, track->length());
  point->spline = siding;
  runFrame();
  EXPECT_EQ(point->position, siding->length()) << "a train longer than its siding";
  point->object().setParent(SceneObject::make("train"));
  point->object().parent()->setPosition({0, 0, 70});
  runFrame();
  EXPECT_EQ(point->object().position(), (Vector3{9, 0, 50})) << "the spline holds it wherever its parent goes";
  point->setEnabled(false);
  // A disabled follower leaves its object alone, and so does an enabled one without a spline, so y
  // = 2 survives both of the following frames.
  point->object().setPosition({1, 2, 3});
  runFrame();
  EXPECT_EQ(point->object().position().y, 2);
  point->spline = nullptr;
  point->setEnabled(true);
  runFrame();
  EXPECT_EQ(point->object().position().y, 2);
}

TEST_F(Splines, FollowersEndAsTheyAreTold) {
  // Each row gives the start, the settings and the state expected after one second. With
  // `relative`, position and speed are shares of the length: 0.9 plus 0.2 would be 1.1, and stop
  // holds it at 1. Going over the end by 5, as 85 + 20 = 105 does, gives 95 and a turned direction
  // with pingPong, but 5 and the same direction with loop.
  struct Case {
    AtEnd atEnd;
    float from, speed;
    bool forward, relative;
    float after, heard;  // after one second
    bool goesForward;
  };
  for (const Case& c : std::initializer_list<Case>{
           {AtEnd::stop, 10, 20, true, false, 30, 0, true},
           {AtEnd::stop, 10, -20, true, false, 30, 0, true},  // only the magnitude counts
           {AtEnd::stop, 85, 20, true, false, 100, 1, true},
           {AtEnd::stop, 15, 20, false, false, 0, 1, false},
           {AtEnd::stop, 0.9f, 0.2f, true, true, 1, 1, true},
           {AtEnd::stop, 0.5f, 0.2f, false, true, 0.3f, 0, false},
           {AtEnd::pingPong, 85, 20, true, false, 95, 1, false},
           {AtEnd::pingPong, 5, 20, false, false, 15, 1, true},
           {AtEnd::loop, 85, 20, true, false, 5, 1, true},
           {AtEnd::loop, 0.1f, 0.2f, false, true, 0.9f, 1, false},
       }) {
    // The middle point stands at 30 rather than 50, so a share of the length differs from a share
    // of the points.
    Ref<Follower> point = follower(spline("track", {{0, 0, 0}, {0, 0, 30}, {0, 0, 100}}), c.from);
    float heard = 0;
    point->endReached.add(point.get(), [&] { ++heard; });
    point->speed = c.speed;
    point->forward = c.forward;
    point->relative = c.relative;
    point->atEnd = c.atEnd;
    runSeconds(1);
    EXPECT_NEAR(point->position, c.after, 1e-4f) << c.from;
    EXPECT_NEAR(point->object().position().z, c.after * (c.relative ? 100.0f : 1.0f), 1e-2f);
    // At an end the position has to be exact, not merely near. It is compared with the measured
    // length, which may differ slightly from 100.
    if (c.after == 0 || c.after == 1 || c.after == 100) {
      EXPECT_EQ(point->position, c.relative ? c.after : c.after / 100 * point->spline->length());
    }
    EXPECT_EQ(heard, c.heard) << c.from;
    EXPECT_EQ(point->forward, c.goesForward);
    point->object().destroyNow();
  }
}

// Near 40000 neighbouring floats lie about 0.004 apart, so adding 0.001 to the position each frame
// would round back to the old value every time. The follower therefore has to carry the small
// steps along until they count; ten seconds must give 0.6.
TEST_F(Splines, FarFromTheStartCreepingTrainsStillMove) {
  Ref<Spline> track = spline("track", {{0, 0, 0}, {0, 0, 50000}});
  Ref<Follower> point = follower(track, 40000);
  point->speed = 0.06f;  // a millimetre a frame, where single precision knows four
  runSeconds(10);
  EXPECT_NEAR(point->position, 40000.6f, 0.01f);
}

// Always leads over to the other spline.
class Switch : public BranchChooser {
 public:
  bool open = true;
  // Control points are children of their spline's object, so a point with another parent belongs
  // to the other spline. Returning `current` means staying on the present one.
  Ref<SceneObject> SelectConnectedControlPoint(Ref<Follower> caller, Ref<SplineConnection> connection,
                                               Ref<SceneObject> current) override {
    for (const Ref<SceneObject>& point : connection->points)
      if (open && point->parent() != caller->spline->object()) return point;
    return current;
  }
  DESCRIBED(Switch)
};
DESCRIPTION(Switch, BranchChooser)

TEST_F(Splines, FollowersTakeTheBranchThatTheSwitchChooses) {
  Ref<Spline> line = spline("line", {{0, 0, 0}, {0, 0, 50}, {0, 0, 100}});
  Ref<Spline> branch = spline("branch", {{0, 0, 50}, {10, 0, 100}});
  Ref<SplineConnection> connection = SceneObject::make("switch")->add<SplineConnection>();
  // The two connected points stand at the same place, z = 50, so changing the spline there causes
  // no jump.
  connection->points = {line->controlPoint(1), branch->controlPoint(0)};
  Ref<Switch> chooser = connection->object().add<Switch>();
  Ref<Follower> front = follower(line, 45), back = follower(line, 40);
  for (Ref<Follower> end : {front, back}) {
    end->chooser = chooser;
    end->speed = 10;
  }
  // After 20 units `front` has used 5 to reach the switch and has 15 left for the branch; `back`
  // uses 10 and has 10 left. What remains of a step has to carry over, or the gap of 5 between
  // them would change.
  runSeconds(2);
  EXPECT_EQ(front->spline, branch);
  EXPECT_NEAR(front->position, 15, 0.001f);
  EXPECT_NEAR(back->position, 10, 0.001f) << "both ends keep their distance over the switch";

  // Going back from 15 on the branch uses 15 to reach the switch, and the other 5 lead to 50 - 5 =
  // 45 on the line.
  front->forward = back->forward = false;
  runSeconds(2);
  EXPECT_EQ(front->spline, line);
  EXPECT_FALSE(front->forward) << "back the way it came";
  EXPECT_NEAR(front->position, 45, 0.001f);

  chooser->open = false;
  front->forward = true;
  runSeconds(2);
  EXPECT_EQ(front->spline, line);
  EXPECT_NEAR(front->position, 65, 0.001f);
}

// Writes a follower's position from a sequence and notes in the late step where the follower's
// object stands by then.
class Crew : public Component {
 public:
  Ref<Follower> point;
  float seen = 0;
  Sequence Move() {
    co_await nextFrame;
    point->position = 70;
  }
  DESCRIBED(Crew)

 protected:
  void onLateFrame() override { seen = point->object().position().z; }
};
DESCRIPTION(Crew, Component)

TEST_F(Splines, WhatSequencesWriteIsPlacedBeforeTheLateSteps) {
  Ref<Crew> crew = SceneObject::make("crew")->add<Crew>();
  crew->point = follower(spline("track", {{0, 0, 0}, {0, 0, 100}}), 30);
  crew->start(crew->Move());
  // One frame resumes the sequence, places the follower and runs the late step, in that order.
  // Were the follower placed before the sequence, `seen` would be 30.
  runFrame();
  EXPECT_NEAR(crew->seen, 70, 1e-4f);
}

TEST_F(Splines, APathIsDrawnBetweenTwoSharesOfItsLength) {
  Ref<SceneObject> map = SceneObject::make("map"), dot = SceneObject::make("dot");
  // The pattern for the marks is switched off and is no child of the map, so it cannot be counted
  // among the marks shown.
  dot->setActive(false);
  Ref<DrawnPath> path = map->add<DrawnPath>();
  path->spline = spline("path", {{0, 0, 0}, {100, 0, 0}});
  path->mark = dot;
  path->marks = 10;
  // Runs a frame so that the path can lay out its marks, then lists the rounded x of the active
  // ones.
  auto shown = [&] {
    runFrame();
    std::string places;
    for (const Ref<SceneObject>& mark : map->children())
      if (mark->isActive()) places += text(std::round(mark->position().x)) + " ";
    return places;
  };
  path->end = 0.3f;
  // Ten marks over 100 units stand in the middle of their slots of 10, at 5, 15, 25 and so on;
  // those between the shares 0 and 0.3 are shown.
  EXPECT_EQ(shown(), "5 15 25 ");
  path->start = 0.1f;
  EXPECT_EQ(shown(), "15 25 ");
  path->spline->object().setScale({2, 1, 1});
  EXPECT_EQ(shown(), "30 50 ");
  path->marks = 5;
  // Five marks over 200 units have slots of 40, with middles at 20, 60, 100 and on. The shares 0.1
  // and 0.3 fall exactly on the first two, so both limits are included.
  EXPECT_EQ(shown(), "20 60 ") << "the way is now twice as long";
}

}  // namespace
