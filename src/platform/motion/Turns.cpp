// When in the frame the things of this folder move. Of those that move the same object the later ones win.
#include "platform/motion/Animator.h"
#include "platform/motion/ClipPlayer.h"
#include "platform/motion/Follower.h"
#include "platform/motion/Timeline.h"
#include "platform/motion/Tween.h"
#include "platform/motion/VirtualCamera.h"

namespace platform {

static const bool registered = [] {
  atPhase(Phase::physics, [] { Follower::advanceAll(MovesIn::physicsSteps); });
  atPhase(Phase::followers, [] { Follower::advanceAll(MovesIn::frames); });
  atPhase(Phase::tweens, &advanceTweens);
  atPhase(Phase::animation, [] {
    Animator::advanceAll();
    ClipPlayer::advanceAll();
    Timeline::advanceAll();
    Follower::placeMoved();  // those that were written to after their turn
  });
  // After the late steps of all, and also for a brain that was only now shown: its first picture counts.
  return atPhase(Phase::layout, &CameraBrain::filmAll);
}();

}  // namespace platform
