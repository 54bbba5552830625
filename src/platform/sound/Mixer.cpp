/*
 * Lists the fields that belong to each mixer component's description: MasterVolume and mixer.
 */
#include "platform/sound/Mixer.h"

namespace platform {

DESCRIPTION(Mixer, Component, MasterVolume)
DESCRIPTION(MixerGroup, Component, mixer)

}  // namespace platform
