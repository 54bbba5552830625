/*
 * Scales a widget up from 0 or down to a target with short tweens, and keeps isClosed in step with
 * the last call.
 */
#include "ui/widgets/TweenScale.h"

#include "platform/motion/Tween.h"

DESCRIPTION(TweenScale, Component, isClosed, OnComplete, Wiggle)
DESCRIPTION(TweenAlpha, Component)
DESCRIPTION(TweenWiggle, Component, WiggleNow)

void TweenScale::OnOpen() { popIn({1, 1, 1}); }

void TweenScale::OnOpen(Vector3 target) {
  object().setActive(true);
  popIn(target);
}

void TweenScale::popIn(Vector3 target) {
  stopTweens(Ref<Component>(this));  // a pending deactivation
  object().setScale(0);
  scaleTo(&object(), target, frameTime() * 0.3f);
  isClosed = false;
}

void TweenScale::OnClose() {
  scaleTo(&object(), 0, frameTime() * 0.3f);
  isClosed = true;
}

void TweenScale::OnClose(Vector3 target) {
  scaleTo(&object(), target, frameTime() * 0.2f);
  isClosed = true;
  // Tied to this component, so that popIn can cancel it through stopTweens when the widget opens
  // again within the 0.1 s.
  after(0.1f, this, [this] { object().setActive(false); });
}

Sequence TweenScale::Wiggle() {
  // Runs twice, for -5 and 5 degrees, so a wiggle lasts about 0.2 s. The reset after it sets the
  // angles to zero, whatever they were before.
  for (float degrees = -5; degrees <= 5; degrees += 10) {
    turnTo(&object(), {0, 0, degrees}, frameTime() * 0.1f);
    co_await seconds(0.1f);
  }
  object().setAngles({});
}
