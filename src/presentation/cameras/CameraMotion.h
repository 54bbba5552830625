// The behaviours that move a camera once it has been put at a view point. A view switches on at most one of the first
// four; PinchZoom works in every view but the wide-angle Side view.
#pragma once

#include "platform/platform.h"

namespace platform {
class Terrain;
}

// Lifts a camera position that lies in a hillside or a cutting's slope.
Vector3 aboveGround(Vector3 position, const List<Ref<Terrain>>& ground);

// How much higher the eye has to be for no slope to lie between it and the target.
float riseIntoSight(Vector3 target, Vector3 eye, const List<Ref<Terrain>>& ground);

// Keeps a camera that moves with a train out of the land, and lifts it over the slopes that would hide the train: soon
// where one comes into the way, and down again at leisure.
class ClearOfLand {
 public:
  void restart();  // the picture cuts to another place
  Vector3 place(Vector3 target, Vector3 position);

 private:
  List<Ref<Terrain>> ground_;
  std::optional<float> rise_;
};

// Tells the fingers that work the view from those that came down on a lever or a button.
class ViewGestures {
 public:
  void update();              // once per frame
  bool has(int count) const;  // exactly so many fingers touch the screen, all of them on the landscape
  bool isDrag() const { return has(1) && touches()[0].phase == TouchPhase::moved; }

 private:
  List<int> fingers_;
};

// Turns the camera in place under a one-finger drag.
class CamRotate : public Component {
 public:
  static inline bool touchRestricted = false;  // the finger is on the levers

  float xSpeed = 40, ySpeed = 20;
  float yMinLimit = 0, yMaxLimit = 0, xMinLimit = 0, xMaxLimit = 0;
  float x = 0, y = 0;  // yaw and pitch in degrees; kept from view to view
  Quaternion centre;   // the local rotation at yaw and pitch 0
  Touch touch;

  void turn();  // to that yaw and pitch, within the limits
  static float ClampAngle(float angle, float min, float max);

  DESCRIBED(CamRotate)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  ViewGestures gestures_;
};

// Circles the camera about a target under a one-finger drag.
class MouseOrbit : public Component {
 public:
  static inline bool touchRestricted = false;  // the finger is on the levers

  Ref<SceneObject> Target;
  float Distance = 10;
  float xSpeed = 80, ySpeed = 40;
  float yMinLimit = 0, yMaxLimit = 80, xMinLimit = -30, xMaxLimit = 30;
  float x = 0, y = 0;  // yaw and pitch in degrees
  bool isTurned = false;  // by the player, who keeps this heading
  bool miniGame = false;
  Touch touch;

  void cameraMove();
  static float ClampAngle(float angle, float min, float max) { return CamRotate::ClampAngle(angle, min, max); }

  DESCRIBED(MouseOrbit)

 protected:
  void onCreated() override;
  void onEnabled() override;
  void onCameraFrame() override { cameraMove(); }

 private:
  ClearOfLand land_;
  ViewGestures gestures_;
};

// Trails the camera behind a target, looking at it.
class SmoothFollow : public Component {
 public:
  Ref<SceneObject> target;
  float distance = 40, height = 15;
  float heightDamping = 2, rotationDamping = 3;  // share of the gap closed per second

  // Jumps to where the camera would come to rest.
  void settle();

  DESCRIBED(SmoothFollow)

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void onCameraFrame() override;

 private:
  void step(float rotationShare, float heightShare);

  ClearOfLand land_;
};

// Turns the camera towards a target.
class SmoothLookAt : public Component {
 public:
  Ref<SceneObject> target;
  float damping = 6;
  bool smooth = true;

  DESCRIBED(SmoothLookAt)

 protected:
  void onStart() override;
  void onCameraFrame() override;
};

// Changes the field of view under a two-finger pinch or the mouse wheel.
class PinchZoom : public Component {
 public:
  Ref<Camera> mainCamera;
  float perspectiveZoomSpeed = 0.3f;  // degrees per pixel

  // One step from the first two touches.
  void pinchZoom();

  DESCRIBED(PinchZoom)

 protected:
  void onFrame() override;

 private:
  void zoom(float pixelsSpread);

  ViewGestures gestures_;
};
