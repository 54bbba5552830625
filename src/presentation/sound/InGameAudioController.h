// The mixers of a trip.
#pragma once

#include "platform/platform.h"

// stand-in: the mixers and their ducking during conversations
class InGameAudioController : public Component {
 public:
  Ref<MixerGroup> _audioHornMixerGroup;

  void Initialized() {}

  DESCRIBED(InGameAudioController)
};
