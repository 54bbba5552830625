// Tracks the visibility and distance band of many spheres for a camera, and reports changes. Works without a display.
#pragma once

#include <functional>

#include "platform/drawing/Camera.h"

namespace platform {

class VisibilityWatch {
 public:
  struct Sphere {
    Vector3 centre;
    float radius = 1;
  };
  struct Change {
    int index = 0;
    bool isVisible = false, wasVisible = false;
    int band = 0, formerBand = 0;  // index of the first distance not exceeded; -1 before the first report
  };

  // Not owned. The owner may change the list at any time.
  const List<Sphere>* spheres = nullptr;
  Ref<Camera> camera;
  Ref<SceneObject> distancesFrom;  // the camera if none is set
  List<float> distances;           // ascending
  std::function<void(const Change&)> changed;

  // Call once a frame. The first call reports every sphere.
  void update();

 private:
  struct State {
    bool visible = false;
    int band = -1;
  };
  std::vector<State> known_;
};

}  // namespace platform
