#pragma once

#include <functional>

namespace platform {

// Whether the game may use the device's shared storage. A desktop always lets it.
class StoragePermission {
 public:
  enum class Kind { read, write };
  enum class Answer { denied, deniedForGood, granted };

  virtual ~StoragePermission() = default;

  virtual bool has(Kind kind) const = 0;
  virtual void ask(Kind kind, std::function<void(Answer)> answer) = 0;
  // The game's page in the system's settings; false where there is none.
  virtual bool openSettings() = 0;
};

}  // namespace platform
