// Tweens: values that glide to a target by themselves.
//
//   moveTo(card, {0, 2, 0}, 0.3f);
//   scaleTo(panel, 1, 0.2f, {.ease = Ease::outBack, .delay = 0.1f, .then = {this, &Panel::Opened}});
//   after(0.5f, this, &Panel::Close);
//   co_await turnTo(wheel, {0, 0, -5760}, 8);
//
// They run on hidden objects too and end on exactly their target. A new tween of the same value ends the older once it
// begins; with the target's end they end silently. One of 0 s without a delay applies inside the call.
#pragma once

#include <array>
#include <cstring>
#include <functional>

#include "platform/motion/Ease.h"
#include "platform/motion/Then.h"
#include "platform/scene/SceneObject.h"

namespace platform {

struct Gliding {
  Ease ease = Ease::outQuad;
  float delay = 0;          // in real time; the start value is read after it
  bool toAndFro = false;    // back and forth until it is stopped
  bool inRealTime = false;  // goes on while the game is paused
  bool wholeUnits = false;  // on the way, too: keeps pictures sharp
  Then then;                // when the target is reached
};

// A running tween. A sequence can wait for its end: co_await fade(...).
class Tween {
 public:
  Tween() = default;
  explicit Tween(std::uint64_t number) : number_(number) {}

  bool running() const;
  void stop() const;  // where it is

  bool await_ready() const { return !running(); }
  void await_suspend(Sequence::Frame frame) {
    detail::waitForFrame(
        frame, [](void* self) { return !static_cast<Tween*>(self)->running(); }, this);
  }
  void await_resume() const {}

 private:
  std::uint64_t number_ = 0;
};

// An object's place below its parent.
Tween moveTo(Ref<SceneObject> object, Vector3 position, float seconds, const Gliding& how = {});
Tween scaleTo(Ref<SceneObject> object, Vector3 scale, float seconds, const Gliding& how = {});
Tween scaleTo(Ref<SceneObject> object, float scale, float seconds, const Gliding& how = {});
// From the angles as written to these, with every full turn that lies between them.
Tween turnTo(Ref<SceneObject> object, Vector3 angles, float seconds, const Gliding& how = {});

// Calls an operation with a number that goes from one value to another, once a frame, at last with exactly the second.
template <class Owner, class Class>
Tween vary(float from, float to, float seconds, Owner* owner, void (Class::*operation)(float), const Gliding& how = {});

class DelayedCall {
 public:
  DelayedCall() = default;
  explicit DelayedCall(std::uint64_t number) : number_(number) {}
  bool waiting() const;
  void stop() const;

 private:
  std::uint64_t number_ = 0;
};
// Calls a function later, in real time: whatever the game's own time does, and also when the owner is hidden meanwhile.
// With 0 s it runs in the next turn of tweens.
DelayedCall after(float seconds, Component* owner, std::function<void()> function);
template <class Owner, class Class>
DelayedCall after(float seconds, Owner* owner, void (Class::*operation)()) {
  return after(seconds, owner, [owner, operation] { (owner->*operation)(); });
}

// An object, a widget's rectangle and its group are different targets: a fade of the group is no tween of the object.
bool isTweening(Ref<SceneObject> object);
bool isTweening(Ref<Component> component);
// Whether anything that shows moves on its way to an end: neither hidden things nor endless ones count.
bool isAnythingTweening();
// They stop where they are, and nothing is called. With a component its delayed calls end too.
void stopTweens(Ref<SceneObject> object);
void stopTweens(Ref<Component> component);
void stopAllTweens();
void advanceTweens();  // once a frame, see Turns.cpp

// Further values: any of up to four numbers that a target can give and take.
//   tween<&Bar::fill, &Bar::setFill>(bar, 1, 0.5f)
template <auto get, auto set, class Target, class Value>
Tween tween(Ref<Target> target, Value to, float seconds, const Gliding& how = {});
// The value that it will have when its tween has ended; the present one when there is none. Whoever asks whether a
// change is needed compares with this.
template <auto get, auto set, class Target>
auto comingValue(Ref<Target> target);

}  // namespace platform

#include "platform/motion/TweenDetail.h"
