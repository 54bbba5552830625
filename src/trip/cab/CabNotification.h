// The two parts of the cab panel that slide: the line that confirms a tap on a control, and the side bar of switches.
#pragma once

#include "platform/platform.h"

// Rises in 0.5 s, stays for 1 s and sinks away. A new text cuts off the one that shows.
class CabNotification : public Component {
 public:
  static inline Ref<CabNotification> _instance;
  Ref<Rectangle> notification;  // the bar
  Ref<Label> notificationText;
  Ref<CanvasGroup> notificationCanva;
  bool isPlaying = true;  // false once the bar has been reset
  SequenceHandle anchorPosition;

  void CallNotification(const std::string& message);
  void AgainHide();
  void FinishedMessage();  // empties and hides the bar at once
  // Slides the bar to a height, waits 1 s, and runs `action`.
  Sequence NotificationAnimation(float position, void (CabNotification::*action)());
  void StopRoutine();

  DESCRIBED(CabNotification)

 protected:
  void onStart() override;
};

// Slides the side bar below the screen's edge after 400 frames without a touch on the lowest eighth of the screen, and
// back up at the next such touch.
class AutoHide : public Component {
 public:
  Ref<CanvasGroup> sidebar;
  Ref<SceneObject> handle;       // at the screen's edge, while the bar is away
  float down = -590, up = -483;  // its local heights
  int sidebarcount = 0;          // frames since the last touch near the bottom
  bool isSidebarHiding = false;  // hidden, or on its way down

  void Initialize();
  Sequence ShowSideBar();
  Sequence HideSideBar();
  // Fetches the bar if that hand points at one of its switches. The bar stays until the hand has gone.
  void showFor(Ref<SceneObject> hand);

  DESCRIBED(AutoHide)

 protected:
  void onStart() override { canvas_ = object().findAbove<Canvas>(); }
  void onFrame() override;

 private:
  bool isPointedAt() const;
  float height() const { return sidebar->object().localPosition().y; }
  void slideBy(float step);

  Ref<Canvas> canvas_;
  Ref<SceneObject> hand_;
};

// A marker without behaviour. The game does not use it.
class AspectRatioManager : public Component {
 public:
  void Initialize() {}

  DESCRIBED(AspectRatioManager)
};
