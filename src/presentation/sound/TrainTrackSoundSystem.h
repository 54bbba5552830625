// The running sound of one vehicle: wheels on rails, switches, the engine, and on coaches bridges and tunnels. Each is
// made of looping bands whose volume and pitch follow the speed.
#pragma once

#include "platform/platform.h"

class CompartmentController;
class TrainController;

// One band. Every pair is a range; speeds are in km/h.
struct TrackAudioData {
  Ref<SoundSource> audioClips;
  Vector2 volumeSpeed, volume;  // the band's speeds, and its volume at both ends
  Vector2 pitchSpeed, pitch;
  Vector2 fade;  // where it fades out, in percent above its upper speed
  float currentVolume = 0, currentPitch = 0;
  DESCRIBED_RECORD
};

class TrainTrackSoundSystem : public Component {
 public:
  List<TrackAudioData> _trackAudioData;  // the fastest last
  List<TrackAudioData> _trackChangeAudio, _engineAudioData;
  List<TrackAudioData> _loadAudioData;  // engine bands that sound only as far as the throttle is open
  Ref<SoundSource> bridge, tunnel;      // made at the start where a coach has none
  float SpeedValue = 0;                 // for TrackAudioSoundValue

  bool isCompartment = false, isPlayer = false;
  bool isIntialize = false;
  float speed = 0, top_Speed = 0;

  // Restarts track and switch sound. With a controller it also remembers the train and starts the engine sound.
  void TrackAudioPlay(Ref<TrainController> trainController = nullptr,
                      const List<Ref<CompartmentController>>& compartmentControllers = {});
  void TrackAudioStop();
  void EngineAudioStop();

  void TrackChangeSound();      // starts listening for switches
  void StopTrackChangeSound();  // silences the switch bands until the next frame on a switch
  void TrackChangeAudioStop();  // and stops listening
  void StopAllSound();          // track and switch

  // Bridge and tunnel sound, on coaches only.
  void EnableOtherSound();
  void StopOtherAudio();

  // Gives the clip "Fast" to the track bands that hold "Mid_Fast".
  void useFastClip();
  // For tuning: stretches all bands so that the fastest ends at SpeedValue. The game does not use it.
  void TrackAudioSoundValue();

  DESCRIBED(TrainTrackSoundSystem)

 protected:
  void onStart() override { start(SetUp()); }
  void onEnabled() override;
  void onDisabled() override;

 private:
  Sequence SetUp();
  void EngineAudioPlay();
  Sequence TrackLoop();
  Sequence SwitchLoop();
  Sequence EngineLoop();
  Sequence ZoneLoop();
  void playZone();
  bool isOnSwitch() const;
  float trainSpeed() const;  // km/h
  float throttle() const;
  float GetVolumeValue() const;
  float SpeedUpTo30() const;

  Ref<TrainController> _playerTrainController;
  List<Ref<CompartmentController>> _playercompartmentCountroller;
  SequenceHandle trackAudioPlayRoutine, trackChangeSoundPlay, engineAudioPlayRoutine, SpecialSound;
};
