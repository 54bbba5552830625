/*
 * Plays one clip at a time by keeping a clock for it, and reads back the latest samples for
 * meters. play() notes the clip and registers with SoundTurn, whose turn in the frame then calls
 * advance() until the clip runs out or stop() clears playing_. Nothing here touches the audio
 * device.
 */
#include "platform/sound/Speaker.h"

#include <algorithm>
#include <cmath>

#include "platform/sound/SoundTurnInternal.h"

namespace platform {

DESCRIPTION(Speaker, Component, clip, loop, playOnCreation, volume, pitch, priority, group, spatialBlend, minDistance,
            maxDistance, dopplerLevel, play, stop)

void Speaker::play() {
  if (!active()) return;
  static long long starts = 0;
  playing_ = clip;
  position_ = 0;
  // Voices match sounds by this number, so a restart counts as a new sound: the old voice ends
  // while another begins at 0.
  start_ = ++starts;
  begun_ = false;
  motion_ = {object().position()};
  if (playing_) SoundTurn::include(*this);
}

void Speaker::stop() {
  playing_ = nullptr;
  position_ = 0;
}

void Speaker::onEnabled() {
  if (playOnCreation) play();
}

void Speaker::advance(double seconds) {
  begun_ = true;
  position_ += seconds * std::max(pitch, 0.0f);
  double length = playing_->length();
  if (position_ < length) return;
  if (loop) {
    // Keeps the overshoot, so that the loop stays in time: with a clip of 2 s, 2.03 goes on at
    // 0.03.
    position_ = std::fmod(position_, length);
    return;
  }
  stop();
  if (once_) object().destroy();
}

void Speaker::lastSamples(int channel, std::span<float> samples) const {
  std::fill(samples.begin(), samples.end(), 0.0f);
  if (!playing_) return;
  int channels = playing_->channels();
  auto end = static_cast<std::int64_t>(position_ * playing_->rate());
  // Shortly after the start there are fewer frames than asked for. At 0.0625 s and 8000 frames a
  // second, 500 fill the end of 1024 samples, and the first 524 stay 0.
  auto count = std::min<std::int64_t>(end, static_cast<std::int64_t>(samples.size()));
  std::vector<std::int16_t> frames(static_cast<std::size_t>(count * channels));
  playing_->copyFrames(end - count, frames, false);
  float scale = clamp01(volume) / 32768;
  auto to = samples.end() - count;
  for (std::int64_t i = 0; i < count; ++i)
    to[i] = scale * frames[static_cast<std::size_t>(i * channels + std::clamp(channel, 0, channels - 1))];
}

void playAt(const Asset<SoundClip>& clip, Vector3 point, float volume) {
  if (!clip) return;
  Ref<SceneObject> object = SceneObject::make("Sound");
  object->setPosition(point);
  Ref<Speaker> speaker = object->add<Speaker>();
  speaker->clip = clip;
  speaker->volume = volume;
  speaker->spatialBlend = 1;
  speaker->once_ = true;
  speaker->play();
}

}  // namespace platform
