// Checked references. A Ref to an object or component turns empty when its target is destroyed, wherever the Ref is
// kept. Using an empty one raises an Error; it never reads memory that is gone.
#pragma once

#include <cstdint>
#include <type_traits>
#include <typeinfo>

#include "platform/basics/Error.h"

namespace platform {

// Scene objects and components: things that can be destroyed while others still refer to them.
class Mortal {
 public:
  Mortal(const Mortal&) = delete;
  Mortal& operator=(const Mortal&) = delete;
  bool alive() const { return generations[slot_] == generation_; }

 protected:
  Mortal();
  virtual ~Mortal();
  // From now on every reference to this is empty.
  void endLife();

 private:
  template <class T>
  friend class Ref;
  friend struct Copying;

  static std::uint32_t* generations;  // by slot; a slot's number changes when its tenant's life ends

  std::uint32_t slot_, generation_;
  Mortal* copy_ = nullptr;  // while a tree is being copied: this one's copy
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) {
    if (!target) return;
    const Mortal& mortal = mortalOf(*target);
    if (!mortal.alive()) return;
    target_ = target;
    slot_ = mortal.slot_;
    generation_ = mortal.generation_;
  }
  Ref(T& target) : Ref(&target) {}
  template <class Derived>
  requires std::is_convertible_v<Derived*, T*> Ref(const Ref<Derived>& other)
      : target_(other.target_), slot_(other.slot_), generation_(other.generation_) {}

  // The target, or nothing when there is none any more.
  T* get() const { return Mortal::generations[slot_] == generation_ ? target_ : nullptr; }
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

  // The same target seen as another class; empty when it is none.
  template <class Other>
  Ref<Other> as() const {
    return dynamic_cast<Other*>(get());
  }

 private:
  template <class Other>
  friend class Ref;
  friend struct Copying;

  static const Mortal& mortalOf(const T& target) {
    if constexpr (std::is_convertible_v<const T*, const Mortal*>)
      return target;
    else  // an interface that a component fulfils
      return dynamic_cast<const Mortal&>(target);
  }

  T* target_ = nullptr;
  std::uint32_t slot_ = 0, generation_ = 0;  // slot 0 never has a tenant
};

}  // namespace platform
