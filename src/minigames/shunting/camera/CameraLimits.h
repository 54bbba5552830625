// Where the yard's camera may be: a box that changes with its height, and volumes that push it away.
#pragma once

#include "platform/platform.h"
#include "platform/space/Collider.h"

namespace shunting {

class CameraControl;

struct ViewBounds {
  Vector3 centre, size;  // in the adjuster's local space
  DESCRIBED_RECORD
};

// Resizes the box collider on its object: a high camera sees more, so it needs less room to pan.
class ViewBoundsAdjuster : public Component {
 public:
  Ref<CameraControl> _cameraControl;
  ViewBounds _zoomInBounds, _zoomOutBounds;  // with the camera at the bottom and at the top of the first

  DESCRIBED(ViewBoundsAdjuster)

 protected:
  void onEnabled() override;
  void onFrame() override;

 private:
  Ref<BoxCollider> _boxCollider;
  Vector3 _zoomInMinLocalToWorld, _zoomInMaxLocalToWorld;
};

// The same for the camera over a season's map.
class MapViewBoundsAdjuster : public ViewBoundsAdjuster {
  DESCRIBED(MapViewBoundsAdjuster)
};

// A trigger around an obstacle. The game does not use it: nothing in the yard is as high as the camera.
class CameraCollider : public Component, public ContactListener {
 public:
  void onInside(Ref<Collider> other) override;

  DESCRIBED(CameraCollider)
};

}  // namespace shunting
