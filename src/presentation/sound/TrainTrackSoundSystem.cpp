/*
 * Mixes the running sound of one vehicle from looping clips, each of which covers a band of
 * speeds: wheels on the track, clatter on switches, the engine and its load, and for coaches
 * bridges and tunnels. TrackAudioPlay receives the train's controllers and starts EngineLoop,
 * SwitchLoop and TrackLoop; EnableOtherSound starts ZoneLoop. The loops run side by side and set
 * volume and pitch from the train's speed, which TrackLoop stores for SwitchLoop to use. SetUp
 * waits for isIntialize and must have finished before a coach can sound its zones.
 */
#include "presentation/sound/TrainTrackSoundSystem.h"

#include "content/EngineInfo.h"
#include "network/followers/CompartmentController.h"
#include "network/followers/TrainController.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/SoundObjectData.h"
#include "presentation/sound/TripVolumes.h"
#include "presentation/weather/WeatherInitialiser.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/PhysicalPosition.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

RECORD_DESCRIPTION(TrackAudioData, audioClips, volumeSpeed, pitchSpeed, pitch, volume, fade)
DESCRIPTION(TrainTrackSoundSystem, Component, _trackAudioData, _trackChangeAudio, _engineAudioData, _loadAudioData,
            bridge, tunnel, SpeedValue, TrackAudioSoundValue)

namespace {

constexpr float muffled = 0.55f;  // inside the train, beside the clatter of a switch, and of other trains
constexpr Vector2 engineVolume{0.2f, 0.3f};
constexpr float loadPerSecond = 0.8f;  // how fast the engine's effort follows the throttle
constexpr float zonePeriod = 0.15f;    // seconds
constexpr float crawl = 0.01f;         // km/h

bool within(float value, Vector2 range) { return value >= range.x && value <= range.y; }
float across(float value, Vector2 from, Vector2 to) { return remap(value, from.x, from.y, to.x, to.y); }
Vector2 reversed(Vector2 range) { return {range.y, range.x}; }
// The fade is given in percent of the band's upper speed: with an upper end of 50 and a fade of 0
// to 10, the zone runs from 50 to 55.
Vector2 fadeZone(const TrackAudioData& band, Vector2 speeds) {
  return {speeds.y * (1 + band.fade.x / 100), speeds.y * (1 + band.fade.y / 100)};
}

// Copies what the source really has into the band's fields, so it must follow each change to the
// source.
void mirror(TrackAudioData& band) {
  band.currentVolume = band.audioClips->volume;
  band.currentPitch = band.audioClips->pitch;
}

void silence(SoundSource& source) {
  source.stop();
  source.volume = source.pitch = 0;
}

void silence(List<TrackAudioData>& bands) {
  for (TrackAudioData& band : bands) {
    if (!band.audioClips) continue;  // the vehicle is being destroyed
    silence(*band.audioClips);
    mirror(band);
  }
}

void startIfSilent(SoundSource& source) {
  if (source.isPlaying()) return;
  // Zeroed before playing, so that the source does not start with values left from its last run;
  // the callers then set the right ones.
  source.volume = source.pitch = source.dopplerLevel = 0;
  source.play();
}

// Example: a band from 20 to 40 with volumes 0.2 to 0.6 gives 0.4 at speed 30, and 0.22 once a
// loudness of 0.55 is applied.
void followSpeed(TrackAudioData& band, float speed, float loudness, float pitchFactor = 1) {
  startIfSilent(*band.audioClips);
  band.audioClips->volume = across(speed, band.volumeSpeed, band.volume) * loudness;
  band.audioClips->pitch = across(speed, band.pitchSpeed, band.pitch) * pitchFactor;
  mirror(band);
}

// A band also starts inside its fade zone: a slowing train fades it in there, instead of meeting it at full volume.
void playTrackBand(TrackAudioData& band, float speed, float loudness, float pitchFactor) {
  if (within(speed, band.volumeSpeed)) return followSpeed(band, speed, loudness, pitchFactor);
  SoundSource& source = *band.audioClips;
  const Vector2 volumeZone = fadeZone(band, band.volumeSpeed), pitchZone = fadeZone(band, band.pitchSpeed);
  if (within(speed, volumeZone)) {
    startIfSilent(source);
    // The reversed range makes the volume fall as speed rises: in a zone from 50 to 55 with
    // volumes 0.2 to 0.8, speed 52.5 gives 0.5.
    source.volume = across(speed, volumeZone, reversed(band.volume)) * loudness;
    // Pitch has a zone of its own that need not match the volume's. Outside it the band's normal
    // curve applies, with the speed capped at its upper end.
    source.pitch = pitchFactor * (within(speed, pitchZone)
                                      ? across(speed, pitchZone, reversed(band.pitch))
                                      : across(std::min(speed, band.pitchSpeed.y), band.pitchSpeed, band.pitch));
  } else if (source.isPlaying()) {
    // Beyond the zone the band rests at its lowest volume. The next line stops it if that is 0, so
    // a band with a higher minimum goes on sounding.
    if (speed > volumeZone.y) source.volume = band.volume.x * loudness;
    if (source.volume <= 0 || speed == 0 || source.volume > 1) silence(source);
  }
  mirror(band);
}

Ref<SoundSource> zoneSource(Ref<SoundSource> source, SceneObject& coach, const char* name,
                            const Asset<SoundClip>& clip) {
  // A source from an earlier SetUp is used again, so the coach does not collect duplicates.
  if (!source) source = SceneObject::make(name, coach)->add<SoundSource>();
  source->clip = clip;
  source->loop = true;
  source->playOnCreation = false;
  source->spatialBlend = 1;
  source->minDistance = 10;
  source->maxDistance = 30;
  silence(*source);
  return source;
}

// Empties the handle as well, because TrackChangeSound takes a set handle to mean that its loop is
// running.
void stop(SequenceHandle& loop) { std::exchange(loop, nullptr).stop(); }

}  // namespace

Sequence TrainTrackSoundSystem::SetUp() {
  co_await until([this] { return isIntialize; });
  top_Speed = std::trunc(trip().engineClass->GetSpecTotalValue(SpecType::TopSpeed));
  useFastClip();
  // An engine therefore has no bridge or tunnel source, and EnableOtherSound does nothing for it.
  if (!isCompartment) co_return;
  bridge = zoneSource(bridge, object(), "Bridge_Sound", hub().bridgeSound);
  tunnel = zoneSource(tunnel, object(), "tunnel_Sound", hub().tunnelSound);
  EnableOtherSound();
}

void TrainTrackSoundSystem::useFastClip() {
  for (const TrackAudioData& band : _trackAudioData)
    if (band.audioClips && band.audioClips->clip && band.audioClips->clip->name() == "Mid_Fast")
      band.audioClips->clip = Asset<SoundClip>::load("sounds/train/track_fast.ogg");
}

void TrainTrackSoundSystem::onEnabled() {
  const Ref<PhysicalPosition> unit = object().findAbove<PhysicalPosition>();
  // Zones are left off for AI trains, since playZone works with the speed of the player's train.
  if (isIntialize && unit && !unit->isAI) EnableOtherSound();
}

void TrainTrackSoundSystem::onDisabled() {
  if (!isIntialize) return;
  StopOtherAudio();
  StopAllSound();
}

// The reasons for muffling do not add up: with the slider at 0.8 the result is 0.44 whether one or
// all three apply.
float TrainTrackSoundSystem::GetVolumeValue() const {
  using enum CameraPermitType;
  const CameraPermitType view = cameras().currentallAngle;
  const bool inside = view == Dashboard || view == Driver || view == Seated || view == Standing;
  const bool clatters =
      std::ranges::any_of(_trackChangeAudio, [](const TrackAudioData& band) { return band.audioClips->isPlaying(); });
  const bool isAnothers = _playerTrainController && !_playerTrainController->isPlayer;
  return trackSlider() * (inside || clatters || isAnothers ? muffled : 1);
}

// Track ---------------------------------------------------------------------------------------------------------------

void TrainTrackSoundSystem::TrackAudioPlay(Ref<TrainController> trainController,
                                           const List<Ref<CompartmentController>>& compartmentControllers) {
  // A call without a controller, as from findNearbyObject, keeps the known train and leaves its
  // engine loop undisturbed.
  if (trainController) {
    _playerTrainController = trainController;
    _playercompartmentCountroller = compartmentControllers;
    EngineAudioPlay();
  }
  // Ends an earlier TrackLoop, so that two never drive the same bands.
  StopAllSound();
  TrackChangeSound();
  trackAudioPlayRoutine = start(TrackLoop());
}

void TrainTrackSoundSystem::TrackAudioStop() {
  stop(trackAudioPlayRoutine);
  silence(_trackAudioData);
}

void TrainTrackSoundSystem::StopAllSound() {
  TrackAudioStop();
  StopTrackChangeSound();
}

Sequence TrainTrackSoundSystem::TrackLoop() {
  for (;;) {
    speed = trainSpeed();
    const float loudness = GetVolumeValue();
    for (TrackAudioData& band : _trackAudioData) playTrackBand(band, speed, loudness, SpeedUpTo30());
    co_await nextFrame;
  }
}

// Slows the wheels' beat down to a halt.
float TrainTrackSoundSystem::SpeedUpTo30() const {
  // Speed 10 gives a pitch factor of 0.35 and a halt gives 0.
  if (speed <= 20) return remap(speed, 0, 20, 0, 0.7f);
  return speed <= 30 ? remap(speed, 0, 30, 0.7f, 1) : 1;
}

// Switches ------------------------------------------------------------------------------------------------------------

void TrainTrackSoundSystem::TrackChangeSound() {
  if (!trackChangeSoundPlay) trackChangeSoundPlay = start(SwitchLoop());
}

// Silences the clips but leaves SwitchLoop running; TrackChangeAudioStop ends the loop too.
void TrainTrackSoundSystem::StopTrackChangeSound() { silence(_trackChangeAudio); }

void TrainTrackSoundSystem::TrackChangeAudioStop() {
  stop(trackChangeSoundPlay);
  StopTrackChangeSound();
}

// One controller on a connecting spline is enough to make each vehicle of the train clatter. Empty
// references are skipped.
bool TrainTrackSoundSystem::isOnSwitch() const {
  const auto onSwitch = [](const auto& point) { return point && point->is_connecting_spline; };
  return onSwitch(_playerTrainController) || std::ranges::any_of(_playercompartmentCountroller, onSwitch);
}

Sequence TrainTrackSoundSystem::SwitchLoop() {
  for (;;) {
    if (isOnSwitch()) {
      // On a switch at a standstill volume and pitch are 0 while the clips stay started, so the
      // clatter returns as soon as the train moves.
      const float moves = speed > 0 ? 1 : 0;
      for (TrackAudioData& band : _trackChangeAudio) followSpeed(band, speed, GetVolumeValue() * moves, moves);
    } else {
      StopTrackChangeSound();
    }
    co_await nextFrame;
  }
}

// The engine ----------------------------------------------------------------------------------------------------------

void TrainTrackSoundSystem::EngineAudioPlay() {
  // A vehicle without engine bands never starts the loop.
  if (_engineAudioData.empty()) return;
  stop(engineAudioPlayRoutine);
  silence(_engineAudioData);
  // Stretches the first band down to 0, so that it covers the standing engine.
  _engineAudioData[0].volumeSpeed.x = _engineAudioData[0].pitchSpeed.x = 0;
  for (TrackAudioData& band : _engineAudioData) {
    // Replaces the volumes set in the band's data with one common range.
    band.volume = engineVolume;
    band.audioClips->priority = 0;
  }
  engineAudioPlayRoutine = start(EngineLoop());
}

void TrainTrackSoundSystem::EngineAudioStop() {
  stop(engineAudioPlayRoutine);
  silence(_engineAudioData);
  silence(_loadAudioData);
}

// Only an AI train with an AITrainManager has its own speed; in all other cases the player's is
// used, even before a controller is known.
float TrainTrackSoundSystem::trainSpeed() const {
  const bool isAi = _playerTrainController && !_playerTrainController->isPlayer;
  const Ref<AITrainManager> driver = isAi ? _playerTrainController->object().find<AITrainManager>() : nullptr;
  return driver ? driver->speed : PlayerTrainManager::speed;
}

Sequence TrainTrackSoundSystem::EngineLoop() {
  for (float load = 0; _playerTrainController;) {
    const float own = trainSpeed();
    const float loudness = GetVolumeValue();
    for (TrackAudioData& band : _engineAudioData)
      if (own <= band.volumeSpeed.y) followSpeed(band, own, loudness);
    // The load trails the lever: from 0 to full throttle takes 1 / 0.8 = 1.25 seconds.
    load = moveTowards(load, throttle(), loadPerSecond * frameTime());
    for (TrackAudioData& band : _loadAudioData) followSpeed(band, own, loudness * load);
    co_await nextFrame;
  }
}

// Reads _playerTrainController unchecked, relying on the test in EngineLoop. A result of 0 keeps
// the load bands playing without volume.
float TrainTrackSoundSystem::throttle() const {
  const Ref<DrivingController> levers = hub().drivingControls;
  return levers && _playerTrainController->isPlayer ? clamp01(levers->accCounterTranslation) : 0;
}

// Bridges and tunnels -------------------------------------------------------------------------------------------------

void TrainTrackSoundSystem::EnableOtherSound() {
  if (!isCompartment || !bridge || !tunnel) return;
  // Ends a ZoneLoop that is already running, so repeated calls do not pile up.
  StopOtherAudio();
  SpecialSound = start(ZoneLoop());
}

void TrainTrackSoundSystem::StopOtherAudio() {
  // The loop is stopped before the sources, or it could start them again.
  stop(SpecialSound);
  for (const Ref<SoundSource>& source : {bridge, tunnel})
    if (source) silence(*source);
}

Sequence TrainTrackSoundSystem::ZoneLoop() {
  for (;;) {
    playZone();
    co_await seconds(zonePeriod);
  }
}

void TrainTrackSoundSystem::playZone() {
  const auto& zones = hub().weatherInitialiser->OtherSound;
  // The first zone in the list whose box holds the coach's position wins where several overlap.
  // Zones that have been destroyed are skipped.
  const auto zone = std::ranges::find_if(zones, [here = object().position()](const Ref<SoundObjectData>& candidate) {
    return candidate && candidate->_collid->bounds().contains(here);
  });
  const float trainSpeed = PlayerTrainManager::speed;
  // Both kinds are visited each time, so that passing from a bridge into a tunnel silences the one
  // and starts the other.
  for (const auto& [kind, source] : {std::pair(Sound_Type::Bridge, bridge), std::pair(Sound_Type::Tunnel, tunnel)}) {
    if (zone == zones.end() || (*zone)->soundType != kind || trainSpeed <= crawl) {
      silence(*source);
      continue;
    }
    if (!source->isPlaying()) source->play();
    // With a top speed of 100, speed 50 gives about half the slider's volume and a pitch of about
    // 1.2.
    source->volume = remap(trainSpeed, crawl, top_Speed, 0, 1) * trackSlider();
    source->pitch = remap(trainSpeed, crawl, top_Speed, 1, 1.4f);
  }
}

void TrainTrackSoundSystem::TrackAudioSoundValue() {
  // Worked out before the loop changes the last band, and needs at least one track band. If that
  // ends at 100 and SpeedValue is 150, the factor is 1.5 and a band from 20 to 40 becomes 30 to
  // 60.
  const float stretch = SpeedValue / _trackAudioData.back().volumeSpeed.y;
  for (List<TrackAudioData>* bands : {&_trackAudioData, &_engineAudioData, &_loadAudioData})
    for (TrackAudioData& band : *bands) {
      band.volumeSpeed *= stretch;
      band.pitchSpeed *= stretch;
    }
  // Switch bands keep their lower end and merely reach up to the new top speed.
  for (TrackAudioData& band : _trackChangeAudio) band.volumeSpeed.y = band.pitchSpeed.y = SpeedValue;
}
