// A recorded sound: an Ogg Vorbis file with one or two channels. It is unpacked while it plays. Short ones keep what
// was unpacked; longer ones don't, so that an hour of music costs no memory.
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
  int rate() const { return rate_; }  // frames a second; a frame holds a sample for each channel
  std::int64_t frameCount() const { return frames_; }
  // Copies frames from there on, silence beyond the end. A looping clip goes on at its start. Safe on any thread.
  void copyFrames(std::int64_t from, std::span<std::int16_t> to, bool loop);

 private:
  struct Packed;
  SoundClip() = default;
  std::int64_t copyPart(std::int64_t from, std::span<std::int16_t> to);
  void unpack(std::int64_t from, std::span<std::int16_t> to);

  std::string name_;
  int channels_ = 0, rate_ = 0;
  std::int64_t frames_ = 0;
  std::mutex mutex_;
  std::unique_ptr<Packed> packed_;
  std::vector<std::int16_t> samples_;  // of a short clip, as far as it was played
};

}  // namespace platform
