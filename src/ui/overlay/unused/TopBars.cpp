/*
 * Each button of the first bar stands for the screen whose number is its place in the list, so the
 * list's order has to follow ScreenNames.
 */
#include "ui/overlay/unused/TopBars.h"

#include "ui/Menu.h"
#include "ui/UIManager.h"

DESCRIPTION(TopBarController, Component, buttons, ButtonClicked)
DESCRIPTION(CommonScreenController, Component, mainTopbarContainer, topBarButtons, OnOpen, ScreenOn)

void TopBarController::onStart() {
  // The index is captured by value, so each listener keeps its own number.
  for (int i = 0; i < buttons.count(); ++i) buttons[i]->clicked.add(this, [this, i] { ButtonClicked(i); });
}

void TopBarController::ButtonClicked(int j) {
  for (const Ref<ScreenType>& screen : menu().MenuScreens)
    if (screen) screen->object().setActive(false);
  menu().ShowScreen(static_cast<ScreenNames>(j));
}

void CommonScreenController::OnOpen() {
  for (const Ref<Button>& button : topBarButtons) button->clicked.removeAll();
}
