// Places to film from, and the brain that lets a real camera take them.
//
// A virtual camera films from where its object is, which may hang on a moving train. It is chosen by being shown: of
// all that are active the brain takes the one that became so last. Groups of them are objects that hold some.
#pragma once

#include "platform/motion/Spline.h"

namespace platform {

// What positions on a camera's track count in.
ENUM(TrackUnit, share, points, metres)

class VirtualCamera : public Component {
 public:
  float fieldOfView = 60;  // upright, in degrees
  float far = 2000;

  // What it keeps looking at; without one the object's own rotation counts. A target that is gone leaves the view as it
  // is.
  Ref<SceneObject> lookAt;

  // What it follows, at this place as seen from there. Damping: the seconds it needs to catch up, to the right, up and
  // forward.
  Ref<SceneObject> follow;
  Vector3 followOffset{0, 2, -6};
  Vector3 damping;

  // Or the track that it rolls along. Beyond the ends it stays at the end.
  Ref<Spline> track;
  float trackPosition = 0;
  TrackUnit trackUnit = TrackUnit::share;

  // Shakes as in a hand; 0 is still.
  float shake = 0, shakePace = 1;

  struct View {
    Vector3 position;
    Quaternion rotation;
    float fieldOfView = 60, far = 2000;
  };
  // Moves the object on by this time and gives what is seen from there.
  View film(float seconds);

  // The one that became active last; none when none is.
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

// Beside a Camera: moves it to the chosen virtual camera, once a frame, after everything else has moved. With none the
// view stays.
class CameraBrain : public Component {
 public:
  CameraBlend blend = CameraBlend::easeInOut;
  float blendSeconds = 2;

  Ref<VirtualCamera> live() const { return live_; }

  static void filmAll();  // once a frame, see Turns.cpp

  DESCRIBED(CameraBrain)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void film();
  void change(Ref<VirtualCamera> to);
  void show(const VirtualCamera::View& view);

  Ref<VirtualCamera> live_, before_;  // the second as long as its view blends into the first's
  VirtualCamera::View view_, from_;
  bool shows_ = false;  // since it was switched on
  float blended_ = 1;
};

}  // namespace platform
