// Photo mode.
#pragma once

#include "platform/platform.h"

// stand-in: the photo panel; no button leads here yet
class Screenshot : public Component {
 public:
  Ref<SceneObject> Container;

  void initialize() {}
  Sequence EndGameShare() { co_return; }

  DESCRIBED(Screenshot)
};
