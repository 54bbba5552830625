// Tweens: values animated to a target over time.
//
//   moveTo(card, {0, 2, 0}, 0.3f);
//   scaleTo(panel, 1, 0.2f, {.ease = Ease::outBack, .delay = 0.1f, .then = {this, &Panel::Opened}});
//   after(0.5f, this, &Panel::Close);
//   co_await turnTo(wheel, {0, 0, -5760}, 8);
//
// Tweens also run on inactive objects, and end exactly on their target value. A new tween of the same value replaces
// the older one when it begins. If the target is destroyed, the tween ends without its callback. A tween of 0 s without
// a delay is applied immediately.
#pragma once

#include <array>
#include <cstring>
#include <functional>

#include "platform/motion/Ease.h"
#include "platform/motion/TweenCallback.h"
#include "platform/scene/SceneObject.h"

namespace platform {

struct TweenOptions {
  Ease ease = Ease::outQuad;
  float delay = 0;           // real seconds; the start value is read afterwards
  bool pingPong = false;     // back and forth until it is stopped
  bool inRealTime = false;   // ignores the time scale
  bool snapToUnits = false;  // rounds intermediate values, which keeps images sharp
  TweenCallback then;        // called on completion
};

// A running tween. A sequence can wait for its end: co_await fade(...).
class Tween {
 public:
  Tween() = default;
  explicit Tween(std::uint64_t number) : number_(number) {}

  bool running() const;
  void stop() const;  // leaves the value as it is

  bool await_ready() const { return !running(); }
  void await_suspend(Sequence::Frame frame) {
    detail::waitForFrame(
        frame, [](void* self) { return !static_cast<Tween*>(self)->running(); }, this);
  }
  void await_resume() const {}

 private:
  std::uint64_t number_ = 0;
};

// These animate the local transform.
Tween moveTo(Ref<SceneObject> object, Vector3 position, float seconds, const TweenOptions& options = {});
Tween scaleTo(Ref<SceneObject> object, Vector3 scale, float seconds, const TweenOptions& options = {});
Tween scaleTo(Ref<SceneObject> object, float scale, float seconds, const TweenOptions& options = {});
// Interpolates Euler angles, so a difference of 720 degrees is two full turns.
Tween turnTo(Ref<SceneObject> object, Vector3 angles, float seconds, const TweenOptions& options = {});

// Calls an operation once a frame with a value that runs from `from` to exactly `to`.
template <class Owner, class Class>
Tween tweenValue(float from, float to, float seconds, Owner* owner, void (Class::*operation)(float),
                 const TweenOptions& options = {});

class DelayedCall {
 public:
  DelayedCall() = default;
  explicit DelayedCall(std::uint64_t number) : number_(number) {}
  bool waiting() const;
  void stop() const;

 private:
  std::uint64_t number_ = 0;
};
// Calls a function after a delay in real time, even if the owner is inactive by then. With 0 s it runs the next time
// tweens are advanced.
DelayedCall after(float seconds, Component* owner, std::function<void()> function);
template <class Owner, class Class>
DelayedCall after(float seconds, Owner* owner, void (Class::*operation)()) {
  return after(seconds, owner, [owner, operation] { (owner->*operation)(); });
}

// An object, its Rectangle and its CanvasGroup are separate targets: a fade of the group is not a tween of the object.
bool isTweening(Ref<SceneObject> object);
bool isTweening(Ref<Component> component);
// Whether any finite tween is running on something that is shown.
bool isAnythingTweening();
// Values stay as they are and no callbacks run. For a component this also cancels its delayed calls.
void stopTweens(Ref<SceneObject> object);
void stopTweens(Ref<Component> component);
void stopAllTweens();
void advanceTweens();  // once a frame, see scene/Frame.cpp

// Tweens any value of up to four floats that has a getter and a setter.
//   tween<&Bar::fill, &Bar::setFill>(bar, 1, 0.5f)
template <auto get, auto set, class Target, class Value>
Tween tween(Ref<Target> target, Value to, float seconds, const TweenOptions& options = {});
// The value that the running tween will end on, or the current one. Compare with this to see whether a tween is needed.
template <auto get, auto set, class Target>
auto tweenEndValue(Ref<Target> target);

}  // namespace platform

#include "platform/motion/TweenDetail.h"
