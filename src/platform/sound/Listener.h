// The audio listener, usually on a camera. Of several, the active one that was enabled last is used.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class Listener : public Component {
 public:
  // Master volume, 0 to 1.
  static inline float volume = 1;

  // The listener in use, or null.
  static Ref<Listener> hearing();

  void onEnabled() override;
  void onDisabled() override;

  DESCRIBED(Listener)
};

}  // namespace platform
