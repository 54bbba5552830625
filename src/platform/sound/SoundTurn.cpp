#include "platform/sound/SoundTurnInternal.h"

#include <chrono>
#include <cmath>

#include "platform/drawing/Display.h"

namespace platform {

// Where the listener is and how it moves, in the world.
struct Ears {
  Matrix place;
  Vector3 velocity;
};

namespace {

List<Ref<Speaker>> playing;
std::unique_ptr<Voices> voices;
bool chosen = false;  // by a test, or tried in vain

constexpr float speedOfSound = 343;
// What moves faster did not travel but was put elsewhere.
constexpr float fastest = 150;

Vector3 velocity(Vector3 now, Vector3 before) {
  Vector3 step = frameTime() > 0 ? (now - before) / frameTime() : Vector3();
  return length(step) < fastest ? step : Vector3();
}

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

  static Vector3 lastEars;
  std::vector<HeardSound> sounds;
  if (Ref<Listener> listener = Listener::hearing()) {
    Ears ears{listener->object().world(), velocity(listener->object().position(), lastEars)};
    lastEars = ears.place.origin;
    for (const Ref<Speaker>& speaker : playing) sounds.push_back(heard(*speaker, ears));
  }
  voices->play(std::move(sounds));
}

HeardSound SoundTurn::heard(Speaker& speaker, const Ears& ears) {
  Vector3 place = speaker.object().position();
  Vector3 way = place - ears.place.origin;
  float blend = clamp01(speaker.spatialBlend);
  HeardSound sound{speaker.start_, speaker.playing_, speaker.position_, speaker.loop};
  sound.volume = clamp01(speaker.volume) * clamp01(Listener::volume) * groupVolume(speaker) *
                 (1 - blend + blend * nearness(speaker, length(way)));
  sound.priority = speaker.priority;
  sound.spatialBlend = blend;

  Vector3 direction = normalized(way);
  sound.direction =
      normalized(Vector3{dot(direction, ears.place.x), dot(direction, ears.place.y), dot(direction, ears.place.z)});
  // Coming closer raises the pitch, going away lowers it.
  float approach = dot(ears.velocity - velocity(place, speaker.lastPlace_), direction) * speaker.dopplerLevel * blend;
  sound.pitch = std::max(speaker.pitch, 0.0f) * std::clamp(1 + approach / speedOfSound, 0.5f, 2.0f);
  speaker.lastPlace_ = place;
  return sound;
}

}  // namespace platform
