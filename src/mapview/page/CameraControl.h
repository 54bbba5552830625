// The state of the map's cameras: what the player may do with the view, and how it looks while they may do nothing. The
// finger's own work is done by the rig (minigames/shunting/camera/CameraControl.h).
#pragma once

#include "minigames/shunting/camera/CameraControl.h"
#include "presentation/cameras/CameraEffects.h"

using shunting::CameraMovementState;

class CameraControl : public Component {
 public:
  CameraMovementState camState = CameraMovementState::CanMoveAndZoom;
  Event<CameraMovementState> cameraStateUpdate;  // the view has been locked, and its colours have faded

  List<Ref<Camera>> mapViewCamera;  // either these are on
  Ref<Camera> cinematicCamera;      // or this one; may be null
  Ref<CameraGrayScale> cameraGrayScale;
  Ref<CameraEffect> blur;        // may be null
  Ref<SceneObject> targetPoint;  // its local depth sets the zoom
  Ref<Camera> gameCamera;
  Ref<Rectangle> worldSpaceCanvas;

  void EnableCinematicCamera(bool isCinematic);
  // When the view is locked, its colours may fade to grey over 0.25 s.
  void ChangeCameraState(CameraMovementState cameraMovementState, bool isGrayScale);
  void ChangeCurrentCameraState(CameraMovementState cameraMovementState) { camState = cameraMovementState; }

  // The game does not use what follows. The first three take one frame, after which the player can move and zoom; the
  // callback may be empty.
  void ZoomInCallRoutine(float focusOffsetY, std::function<void()> zoomIn_out);  // never calls it
  Sequence ZoomOutRoutine(float focusOffsetY, std::function<void()> zoomIn_out);
  void CameraMovementTarget(Ref<SceneObject> moveTo, std::function<void()> zoomIn_out, float focusOffsetY);
  void CameraMovementController(bool /*isCameraAvailable*/) {}
  void SetCameraComponentsStatus(bool /*mobileTouchCamera*/, bool /*touchInputController*/, bool /*picking*/) {}
  void Blur() { blur->setEnabled(true); }
  void UnBlur() { blur->setEnabled(false); }
  void UpdateController(float CamZoom);

  DESCRIBED(CameraControl)

 protected:
  void onStart() override { EnableCinematicCamera(false); }

 private:
  Sequence zoomIn();
  Sequence flyTo(std::function<void()> zoomIn_out);
  Sequence fadeToGrey(bool isGrayScale);

  SequenceHandle _changeZoomIn, _cameraMovementCoroutine, _changeCameraGrayScaleCoroutine;
};

namespace mapview {

// Knows the map's page by its name. Nothing else in the game asks for it.
class MapPosition : public Component {
 public:
  static inline Ref<SceneObject> MapPage;
  DESCRIBED(MapPosition)

 protected:
  void onStart() override { MapPage = findObject("Map Page"); }
};

}  // namespace mapview
