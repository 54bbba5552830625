// What a switch shows on the ground: arrows along its route, and a circle at the distance within which it is locked.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/platform.h"

namespace shunting {

class TrackSwitchHighlightArrow : public Component {
 public:
  platform::Color Color() const;
  void SetColor(platform::Color color);
  // From now on both have one colour, and are drawn in one call.
  void shareMaterialOf(const TrackSwitchHighlightArrow& other);

  // Turns it about if it points away from the target.
  void UpdateArrowDirection(Vector3 targetPosition);

  DESCRIBED(TrackSwitchHighlightArrow)

 protected:
  void onCreated() override;

 private:
  Ref<SceneObject> _arrowTransform;  // has the renderer, on it or below
  Asset<Material> _material;
};

class CircleHighlightPlane : public Component {
 public:
  float Radius() const { return _radius; }  // the game does not use it
  void SetRadius(float radius);
  bool IsActive() const { return object().isActiveInScene(); }
  void SetIsActive(bool active) { object().setActive(active); }

  DESCRIBED(CircleHighlightPlane)

 private:
  Ref<SceneObject> _circlePlaneTransform;
  float _radiusOfCircleMesh = 0.5f;  // at scale 1
  float _radius = 0;
};

}  // namespace shunting
