/*
 * Sets the exhaust's puff rate from the train's speed each frame, and plays or stops the emitter
 * to match the unit's train sound.
 */
#include "trains/parts/SmokeMechanism.h"

#include "platform/atmosphere/ParticleEmitter.h"
#include "trains/parts/SoundData.h"

DESCRIPTION(SmokeMechanism, Component, smoke)

void SmokeMechanism::onStart() { sound_ = object().findAbove<SoundData>(); }

void SmokeMechanism::onFrame() {
  if (driver_ || (driver_ = DriverLink::of(object()))) {
    // Speed 75, halfway up the range, gives 29.
    smoke->rate = remap(driver_.speed(), 0, 150, 8, 50);  // puffs a second
    if (smoke->bursts.empty()) smoke->bursts.add({});
    smoke->bursts[0] = {.time = 1, .count = truncated(smoke->rate)};
  }
  // Equal values mean a mismatch, silenced but smoking or heard but smokeless, so the emitter is
  // switched only then.
  if (sound_ && sound_->trainSound && sound_->isSilenced() == smoke->isPlaying())
    smoke->isPlaying() ? smoke->stop() : smoke->play();
}
