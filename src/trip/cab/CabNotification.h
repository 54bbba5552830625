// The line that confirms a tap on a cab control.
#pragma once

#include "platform/platform.h"

// stand-in: the bar that slides in and out; this one only fades
class CabNotification : public Component {
 public:
  static inline Ref<CabNotification> _instance;
  Ref<Label> notificationText;
  Ref<CanvasGroup> notificationCanva;

  void CallNotification(const std::string& message);

  DESCRIBED(CabNotification)

 protected:
  void onStart() override { _instance = this; }

 private:
  Sequence show();

  SequenceHandle anchorPosition;
};

// stand-in: the side bar that slides away when it is not used; for now the switches stay in view
class AutoHide : public Component {
 public:
  DESCRIBED(AutoHide)
};
