/*
 * Drives the playing sources and turns them into what the output voices play. SoundSource::play()
 * enters a source through include(); update() then advances the clocks, drops finished sources
 * and, if there are voices, has heard() compute volume, direction and pitch for the current
 * listener. Clocks run before the check for voices, so clips also end without audio output.
 */
#include "platform/sound/SoundSystemInternal.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <vector>

#include "platform/basics/WorldScale.h"
#include "platform/drawing/Display.h"
#include "platform/sound/AlwaysAudible.h"

namespace platform {

namespace {

// Holds a source at most once. Stopped or destroyed sources may stay in it until the next
// update().
List<Ref<SoundSource>> playing;
std::unique_ptr<Voices> voices;
bool chosen = false;  // set by a test, or once opening the device was tried

constexpr float speedOfSound = 343 * unitsPerTrueMetre;

// For example, -20 dB gives 0.1.
float ofDecibels(float decibels) { return decibels > -80 ? std::pow(10.0f, decibels / 20) : 0; }

float groupVolume(const SoundSource& source) {
  const Mixer* mixer = source.group ? source.group->mixer.get() : nullptr;
  return mixer ? ofDecibels(mixer->MasterVolume) : 1;
}

// Linear distance attenuation.
float attenuation(const SoundSource& source, float distance) {
  if (distance <= source.minDistance) return 1;
  if (distance >= source.maxDistance) return 0;
  // Here the distance lies strictly between the two, so the divisor is positive. From 10 to 110, a
  // distance of 60 gives 0.5.
  return (source.maxDistance - distance) / (source.maxDistance - source.minDistance);
}

}  // namespace

void SoundSource::Motion::follow(Vector3 now) {
  constexpr float fastest = 150;  // anything faster is a teleport
  Vector3 step = frameTime() > 0 ? (now - place) / frameTime() : Vector3();
  // Smoothed, because objects moved by physics stand still in frames without a physics step.
  if (length(step) < fastest) velocity = blend(velocity, step, 0.2f);
  place = now;
}

// Loops of one clip that run in step would sound like one, so each begins in the middle of the widest gap between them.
void SoundSystem::include(SoundSource& source) {
  std::vector<double> twins;
  for (const Ref<SoundSource>& other : playing)
    if (other && other.get() != &source && other->playing_ == source.playing_) twins.push_back(other->position_);
  if (source.loop && !twins.empty()) {
    std::ranges::sort(twins);
    const double length = source.playing_->length();
    // The first twin again, one length later, closes the circle. With a length of 8 and twins at 1
    // and 3, the gaps are 2 and 6, so the source starts at 3 + 6 / 2 = 6.
    twins.push_back(twins.front() + length);
    double widest = 0;
    for (std::size_t i = 1; i < twins.size(); ++i) {
      const double gap = twins[i] - twins[i - 1];
      if (gap <= widest) continue;
      widest = gap;
      source.position_ = std::fmod(twins[i - 1] + gap / 2, length);
    }
  }
  if (!playing.contains(source)) playing.add(source);
}

void SoundSystem::useVoices(std::unique_ptr<Voices> other) {
  voices = std::move(other);
  // Null voices clear the flag, so the next update() with an open display tries the device again.
  chosen = voices != nullptr;
}

void SoundSystem::listen(std::span<float> samples) { voices->listen(samples); }

// Seconds since the last update. Sound runs in real time, and a device keeps playing through a long frame.
double SoundSystem::elapsed() {
  static auto last = std::chrono::steady_clock::now();
  auto now = std::chrono::steady_clock::now();
  double passed = std::chrono::duration<double>(now - last).count();
  last = now;
  return Display::isOpen() ? passed : realFrameTime();
}

void SoundSystem::update() {
  if (!chosen && Display::isOpen()) {
    voices = Voices::ofDevice();
    chosen = true;
  }
  double seconds = elapsed();
  // Works on a copy, so that the list may change while sources advance. A source in its first
  // frame advances by 0, which lets it be heard from its starting position.
  for (const Ref<SoundSource>& source : List<Ref<SoundSource>>(playing))
    if (source && source->isPlaying()) source->advance(source->begun_ ? seconds : 0);
  std::erase_if(playing, [](const Ref<SoundSource>& source) { return !source || !source->isPlaying(); });
  if (!voices) return;

  static SoundSource::Motion listenerMotion;
  std::vector<HeardSound> sounds;
  if (Ref<Listener> listener = Listener::hearing()) {
    listenerMotion.follow(listener->object().position());
    for (const Ref<SoundSource>& source : playing)
      sounds.push_back(heard(*source, listener->object().world(), listenerMotion));
  }
  voices->play(std::move(sounds));
}

HeardSound SoundSystem::heard(SoundSource& source, const Matrix& head, const SoundSource::Motion& listenerMotion) {
  source.motion_.follow(source.object().position());
  Vector3 way = source.motion_.place - listenerMotion.place;
  float blend = clamp01(source.spatialBlend);
  HeardSound sound{source.start_, source.playing_, source.position_, source.loop};
  const float master = Listener::volume < 1 && !source.object().find<AlwaysAudible>() ? clamp01(Listener::volume) : 1;
  // Mixes 2D and 3D: with a blend of 0.5 and an attenuation of 0.2 the last factor is 0.5 + 0.1 =
  // 0.6.
  sound.volume =
      clamp01(source.volume) * master * groupVolume(source) * (1 - blend + blend * attenuation(source, length(way)));
  sound.priority = source.priority;
  sound.spatialBlend = blend;

  Vector3 direction = normalized(way);
  sound.direction = normalized(Vector3{dot(direction, head.x), dot(direction, head.y), dot(direction, head.z)});
  // Doppler effect.
  float approach = dot(listenerMotion.velocity - source.motion_.velocity, direction) * source.dopplerLevel * blend;
  // approach is positive when listener and source close in, which raises the pitch: at a tenth of
  // the speed of sound the factor is 1.1. The limits keep the shift within an octave either way.
  sound.pitch = std::max(source.pitch, 0.0f) * std::clamp(1 + approach / speedOfSound, 0.5f, 2.0f);
  return sound;
}

}  // namespace platform
