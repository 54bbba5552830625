#include "trip/cab/CabNotification.h"

#include "platform/interface/Tweens.h"

DESCRIPTION(CabNotification, Component, notification, notificationText, notificationCanva)
DESCRIPTION(AutoHide, Component, sidebar, handle, down, up)
DESCRIPTION(AspectRatioManager, Component)

namespace {

constexpr Vector2 restingPlace{-318.1f, -314.1f};
constexpr float shownHeight = 135.5258f, leavingHeight = 24.3f;

constexpr int idleFrames = 400;
constexpr float slidePerFrame = 0.02f * 200;  // 200 canvas units a second of physics time

}  // namespace

void CabNotification::onStart() {
  _instance = this;
  FinishedMessage();
}

void CabNotification::CallNotification(const std::string& message) {
  FinishedMessage();
  notificationText->text = message;
  fade(notificationCanva, 1, 0.25f);
  anchorPosition = start(NotificationAnimation(shownHeight, &CabNotification::AgainHide));
}

void CabNotification::AgainHide() {
  StopRoutine();
  fade(notificationCanva, 0, 0.25f);
  anchorPosition = start(NotificationAnimation(leavingHeight, &CabNotification::FinishedMessage));
}

void CabNotification::FinishedMessage() {
  StopRoutine();
  stopTweens(Ref<Component>(notification));
  stopTweens(Ref<Component>(notificationCanva));
  isPlaying = false;
  notificationText->text = "";
  notificationCanva->alpha = 0;
  notificationCanva->blocksTouches = false;
  notification->setAnchoredPosition(restingPlace);
}

Sequence CabNotification::NotificationAnimation(float position, void (CabNotification::*action)()) {
  co_await slideTo(notification, {notification->anchoredPosition().x, position}, 0.5f);
  co_await seconds(1);
  (this->*action)();
}

void CabNotification::StopRoutine() {
  anchorPosition.stop();
  anchorPosition = nullptr;
}

// The side bar --------------------------------------------------------------------------------------------------------

void AutoHide::Initialize() {
  isSidebarHiding = false;
  sidebarcount = 1;
}

void AutoHide::onFrame() {
  if (canvas_ && !canvas_->enabled()) return;  // the player gets to see the bar before it first leaves
  ++sidebarcount;
  const auto isLow = [](const Touch& touch) {
    return touch.phase != TouchPhase::ended && touch.position.y < static_cast<float>(screenHeight() / 8);
  };
  if (std::ranges::any_of(touches(), isLow)) {
    sidebarcount = 1;
    if (isSidebarHiding) start(ShowSideBar());
  }
  if (isPointedAt()) sidebarcount = 1;
  if (sidebarcount % idleFrames == 0 && !isSidebarHiding) start(HideSideBar());
}

void AutoHide::showFor(Ref<SceneObject> hand) {
  hand_ = hand;
  if (isSidebarHiding && isPointedAt()) start(ShowSideBar());
}

bool AutoHide::isPointedAt() const {
  if (!hand_ || !hand_->isActive()) return false;
  for (Ref<SceneObject> above = hand_; above; above = above->parent())
    if (above.get() == &sidebar->object()) return true;
  return false;
}

// The touch that fetches the switches must not throw one.
Sequence AutoHide::HideSideBar() {
  isSidebarHiding = true;
  sidebar->blocksTouches = false;
  for (; height() > down && isSidebarHiding; co_await nextFrame) slideBy(-slidePerFrame);
  handle->setActive(isSidebarHiding);
}

Sequence AutoHide::ShowSideBar() {
  isSidebarHiding = false;
  sidebar->blocksTouches = true;
  handle->setActive(false);
  for (; height() < up && !isSidebarHiding; co_await nextFrame) slideBy(slidePerFrame);
}

void AutoHide::slideBy(float step) {
  sidebar->object().setLocalPosition(sidebar->object().localPosition() + Vector3{0, step, 0});
}
