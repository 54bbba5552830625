// One figure of a WorkerManager. Its animator's "state" is 0 idle, 1 walk, 2 its own kind of work, 3 sit, 4 flag.
#pragma once

#include "platform/platform.h"

namespace platform {
class Animator;
class Follower;
class NavAgent;
class Spline;
}  // namespace platform
class WorkerManager;
struct WorkersGroup;

// None, Crowbar and Steelpan stand and walk; Hammer and Crowbar2 also work at the group's work places. Trolley rides a
// spline. The others stay where they are and do one thing.
ENUM(WorkingType, None, Crowbar, Hammer, Steelpan, Trolley, HammerOnly, SitOnly, FlagOnly, ConversationOnly, IdleOnly,
     Crowbar2)

// On a worker of the type Trolley. Speed and looping are the follower's.
class TrolleyAnimation : public Component {
 public:
  Ref<Animator> controller;  // "state" 1 is rolling
  Ref<Follower> splineController;
  List<Ref<Spline>> trolleyPositions;  // the first is the ride

  DESCRIBED(TrolleyAnimation)
};

class WorkerBehaviour : public Component {
 public:
  WorkingType workingType = WorkingType::None;

  Ref<NavAgent> agent;  // only those who walk need one
  Ref<Animator> controller;
  Ref<SoundSource> currentAudio;  // may be null
  bool actionRunning = false;
  bool isPositionReached = false;  // the last walk has ended

  // Joins that group of the manager; without a manager it has none.
  void Init(Ref<WorkerManager> manager, int group = 0);
  WorkersGroup* workersGroup() const;  // null if it has none
  // Takes a standing point and begins what its type does.
  void StartCommonAction();
  Sequence CommonWorkerAnimations();
  Sequence SetAnimation(int state);  // after 0 to 3 s, so that a gang is not in step
  Sequence TrolleyAnimation();
  Sequence MoveToPosition(Vector3 destination);
  bool CheckDestinationReached() const;
  // The game does not use these two.
  void PlayAudio();
  void StopAudio();

  DESCRIBED(WorkerBehaviour)

 private:
  Sequence rest();
  Sequence walk();
  Sequence work();

  Ref<WorkerManager> manager_;
  int group_ = 0;
};
