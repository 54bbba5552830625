// The active components of one type. They may be added and removed during iteration.
#pragma once

#include "platform/basics/Log.h"
#include "platform/scene/SceneObject.h"

namespace platform {

template <class T>
class ActiveList {
 public:
  void add(T* component) { all_.push_back(component); }
  void remove(T* component) { std::replace(all_.begin(), all_.end(), component, static_cast<T*>(nullptr)); }

  // Visits them in order of activation; those added meanwhile wait for the next call. An Error is logged and skips only
  // that component.
  template <class Function>
  void each(Function function) {
    std::erase(all_, nullptr);
    for (std::size_t i = 0, count = all_.size(); i < count; ++i)
      if (T* component = all_[i]) {
        try {
          function(*component);
        } catch (const std::exception& error) {
          logError((component->alive() ? component->object().path() : "(destroyed)") + ": " + error.what());
        }
      }
  }

 private:
  std::vector<T*> all_;
};

}  // namespace platform
