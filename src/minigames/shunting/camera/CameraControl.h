// The yard's camera rig. The player pans it with one finger and zooms by pinching or with the mouse wheel; the game
// snaps it onto a point, glides it there, or has it follow a vehicle. It stays inside a box, and tilts towards the
// horizon as it comes down. Input is read in frames, and the rig moves in physics steps.
//
// A snap or a glide centres its point only if the rig starts at the height
//   end height + focusOffsetY * sin(tilt) * tan(tilt), with the tilt below the horizon at the bottom of the box.
#pragma once

#include "platform/platform.h"
#include "platform/space/Raycast.h"

namespace shunting {

ENUM(CameraMovementState, CanMoveAndZoom, CanMove, CanZoom, CantMoveAndZoom)

class CameraControl : public Component {
 public:
  static constexpr int groundLayer = 18;

  Ref<platform::Camera> gameCamera;  // nothing moves while it is off
  Ref<Collider> _cameraBoundsCollider;
  Vector3 planePos;                            // a point of the horizontal plane that a finger takes hold of
  Vector3 _endRotationEulerAngles{-10, 0, 0};  // the further tilt at the bottom of the box
  float zoomLerpSpeed = 1200;                  // the mouse wheel's gain
  float zoomLerpSpeedAndroid = 10;             // the pinch's gain
  float CAMERA_MOVEMENT_SMOOTHING = 45;        // times the physics step: the share of the velocity that a step keeps
  CameraMovementState camState = CameraMovementState::CanMoveAndZoom;  // what the player may do

  Vector3 MovePosition, MoveVelocity;  // where the rig goes in the next update, and what each update adds to that

  Ref<platform::Camera> Camera() const { return gameCamera; }
  Box CameraBounds() const { return _cameraBoundsCollider->bounds(); }
  void ChangeCurrentCameraState(CameraMovementState state) { camState = state; }

  // Moves only the rig: the next update goes on from MovePosition.
  void SnapCamera(Vector3 position, float camHeightY, float focusOffsetY);
  // Glides to the lowest view of a point, or as near as the box allows, and then runs the action, which may be empty.
  // The player is locked out meanwhile, and stays so if the sequence is stopped.
  Sequence MoveCameraToPosition(Vector3 moveTo, std::function<void()> zoomIn_out, float focusOffsetY);
  // The rig keeps the offset that it has from a new target, or centres one that is out of the picture. Null ends the
  // following.
  Ref<SceneObject> FollowTarget() const { return _followTarget; }
  void SetFollowTarget(Ref<SceneObject> target);

  void onPhysicsStep() override;  // may be called to apply a change at once

  DESCRIBED(CameraControl)

 protected:
  void onCreated() override;
  void onStart() override;
  void onFrame() override;
  void onLateFrame() override;
  void onDisabled() override;

 private:
  static constexpr float MOVE_SPEED = 0.4f;    // added to a glide's velocity in each frame
  static constexpr float INPUT_EASING = 0.4f;  // the share of a drag's lag that one step makes up
  static constexpr float FOLLOW_SMOOTHING = 16;

  Quaternion rotationAtHeight(float height) const;
  bool wouldShow(const SceneObject& target) const;
  Vector3 centredOffset(const SceneObject& target) const;  // of the rig from the target
  void CameraRotationUpdate();
  void CameraPositionUpdate();
  void FollowTargetUpdate();
  void MoveCamera();
  void ZoomTouch();
  void ZoomMouse();
  void zoomOut(float distance);  // negative: in
  void CheckOffset();
  std::optional<RayHit> Raycast(Quaternion rotation) const;  // to the ground
  std::optional<Vector3> pointUnder(Vector2 pointer) const;  // on the drag plane
  Vector3 endPosition(Vector3 moveTo, float focusOffsetY) const;

  Quaternion _startRotation, _endRotation;  // at the top and at the bottom of the box
  Vector3 offsetPos;                        // the rig's position minus the ground point ahead, before each zoom
  Vector3 zoomOffsetPos;                    // the same at the start, along _endRotation
  Vector3 _dragStartPosition, _dragCurrentPosition;
  Vector2 _lastPos;
  bool isPressOnYard_ = false;  // the pointer did not come down on a widget
  bool _zoomOccured = false;    // since the drag began: it must take hold of the ground anew
  Ref<SceneObject> _followTarget;
  Vector3 _followDirection;
};

}  // namespace shunting
