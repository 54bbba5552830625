// Scenery that moves by itself: the rides of a fair, balloons, sky lanterns, a work vehicle.
#pragma once

#include "platform/platform.h"

// An animation that runs from the start whenever it is enabled.
class SceneryAnimation : public Component {
 public:
  DESCRIBED(SceneryAnimation)

 protected:
  virtual Sequence Animate() { co_return; }
  void onEnabled() override { start(Animate()); }
  void onDisabled() override { stopSequences(); }
};

// A boat that swings between the rotations of two markers.
class BOAT_ESSELAnimation : public SceneryAnimation {
 public:
  float Speed = 1;  // swings per second
  Ref<SceneObject> startMarker, endMarker;
  bool test = false;  // the next swing goes to the start marker

  DESCRIBED(BOAT_ESSELAnimation)

 private:
  Sequence Animate() override;

  Quaternion pointA, pointB;
  float timeCount = 0;
};

// The gondola of a free-fall tower: it travels to a point and back.
class FreeFallObjectAnimation : public SceneryAnimation {
 public:
  float Speed = 1;  // seconds each way
  Ref<SceneObject> Point;

  DESCRIBED(FreeFallObjectAnimation)

 private:
  Sequence Animate() override;
  void onDisabled() override;

  Vector3 startMarker, endMarker, pointA, pointB;
  float distCovered = 0;  // seconds
};

// A giant wheel whose seats stay upright.
class GiantWheelAnimation : public SceneryAnimation {
 public:
  Vector3 ZRotation;  // degrees per second
  List<Ref<SceneObject>> GiantSitPos;

  DESCRIBED(GiantWheelAnimation)

 private:
  Sequence Animate() override;
};

// An arm that swings through the rotations of its markers, then goes over the top for the time of four swings.
class RangerRideAnimation : public SceneryAnimation {
 public:
  float Speed = 1;  // swings per second
  List<Ref<SceneObject>> DistancePoint;
  Vector3 ZRotation;  // degrees per second

  DESCRIBED(RangerRideAnimation)

 private:
  Sequence Animate() override;

  Quaternion pointA, pointB;
  float timeCount = 0;
};

// A balloon that takes off within 15 s, climbs 300 in its parent's space, and stays there.
class BallowLifth : public SceneryAnimation {
 public:
  DESCRIBED(BallowLifth)

 private:
  Sequence Animate() override;

  static constexpr int RandomHeigth = 300, RandomSpeed = 8;
  int RandomDiection = 0;                                       // the drift along z
  float Speed = RandomSpeed, TakeoffTime = 0, distCovered = 0;  // seconds
  Vector3 startMarker, endMarker;
};

// Fills a box with sky lanterns, and sorts them into five groups by their height.
class PaperLanternFestivalEvent : public Component {
 public:
  Ref<SceneObject> lanternObj, cloneParent;
  int lanternAmmount = 0;
  float minX = 0, maxX = 0, minY = 0, maxY = 0, minZ = 0, maxZ = 0;  // in cloneParent's space
  bool lanternCreated = false;                                       // cloneParent holds the lanterns already
  std::array<Ref<SceneObject>, 5> parents;                           // below height 1, 2, 3, 4, and the rest

  DESCRIBED(PaperLanternFestivalEvent)

 protected:
  void onStart() override;

 private:
  void createLanterns();
};

// Turns a vehicle's wheels.
class VehicleController : public Component {
 public:
  List<Ref<SceneObject>> wheels;
  float wheelsRotateSpeed = 1;
  Vector3 angle;  // degrees per second at a speed of 1

  DESCRIBED(VehicleController)

 protected:
  void onFrame() override;
};

// Draws its mesh just after the transparent ones. The game does not use it.
class MeshMask : public Component {
 public:
  DESCRIBED(MeshMask)

 protected:
  void onCreated() override;
};
