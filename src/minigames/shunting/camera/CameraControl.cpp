#include "minigames/shunting/camera/CameraControl.h"

#include "core/utilities/CommonFunctions.h"
#include "platform/drawing/SceneLighting.h"

namespace shunting {

DESCRIPTION(CameraControl, Component, gameCamera, _cameraBoundsCollider, planePos, _endRotationEulerAngles,
            zoomLerpSpeed, zoomLerpSpeedAndroid, CAMERA_MOVEMENT_SMOOTHING, camState)

using enum CameraMovementState;

namespace {

constexpr float groundRayLength = 1000;
constexpr float scrollPerNotch = 0.1f;
// A glide brakes once it is this near, keeps this share of its velocity each frame, and ends below this speed.
constexpr float brakingDistance = 2, brakingFactor = 0.2f, restingSpeed = 0.1f;

}  // namespace

void CameraControl::onCreated() {
  _startRotation = object().rotation();
  _endRotation = _startRotation * rotationOf(_endRotationEulerAngles);
  MovePosition = object().position();
}

// The ground may be created after the rig, so it is measured here.
void CameraControl::onStart() {
  if (const auto ground = Raycast(_endRotation)) zoomOffsetPos = object().position() - ground->point;
}

// The ground is farther away than shadows usually reach.
void CameraControl::onLateFrame() {
  sceneLighting().shadowFocus = (planePos.y - object().position().y) / object().forward().y;
}

void CameraControl::onDisabled() { sceneLighting().shadowFocus = 0; }

// The player ----------------------------------------------------------------------------------------------------------

void CameraControl::onFrame() {
  if (pointerWentDown()) isPressOnYard_ = !widgetAt(pointerPosition());
  if (!gameCamera->active()) return;
  if ((camState == CanMoveAndZoom || camState == CanMove) && !_followTarget && touches().count() == 1 && isPressOnYard_)
    MoveCamera();
  else
    _zoomOccured = true;  // the finger's hold is as stale after a lock as after a pinch
  if (camState == CanMoveAndZoom || camState == CanZoom) {
    ZoomTouch();
    ZoomMouse();
  }
}

void CameraControl::MoveCamera() {
  const Vector2 pointer = pointerPosition();
  if (pointerReleased()) {
    _dragStartPosition = _dragCurrentPosition;
  } else if (const auto point = pointerWentDown() ? pointUnder(pointer) : std::nullopt) {
    _dragStartPosition = *point;
    _zoomOccured = false;
  }

  if (!pointerHeld() || pointer == _lastPos) return;
  _lastPos = pointer;
  const std::optional<Vector3> point = pointUnder(pointer);
  if (!point) return;
  _dragCurrentPosition = *point;
  if (_zoomOccured) {
    _zoomOccured = false;
    _dragStartPosition = _dragCurrentPosition;
  }
  MoveVelocity = (_dragStartPosition - _dragCurrentPosition) * INPUT_EASING;
}

std::optional<Vector3> CameraControl::pointUnder(Vector2 pointer) const {
  // From the rig: the camera lags it by up to a physics step, and that delay would make a drag swing.
  const Ray ray{object().position(), gameCamera->rayThrough(pointer).direction};
  if (ray.direction.y == 0) return {};
  const float along = (planePos.y - ray.origin.y) / ray.direction.y;
  return along > 0 ? std::optional(ray.at(along)) : std::nullopt;
}

void CameraControl::ZoomTouch() {
  if (touches().count() != 2) return;
  const Touch &a = touches()[0], &b = touches()[1];
  if (a.phase == TouchPhase::ended || b.phase == TouchPhase::ended) return;
  const float closing = distance(a.position - a.movement, b.position - b.movement) - distance(a.position, b.position);
  zoomOut(closing * frameTime() * zoomLerpSpeedAndroid);
}

void CameraControl::ZoomMouse() {
  if (const float _scrollDelta = wheel() * scrollPerNotch; _scrollDelta != 0)
    zoomOut(-_scrollDelta * frameTime() * zoomLerpSpeed);
}

void CameraControl::zoomOut(float distance) {
  CheckOffset();
  const Box bounds = CameraBounds();
  const float height = object().position().y;
  if (distance < 0 ? height > bounds.min.y : height < bounds.max.y) MovePosition += normalized(offsetPos) * distance;
}

void CameraControl::CheckOffset() {
  if (const auto ground = Raycast(object().rotation())) offsetPos = object().position() - ground->point;
}

std::optional<RayHit> CameraControl::Raycast(Quaternion rotation) const {
  return castRay({object().position(), rotation * Vector3{0, 0, 1}}, groundRayLength, layer(groundLayer));
}

// Motion --------------------------------------------------------------------------------------------------------------

void CameraControl::onPhysicsStep() {
  if (!gameCamera->active()) return;
  if (camState != CantMoveAndZoom) {
    CameraRotationUpdate();
    CameraPositionUpdate();
  }
  if (_followTarget) FollowTargetUpdate();
}

Quaternion CameraControl::rotationAtHeight(float height) const {
  const Box bounds = CameraBounds();
  return blend(_startRotation, _endRotation, 1 - CommonFunctions::InverseLerp(height, bounds.min.y, bounds.max.y));
}

void CameraControl::CameraRotationUpdate() { object().setRotation(rotationAtHeight(object().position().y)); }

void CameraControl::CameraPositionUpdate() {
  MovePosition += MoveVelocity;
  const Vector3 inside = _cameraBoundsCollider->closestPoint(MovePosition);
  if (!CommonFunctions::Approximately(inside, MovePosition)) MovePosition = inside;
  object().setPosition(MovePosition);
  MoveVelocity *= CAMERA_MOVEMENT_SMOOTHING * physicsStep;
}

// The game ------------------------------------------------------------------------------------------------------------

void CameraControl::SetFollowTarget(Ref<SceneObject> target) {
  if (target == _followTarget) return;
  _followTarget = target;
  if (!target) {
    MoveVelocity = {};
    return;
  }
  _followDirection = object().position() - target->position();
  if (!wouldShow(*target)) _followDirection = centredOffset(*target);
}

// Once the rig has tilted as its height asks; a snap leaves that to the next update.
bool CameraControl::wouldShow(const SceneObject& target) const {
  constexpr Vector2 used{0.6f, 0.85f};  // the lever stands at the right edge, and the driver looks ahead
  const Vector3 view = rotationAtHeight(object().position().y).inverse() * (target.position() - object().position());
  const float reach = view.z * std::tan(gameCamera->fieldOfView / 2 / toDegrees);
  const float aspect = static_cast<float>(screenWidth()) / static_cast<float>(screenHeight());
  return std::abs(view.y) < used.y * reach && std::abs(view.x) < used.x * reach * aspect;
}

Vector3 CameraControl::centredOffset(const SceneObject& target) const {
  const Vector3 ahead = rotationAtHeight(object().position().y) * Vector3{0, 0, 1};
  return ahead * ((object().position().y - target.position().y) / ahead.y);
}

void CameraControl::FollowTargetUpdate() {
  MovePosition = blend(MovePosition, _followTarget->position() + _followDirection, frameTime() * FOLLOW_SMOOTHING);
  CameraPositionUpdate();
  CameraRotationUpdate();  // after a snap it comes down, and would otherwise tilt with a jerk when it is let go
}

// Where the rig stands, at the bottom of the box, to look at a point.
Vector3 CameraControl::endPosition(Vector3 moveTo, float focusOffsetY) const {
  const Vector3 end = moveTo + _endRotation * Vector3{0, focusOffsetY, 0} + zoomOffsetPos;
  return {end.x, CameraBounds().min.y, end.z};
}

void CameraControl::SnapCamera(Vector3 position, float camHeightY, float focusOffsetY) {
  const Vector3 end = endPosition(position, focusOffsetY);
  object().setPosition({end.x, camHeightY, end.z});
}

Sequence CameraControl::MoveCameraToPosition(Vector3 moveTo, std::function<void()> zoomIn_out, float focusOffsetY) {
  camState = CantMoveAndZoom;
  SetFollowTarget(nullptr);  // it would hold the rig back for ever
  const Vector3 end = endPosition(moveTo, focusOffsetY);
  // The box changes with the rig's height, so the nearest point inside is found anew in each frame.
  const auto wayLeft = [this, end] { return _cameraBoundsCollider->closestPoint(end) - object().position(); };

  for (Vector3 direction = wayLeft(); length(direction) > brakingDistance;) {
    direction = wayLeft();
    MoveVelocity += normalized(direction) * MOVE_SPEED;
    CameraRotationUpdate();
    CameraPositionUpdate();
    co_await nextFrame;
  }
  while (length(MoveVelocity) > restingSpeed) {
    MoveVelocity *= brakingFactor;
    CameraRotationUpdate();
    CameraPositionUpdate();
    co_await nextFrame;
  }
  camState = CanMoveAndZoom;
  if (zoomIn_out) zoomIn_out();
}

}  // namespace shunting
