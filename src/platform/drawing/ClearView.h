// On a camera outside the train: scenery close in front of it dissolves, so that no mast or tree hides the train.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class ClearView : public Component {
 public:
  float ahead = 0;  // world units; 0 for a camera in the train

  DESCRIBED(ClearView)
};

}  // namespace platform
