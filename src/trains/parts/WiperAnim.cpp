#include "trains/parts/WiperAnim.h"

#include "platform/motion/ClipPlayer.h"

DESCRIPTION(WiperAnim, Component, anima)
DESCRIPTION(WiperAnimData, Component, _wiperanim)

void WiperAnim::WiperMovement() { _moving = _moving == Moving::off && !anima->playing() ? Moving::On : Moving::off; }

void WiperAnim::onFrame() {
  if (_moving == Moving::On && !anima->playing()) anima->play();
}
