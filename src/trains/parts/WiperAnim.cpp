#include "trains/parts/WiperAnim.h"

DESCRIPTION(WiperAnim, Component)
DESCRIPTION(WiperAnimData, Component, _wiperanim)
void WiperAnim::WiperMovement() {}
void WiperAnim::onFrame() {}
