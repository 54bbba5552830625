// On a camera outside the train: scenery close in front of it dissolves, so that no mast or tree hides the train.
#pragma once

#include "platform/basics/Maths.h"
#include "platform/scene/Component.h"

namespace platform {

class ClearView : public Component {
 public:
  static constexpr float fadeSeconds = 0.65f;

  float ahead = 0;  // world units; 0 for a camera in the train

  // How far the camera moves while something dissolves, so that it is gone by the time it would be in the way.
  Vector3 approach() const { return velocity_ * fadeSeconds; }

  DESCRIBED(ClearView)

 protected:
  void onCameraFrame() override;

 private:
  Vector3 velocity_, last_;
};

}  // namespace platform
