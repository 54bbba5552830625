#include "Recorder.h"

#include <fstream>
#include <vector>

#include "platform/platform.h"
#include "platform/sound/SoundSystemInternal.h"

namespace recorder {

namespace {

constexpr std::uint32_t rate = 48000, channels = 2;

std::vector<float> heard;

class Tape : public Voices {
 public:
  void play(std::vector<HeardSound> sounds) override {
    mixer_->play(std::move(sounds));
    due_ += double(realFrameTime()) * rate;
    const auto frames = static_cast<std::size_t>(due_);
    due_ -= double(frames);
    const std::size_t before = heard.size();
    heard.resize(before + channels * frames);
    mixer_->listen(std::span(heard).subspan(before));
  }
  void listen(std::span<float> samples) override { mixer_->listen(samples); }

 private:
  std::unique_ptr<Voices> mixer_ = Voices::inMemory(rate);
  double due_ = 0;  // frames of sound that the game's time asks for
};

}  // namespace

void start() { SoundSystem::useVoices(std::make_unique<Tape>()); }

void save(const std::string& path) {
  const auto size = static_cast<std::uint32_t>(heard.size() * sizeof(float));
  constexpr std::uint32_t floats = 3, bytesPerFrame = channels * sizeof(float);
  std::ofstream file(path, std::ios::binary);
  const auto number = [&](std::uint32_t value, int bytes) {
    file.write(reinterpret_cast<const char*>(&value), bytes);  // both the format and the machine are little-endian
  };
  file << "RIFF", number(36 + size, 4), file << "WAVEfmt ", number(16, 4);
  number(floats, 2), number(channels, 2), number(rate, 4), number(rate * bytesPerFrame, 4);
  number(bytesPerFrame, 2), number(8 * sizeof(float), 2);
  file << "data", number(size, 4);
  file.write(reinterpret_cast<const char*>(heard.data()), size);
  if (!file) throw Error(path + " can't be written");
  heard.clear();
}

}  // namespace recorder
