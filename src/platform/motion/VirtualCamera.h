// Virtual cameras for cutscenes, and the component that makes a real camera follow them.
//
// A virtual camera's view is its object's transform, which may be parented to a moving train. The most recently
// activated one is live.
#pragma once

#include "platform/motion/Spline.h"

namespace platform {

// The unit of trackPosition.
ENUM(TrackUnit, fraction, points, metres)

class VirtualCamera : public Component {
 public:
  float fieldOfView = 60;  // vertical, in degrees
  float far = 2000;

  // The look-at target. Without one, the object's own rotation is used.
  Ref<SceneObject> lookAt;

  // The follow target, and the offset in its space. Damping is the seconds needed to catch up along x, y and z.
  Ref<SceneObject> follow;
  Vector3 followOffset{0, 2, -6};
  Vector3 damping;

  // Or a dolly track. The position is clamped to its ends.
  Ref<Spline> track;
  float trackPosition = 0;
  TrackUnit trackUnit = TrackUnit::fraction;

  // Hand-held shake; 0 is none.
  float shake = 0, shakeSpeed = 1;

  struct View {
    Vector3 position;
    Quaternion rotation;
    float fieldOfView = 60, far = 2000;
  };
  // Advances the object by this time and returns its view.
  View film(float seconds);

  // The most recently activated one, or null.
  static Ref<VirtualCamera> chosen();

  DESCRIBED(VirtualCamera)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void rollOrFollow(float seconds);

  Ref<SceneObject> followed_;
  float shaken_ = 0;
};

ENUM(CameraBlend, cut, easeInOut)

// Moves the Camera on its object to the live virtual camera, after the late steps. With none, the camera stays.
class CameraBrain : public Component {
 public:
  CameraBlend blend = CameraBlend::easeInOut;
  float blendSeconds = 2;
  float tilt = 0;  // degrees by which the camera looks higher than the live one

  Ref<VirtualCamera> live() const { return live_; }

  static void filmAll();  // once a frame, see scene/Frame.cpp

  DESCRIBED(CameraBrain)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void film();
  void change(Ref<VirtualCamera> to);
  void show(const VirtualCamera::View& view);

  Ref<VirtualCamera> live_, before_;  // before_ is set during a blend
  VirtualCamera::View view_, from_;
  bool shows_ = false;  // has applied a view since it was enabled
  float blended_ = 1;
};

}  // namespace platform
