// The active components of one kind, for a turn of this folder in the frame. They may come and go during it.
#pragma once

#include "platform/basics/Log.h"
#include "platform/scene/SceneObject.h"

namespace platform {

template <class T>
class TurnList {
 public:
  void add(T* component) { all_.push_back(component); }
  void remove(T* component) { std::replace(all_.begin(), all_.end(), component, static_cast<T*>(nullptr)); }

  // In order of becoming active; those that come meanwhile wait for the next turn. An Error costs only the one it is
  // in.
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
