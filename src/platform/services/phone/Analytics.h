#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace platform {

using EventValues = std::vector<std::pair<std::string, std::string>>;  // by name

// Reports gameplay events to named services, such as "gameplay". On a desktop nothing leaves the device: events go to a
// file that the player can read and switch off.
class Analytics {
 public:
  virtual ~Analytics() = default;

  virtual void start(const std::string& service, std::function<void(bool good)> answer) = 0;
  virtual bool started(const std::string& service) const = 0;
  virtual void report(const std::string& service, const std::string& event, const EventValues& values = {}) = 0;
};

}  // namespace platform
