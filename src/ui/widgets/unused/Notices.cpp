/*
 * Holds three separate components. The side bar counts frames and starts a slide when the count or
 * a touch asks for it; a shared flag tells which way it is going. The notice window and the pop-up
 * both work by changing a CanvasGroup, and replace the handlers of their button at the start.
 */
#include "ui/widgets/unused/Notices.h"

#include "core/utilities/Panels.h"
#include "platform/interface/Input.h"
#include "ui/ScreenTools.h"

using namespace screens;

DESCRIPTION(AutoHideTVQ, Component, left, right)
DESCRIPTION(NoticeWindow, Component, conformBtn, _description, _noticeWindow, OnOpenMechanism,
            Close_Open_WindowMechanism)
DESCRIPTION(SpecialUpdatepopUp, Component, canvasGroup, close, ClosepopUp)

namespace {

constexpr int idleFrames = 400;
// That is 14 and 24 units a frame: over a distance of 180, hiding takes 13 steps and showing 8.
constexpr float hideStep = 700 * 0.02f, showStep = 1200 * 0.02f;  // canvas units a frame

}  // namespace

// AutoHideTVQ ---------------------------------------------------------------------------------------------------------

void AutoHideTVQ::onStart() {
  if (preferences::getInt("gameplay3") == 0) destroy();
  // These fields are static and outlive the component, so each start resets them for the new bar.
  sidebar = &object();
  isSidebarHiding = false;
  sidebarcount = 1;
}

void AutoHideTVQ::onFrame() {
  ++sidebarcount;
  // On a screen 1080 wide, a pointer held at x below 135 counts, and restarts the count in each
  // frame.
  if (pointerHeld() && pointerPosition().x < static_cast<float>(screenWidth() / 8)) {
    sidebarcount = 1;
    if (isSidebarHiding) start(ShowSideBar());
  }
  // Counting from 1 keeps the remainder from being 0 right after a reset.
  if (sidebarcount % idleFrames == 0 && !isSidebarHiding) start(HideSideBar());
}

Sequence AutoHideTVQ::HideSideBar() {
  isSidebarHiding = true;
  // ShowSideBar clears the flag, which ends this loop; HideSideBar ends the other one by setting
  // it.
  while (sidebar->localPosition().x > left && isSidebarHiding) {
    sidebar->setLocalPosition(sidebar->localPosition() - Vector3{hideStep, 0, 0});
    co_await nextFrame;
  }
  // Removes the overshoot of the last step: 13 steps of 14 from 0 reach -182, not -180.
  sidebar->setLocalPosition({left, 0, 0});
}

Sequence AutoHideTVQ::ShowSideBar() {
  isSidebarHiding = false;
  while (sidebar->localPosition().x < right && !isSidebarHiding) {
    sidebar->setLocalPosition(sidebar->localPosition() + Vector3{showStep, 0, 0});
    co_await nextFrame;
  }
  sidebar->setLocalPosition({right, 0, 0});
}

// NoticeWindow --------------------------------------------------------------------------------------------------------

void NoticeWindow::onStart() {
  // The first window to start becomes the shared one; later ones leave it in place while it
  // exists.
  if (!_instance) _instance = this;
  Close_Open_WindowMechanism(0);
  conformBtn->clicked.removeAll();
  conformBtn->clicked.add(this, [this] { Close_Open_WindowMechanism(0); });
}

void NoticeWindow::OnOpenMechanism(std::string descriptionValue) {
  _description->text = std::move(descriptionValue);
  Close_Open_WindowMechanism(1);
}

void NoticeWindow::Close_Open_WindowMechanism(float canvasValue) { panels::fadeTo(_noticeWindow, canvasValue); }

// SpecialUpdatepopUp --------------------------------------------------------------------------------------------------

void SpecialUpdatepopUp::onStart() {
  close->clicked.removeAll();
  close->clicked.add(this, &SpecialUpdatepopUp::ClosepopUp);
  if (preferences::has("SpecialUpdates")) return ClosepopUp();
  show(canvasGroup, true);
  // Noted on showing, not on closing, so quitting within the 5 s does not bring it back.
  preferences::set("SpecialUpdates", 1);
  start(CloseScreen());
}

void SpecialUpdatepopUp::ClosepopUp() {
  show(canvasGroup, false);
  // Ends the wait in CloseScreen when the button is pressed first. When CloseScreen itself calls
  // this, it has nothing left to do.
  stopSequences();
}

Sequence SpecialUpdatepopUp::CloseScreen() {
  co_await seconds(5);
  ClosepopUp();
}
