// The windscreen wipers of an engine.
#pragma once

#include "platform/platform.h"

namespace platform {
class ClipPlayer;
}

class WiperAnim : public Component {
 public:
  INNER_ENUM(Moving, On, off)

  Ref<ClipPlayer> anima;  // one stroke there and back; by default the object's own player
  float _speed = 1;       // of the clip. A faulty wiper draws a lower one for each stroke
  Ref<SoundSource> wiperSound;
  float pitchValue = 0.6f;
  Moving _moving = Moving::off;

  // On or off. A stroke that has begun is finished, and until then the wiper cannot be switched on again.
  void WiperMovement();

  DESCRIBED(WiperAnim)

 protected:
  void onStart() override;

 private:
  Sequence wipe();

  SequenceHandle wiping_;
};

class WiperAnimData : public Component {
 public:
  List<Ref<WiperAnim>> _wiperanim;

  DESCRIBED(WiperAnimData)
};
