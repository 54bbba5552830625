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

  // Calls back once the player has answered the system's tracking question, or in the next frame if there is none.
  virtual void askTrackingPermission(std::function<void()> answered) = 0;
  // Before start(), for services that need the game's key.
  virtual void prepare(const std::string& /*service*/, const std::string& /*applicationKey*/) {}
  virtual void start(const std::string& service, std::function<void(bool good)> answer) = 0;
  virtual bool started(const std::string& service) const = 0;
  virtual void report(const std::string& service, const std::string& event, const EventValues& values = {}) = 0;
  // Lets the service record advertising revenue by itself.
  virtual void followAdImpressions(const std::string& /*service*/) {}
};

}  // namespace platform
