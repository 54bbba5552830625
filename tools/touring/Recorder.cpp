/*
 * Stands in for the game's sound output, keeps in memory what it would play and writes that out on
 * request. Tape filters the sounds of a frame by name, hands them to an in-memory mixer and draws
 * as many samples from it as the frame's game time calls for. Now and then it also measures how
 * strong the sounds are. Samples and energies gather in the variables at the top until save writes
 * and clears them, so start has to come before there is anything to save.
 */
#include "Recorder.h"

#include <fstream>
#include <map>
#include <vector>

#include "platform/platform.h"
#include "platform/sound/SoundSystemInternal.h"

namespace recorder {

namespace {

constexpr std::uint32_t rate = 48000, channels = 2;

// Interleaved samples, two for a frame, gathered from one save to the next.
std::vector<float> heard;
std::map<std::string, double> energies;  // what each clip gave to the recording, by its name
std::string part;                        // of the names of the clips that are recorded

class Tape : public Voices {
 public:
  void play(std::vector<HeardSound> sounds) override {
    std::erase_if(sounds, [](const HeardSound& sound) { return sound.clip->name().find(part) == std::string::npos; });
    // The counter goes up before the test, so the first probe falls on the 20th call. The sums are
    // good for comparing clips with each other, not as absolute levels.
    if (++frames_ % framesPerProbe == 0)
      for (const HeardSound& sound : sounds) energies[sound.clip->name()] += power(sound);
    mixer_->play(std::move(sounds));
    // The fraction of a frame is carried over, so rounding does not make the recording drift from
    // the game's time. At 70 game frames a second each asks for 685.71 sound frames: the first
    // gives 685 and keeps 0.71, the second gives 686 and keeps 0.43.
    due_ += double(realFrameTime()) * rate;
    const auto frames = static_cast<std::size_t>(due_);
    due_ -= double(frames);
    const std::size_t before = heard.size();
    // Growing the vector can move its storage, so the span for the mixer is taken after this.
    heard.resize(before + channels * frames);
    mixer_->listen(std::span(heard).subspan(before));
  }
  void listen(std::span<float> samples) override { mixer_->listen(samples); }

 private:
  static constexpr int framesPerProbe = 20;  // a long clip is decoded anew for each

  // The mean square of a tenth of a second of the clip from the sound's present position, times
  // the square of its volume.
  static double power(const HeardSound& sound) {
    if (sound.pitch <= 0) return 0;
    SoundClip& clip = *sound.clip;
    // A stereo clip at 44100 Hz gives 8820 samples. They start as zeros, so what the copy leaves
    // unfilled counts as silence.
    std::vector<std::int16_t> samples(static_cast<std::size_t>(clip.channels() * clip.rate() / 10));
    clip.copyFrames(static_cast<std::int64_t>(sound.position * clip.rate()), samples, sound.loop);
    double sum = 0;
    for (const double sample : samples) sum += sample * sample;
    const double volume = std::min(sound.volume, 1.0f);
    return volume * volume * sum / double(samples.size());
  }

  std::unique_ptr<Voices> mixer_ = Voices::inMemory(rate);
  double due_ = 0;  // frames of sound that the game's time asks for
  int frames_ = 0;
};

// Clips without energy are left out first, which keeps zeros away from the division and the
// logarithm below.
void saveLoudest(const std::string& path) {
  constexpr std::size_t most = 5;
  std::vector<std::pair<double, std::string>> clips;
  for (const auto& [name, energy] : energies)
    if (energy > 0) clips.emplace_back(energy, name);
  // Pairs compare by energy first, so the loudest clip comes to the front and serves as the
  // reference: it gets 0, and one with a tenth of its energy gets -10.
  std::ranges::sort(clips, std::greater());
  std::ofstream file(path);
  for (std::size_t i = 0; i < std::min(most, clips.size()); ++i)
    file << (i ? ", " : "") << clips[i].second << " " << std::lround(10 * std::log10(clips[i].first / clips[0].first));
  energies.clear();
}

}  // namespace

void start(const std::string& clip) {
  part = clip;
  SoundSystem::useVoices(std::make_unique<Tape>());
}

void save(const std::string& path) {
  const auto size = static_cast<std::uint32_t>(heard.size() * sizeof(float));
  constexpr std::uint32_t floats = 3, bytesPerFrame = channels * sizeof(float);
  std::ofstream file(path, std::ios::binary);
  const auto number = [&](std::uint32_t value, int bytes) {
    file.write(reinterpret_cast<const char*>(&value), bytes);  // both the format and the machine are little-endian
  };
  // The first size counts what follows it: 4 bytes for WAVE, 24 for the format chunk and 8 for the
  // head of the data chunk make the 36, and the samples come on top. The comma operator runs from
  // left to right, which keeps the fields in order.
  file << "RIFF", number(36 + size, 4), file << "WAVEfmt ", number(16, 4);
  number(floats, 2), number(channels, 2), number(rate, 4), number(rate * bytesPerFrame, 4);
  number(bytesPerFrame, 2), number(8 * sizeof(float), 2);
  file << "data", number(size, 4);
  file.write(reinterpret_cast<const char*>(heard.data()), size);
  // Thrown before anything is cleared, so the samples and energies are still there after a failure
  // seen here.
  if (!file) throw Error(path + " can't be written");
  heard.clear();
  saveLoudest(path + ".txt");
}

}  // namespace recorder
