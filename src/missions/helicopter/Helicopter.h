// A helicopter that flies along a course: at position 0 it stands on its landing place, at 1 it hovers at the other
// end.
#pragma once

#include "platform/motion/Follower.h"
#include "platform/platform.h"

// Turns a rotor about one of its local axes.
class ChopperBladeRotate : public Component {
 public:
  INNER_ENUM(Axis, X, Y, Z)

  Axis RotateAxis = Axis::Y;

  float RotarSpeed() const { return _rotarSpeed; }  // degrees per second; the game does not use it
  void setRotarSpeed(float speed) { _rotarSpeed = std::clamp(speed, 0.0f, 3000.0f); }

  DESCRIBED(ChopperBladeRotate)

 protected:
  void onStart() override { OriginalRotate = object().angles(); }
  void onFrame() override;

 private:
  float _rotarSpeed = 0, rotateDegree = 0;
  Vector3 OriginalRotate;
};

class Helicopter : public Component {
 public:
  // Counts the way, as a fraction of the course. Setting its position moves the helicopter there at once.
  Ref<Follower> helicopterSpline;
  Ref<SceneObject> airframe;  // looks back along the course at a yaw of 0
  List<Ref<ChopperBladeRotate>> bladeRotate;
  Ref<SceneObject> doorOpenObject, doorBottom;  // they slide along z
  float doorOpenWay = -0.95f, doorBottomWay = -0.53f;

  void turnRotors(float speed);
  // Gathers or loses speed, from the present one; in fractions of the course per second.
  void HeliCopter(float totalTimer, float toValue);
  // Turns about its own axis, to degrees from the way back.
  void HeliCopterRotate(float totalTimer, float toValue);
  void hover(float position, float yaw);  // is there at once, and still
  Sequence DoorOpenFun();
  Sequence DoorBottomStatus(bool isOpening);

  DESCRIBED(Helicopter)

 protected:
  void onStart() override;
  void onLateFrame() override;

 private:
  Sequence changeSpeed(float totalTimer, float toValue);
  Sequence rotate(float totalTimer, float toValue);
  Sequence slide(Ref<SceneObject> part, float to);

  SequenceHandle speeding_, turning_;
  float yaw_ = 0, lean_ = 0, doorClosed_ = 0, hatchClosed_ = 0;
};
