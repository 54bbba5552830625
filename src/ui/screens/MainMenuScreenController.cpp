#include "ui/screens/MainMenuScreenController.h"

#include "core/start/LanguageSelection.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/start/MenuInstantiator.h"
#include "presentation/SoundManager.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

DESCRIPTION(MainMenuScreenController, ScreenType, ChooseLanguage)

void MainMenuScreenController::onOpen() {
  MainController::mainMenuScreenController = this;
  MenuInstantiator::isVersionChanged = 0;
  MenuController::ui_manager->TopBarSwitchItems();
  CommonPop::commonPopController->backParent->setActive(false);
}

void MainMenuScreenController::ChooseLanguage() {
  MainController::soundManager->PlaySound(soundType::click, true);
  MenuInstantiator::language->Reopen();
}
