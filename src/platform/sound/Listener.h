// The ears of the game, usually on a camera. One hears: the last that was switched on, of those that still are.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class Listener : public Component {
 public:
  // How loud everything is, from 0 to 1.
  static inline float volume = 1;

  // None where nobody hears.
  static Ref<Listener> hearing();

  void onEnabled() override;
  void onDisabled() override;

  DESCRIBED(Listener)
};

}  // namespace platform
