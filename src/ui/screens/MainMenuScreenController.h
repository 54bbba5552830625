// The main menu.
#pragma once

#include "ui/ScreenType.h"

// stand-in: the menu's title and language; its cards come with the menus
class MainMenuScreenController : public ScreenType {
 public:
  void onOpen() override;
  void ChooseLanguage();

  DESCRIBED(MainMenuScreenController)
};
