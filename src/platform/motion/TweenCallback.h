// A tween's completion callback: a component's operation, or a lambda owned by a component.
//
//   .then = {this, &Panel::Opened}
//   .then = {this, [this] { title->text = "Open"; }}
//
// It is not called if the component has been destroyed.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

// Trivially destructible, so that it can appear inside a co_await: the lambda may capture only `this` and plain values.
class TweenCallback {
 public:
  TweenCallback() = default;
  template <class Owner, class Class>
  TweenCallback(Owner* owner, void (Class::*operation)())
      : TweenCallback(static_cast<Component*>(owner), [owner, operation] { (owner->*operation)(); }) {}
  template <class Function>
  TweenCallback(Component* owner, Function function) : owner_(owner) {
    static_assert(std::is_trivially_copyable_v<Function> && sizeof function <= sizeof function_,
                  "let it hold `this` and plain values only");
    new (function_) Function(function);
    run_ = [](void* function) { (*static_cast<Function*>(function))(); };
  }

  void run() {
    if (owner_) detail::guarded("what follows a movement", [this] { run_(function_); });
  }

 private:
  Ref<Component> owner_;
  void (*run_)(void* function) = nullptr;
  alignas(8) std::byte function_[32] = {};
};

}  // namespace platform
