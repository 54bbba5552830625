// Multicast events. A handler is an operation of a component (or a function bound to one); those of destroyed
// components are skipped.
//
//   Event<int> coinsChanged;
//   coinsChanged.add(this, &TopBar::ShowCoins);
//   coinsChanged.raise(5);
#pragma once

#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "platform/scene/Ref.h"

namespace platform {

class Component;

namespace detail {
// Runs a handler, and logs instead of propagating an exception.
void guarded(const char* what, const std::function<void()>& handler);
}  // namespace detail

template <class... Values>
class Event {
 public:
  // A handler added twice runs twice; remove() takes away the last one added, if any.
  template <class Owner, class Class>
  void add(Owner* owner, void (Class::*operation)(Values...)) {
    append({owner, keyOf(owner, operation), [owner, operation](Values... values) { (owner->*operation)(values...); }});
  }
  template <class Owner, class Class>
  void remove(Owner* owner, void (Class::*operation)(Values...)) {
    Key key = keyOf(owner, operation);
    for (std::size_t i = handlers_ ? handlers_->size() : 0; i-- > 0;) {
      if ((*handlers_)[i].key != key) continue;
      auto changed = std::make_shared<Handlers>(*handlers_);
      changed->erase(changed->begin() + static_cast<long>(i));
      handlers_ = std::move(changed);
      return;
    }
  }

  // A lambda stays subscribed until its owner is destroyed or removeAll is called.
  template <class Owner>
  void add(Owner* owner, std::function<void(Values...)> function) {
    append({owner, {}, std::move(function)});
  }
  void removeAll(Component* owner) {
    if (!handlers_) return;
    auto changed = std::make_shared<Handlers>(*handlers_);
    std::erase_if(*changed, [&](const Handler& handler) { return handler.owner == owner; });
    handlers_ = std::move(changed);
  }
  void removeAll() { handlers_ = nullptr; }

  // Runs a snapshot of the handlers in subscription order: those added meanwhile don't run, those removed meanwhile
  // still do.
  void raise(Values... values) const {
    auto now = handlers_;
    if (!now) return;
    for (const Handler& handler : *now)
      if (handler.owner) detail::guarded("an event's handler", [&] { handler.function(values...); });
  }

  // Those of destroyed owners don't count.
  int handlerCount() const {
    int count = 0;
    if (handlers_)
      for (const Handler& handler : *handlers_) count += static_cast<bool>(handler.owner);
    return count;
  }
  bool hasHandlers() const { return handlerCount() > 0; }

 private:
  struct Key {
    const void* owner = nullptr;
    unsigned char operation[2 * sizeof(void*)] = {};
    bool operator==(const Key&) const = default;
  };
  struct Handler {
    Ref<Component> owner;
    Key key;
    std::function<void(Values...)> function;
  };
  using Handlers = std::vector<Handler>;

  template <class Owner, class Operation>
  static Key keyOf(Owner* owner, Operation operation) {
    static_assert(sizeof operation == sizeof Key::operation);
    Key key{owner, {}};
    std::memcpy(key.operation, &operation, sizeof operation);
    return key;
  }

  void append(Handler handler) {
    auto changed = std::make_shared<Handlers>();
    if (handlers_)
      for (const Handler& old : *handlers_)
        if (old.owner) changed->push_back(old);  // drops handlers of destroyed owners
    changed->push_back(std::move(handler));
    handlers_ = std::move(changed);
  }

  std::shared_ptr<const Handlers> handlers_;
};

}  // namespace platform
