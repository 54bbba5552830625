// Moves its object along a spline: the points that carry a train, a worker with a trolley, a boat.
//
// All followers advance at one point of the frame, after the per-frame steps and before the sequences, so that the gaps
// between coaches stay as they are. What is written to the fields later in the frame still counts before the late
// steps; whoever needs it at once calls refresh().
#pragma once

#include "platform/motion/Spline.h"

namespace platform {

class Follower;

// Chooses the way where splines meet.
class BranchChooser : public Component {
 public:
  // One of the connection's points: the follower goes on from there. The current one: it stays on its spline.
  virtual Ref<SceneObject> SelectConnectedControlPoint(Ref<Follower> caller, Ref<SplineConnection> connection,
                                                       Ref<SceneObject> currentControlPoint) = 0;
  DESCRIBED(BranchChooser)
};

// What a follower does at the ends of its spline.
ENUM(AtEnd, stop, turnRound, startAgain)
// When it moves: bodies that are pushed about need their followers to keep step with them.
ENUM(MovesIn, frames, physicsSteps)

class Follower : public Component {
 public:
  Ref<Spline> spline;  // none: the object stays where it is
  float position = 0;  // from the spline's start; what lies outside the spline is its end
  float speed = 0;     // a second; only its magnitude counts
  bool forward = true;
  bool relative = false;  // position and speed count in lengths of the spline, 0 to 1, not in metres
  AtEnd atEnd = AtEnd::stop;
  MovesIn movesIn = MovesIn::frames;
  Ref<BranchChooser> chooser;

  Event<> endReached;

  // Puts the object to its place now, without advancing.
  void refresh();

  static void advanceAll(MovesIn when);  // see Turns.cpp
  static void placeMoved();

  DESCRIBED(Follower)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void advance(float seconds);
  double takeBranch(double way);
  bool go(double way);
  bool stands() const;
  void takeWritten();
  void place();

  double metres_ = 0;    // finer than `position`, which would not let a train creep far from the start
  float written_ = NAN;  // what `position` was when metres_ was last in step with it
  bool moved_ = false;   // since the object was placed
  Ref<Spline> placedOn_;
  std::uint32_t splineVersion_ = 0, objectVersion_ = 0;
};

}  // namespace platform
