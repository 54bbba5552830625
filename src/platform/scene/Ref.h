// Weak references. A Ref to an object or component becomes null when its target is destroyed. Dereferencing a null Ref
// throws an Error.
#pragma once

#include <cstdint>
#include <type_traits>
#include <typeinfo>

#include "platform/basics/Error.h"

namespace platform {

// The base class of everything that a Ref can point to. Validity is a slot and a generation counter.
class RefTarget {
 public:
  RefTarget(const RefTarget&) = delete;
  RefTarget& operator=(const RefTarget&) = delete;
  bool alive() const { return generations[slot_] == generation_; }

 protected:
  RefTarget();
  virtual ~RefTarget();
  // Makes every Ref to this null.
  void invalidateRefs();

 private:
  template <class T>
  friend class Ref;
  friend struct Copying;

  static std::uint32_t* generations;  // per slot; incremented when its target is destroyed

  std::uint32_t slot_, generation_;
  RefTarget* copy_ = nullptr;  // while a tree is being copied: this one's copy
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) {
    if (!target) return;
    const RefTarget& mortal = mortalOf(*target);
    if (!mortal.alive()) return;
    target_ = target;
    slot_ = mortal.slot_;
    generation_ = mortal.generation_;
  }
  Ref(T& target) : Ref(&target) {}
  template <class Derived>
  requires std::is_convertible_v<Derived*, T*> Ref(const Ref<Derived>& other)
      : target_(other.target_), slot_(other.slot_), generation_(other.generation_) {}

  // The target, or null.
  T* get() const { return RefTarget::generations[slot_] == generation_ ? target_ : nullptr; }
  explicit operator bool() const { return get(); }
  T* operator->() const {
    T* target = get();
    if (!target) [[unlikely]]
      failMissing(typeid(T).name());
    return target;
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a.get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }

  // A dynamic cast; null if the target has another type.
  template <class Other>
  Ref<Other> as() const {
    return dynamic_cast<Other*>(get());
  }

 private:
  template <class Other>
  friend class Ref;
  friend struct Copying;

  static const RefTarget& mortalOf(const T& target) {
    if constexpr (std::is_convertible_v<const T*, const RefTarget*>)
      return target;
    else  // an interface that a component implements
      return dynamic_cast<const RefTarget&>(target);
  }

  T* target_ = nullptr;
  std::uint32_t slot_ = 0, generation_ = 0;  // slot 0 is never used
};

}  // namespace platform
