#include "platform/sound/SoundTurnInternal.h"

#include <chrono>
#include <cmath>

#include "platform/basics/WorldScale.h"
#include "platform/drawing/Display.h"

namespace platform {

namespace {

List<Ref<Speaker>> playing;
std::unique_ptr<Voices> voices;
bool chosen = false;  // by a test, or tried in vain

constexpr float speedOfSound = 343 * unitsPerTrueMetre;

float ofDecibels(float decibels) { return decibels > -80 ? std::pow(10.0f, decibels / 20) : 0; }

float groupVolume(const Speaker& speaker) {
  const Mixer* mixer = speaker.group ? speaker.group->mixer.get() : nullptr;
  return mixer ? ofDecibels(mixer->MasterVolume) : 1;
}

// Full up to the first distance, evenly down to silence at the second.
float nearness(const Speaker& speaker, float distance) {
  if (distance <= speaker.minDistance) return 1;
  if (distance >= speaker.maxDistance) return 0;
  return (speaker.maxDistance - distance) / (speaker.maxDistance - speaker.minDistance);
}

}  // namespace

void Speaker::Motion::follow(Vector3 now) {
  constexpr float fastest = 150;  // what moves faster did not travel but was put elsewhere
  Vector3 step = frameTime() > 0 ? (now - place) / frameTime() : Vector3();
  // Evened out, since what physics moves stands still in some frames.
  if (length(step) < fastest) velocity = blend(velocity, step, 0.2f);
  place = now;
}

const bool SoundTurn::registered_ = atPhase(Phase::sound, take);

void SoundTurn::include(Speaker& speaker) {
  if (!playing.contains(speaker)) playing.add(speaker);
}

void SoundTurn::useVoices(std::unique_ptr<Voices> other) {
  voices = std::move(other);
  chosen = voices != nullptr;
}

void SoundTurn::listen(std::span<float> samples) { voices->listen(samples); }

// Sounds keep real time, whatever the game's time does. A device goes on playing through a long frame.
double SoundTurn::elapsed() {
  static auto last = std::chrono::steady_clock::now();
  auto now = std::chrono::steady_clock::now();
  double passed = std::chrono::duration<double>(now - last).count();
  last = now;
  return Display::isOpen() ? passed : realFrameTime();
}

void SoundTurn::take() {
  if (!chosen && Display::isOpen()) {
    voices = Voices::ofDevice();
    chosen = true;
  }
  double seconds = elapsed();
  for (const Ref<Speaker>& speaker : List<Ref<Speaker>>(playing))
    if (speaker && speaker->isPlaying()) speaker->advance(speaker->begun_ ? seconds : 0);
  std::erase_if(playing, [](const Ref<Speaker>& speaker) { return !speaker || !speaker->isPlaying(); });
  if (!voices) return;

  static Speaker::Motion ears;
  std::vector<HeardSound> sounds;
  if (Ref<Listener> listener = Listener::hearing()) {
    ears.follow(listener->object().position());
    for (const Ref<Speaker>& speaker : playing) sounds.push_back(heard(*speaker, listener->object().world(), ears));
  }
  voices->play(std::move(sounds));
}

HeardSound SoundTurn::heard(Speaker& speaker, const Matrix& head, const Speaker::Motion& ears) {
  speaker.motion_.follow(speaker.object().position());
  Vector3 way = speaker.motion_.place - ears.place;
  float blend = clamp01(speaker.spatialBlend);
  HeardSound sound{speaker.start_, speaker.playing_, speaker.position_, speaker.loop};
  sound.volume = clamp01(speaker.volume) * clamp01(Listener::volume) * groupVolume(speaker) *
                 (1 - blend + blend * nearness(speaker, length(way)));
  sound.priority = speaker.priority;
  sound.spatialBlend = blend;

  Vector3 direction = normalized(way);
  sound.direction = normalized(Vector3{dot(direction, head.x), dot(direction, head.y), dot(direction, head.z)});
  // Coming closer raises the pitch, going away lowers it.
  float approach = dot(ears.velocity - speaker.motion_.velocity, direction) * speaker.dopplerLevel * blend;
  sound.pitch = std::max(speaker.pitch, 0.0f) * std::clamp(1 + approach / speedOfSound, 0.5f, 2.0f);
  return sound;
}

}  // namespace platform
