// The windscreen wipers of an engine.
#pragma once

#include "platform/platform.h"

namespace platform {
class ClipPlayer;
}

// stand-in: the full wiper, with its sound and its fault
class WiperAnim : public Component {
 public:
  INNER_ENUM(Moving, On, off)

  Ref<ClipPlayer> anima;
  Moving _moving = Moving::off;

  void WiperMovement();  // on or off; a stroke that has begun is finished

  DESCRIBED(WiperAnim)

 protected:
  void onFrame() override;
};

class WiperAnimData : public Component {
 public:
  List<Ref<WiperAnim>> _wiperanim;

  DESCRIBED(WiperAnimData)
};
