// What is called when a movement has ended: an operation of a component, or a function that belongs to one.
//
//   .then = {this, &Panel::Opened}
//   .then = {this, [this] { title->text = "Open"; }}
//
// Nothing is called once the component is gone.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

// Without a destructor, so that it can stand inside a co_await: the function may hold `this` and plain values only.
class Then {
 public:
  Then() = default;
  template <class Owner, class Class>
  Then(Owner* owner, void (Class::*operation)())
      : Then(static_cast<Component*>(owner), [owner, operation] { (owner->*operation)(); }) {}
  template <class Function>
  Then(Component* owner, Function function) : owner_(owner) {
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
