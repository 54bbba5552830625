#include "presentation/sound/InGameAudioController.h"

DESCRIPTION(InGameAudioController, Component)
