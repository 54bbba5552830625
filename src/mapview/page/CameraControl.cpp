/*
 * Holds whether the player may move and zoom the map, and switches the cameras and the grey
 * filter. In ChangeCameraState, locking starts a sequence that ends by raising cameraStateUpdate,
 * while unlocking raises nothing and leaves the filter as it stands. The zooming and flying
 * sequences only wait a frame and then unlock the view.
 */
#include "mapview/page/CameraControl.h"

// The yard's camera has the same name, and assets tell them apart by this one.
using MapCameraControl = CameraControl;

DESCRIPTION(MapCameraControl, Component, mapViewCamera, cinematicCamera, cameraGrayScale, blur, targetPoint, gameCamera,
            worldSpaceCanvas)

namespace mapview {
DESCRIPTION(MapPosition, Component)
}

using enum CameraMovementState;

void CameraControl::EnableCinematicCamera(bool isCinematic) {
  for (const Ref<Camera>& camera : mapViewCamera) camera->setEnabled(!isCinematic);
  if (cinematicCamera) cinematicCamera->setEnabled(isCinematic);
}

// Zooming and flying -------------------------------------------------------------------------------------------------

void CameraControl::ZoomInCallRoutine(float, std::function<void()>) {
  // The handle keeps a second call from starting another sequence while one waits; zoomIn clears
  // it when done.
  if (!_changeZoomIn) _changeZoomIn = start(zoomIn());
}

Sequence CameraControl::zoomIn() {
  co_await nextFrame;
  camState = CanMoveAndZoom;
  _changeZoomIn = nullptr;
}

Sequence CameraControl::ZoomOutRoutine(float, std::function<void()> zoomIn_out) {
  co_await nextFrame;
  camState = CanMoveAndZoom;
  if (zoomIn_out) zoomIn_out();
}

void CameraControl::CameraMovementTarget(Ref<SceneObject>, std::function<void()> zoomIn_out, float) {
  camState = CantMoveAndZoom;
  _cameraMovementCoroutine = start(flyTo(std::move(zoomIn_out)));
}

Sequence CameraControl::flyTo(std::function<void()> zoomIn_out) {
  co_await nextFrame;
  camState = CanMoveAndZoom;
  if (zoomIn_out) zoomIn_out();
  _cameraMovementCoroutine = nullptr;
}

void CameraControl::UpdateController(float CamZoom) {
  const Vector3 place = targetPoint->localPosition();
  targetPoint->setLocalPosition({place.x, place.y, CamZoom});
}

// Locking ------------------------------------------------------------------------------------------------------------

void CameraControl::ChangeCameraState(CameraMovementState cameraMovementState, bool isGrayScale) {
  camState = cameraMovementState;
  // A fade still under way has to end first, or it would go on greying the picture and raise the
  // event after an unlock.
  std::exchange(_changeCameraGrayScaleCoroutine, nullptr).stop();
  if (camState == CantMoveAndZoom) _changeCameraGrayScaleCoroutine = start(fadeToGrey(isGrayScale));
}

Sequence CameraControl::fadeToGrey(bool isGrayScale) {
  constexpr float duration = 0.25f;
  if (isGrayScale) {
    cameraGrayScale->setEnabled(true);  // off while the picture has all its colours, since it costs a pass
    // Starting from the present value avoids a jump when an earlier fade was cut short. From 0,
    // after 0.1 s, t is 0.4 and so is the transition.
    const float from = cameraGrayScale->transition;
    for (float t = 0; t < 1; co_await nextFrame) {
      t += frameTime() / duration;
      cameraGrayScale->transition = blend(from, 1.0f, clamp01(t));
    }
  }
  // Without the grey this is reached at once, so listeners hear of the lock either way.
  cameraStateUpdate.raise(camState);
}
