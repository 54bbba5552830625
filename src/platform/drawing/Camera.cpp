#include "platform/drawing/Camera.h"

#include "platform/drawing/Display.h"

namespace platform {

DESCRIPTION(Camera, Component, fieldOfView, near, far, orthographic, orthographicSize, layers, hiddenLayers, drawOrder,
            clearMode, background, wireframe)
namespace {

List<Ref<Camera>>& switchedOn() {
  static List<Ref<Camera>> cameras;
  return cameras;
}

}  // namespace

void Camera::onEnabled() { switchedOn().add(this); }
void Camera::onDisabled() { switchedOn().remove(this); }

List<Ref<Camera>> Camera::all() {
  List<Ref<Camera>> cameras = switchedOn();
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
  const Vector3 seen = object().rotation().inverse() * (point - object().position());
  const Vector2 half = halfView();
  // What stands beside the eye has no place in the view; far outside is the nearest to it.
  const float depth = orthographic ? 1 : std::copysign(std::max(std::abs(seen.z), 1e-6f), seen.z);
  return {seen.x / (half.x * depth) / 2 + 0.5f, seen.y / (half.y * depth) / 2 + 0.5f, seen.z};
}

Vector3 Camera::viewToWorld(Vector3 place) const {
  const Vector2 half = halfView();
  const float depth = orthographic ? 1 : place.z;
  const Vector3 seen{(place.x - 0.5f) * 2 * half.x * depth, (place.y - 0.5f) * 2 * half.y * depth, place.z};
  return object().position() + object().rotation() * seen;
}

bool Camera::sees(Vector3 centre, float radius) const {
  const Vector3 seen = object().rotation().inverse() * (centre - object().position());
  if (seen.z + radius < near || seen.z - radius > far) return false;
  const Vector2 half = halfView();
  if (orthographic) return std::abs(seen.x) < half.x + radius && std::abs(seen.y) < half.y + radius;
  // Distances from the four slanting sides.
  const float beside = (std::abs(seen.x) - half.x * seen.z) / std::sqrt(1 + half.x * half.x);
  const float above = (std::abs(seen.y) - half.y * seen.z) / std::sqrt(1 + half.y * half.y);
  return beside < radius && above < radius;
}

Vector3 Camera::worldToScreen(Vector3 point) const {
  const Vector3 place = worldToView(point);
  return {place.x * float(Display::width()), place.y * float(Display::height()), place.z};
}

Vector3 Camera::screenToWorld(Vector3 place) const {
  return viewToWorld({place.x / float(Display::width()), place.y / float(Display::height()), place.z});
}

Ray Camera::rayThrough(Vector2 place) const {
  const Vector3 start = screenToWorld({place.x, place.y, near});
  const Vector3 end = screenToWorld({place.x, place.y, near + 1});
  return {start, normalized(end - start)};
}

}  // namespace platform
