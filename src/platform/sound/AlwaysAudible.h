// Exempts the sound sources on its object from the listener's master volume: for what must be heard in a muted pause.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class AlwaysAudible : public Component {
 public:
  DESCRIBED(AlwaysAudible)
};

}  // namespace platform
