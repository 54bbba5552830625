#include "presentation/sound/TrainTrackSoundSystem.h"

RECORD_DESCRIPTION(TrackAudioData, audioClips, volumeSpeed, pitchSpeed, pitch, volume, fade)
DESCRIPTION(TrainTrackSoundSystem, Component, _trackAudioData)
void TrainTrackSoundSystem::TrackAudioStop() {}
void TrainTrackSoundSystem::TrackChangeSound() {}
void TrainTrackSoundSystem::StopTrackChangeSound() {}
void TrainTrackSoundSystem::TrackChangeAudioStop() {}
void TrainTrackSoundSystem::StopAllSound() {}
void TrainTrackSoundSystem::EnableOtherSound() {}
void TrainTrackSoundSystem::StopOtherAudio() {}
void TrainTrackSoundSystem::TrackAudioSoundValue() {}
void TrainTrackSoundSystem::onEnabled() {}
void TrainTrackSoundSystem::onDisabled() {}
Sequence TrainTrackSoundSystem::SetUp() { co_return; }
void TrainTrackSoundSystem::EngineAudioPlay() {}
Sequence TrainTrackSoundSystem::TrackLoop() { co_return; }
Sequence TrainTrackSoundSystem::SwitchLoop() { co_return; }
Sequence TrainTrackSoundSystem::EngineLoop() { co_return; }
Sequence TrainTrackSoundSystem::ZoneLoop() { co_return; }
void TrainTrackSoundSystem::playZone() {}
bool TrainTrackSoundSystem::isOnSwitch() const { return {}; }
float TrainTrackSoundSystem::GetVolumeValue() const { return {}; }
float TrainTrackSoundSystem::SpeedUpTo30() const { return {}; }
void TrainTrackSoundSystem::TrackAudioPlay(Ref<TrainController>, const List<Ref<CompartmentController>>&) {}
