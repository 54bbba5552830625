/*
 * Registers the horn data of an engine with its fields by name.
 */
#include "presentation/sound/EngineSoundInfo.h"

RECORD_DESCRIPTION(HornSoundClip, isLoop, soundClip, soundSplitType)
RECORD_DESCRIPTION(HornSoundInfo, hornSoundInfo, soundSFunctionStatus)
DESCRIPTION(EngineSoundInfo, Component, hornClip, doubleHornClip, hornSoundInfo)
