// Plays single clips on an object: a coupler that closes, a wheel that turns, a picture that grows.
#pragma once

#include "platform/motion/Puppet.h"

namespace platform {

class ClipPlayer : public Component {
 public:
  Asset<Clips> clips;
  std::string clip;  // which of them; empty: the first
  float time = 0;    // in the clip; can be written while it plays
  float speed = 1;   // below 0 it plays backward
  bool repeats = false;
  bool playsWhenShown = false;

  // From `time` on; when that is the end, from the other one. Nothing on a hidden object.
  void play();
  void playClip(const std::string& name);  // from its beginning
  void stop();                             // the object keeps its pose
  // False once it has come to either end.
  bool playing() const { return playing_; }

  static void advanceAll();  // once a frame, see Turns.cpp

  DESCRIBED(ClipPlayer)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void advance(float seconds);

  bool playing_ = false;
  Ref<Puppet> puppet_;
};

}  // namespace platform
