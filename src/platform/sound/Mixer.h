// Volume control for groups of sound sources. A source names a group; the group names its mixer.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class Mixer : public Component {
 public:
  // In decibels: 0 leaves the sounds as they are, -80 and less silences them. May change in every frame.
  float MasterVolume = 0;

  DESCRIBED(Mixer)
};

class MixerGroup : public Component {
 public:
  Ref<Mixer> mixer;

  DESCRIBED(MixerGroup)
};

}  // namespace platform
