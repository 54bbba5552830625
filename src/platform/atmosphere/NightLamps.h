// Put on a street, a station, a village: while it is dark, the lamps below it shed light and the windows shine. That
// their bulbs glow needs no more than a sky.
#pragma once

#include "platform/drawing/Light.h"

namespace platform {

class NightLamps : public Component {
 public:
  List<std::string> lamps{"lamp"};            // objects by name
  List<std::string> windows{"lamp_windows"};  // some models hide theirs by day, with a scale of 0
  Color color{1, 0.82f, 0.55f, 1};
  float intensity = 4.5f;
  float range = 6.5f;

  DESCRIBED(NightLamps)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  void find(const SceneObject& object);

  List<Ref<Light>> lights_;
  List<Ref<SceneObject>> hiddenWindows_;
  bool lit_ = false;
};

}  // namespace platform
