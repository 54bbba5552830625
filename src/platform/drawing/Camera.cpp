#include "platform/drawing/Camera.h"

#include "platform/drawing/Display.h"

namespace platform {

DESCRIPTION(Camera, Component, fieldOfView, near, far, orthographic, orthographicSize, layers, hiddenLayers, drawOrder,
            clearMode, background, wireframe, keptSize)
namespace {

List<Ref<Camera>>& activeCameras() {
  static List<Ref<Camera>> cameras;
  return cameras;
}

}  // namespace

void Camera::onEnabled() { activeCameras().add(this); }
void Camera::onDisabled() { activeCameras().remove(this); }

List<Ref<Camera>> Camera::all() {
  List<Ref<Camera>> cameras = activeCameras();
  std::erase_if(cameras, [](const Ref<Camera>& camera) { return !camera; });
  std::stable_sort(cameras.begin(), cameras.end(),
                   [](const auto& a, const auto& b) { return a->drawOrder < b->drawOrder; });
  return cameras;
}

Ref<Camera> Camera::main() {
  Ref<Camera> found;
  for (const Ref<Camera>& camera : all())
    if (camera->clearMode == ClearMode::all) found = camera;
  return found;
}

std::uint32_t Camera::layerMask() const {
  std::uint32_t mask = layers.empty() ? ~0u : 0u;
  for (int layer : layers) mask |= 1u << (layer & 31);
  for (int layer : hiddenLayers) mask &= ~(1u << (layer & 31));
  return mask;
}

float Camera::aspect() const { return float(Display::width()) / float(Display::height()); }

Vector2 Camera::halfView() const {
  const float height = orthographic ? orthographicSize : std::tan(fieldOfView / 2 * toRadians);
  return {height * aspect(), height};
}

Vector3 Camera::worldToView(Vector3 point) const {
  const Vector3 local = object().rotation().inverse() * (point - object().position());
  const Vector2 half = halfView();
  // Avoids dividing by zero for a point in the camera's plane.
  const float depth = orthographic ? 1 : std::copysign(std::max(std::abs(local.z), 1e-6f), local.z);
  return {local.x / (half.x * depth) / 2 + 0.5f, local.y / (half.y * depth) / 2 + 0.5f, local.z};
}

Vector3 Camera::viewToWorld(Vector3 position) const {
  const Vector2 half = halfView();
  const float depth = orthographic ? 1 : position.z;
  const Vector3 local{(position.x - 0.5f) * 2 * half.x * depth, (position.y - 0.5f) * 2 * half.y * depth, position.z};
  return object().position() + object().rotation() * local;
}

bool Camera::sees(Vector3 centre, float radius) const {
  const Vector3 local = object().rotation().inverse() * (centre - object().position());
  if (local.z + radius < near || local.z - radius > far) return false;
  const Vector2 half = halfView();
  if (orthographic) return std::abs(local.x) < half.x + radius && std::abs(local.y) < half.y + radius;
  // Signed distances from the frustum's side planes.
  const float beside = (std::abs(local.x) - half.x * local.z) / std::sqrt(1 + half.x * half.x);
  const float above = (std::abs(local.y) - half.y * local.z) / std::sqrt(1 + half.y * half.y);
  return beside < radius && above < radius;
}

Vector3 Camera::worldToScreen(Vector3 point) const {
  const Vector3 position = worldToView(point);
  return {position.x * float(Display::width()), position.y * float(Display::height()), position.z};
}

Vector3 Camera::screenToWorld(Vector3 position) const {
  return viewToWorld({position.x / float(Display::width()), position.y / float(Display::height()), position.z});
}

Ray Camera::rayThrough(Vector2 position) const {
  const Vector3 start = screenToWorld({position.x, position.y, near});
  const Vector3 end = screenToWorld({position.x, position.y, near + 1});
  return {start, normalized(end - start)};
}

}  // namespace platform
