// Shows a model's lit windows only while lamps are on, by scaling them. Models get it on a node named "lamp_windows"
// whose scale is 0: panes that would hide the inside of a coach by day.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class NightWindows : public Component {
 public:
  static bool marks(const std::string& node, Vector3 scale) { return node == "lamp_windows" && scale == Vector3{}; }

  DESCRIBED(NightWindows)

 protected:
  void onLateFrame() override;
};

}  // namespace platform
