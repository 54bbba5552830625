// A place that a sound comes from: one clip at a time. Its clock runs also where nobody hears it and where the device
// has no sound, so the game can wait for a clip's end.
#pragma once

#include "platform/sound/Listener.h"
#include "platform/sound/Mixer.h"
#include "platform/sound/SoundClip.h"

namespace platform {

class Speaker : public Component {
 public:
  // What play() starts. A new clip waits for the next play(); all the rest works at once. Written values are read back
  // as written, and limited only where they are heard.
  Asset<SoundClip> clip;
  bool loop = false;
  bool playOnCreation = false;  // and each time the object is switched on
  float volume = 1;             // 0 to 1
  float pitch = 1;              // 2 plays twice as fast; 0 holds the sound where it is, and it still counts as playing
  int priority = 128;           // when too many sound at once, those of 0 go last
  Ref<MixerGroup> group;

  float spatialBlend = 0;                    // 0: the same everywhere, 1: from the object's place
  float minDistance = 1, maxDistance = 500;  // full volume up to the first, evenly down to silence at the second
  float dopplerLevel = 1;                    // how much the pitch follows the speed of coming and going

  // From the beginning, also when it plays already. Nothing happens on an object that is switched off.
  void play();
  void stop();
  bool isPlaying() const { return playing_ != nullptr; }
  // In seconds from the clip's beginning; 0 when nothing plays.
  double position() const { return position_; }

  // What came out of it last, for level meters: one channel, with its volume.
  void lastSamples(int channel, std::span<float> samples) const;

  DESCRIBED(Speaker)

 protected:
  void onEnabled() override;
  void onDisabled() override { stop(); }

 private:
  friend class SoundTurn;
  void advance(double seconds);

  Asset<SoundClip> playing_;
  double position_ = 0;
  long long start_ = 0;  // which call of play() this is
  bool begun_ = false;   // heard for a frame at least: the frame that starts a sound doesn't count
  // For the pitch of what comes and goes.
  struct Motion {
    Vector3 place, velocity;
    void follow(Vector3 now);
  } motion_;
  bool once_ = false;  // its object goes with the sound
  friend void playAt(const Asset<SoundClip>&, Vector3, float);
};

// Plays a clip once at a point of the world, without a speaker of one's own.
void playAt(const Asset<SoundClip>& clip, Vector3 point, float volume = 1);

}  // namespace platform
