#pragma once

#include <functional>
#include <optional>
#include <string>

#include "platform/drawing/Bitmap.h"
#include "platform/services/Calendar.h"

namespace platform {

struct Snapshot {
  std::string name;
  std::string description;
  TimeSpan played;
};

// Copies of saved games outside the game's own files. On a desktop they are files in a folder that several installs can
// share: the one that "cloudFolder" in preferences.json names, or else one beside the data folder.
class CloudSaves {
 public:
  virtual ~CloudSaves() = default;

  // An unknown name opens an empty snapshot. The answer is nullopt on failure.
  virtual void open(const std::string& name, std::function<void(std::optional<Snapshot>)> answer) = 0;
  // A damaged snapshot is read as it is stored: whoever knows what belongs in it can keep a copy before the next write.
  virtual void read(const Snapshot& snapshot, std::function<void(std::optional<std::string> bytes)> answer) = 0;
  // The cover may be empty.
  virtual void write(const Snapshot& snapshot, const std::string& bytes, const Bitmap& cover,
                     std::function<void(bool good)> answer) = 0;
  // Shows the system's snapshot picker. The answer is nullopt where there is none.
  virtual void choose(const std::string& title, int atMost, std::function<void(std::optional<Snapshot>)> answer) = 0;
};

}  // namespace platform
