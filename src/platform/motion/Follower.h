// Moves its object along a spline: the points that carry a train, a worker with a trolley, a boat.
//
// All followers advance in one step of the frame, after the per-frame steps and before the sequences, so that the gaps
// between coaches stay constant. Fields written after that take effect before the late steps, or immediately with
// refresh().
#pragma once

#include "platform/motion/Spline.h"

namespace platform {

class Follower;

// Chooses the branch at a spline connection.
class BranchChooser : public Component {
 public:
  // Returns the connection's point to continue from; returning the current one stays on the same spline.
  virtual Ref<SceneObject> SelectConnectedControlPoint(Ref<Follower> caller, Ref<SplineConnection> connection,
                                                       Ref<SceneObject> currentControlPoint) = 0;
  DESCRIBED(BranchChooser)
};

// What a follower does at the ends of its spline.
ENUM(AtEnd, stop, pingPong, loop)
// When it advances. Followers that pull rigid bodies must move in physics steps.
ENUM(MovesIn, frames, physicsSteps)

class Follower : public Component {
 public:
  Ref<Spline> spline;  // none: the object stays where it is
  float position = 0;  // distance from the spline's start, clamped to its length
  float speed = 0;     // world units per second; the sign is ignored
  bool forward = true;
  bool relative = false;  // position and speed are fractions of the spline's length
  AtEnd atEnd = AtEnd::stop;
  MovesIn movesIn = MovesIn::frames;
  Ref<BranchChooser> chooser;

  Event<> endReached;

  // Moves the object to `position` immediately, without advancing.
  void refresh();

  static void advanceAll(MovesIn when);  // see scene/Frame.cpp
  static void applyLateWrites();

  DESCRIBED(Follower)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void advance(float seconds);
  double takeBranch(double travel);
  bool go(double travel);
  bool stands() const;
  void takeWritten();
  void place();

  double metres_ = 0;    // `position` in double precision, so that a train can creep far from the start
  float written_ = NAN;  // `position` as last synchronised with metres_
  bool moved_ = false;   // the object's transform is out of date
  Ref<Spline> placedOn_;
  std::uint32_t splineVersion_ = 0, objectVersion_ = 0;
};

}  // namespace platform
