#pragma once

#include <functional>
#include <string>

#include "platform/scene/Event.h"
#include "platform/services/Calendar.h"

namespace platform {

// Reminders that the system shows at their time, also while the game is closed.
class Notifications {
 public:
  virtual ~Notifications() = default;

  // May prompt the player. The answer is false where the system has no notifications.
  virtual void askPermission(std::function<void(bool allowed)> answer) = 0;

  // Channels are the groups that the player finds in the system's settings.
  virtual bool hasChannel(const std::string& id) const = 0;
  virtual void addChannel(const std::string& id, const std::string& name, const std::string& description) = 0;

  virtual void schedule(const std::string& channel, const std::string& title, const std::string& text,
                        DateTime localTime) = 0;
  // Cancels scheduled notifications and dismisses visible ones.
  virtual void cancelAll() = 0;

  Event<> received;  // one was shown while the game runs
};

}  // namespace platform
