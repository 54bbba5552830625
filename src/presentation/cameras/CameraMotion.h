// The behaviours that move a camera once it has been put at a view point. A view switches on at most one of the first
// four; PinchZoom works in every view.
#pragma once

#include "platform/platform.h"

// Turns the camera in place under a one-finger drag.
class CamRotate : public Component {
 public:
  static inline bool touchRestricted = false;  // the finger is on the levers

  float xSpeed = 40, ySpeed = 20;
  float yMinLimit = 0, yMaxLimit = 0, xMinLimit = 0, xMaxLimit = 0;
  float x = 0, y = 0;  // yaw and pitch in degrees; kept from view to view
  Touch touch;

  static float ClampAngle(float angle, float min, float max);

  DESCRIBED(CamRotate)

 protected:
  void onStart() override;
  void onFrame() override;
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
  bool miniGame = false;
  Touch touch;

  void cameraMove();
  static float ClampAngle(float angle, float min, float max) { return CamRotate::ClampAngle(angle, min, max); }

  DESCRIBED(MouseOrbit)

 protected:
  void onCreated() override;
  void onCameraFrame() override { cameraMove(); }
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
  void onCameraFrame() override;

 private:
  void place();

  float currentRotationAngle = 0, currentHeight = 0;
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
};
