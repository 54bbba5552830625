// A camera that looks along its object's forward axis. Any number can be active at once.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

// Which buffers a camera clears before it draws.
ENUM(ClearMode, all, depth, nothing)

class Camera : public Component {
 public:
  float fieldOfView = 60;  // vertical, in degrees
  float near = 0.3f, far = 2000;
  bool orthographic = false;
  float orthographicSize = 5;  // half the view's height, in world units
  // The layers that it draws and those that it skips. An empty `layers` means all.
  List<int> layers, hiddenLayers;
  int drawOrder = 0;  // higher values draw later
  ClearMode clearMode = ClearMode::all;
  Color background{0, 0, 0, 0};  // with alpha 0 the sky is drawn instead
  bool wireframe = false;
  // Draws whatever looks larger, as a fraction of half the screen's height, even if the quality leaves it out: on a map
  // everything is small.
  float keptSize = 1;

  // The camera that the player looks through: the last in draw order that clears everything. Null if there is none.
  static Ref<Camera> main();
  // All active cameras, in draw order.
  static List<Ref<Camera>> all();

  // View coordinates run from (0, 0) at the bottom left to (1, 1); screen coordinates are pixels. z is the distance in
  // front of the camera, negative behind it.
  Vector3 worldToView(Vector3 point) const;
  Vector3 worldToScreen(Vector3 point) const;
  Vector3 viewToWorld(Vector3 place) const;
  Vector3 screenToWorld(Vector3 place) const;
  Ray rayThrough(Vector2 screenPlace) const;
  // Conservative frustum test for a sphere.
  bool sees(Vector3 centre, float radius) const;
  float aspect() const;
  bool showsLayer(int layer) const { return layerMask() >> (layer & 31) & 1; }
  std::uint32_t layerMask() const;

  // Raised just before and after this camera draws.
  Event<> drawing, drawn;

  DESCRIBED(Camera)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  // Half the view's width and height at distance 1 (at any distance if orthographic).
  Vector2 halfView() const;
};

}  // namespace platform
