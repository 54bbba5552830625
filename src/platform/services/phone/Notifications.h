#pragma once

#include <functional>
#include <string>

#include "platform/scene/Event.h"
#include "platform/services/Calendar.h"

namespace platform {

// A desktop ignores the colour and the small icon.
struct NotificationLook {
  Color color;
  std::string smallIcon, largeIcon;  // PNG files in assets/notifications/, named without their extension
};

// Reminders that the system shows at their time, with their whole text and a time stamp, whether the game is open or
// closed.
class Notifications {
 public:
  virtual ~Notifications() = default;

  // May prompt the player. The answer is false where the system has no notifications.
  virtual void askPermission(std::function<void(bool allowed)> answer) = 0;
  virtual bool allowed() const = 0;  // false until askPermission has been answered; cheap enough for every frame

  // Channels are the groups that the player finds in the system's settings. They have high importance.
  virtual bool hasChannel(const std::string& id) const = 0;
  virtual void addChannel(const std::string& id, const std::string& name, const std::string& description) = 0;

  virtual void schedule(const std::string& channel, const std::string& title, const std::string& text,
                        DateTime localTime, const NotificationLook& look = {}) = 0;
  // Cancels scheduled notifications and dismisses visible ones.
  virtual void cancelAll() = 0;

  Event<> received;  // one was shown while the game runs
};

}  // namespace platform
