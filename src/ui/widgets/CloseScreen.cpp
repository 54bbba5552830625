/*
 * Animates a panel by moving the four insets of _image a step of factor each frame. Opening brings
 * the top and bottom inset to 0 before the sides, then starts the buttons' own animations; closing
 * moves the sides first. The next screen is shown only after the last closing step. factor must be
 * above 0, or the loops never end.
 */
#include "ui/widgets/CloseScreen.h"

#include "core/start/MenuController.h"
#include "platform/interface/Input.h"
#include "ui/Menu.h"
#include "ui/UIManager.h"
#include "ui/widgets/ButtonAnim.h"

DESCRIPTION(CloseScreen, Component, _image, factor, buttonAnim)

Sequence CloseScreen::LerpOpen() {
  const int width = screenWidth(), height = screenHeight();
  SetRect(_image, width, height, width, height);
  // With a height of 1080 and a factor of 200 the insets run 880, 680, 480, 280, 80, -120. The
  // next loop passes 0 for top and bottom, which removes the overshoot.
  for (int inset = height; inset > 0;) {
    inset -= factor;
    SetRect(_image, width, inset, width, inset);
    co_await nextFrame;
  }
  for (int inset = width; inset > 0;) {
    inset -= factor;
    SetRect(_image, inset, 0, inset, 0);
    co_await nextFrame;
  }
  // The sides may have passed 0 as well, so the exact full size is set before the buttons start.
  SetRect(_image, 0, 0, 0, 0);
  co_await nextFrame;
  // Each animation runs on its own button and is not awaited, so they all start in the same frame.
  for (const Ref<ButtonAnim>& button : buttonAnim) button->start(button->LerpAnim());
  lerpO = nullptr;
}

// goB is used at the end even when screenNames is None.
Sequence CloseScreen::LerpClose(ScreenNames screenNames, Ref<SceneObject> goB) {
  const int width = screenWidth(), height = screenHeight();
  for (int inset = 0; inset < width;) {
    inset += factor;
    SetRect(_image, inset, 0, inset, 0);
    co_await nextFrame;
  }
  for (int inset = 0; inset < height;) {
    inset += factor;
    SetRect(_image, width, inset, width, inset);
    co_await nextFrame;
  }
  co_await nextFrame;
  if (screenNames != ScreenNames::None) menu().ShowScreen(screenNames);
  goB->setParent(nullptr);
}

void CloseScreen::SetRect(Ref<Rectangle> trs, int left, int top, int right, int bottom) {
  trs->setOffsets({static_cast<float>(left), static_cast<float>(bottom)},
                  {static_cast<float>(-right), static_cast<float>(-top)});
}
