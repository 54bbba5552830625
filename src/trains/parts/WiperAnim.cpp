/*
 * Sweeps the wipers in whole strokes. WiperMovement() flips the state and starts wipe(), which
 * plays the clip again whenever it has ended. Once the state is off, wipe() lets the last stroke
 * finish and then stops the sound.
 */
#include "trains/parts/WiperAnim.h"

#include "core/start/MainController.h"
#include "platform/motion/ClipPlayer.h"
#include "presentation/sound/TripVolumes.h"
#include "trains/faults/TrainFaultsInfo.h"

DESCRIPTION(WiperAnim, Component, anima, _speed, wiperSound, pitchValue, WiperMovement)
DESCRIPTION(WiperAnimData, Component, _wiperanim)

namespace {
constexpr float fullVolume = 0.25f;
// Above zero, so that even the slowest faulty stroke comes to an end.
constexpr float slowestStroke = 0.01f;
}  // namespace

void WiperAnim::onStart() {
  if (!anima) anima = object().find<ClipPlayer>();
}

void WiperAnim::WiperMovement() {
  if (_moving == Moving::On) {
    _moving = Moving::off;
  } else if (!anima->playing()) {
    _moving = Moving::On;
    // The previous sequence may not yet have noticed that its stroke ended; left running, it could
    // go on beside the new one.
    wiping_.stop();
    wiping_ = start(wipe());
  }
}

Sequence WiperAnim::wipe() {
  if (wiperSound) {
    wiperSound->loop = true;
    wiperSound->pitch = pitchValue;
    wiperSound->volume = effectsSlider() * fullVolume;
    wiperSound->play();
  }
  for (; _moving == Moving::On; co_await nextFrame) {
    if (anima->playing()) continue;
    bool faulty = MainController::trainFaultsInfo->IsAvailableIssue(FaultAffectedItem::Wiper);
    // Drawn anew for each stroke: with _speed 1, a faulty one runs between 0.01 and 1.
    anima->speed = faulty ? rng().real(slowestStroke, _speed) : _speed;
    anima->play();
  }
  co_await until([this] { return !anima->playing(); });
  if (wiperSound) wiperSound->stop();
}
