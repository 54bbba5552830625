// A shared pointer to a record that throws an Error when it is dereferenced while null.
#pragma once

#include <memory>
#include <typeinfo>

#include "platform/basics/Error.h"

namespace platform {

template <class T>
class Shared {
 public:
  Shared() = default;
  Shared(std::nullptr_t) {}
  template <class Derived>
  requires std::is_convertible_v<Derived*, T*> Shared(std::shared_ptr<Derived> record) : record_(std::move(record)) {}
  template <class Derived>
  requires std::is_convertible_v<Derived*, T*> Shared(const Shared<Derived>& other) : record_(other.pointer()) {}

  template <class... Arguments>
  static Shared make(Arguments&&... arguments) {
    return std::make_shared<T>(std::forward<Arguments>(arguments)...);
  }

  explicit operator bool() const { return record_ != nullptr; }
  T* get() const { return record_.get(); }
  T* operator->() const {
    if (!record_) [[unlikely]]
      failMissing(typeid(T).name());
    return record_.get();
  }
  T& operator*() const { return *operator->(); }
  const std::shared_ptr<T>& pointer() const { return record_; }
  friend bool operator==(const Shared& a, const Shared& b) { return a.record_ == b.record_; }
  friend bool operator==(const Shared& a, std::nullptr_t) { return !a.record_; }

 private:
  std::shared_ptr<T> record_;
};

}  // namespace platform
