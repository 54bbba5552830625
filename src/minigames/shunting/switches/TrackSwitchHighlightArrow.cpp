#include "minigames/shunting/switches/TrackSwitchHighlightArrow.h"

#include "platform/drawing/Renderer.h"

namespace shunting {

DESCRIPTION(TrackSwitchHighlightArrow, Component, _arrowTransform)
DESCRIPTION(CircleHighlightPlane, Component, _circlePlaneTransform, _radiusOfCircleMesh)

void TrackSwitchHighlightArrow::onCreated() {
  const Ref<Renderer> renderer = _arrowTransform ? _arrowTransform->findBelow<Renderer>(Among::all) : nullptr;
  if (!renderer) return logError(object().path() + ": Assign necessary references here");
  _material = renderer->ownMaterial();
}

Color TrackSwitchHighlightArrow::Color() const { return _material ? _material->color() : platform::Color{1, 1, 1, 1}; }

void TrackSwitchHighlightArrow::SetColor(platform::Color color) {
  if (_material) _material->setColor(color);
}

void TrackSwitchHighlightArrow::shareMaterialOf(const TrackSwitchHighlightArrow& other) {
  if (_material) _arrowTransform->findBelow<Renderer>(Among::all)->setMaterial(_material = other._material);
}

void TrackSwitchHighlightArrow::UpdateArrowDirection(Vector3 targetPosition) {
  if (dot(normalized(targetPosition - object().position()), object().forward()) < 0) object().turn({0, 1, 0}, 180);
}

void CircleHighlightPlane::SetRadius(float radius) {
  _radius = radius;
  _circlePlaneTransform->setScale(radius / _radiusOfCircleMesh);
}

}  // namespace shunting
