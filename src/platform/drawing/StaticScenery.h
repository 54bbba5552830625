// Put on an object whose parts never move or change: a village, a station, a wood. They are drawn together by region,
// which costs a few draw calls instead of thousands; from afar their simpler versions are, and small things vanish.
// A part that is switched off or taken away after all leaves the others and goes on by itself.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class StaticScenery : public Component {
 public:
  // How far the fine versions of its things show, as a share of what their size asks for: sleepers and rafters are lost
  // to the eye long before a track or a roof is small.
  float detail = 1;

  // Takes what hangs below an object that came later. What hangs below this one is taken before the first frame.
  static void take(const SceneObject& object);

  DESCRIBED(StaticScenery)

 protected:
  void onStart() override { take(object()); }
};

}  // namespace platform
