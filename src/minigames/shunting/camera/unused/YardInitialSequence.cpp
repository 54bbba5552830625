#include "minigames/shunting/camera/unused/YardInitialSequence.h"

namespace shunting {

DESCRIPTION(YardInitialSequence, Component, _coachesCamera, _stopMarkerLookAtCamera, _engineLookAtCamera,
            _coachesLookAtTime, _stopMarkersLookAtTime, _engineLookAtTime, _camerasParent, _cameraBrain, _blendTime,
            PlaySequence)

Sequence YardInitialSequence::PlaySequence() {
  _camerasParent->setActive(true);
  EnableVirtualCamera(_coachesCamera);
  co_await seconds(_coachesLookAtTime);
  EnableVirtualCamera(_stopMarkerLookAtCamera);
  co_await seconds(_stopMarkersLookAtTime);
  EnableVirtualCamera(_engineLookAtCamera);
  co_await seconds(_engineLookAtTime);
  _camerasParent->setActive(false);
}

void YardInitialSequence::EnableVirtualCamera(Ref<VirtualCamera> camera) {
  for (const Ref<VirtualCamera>& each : {_coachesCamera, _engineLookAtCamera, _stopMarkerLookAtCamera})
    each->setEnabled(false);
  camera->setEnabled(true);
}

}  // namespace shunting
