// Tells which of many places a camera sees, and how far away they are, whenever that changes. Works without a display.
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
    int band = 0, formerBand = 0;  // 0 up to the first distance, 1 up to the second ...; -1 before the first report
  };

  // The list stays its owner's, who may move, add and take away spheres at any time.
  const List<Sphere>* spheres = nullptr;
  Ref<Camera> camera;
  Ref<SceneObject> distancesFrom;  // the camera if none is set
  List<float> distances;           // rising
  std::function<void(const Change&)> changed;

  // Reports what changed since the last time; everything once at first. Call it each frame.
  void update();

 private:
  struct State {
    bool visible = false;
    int band = -1;
  };
  std::vector<State> known_;
};

}  // namespace platform
