/*
 * Registers the main menu screen for other code whenever it opens, clears the version-change mark,
 * and passes the choice of language on to the language selection.
 */
#include "ui/MainMenuScreenController.h"

#include "core/start/LanguageSelection.h"
#include "core/start/MainController.h"
#include "core/start/MenuInstantiator.h"

DESCRIPTION(MainMenuScreenController, ScreenType, ChooseLanguage)

void MainMenuScreenController::onOpen() {
  MainController::mainMenuScreenController = this;
  MenuInstantiator::isVersionChanged = 0;
}

void MainMenuScreenController::ChooseLanguage() { MenuInstantiator::language->Initiate(); }
