/*
 * Runs the language screen. A click on a language button stores its index, saves the options and
 * fires the translate event at once, so the choice takes effect while the screen is still open.
 * Confirming or pressing back then closes the screen and records that the question has been
 * answered. Until that record exists, onStart waits for the first menu and asks.
 */
#include "core/start/LanguageSelection.h"

#include "core/loading/DynamicLoad.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/FeatureManager.h"
#include "core/texts/LocalizationManager.h"
#include "platform/services/Preferences.h"
#include "presentation/SoundManager.h"

DESCRIPTION(LanguageSelection, ScreenType, sel, unSel, Language, confirm, container, Initiate, Reopen,
            ConfirmLanguageSelection)

namespace {

constexpr const char* chosenKey = "languageChosen";

void playSound(soundType sound) {
  // The sound manager is made in the second start-up stage; before that the click is silent.
  if (MainController::soundManager) MainController::soundManager->PlaySound(sound, true);
}

}  // namespace

void LanguageSelection::onStart() {
  if (!preferences::has(chosenKey)) firstQuestion = start(askOnFirstStart());
}

void LanguageSelection::onFrame() {
  // The active check comes first, so a hidden screen leaves the back press alone.
  if (container->isActive() && takeBackPress()) close();
}

Sequence LanguageSelection::askOnFirstStart() {
  co_await until([] { return DynamicLoad::instance && DynamicLoad::instance->isFirstTime; });
  Reopen();
}

void LanguageSelection::Reopen() {
  // Read before Initiate, which ends by choosing and saving language 0. A stored 3 becomes 0 there
  // and is put back to 3 below; a stored 0 or -1 ends as 0.
  int language = MainController::optionData->language;
  Initiate();
  if (language > 0) LanguageSelectionFunc(language);
}

void LanguageSelection::close() {
  ConfirmLanguageSelection();
  if (awaitingResponse) return;
  playSound(soundType::click);
  preferences::set(chosenKey, 1);
  container->setActive(false);
}

void LanguageSelection::Initiate() {
  try {
    awaitingResponse = true;
    container->setActive(true);
    for (int k = 0; k < Language.count(); ++k) {
      // Initiate runs again on each Reopen, so without this a click would call several handlers.
      Language[k]->clicked.removeAll();
      Language[k]->clicked.add(this, [this, k] {
        playSound(soundType::selection);
        LanguageSelectionFunc(k);
      });
    }
    confirm->clicked.removeAll();
    confirm->clicked.add(this, &LanguageSelection::close);
    ChangeButtonColor(MainController::optionData->language);
    DynamicLoad::instance->container->setActive(false);
    // With language 0 chosen, the confirmation below clears awaitingResponse, so the player can
    // close the screen without picking anything.
    LanguageSelectionFunc(0);
    ConfirmLanguageSelection();
  } catch (const std::exception& error) {
    FeatureManager::SendEmail(error.what());
  }
}

void LanguageSelection::ChangeButtonColor(int j) {
  for (int k = 0; k < Language.count(); ++k) Language[k]->object().find<Image>()->color = k == j ? sel : unSel;
}

void LanguageSelection::LanguageSelectionFunc(int k) {
  MainController::optionData->language = k;
  ChangeButtonColor(k);
  MainController::optionData->SerializedOptionsData();
  LocalizationManager::fireTranslateEvent();
}

void LanguageSelection::ConfirmLanguageSelection() {
  if (MainController::optionData->language != -1) awaitingResponse = false;
}
