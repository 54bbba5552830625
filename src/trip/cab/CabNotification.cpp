#include "trip/cab/CabNotification.h"

#include "platform/interface/Tweens.h"

DESCRIPTION(CabNotification, Component, notificationText, notificationCanva)
DESCRIPTION(AutoHide, Component)

void CabNotification::CallNotification(const std::string& message) {
  notificationText->text = message;
  anchorPosition.stop();
  anchorPosition = start(show());
}

Sequence CabNotification::show() {
  fade(notificationCanva, 1, 0.25f);
  co_await seconds(1.5f);
  fade(notificationCanva, 0, 0.25f);
}
