// A sound source that plays one clip at a time. Its clock runs even when it is inaudible or the device has no audio, so
// the game can wait for a clip to end.
#pragma once

#include "platform/sound/Listener.h"
#include "platform/sound/Mixer.h"
#include "platform/sound/SoundClip.h"

namespace platform {

class SoundSource : public Component {
 public:
  // A new clip takes effect at the next play(), all other fields immediately. Values out of range are stored as written
  // and clamped only for output.
  Asset<SoundClip> clip;
  bool loop = false;
  bool playOnCreation = false;  // plays whenever the component becomes active
  float volume = 1;             // 0 to 1
  float pitch = 1;              // 2 plays twice as fast; 0 holds the sound where it is, and it still counts as playing
  int priority = 128;           // when voices run out, lower values are kept
  Ref<MixerGroup> group;

  float spatialBlend = 0;                    // 0: 2D, 1: positioned in 3D
  float minDistance = 1, maxDistance = 500;  // linear falloff from full volume to silence
  float dopplerLevel = 1;                    // 0: no Doppler effect

  // Restarts the clip if it is playing. Does nothing while inactive.
  void play();
  void stop();
  bool isPlaying() const { return playing_ != nullptr; }
  // In seconds from the clip's beginning; 0 when nothing plays.
  double position() const { return position_; }

  // The most recently played samples of one channel, scaled by the volume; for level meters.
  void lastSamples(int channel, std::span<float> samples) const;

  DESCRIBED(SoundSource)

 protected:
  void onEnabled() override;
  void onDisabled() override { stop(); }

 private:
  friend class SoundSystem;
  void advance(double seconds);

  Asset<SoundClip> playing_;
  double position_ = 0;
  long long start_ = 0;  // identifies the current playback
  bool begun_ = false;   // false in the frame of play(), in which the clock does not advance
  // Velocity tracking for the Doppler effect.
  struct Motion {
    Vector3 place, velocity;
    void follow(Vector3 now);
  } motion_;
  bool once_ = false;  // destroy the object when the clip ends
  friend void playAt(const Asset<SoundClip>&, Vector3, float);
};

// Plays a clip once at a world position.
void playAt(const Asset<SoundClip>& clip, Vector3 point, float volume = 1);

}  // namespace platform
