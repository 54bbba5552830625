// An Ogg Vorbis clip, mono or stereo, decoded during playback. Short clips cache their samples; long ones are streamed.
#pragma once

#include <cstdint>
#include <mutex>
#include <span>

#include "platform/assets/Asset.h"

namespace platform {

class SoundClip : public AssetData {
 public:
  static std::shared_ptr<SoundClip> read(const std::string& bytes, const std::string& name);
  ~SoundClip() override;

  // Its file's name without folder and ending: "Mid_Fast".
  const std::string& name() const { return name_; }
  double length() const { return static_cast<double>(frames_) / rate_; }  // in seconds

  int channels() const { return channels_; }
  int rate() const { return rate_; }  // the sample rate, in frames per second
  std::int64_t frameCount() const { return frames_; }
  // Copies interleaved frames starting at `from`. Past the end it wraps if `loop`, otherwise writes silence.
  // Thread-safe.
  void copyFrames(std::int64_t from, std::span<std::int16_t> to, bool loop);

 private:
  struct Decoder;
  SoundClip() = default;
  std::int64_t copyPart(std::int64_t from, std::span<std::int16_t> to);
  void decode(std::int64_t from, std::span<std::int16_t> to);

  std::string name_;
  int channels_ = 0, rate_ = 0;
  std::int64_t frames_ = 0;
  std::mutex mutex_;
  std::unique_ptr<Decoder> decoder_;
  std::vector<std::int16_t> samples_;  // a short clip's samples, as far as decoded
};

}  // namespace platform
