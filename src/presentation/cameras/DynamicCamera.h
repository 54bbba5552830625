// The cinematic camera. It films the player's train by itself, cutting between shots from beside the track and the
// train's own views, until the player picks a view or a cut scene or coupling begins.
#pragma once

#include "platform/motion/Tween.h"
#include "platform/motion/VirtualCamera.h"
#include "platform/platform.h"

class DynamicCamera : public Component {
 public:
  static constexpr int onTrainShot = -1;

  Ref<CameraBrain> cameraBrain;  // on a second camera, which is active only during track-side shots

  Ref<SceneObject> trackAnglePoint;  // the virtual camera; made by the first run
  bool dynamicCameraEnable = false;  // a run was started, and the player has not picked a view since

  void Initialized() { cameraBrain->object().setActive(false); }

  void ChangeDynamicCamera();  // starts a run, unless one is in progress
  bool isRunning() const { return static_cast<bool>(dynamicCameraCor); }
  bool isFilming() const {
    return cameraBrain->object().isActive();
  }  // from beside the track, in place of the main camera
  // Both end a run, and the main camera comes back 0.1 s later. A cut scene takes the view at once, and it stays off.
  void StopAllDynamicCamera(bool isAutoHiden, bool isCutSceneCamera);
  void StopDynamicCamera(bool isCutSceneCamera);

  // Switches to the track-side camera at once, or back to the main camera after 0.1 s of real time.
  void ChangeCameraStatus(bool isVirtualCamera, bool isCutSceneCamera);
  void HandleCameraAngle(bool isVirtualCamera, bool isCutSceneCamera);

  // The parts of a run.
  void CreateVirtualCamera();
  List<Ref<SceneObject>> GetListOfTransform();  // the anchors of track-side shots; also sets their weights
  void AssignAlreadyCameraAngle();
  float Choose() const;  // onTrainShot, or the index of an anchor
  Sequence CoroutineDynamicCameraAngle();

  DESCRIBED(DynamicCamera)

 private:
  void showOnTrain();
  bool showTrackSide(int anchor);  // false if there is no room beside the track
  Sequence WatchTrackSide();
  Sequence WatchOnTrain();
  bool hasLostTrain() const;

  List<Ref<SceneObject>> _list_of_transform;        // train points
  List<float> _list_of_element;                     // their weights
  List<Ref<SceneObject>> _list_of_transform_Train;  // the view points of on-train shots
  Ref<SceneObject> targetPoint;                     // the train's end; a track-side shot lasts until it has passed
  bool LeftAndRight = false;                        // the next track-side shot is from the right
  bool isCutting = false;                           // between a fade to black and the end of the fade back
  float currentOccupiedDistance = 0;                // run during an on-train shot
  SequenceHandle dynamicCameraCor;
  DelayedCall switchBack;
};

// The game does not use it.
struct DynamicCameraSystem {
  Ref<CameraBrain> cameraBrain;
  Ref<DynamicCamera> dynamicCamera;
};
