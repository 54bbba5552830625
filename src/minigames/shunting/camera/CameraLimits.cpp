#include "minigames/shunting/camera/CameraLimits.h"

#include "minigames/shunting/camera/CameraControl.h"

namespace shunting {

RECORD_DESCRIPTION(ViewBounds, centre, size)
DESCRIPTION(ViewBoundsAdjuster, Component, _cameraControl, _zoomInBounds, _zoomOutBounds)
DESCRIPTION(MapViewBoundsAdjuster, ViewBoundsAdjuster)
DESCRIPTION(CameraCollider, Component)

void ViewBoundsAdjuster::onEnabled() {
  _boxCollider = object().find<BoxCollider>();
  if (!_cameraControl) return logError("_cameraControl is null here, Assign in inspector");
  _zoomInMinLocalToWorld = object().toWorld(_zoomInBounds.centre - _zoomInBounds.size / 2);
  _zoomInMaxLocalToWorld = object().toWorld(_zoomInBounds.centre + _zoomInBounds.size / 2);
}

void ViewBoundsAdjuster::onFrame() {
  if (!_cameraControl) return;
  const float height = _cameraControl->object().position().y;
  const float zoom = remap(height, _zoomInMinLocalToWorld.y, _zoomInMaxLocalToWorld.y, 0, 1);
  // Each change rebuilds the collider's shape.
  if (const Vector3 size = blend(_zoomInBounds.size, _zoomOutBounds.size, zoom); size != _boxCollider->size())
    _boxCollider->setSize(size);
  if (const Vector3 centre = blend(_zoomInBounds.centre, _zoomOutBounds.centre, zoom); centre != _boxCollider->centre())
    _boxCollider->setCentre(centre);
}

void CameraCollider::onInside(Ref<Collider> other) {
  constexpr float push = 0.5f;  // per physics step
  const Ref<CameraControl> camera = other ? other->object().find<CameraControl>() : nullptr;
  if (!camera) return;
  camera->MovePosition += normalized(camera->object().position() - object().position()) * push;
  camera->MoveVelocity = {};
  camera->onPhysicsStep();
}

}  // namespace shunting
