// A tour of three shots: the coaches, the stop markers, the engine. The game does not use it, since the clock runs from
// the first moment.
#pragma once

#include "platform/motion/VirtualCamera.h"
#include "platform/platform.h"

namespace shunting {

class YardInitialSequence : public Component {
 public:
  Ref<VirtualCamera> _coachesCamera, _stopMarkerLookAtCamera, _engineLookAtCamera;
  float _coachesLookAtTime = 2, _stopMarkersLookAtTime = 2, _engineLookAtTime = 2;  // seconds
  Ref<SceneObject> _camerasParent;
  Ref<CameraBrain> _cameraBrain;
  float _blendTime = 1;  // seconds

  Sequence PlaySequence();
  void EnableVirtualCamera(Ref<VirtualCamera> camera);  // and disables the others

  DESCRIBED(YardInitialSequence)

 protected:
  void onStart() override { _cameraBrain->blendSeconds = _blendTime; }
};

}  // namespace shunting
