/*
 * Keeps the clock of one playback. play() starts it and registers the source with SoundSystem,
 * whose update() calls advance() until the clip ends or stop() is called. Stopping only resets the
 * source's own state; the next update() takes it off the list.
 */
#include "platform/sound/SoundSource.h"

#include <algorithm>
#include <cmath>

#include "platform/sound/SoundSystemInternal.h"

namespace platform {

DESCRIPTION(SoundSource, Component, clip, loop, playOnCreation, volume, pitch, priority, group, spatialBlend,
            minDistance, maxDistance, dopplerLevel, play, stop)

void SoundSource::play() {
  if (!active()) return;
  static long long starts = 0;
  playing_ = clip;
  position_ = 0;
  start_ = ++starts;
  begun_ = false;
  motion_ = {object().position()};
  // Comes last, because for a loop include() may move position_ away from the 0 set above.
  if (playing_) SoundSystem::include(*this);
}

void SoundSource::stop() {
  playing_ = nullptr;
  position_ = 0;
}

void SoundSource::onEnabled() {
  if (playOnCreation) play();
}

void SoundSource::advance(double seconds) {
  begun_ = true;
  position_ += seconds * std::max(pitch, 0.0f);
  double length = playing_->length();
  if (position_ < length) return;
  if (loop) {
    // A long frame can pass the end several times: with a length of 2 s, 6.9 becomes 0.9.
    position_ = std::fmod(position_, length);
    return;
  }
  stop();
  if (once_) object().destroy();
}

void SoundSource::lastSamples(int channel, std::span<float> samples) const {
  std::fill(samples.begin(), samples.end(), 0.0f);
  if (!playing_) return;
  int channels = playing_->channels();
  auto end = static_cast<std::int64_t>(position_ * playing_->rate());
  auto count = std::min<std::int64_t>(end, static_cast<std::int64_t>(samples.size()));
  std::vector<std::int16_t> frames(static_cast<std::size_t>(count * channels));
  playing_->copyFrames(end - count, frames, false);
  float scale = clamp01(volume) / 32768;
  // Aligned to the end: 4000 frames played and 4096 asked for leave 96 zeros in front.
  auto to = samples.end() - count;
  for (std::int64_t i = 0; i < count; ++i)
    to[i] = scale * frames[static_cast<std::size_t>(i * channels + std::clamp(channel, 0, channels - 1))];
}

void playAt(const Asset<SoundClip>& clip, Vector3 point, float volume) {
  // Without a clip the object would stay for good, as advance() is what destroys it.
  if (!clip) return;
  Ref<SceneObject> object = SceneObject::make("Sound");
  object->setPosition(point);
  Ref<SoundSource> source = object->add<SoundSource>();
  source->clip = clip;
  source->volume = volume;
  source->spatialBlend = 1;
  source->once_ = true;
  source->play();
}

}  // namespace platform
