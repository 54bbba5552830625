#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <thread>
#include <utility>

#include "platform/basics/Log.h"
#include "platform/sound/VoicesInternal.h"

namespace platform {

namespace {

constexpr int mostVoices = 32;
constexpr float minVolume = 0.001f;  // inaudible below this
// Share of the way to its new volume that a voice goes in a frame, so that no sound breaks off or jumps: about 0.1 s.
constexpr float fadePerFrame = 0.45f;
constexpr float fadedOut = 0.01f;
constexpr double firstMoment = 0.05;  // seconds from a clip's beginning

// A source can't be louder than its clip, and clips leave room for what sounds beside them. The limiter holds the
// peaks.
constexpr float outputGain = 1.8f;

// Clips are streamed through a queue of buffers.
constexpr int queuedBuffers = 5;
constexpr double bufferSeconds = 0.1;

class Voice {
 public:
  Voice() {
    alGenSources(1, &source_);
    alGenBuffers(queuedBuffers, buffers_);
    alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source_, AL_ROLLOFF_FACTOR, 0);  // attenuation is already in the volume
  }
  ~Voice() {
    alDeleteSources(1, &source_);
    alDeleteBuffers(queuedBuffers, buffers_);
  }
  Voice(const Voice&) = delete;

  bool isFree() const { return !clip_; }
  bool plays(const HeardSound& sound) const { return clip_ && start_ == sound.start; }

  void begin(const HeardSound& sound) {
    start_ = sound.start;
    clip_ = sound.clip;
    next_ = static_cast<std::int64_t>(sound.position * clip_->rate());
    free_.assign(buffers_, buffers_ + queuedBuffers);
    // A knock or a word needs its first moment. What sets in amid a wave, as after a pause, rises instead of clicking.
    const bool setsInAtOnce = !sound.loop && sound.position < firstMoment;
    gain_ = std::min(sound.volume, 1.0f) * (setsInAtOnce ? 1 : 0.05f);
    alSourcef(source_, AL_GAIN, gain_);
    isNew_ = true;
  }

  void update(const HeardSound& sound) {
    loop_ = sound.loop;
    silenced_ = false;
    secondsLeft_ = loop_ ? 1e9 : clip_->length() - sound.position;
    if (!std::exchange(isNew_, false)) fadeTo(std::min(sound.volume, 1.0f));
    alSourcef(source_, AL_PITCH, sound.pitch);
    alSource3f(source_, AL_POSITION, sound.direction.x, sound.direction.y, -sound.direction.z);
    alSourcei(source_, AL_SOURCE_SPATIALIZE_SOFT, sound.spatialBlend > 0);
    // The source's radius blends between 2D (wide) and 3D (a point).
    alSourcef(source_, AL_SOURCE_RADIUS, 2 * (1 - sound.spatialBlend));

    unqueueProcessed();
    // After an underrun, resume at the clip's current position.
    if (free_.size() == queuedBuffers && !atEnd()) next_ = static_cast<std::int64_t>(sound.position * clip_->rate());
    // Only two buffers now, so that starting many sounds at once doesn't stall the frame.
    feed(2);
  }

  void feed(int buffers) {
    if (isFree() || silenced_) return;
    unqueueProcessed();
    for (; buffers > 0 && !free_.empty() && !atEnd(); --buffers) queueBuffer();
    keepPlaying();
  }

  // Lets a nearly finished clip run out, and fades any other.
  void end() {
    unqueueProcessed();
    bool stillAudible = free_.size() < queuedBuffers && !silenced_;
    if (stillAudible) {
      if (secondsLeft_ > 0.1) fadeTo(0);
      silenced_ = gain_ == 0;
      return;
    }
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, 0);
    clip_ = nullptr;
    silenced_ = false;
  }

 private:
  void fadeTo(float gain) {
    gain_ += (gain - gain_) * fadePerFrame;
    if (std::abs(gain_ - gain) < fadedOut) gain_ = gain;
    alSourcef(source_, AL_GAIN, gain_);
  }

  bool atEnd() const { return !loop_ && next_ >= clip_->frameCount(); }

  void unqueueProcessed() {
    ALint done = 0;
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &done);
    for (; done > 0; --done) alSourceUnqueueBuffers(source_, 1, &free_.emplace_back());
  }

  void queueBuffer() {
    auto frames = static_cast<std::int64_t>(clip_->rate() * bufferSeconds);
    if (!loop_) frames = std::min(frames, clip_->frameCount() - next_);
    std::vector<std::int16_t> samples(static_cast<std::size_t>(frames * clip_->channels()));
    clip_->copyFrames(next_, samples, loop_);
    next_ += frames;
    if (loop_) next_ %= clip_->frameCount();
    alBufferData(free_.back(), clip_->channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * 2), clip_->rate());
    alSourceQueueBuffers(source_, 1, &free_.back());
    free_.pop_back();
  }

  void keepPlaying() {
    ALint state = 0;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING && free_.size() < queuedBuffers) alSourcePlay(source_);
  }

  ALuint source_ = 0, buffers_[queuedBuffers] = {};
  std::vector<ALuint> free_;
  Asset<SoundClip> clip_;
  long long start_ = 0;
  std::int64_t next_ = 0;  // the next frame to queue
  double secondsLeft_ = 0;
  float gain_ = 0;
  bool loop_ = false, silenced_ = false;
  bool isNew_ = false;  // in its first frame
};

class OpenAlVoices : public Voices {
 public:
  OpenAlVoices(ALCdevice* device, std::vector<ALCint> attributes) : device_(device) {
    attributes.insert(attributes.end(), {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0});
    context_ = alcCreateContext(device, attributes.data());
    alcMakeContextCurrent(context_);
    alListenerf(AL_GAIN, outputGain);
    voices_ = std::vector<Voice>(mostVoices);
  }
  ~OpenAlVoices() override {
    feeder_ = {};
    voices_.clear();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context_);
    alcCloseDevice(device_);
  }

  // Starts a thread that refills the buffers, so that music survives long frames such as scene loads.
  void startFeederThread() {
    feeder_ = std::jthread([this](const std::stop_token& ending) {
      while (!ending.stop_requested()) {
        for (Voice& voice : voices_) {
          std::lock_guard lock(mutex_);  // locked per voice, so that the main thread never waits long
          voice.feed(1);
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
      }
    });
  }

  void play(std::vector<HeardSound> sounds) override {
    std::lock_guard lock(mutex_);
    std::erase_if(sounds, [](const HeardSound& sound) { return sound.volume < minVolume || sound.pitch <= 0; });
    keepBest(sounds);
    std::vector<const HeardSound*> newOnes;
    std::vector<bool> kept(voices_.size());
    for (const HeardSound& sound : sounds) {
      auto voice = std::find_if(voices_.begin(), voices_.end(), [&](const Voice& one) { return one.plays(sound); });
      if (voice == voices_.end()) {
        newOnes.push_back(&sound);
        continue;
      }
      voice->update(sound);
      kept[static_cast<std::size_t>(voice - voices_.begin())] = true;
    }
    for (std::size_t i = 0; i < voices_.size(); ++i)
      if (!kept[i] && !voices_[i].isFree()) voices_[i].end();
    // A sound that gets no voice tries again in the next frame.
    for (const HeardSound* sound : newOnes)
      for (Voice& voice : voices_)
        if (voice.isFree()) {
          voice.begin(*sound);
          voice.update(*sound);
          break;
        }
  }

  void listen(std::span<float> samples) override {
    alcRenderSamplesSOFT(device_, samples.data(), static_cast<ALCsizei>(samples.size() / 2));
  }

 private:
  void keepBest(std::vector<HeardSound>& sounds) const {
    if (sounds.size() <= mostVoices) return;
    // A playing sound keeps its voice against equals; otherwise two would keep stealing it from each other.
    auto standing = [this](const HeardSound& sound) {
      bool heard = std::any_of(voices_.begin(), voices_.end(), [&](const Voice& one) { return one.plays(sound); });
      return std::pair(-sound.priority, heard ? 1.3f * sound.volume : sound.volume);
    };
    auto better = [&](const HeardSound& a, const HeardSound& b) { return standing(a) > standing(b); };
    std::nth_element(sounds.begin(), sounds.begin() + mostVoices, sounds.end(), better);
    sounds.resize(mostVoices);
  }

  ALCdevice* device_;
  ALCcontext* context_ = nullptr;
  std::vector<Voice> voices_;
  std::mutex mutex_;
  std::jthread feeder_;
};

// Whether there is a sound card or a remote sound server. Without either, OpenAL prints many errors.
bool mayHaveSound() {
  const char* session = std::getenv("XDG_RUNTIME_DIR");
  return std::filesystem::exists("/dev/snd") || std::getenv("PULSE_SERVER") ||
         (session && std::filesystem::exists(std::string(session) + "/pulse"));
}

}  // namespace

std::unique_ptr<Voices> Voices::ofDevice() {
  ALCdevice* device = mayHaveSound() ? alcOpenDevice(nullptr) : nullptr;
  if (!device) {
    logNote("this device has no sound: the game plays on in silence");
    return nullptr;
  }
  auto voices = std::make_unique<OpenAlVoices>(device, std::vector<ALCint>());
  voices->startFeederThread();
  return voices;
}

std::unique_ptr<Voices> Voices::inMemory(int rate) {
  const std::vector<ALCint> stereoFloats{ALC_FORMAT_CHANNELS_SOFT,
                                         ALC_STEREO_SOFT,
                                         ALC_FORMAT_TYPE_SOFT,
                                         ALC_FLOAT_SOFT,
                                         ALC_FREQUENCY,
                                         rate,
                                         ALC_HRTF_SOFT,
                                         ALC_FALSE};
  return std::make_unique<OpenAlVoices>(alcLoopbackOpenDeviceSOFT(nullptr), stereoFloats);
}

}  // namespace platform
