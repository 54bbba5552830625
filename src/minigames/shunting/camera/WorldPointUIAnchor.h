// Keeps a widget over a point of the world. When the point is off the screen the widget stays at the edge and leans
// towards the middle, so a pin with its tip at the pivot points the way.
#pragma once

#include "platform/platform.h"

namespace shunting {

class WorldPointUIAnchor : public Component {
 public:
  Ref<Camera> ActiveCamera;          // at first the scene's first camera
  Ref<SceneObject> TargetTransform;  // null: the widget stays where it is

  DESCRIBED(WorldPointUIAnchor)

 protected:
  void onCreated() override;
  void onCameraFrame() override;
};

}  // namespace shunting
