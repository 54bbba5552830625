// Smooths motion that is made in physics steps. These come 50 times a second and frames 60 times, so such an object
// would stand still in every sixth frame.
//
// Put it on a child of the moved object that holds what is drawn: the model or the camera. The child's transform then
// belongs to this component, and lags its parent by up to one physics step.
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

class PhysicsInterpolation : public Component {
 public:
  DESCRIBED(PhysicsInterpolation)

 protected:
  void onEnabled() override;
  void onPhysicsStep() override;
  void onLateFrame() override;

 private:
  struct Pose {
    Vector3 position;
    Quaternion rotation;
  };
  Pose parentPose() const;

  Pose previous_, current_;  // of the parent, after the last two physics steps
};

}  // namespace platform
