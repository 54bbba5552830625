/*
 * Runs the options screen, where each tab shows one page, and saves the settings. onOpen sets up
 * all pages, hides them and opens the tab used last through ButtonClicked, which hands over to
 * ShowSubScreen. A page is set up again whenever it is shown, because OptionsPage::onOpen calls
 * Init, so each Init must bear repetition.
 */
#include "ui/options/OptionsScreenController.h"

#include "core/start/LanguageSelection.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/start/MenuInstantiator.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"
#include "ui/transitions/TweenBase.h"

using namespace screens;

DESCRIPTION(OptionsScreenController, ScreenType, SubMenuScreens, Options, settingTab, ButtonClicked)
DESCRIPTION(OptionsPage, ScreenType)
DESCRIPTION(OptionsLanguageScreenController, OptionsPage, languages)

void OptionsScreenController::Init() {
  // On the first visit the screens are placed before the records are loaded; the start-up calls this again.
  if (!UIManager::isFirst) return;
  for (const Ref<ScreenType>& page : SubMenuScreens) page->Init();
  save();  // the one-time resets must not be marked as done without their values
}

void OptionsScreenController::onOpen() {
  BackgroundManager::_backgroundManager->BackgroundOn_Off(true);
  menu().TopBarSwitchItems();
  overlay().showHomeButton(true);
  MainController::AnalyticsScreen("Setting", "");
  for (const Ref<ScreenType>& page : SubMenuScreens) page->object().setActive(true);
  Init();
  // Tab i belongs to page i, so there must be a page for each tab.
  for (int i = 0; i < Options.count(); ++i) {
    Options[i]->clicked.removeAll();
    Options[i]->clicked.add(this, [this, i] { ButtonClicked(i); });
    SubMenuScreens[i]->object().setActive(false);
  }
  ButtonClicked(optionData.OptionSubMenuSelection);
}

void OptionsScreenController::onBackButtonPressed() {
  menu().ShowScreen(menu()._previousScreenNames);
  playSound(soundType::click);
}

void OptionsScreenController::ButtonClicked(int tab) {
  // The second picture marks the chosen tab, the first one all others.
  for (int i = 0; i < Options.count(); ++i) Options[i]->object().find<Image>()->texture = settingTab[i == tab ? 1 : 0];
  optionData.OptionSubMenuSelection = tab;
  ShowSubScreen(tab);
  if (menu()._currentScreenNames == ScreenNames::Setting) playSound(soundType::click);
}

Sequence OptionsScreenController::ShowSubScreenRoutine(int index) {
  Ref<ScreenType> page = SubMenuScreens[index];
  // The old page is closed only when its elements have finished moving out. Choosing the open tab
  // again skips this part, but the page is still set up and moved in anew.
  if (previousSubScreen && previousSubScreen != page) {
    MenuController::tweenBase->groupTransition(previousSubScreen->allElements, transitionType::moveOut);
    co_await until([this] { return !TweenBase::isTweening(previousSubScreen->allElements); });
    previousSubScreen->onClose();
  }
  currentSubScreen = previousSubScreen = page;
  page->onOpen();
  MenuController::tweenBase->groupTransition(page->allElements, transitionType::moveIn);
}

void OptionsScreenController::save() { MainController::optionData->SerializedOptionsData(); }

// A phone may end a game that is in the background without telling it.
void OptionsScreenController::onBackground(bool away) {
  // Before isFirst is set, the records are not loaded and there is nothing to save.
  if (away && UIManager::isFirst) save();
}

void OptionsPage::onOpen() {
  Init();
  object().setActive(true);
}

void OptionsPage::highlight(const List<Ref<EditableButton>>& buttons, int chosen) {
  // A position outside the list leaves all buttons unmarked.
  for (int i = 0; i < buttons.count(); ++i) CommonPop::Enable_Disable(buttons[i], i == chosen ? 1 : 0);
}

void OptionsLanguageScreenController::Init() {
  for (int i = 0; i < languages.count(); ++i)
    onTap(languages[i]->mainButton, this, [this, i] {
      MenuInstantiator::language->LanguageSelectionFunc(i);
      highlight(languages, i);
    });
  // A negative language is shown as the first button; the stored value stays as it is.
  highlight(languages, std::max(MainController::optionData->language, 0));
}
