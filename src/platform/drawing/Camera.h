// An eye of the game: it sees along its object's forward direction. None, one or several can be on at a time.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

// What a camera wipes away before it draws.
ENUM(Clears, all, depth, nothing)

class Camera : public Component {
 public:
  float fieldOfView = 60;  // from top to bottom, in degrees
  float near = 0.3f, far = 2000;
  bool orthographic = false;
  float orthographicSize = 5;  // half the height of what it then sees
  // Which objects it sees, by their layer; an empty first list means all.
  List<int> layers, hiddenLayers;
  int drawOrder = 0;  // higher ones draw over lower ones
  Clears clears = Clears::all;
  Color background{0, 0, 0, 0};  // an alpha of 0 leaves it to the sky
  bool wireframe = false;

  // The one whose picture the player sees: the last to be drawn of those that wipe all. None when no camera is on.
  static Ref<Camera> main();
  // All that are on, in the order of drawing.
  static List<Ref<Camera>> all();

  // Places in the view go from (0, 0), bottom left, to (1, 1); those on the screen are in pixels. z is the distance in
  // front of the camera, below 0 for what is behind it.
  Vector3 worldToView(Vector3 point) const;
  Vector3 worldToScreen(Vector3 point) const;
  Vector3 viewToWorld(Vector3 place) const;
  Vector3 screenToWorld(Vector3 place) const;
  Ray rayThrough(Vector2 screenPlace) const;
  // Whether some of a ball may be in its view.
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
  // Half of what it sees one metre ahead (always, when orthographic).
  Vector2 halfView() const;
};

}  // namespace platform
