// One of those who carry sacks from a lorry into a wagon, two at a time. The ways there and back are splines that begin
// beside the lorry and end in the wagon.
#pragma once

#include "events/cutscenes/Actor.h"

class CementTransportEvent;

namespace platform {
class Follower;
}

class WorkerMovement : public Component {
 public:
  Ref<Actor> cementWorker;
  Ref<platform::Follower> workerSpline;  // carries the worker
  Ref<CementTransportEvent> cementTransportEvent;
  bool isProgress = false;

  Sequence PeopleMovement();  // until the wagon has all its sacks, and back to the lorry

  DESCRIBED(WorkerMovement)

 private:
  Sequence PeopleMoving(bool isForward, float target);
};

// How far along the way the next two sacks are put down, as a share of it. The first go furthest in.
float dropPoint(int sacksAboard);
