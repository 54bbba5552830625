// Keeps one reminder scheduled with the system: for the next season level, a finished one, or the reward wheel.
#pragma once

#include "platform/platform.h"

struct NotificationData {
  static constexpr int seasonReminder = 0, wheelReminder = 1;

  std::string title, description;  // text keys
  int type0fNotification = seasonReminder;
  DESCRIBED_RECORD
};

struct NotificationSeason {
  List<NotificationData> notificationData;  // by level
  DESCRIBED_RECORD
};

class LocalNotification : public Component {
 public:
  std::string seasonChannelId = "seasonChapterTVQ";
  List<NotificationSeason> _notificationSeason;  // by chapter of the season catalogue

  int notificationCalling = 0;         // calls of Initialized
  bool isNotificationCalling = false;  // the permission has been requested
  bool isNotificationCalled = false;   // and granted

  // The first call of a run asks for the permission, and plans the reminder once it is granted. Besides the system's,
  // it takes the player's own yes: asked for once, in the second run or later.
  void Initialized();
  // Replaces the reminder. Does nothing without the permission.
  void NotificationCalled();
  NotificationData SelectNotificationData() const;
  void SendNotification(const NotificationData& data);

  DESCRIBED(LocalNotification)

 private:
  Sequence waitForPermission();
  Sequence askPlayer();
  void registerChannel();
};
