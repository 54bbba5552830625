// Plays single clips on an object: a coupler that closes, a wheel that turns, a picture that grows.
#pragma once

#include "platform/motion/PoseMixer.h"

namespace platform {

class ClipPlayer : public Component {
 public:
  Asset<Clips> clips;
  std::string clip;  // empty: the first of `clips`
  float time = 0;    // seconds; may be set during playback
  float speed = 1;   // below 0 it plays backward
  bool repeats = false;
  bool playsWhenShown = false;

  // Plays from `time`, rewinding first if that is at the end. Does nothing on an inactive object.
  void play();
  void playClip(const std::string& name);  // from its beginning
  void stop();                             // the object keeps its pose
  // False once it has come to either end.
  bool playing() const { return playing_; }

  static void advanceAll();  // once a frame, see scene/Frame.cpp

  DESCRIBED(ClipPlayer)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void advance(float seconds);

  bool playing_ = false;
  Ref<PoseMixer> mixer_;
};

}  // namespace platform
