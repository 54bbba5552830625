#include "presentation/TrainTrackSoundSystem.h"

RECORD_DESCRIPTION(TrackAudioData, audioClips, volumeSpeed, pitchSpeed, pitch, volume, fade)
DESCRIPTION(TrainTrackSoundSystem, Component, _trackAudioData)
DESCRIPTION(TrainSoundManager, Component, _trainTrackSoundSystem)
