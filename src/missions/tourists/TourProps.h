// What moves in the scenery of a tour: boats on a lake, a cable car.
#pragma once

#include "platform/drawing/LineRenderer.h"
#include "platform/motion/Follower.h"
#include "platform/motion/VirtualCamera.h"
#include "platform/platform.h"

namespace platform {
class Animator;
}

// A boat that its follower carries along a spline.
class BoatController : public Component {
 public:
  Ref<Follower> splineController;
  float boatSpeed = 0;  // metres a second

  void Init() { splineController->speed = boatSpeed; }

  DESCRIBED(BoatController)

 protected:
  void onStart() override { Init(); }
};

// A cable car between its stations. The towers' nodes "up" and "down" carry the ropes; cabins run up on one side and
// down on the other. The towers may stand anywhere when the set is first shown.
class Ropeway : public Component {
 public:
  List<Ref<SceneObject>> towers;  // from the valley to the top
  List<Ref<SceneObject>> cabins;
  Ref<LineRenderer> upRope, downRope;
  float speed = 1;  // metres a second
  float sag = 0;    // metres between two towers

  Ref<SceneObject> cabinNear(Vector3 place) const;

  DESCRIBED(Ropeway)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  // The ropes as one ring: up to the top, and back down.
  struct Span {
    Vector3 from, to;
    float start = 0, length = 0;
  };
  void hang(const char* side, const List<Ref<SceneObject>>& order, LineRenderer& rope);
  Vector3 pointOf(const Span& span, float share) const;

  List<Span> spans_;
  float length_ = 0, travelled_ = 0;
};

// The game does not use what stands below this line.

// Switches between virtual cameras, glides them along their tracks and turns them.
class CameraSequenceController : public Component {
 public:
  List<Ref<VirtualCamera>> allCameras;
  Ref<VirtualCamera> currentActiveCamera;  // the last one shown

  void AddCamera(const List<Ref<VirtualCamera>>& cameras) { allCameras = cameras; }
  void ShowCamera(Ref<VirtualCamera> camera);  // alone, even if it is not one of them
  Sequence MoveTrolleyCamera(Ref<VirtualCamera> cam, int timeToLerp, float waitTime);  // from end to end of its track
  // Turns the shown camera, each angle by itself: from 350 to 10 degrees it goes the long way round.
  Sequence RotateCameraAngle(Vector3 startRot, Vector3 endRot, int timeToLerp);

  DESCRIBED(CameraSequenceController)
};

ENUM(CurrentPoint, StartPoint, EndPoint)

// Somebody who may walk between two points. They stand still so far.
class PeopleSpecificMove : public Component {
 public:
  float speed = 0;
  bool hasMovingToPoint = false;
  CurrentPoint currentPoint = CurrentPoint::StartPoint;
  Ref<SceneObject> startPoint, endPoint;
  Ref<Animator> controller;
  SequenceHandle peopleMoveControl;

  void Init() { CustomizePeopleMove(); }
  void CustomizePeopleMove() { DisableMove(); }
  void DisableMove() { peopleMoveControl.stop(); }
  Sequence MoveToPoint() { co_await nextFrame; }

  DESCRIBED(PeopleSpecificMove)
};
