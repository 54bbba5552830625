/*
 * Connects the account page to the cloud service. The service's events are subscribed to once,
 * when the page is created, while Initialize runs again at every opening and after a change of
 * account to bind the buttons and redraw. Both cloud buttons share one CloudState, drawn by
 * showCloudState, and isRestoredSaveData carries a finished pass over to the next opening.
 */
#include "ui/options/OptionsStoreScreenController.h"

#include "core/start/MainController.h"
#include "platform/interface/Tweens.h"
#include "platform/text/Unicode.h"
#include "services/account/PlatformServicesManager.h"
#include "services/consent/Consent.h"
#include "services/consent/PrivacyPolicyController.h"
#include "ui/ScreenTools.h"

using namespace screens;

DESCRIPTION(OptionsStoreScreenController, OptionsPage, signIn, signOut, loadGame, saveGame, notSignedInGO, playerName,
            gameServicesCanvas, textColor, status, load, save, statistics)

void OptionsStoreScreenController::onCreated() {
  PlatformServicesManager::restoredSaveData.add(this, &OptionsStoreScreenController::RestoredSaveLoadData);
  PlatformServicesManager::cloudPassFailed.add(this, [this] { showCloudState(CloudState::normal); });
  // A finished pass belongs to the account it ran for. The flag has to fall before Initialize,
  // which reads it to choose between done and normal.
  PlatformServicesManager::accountChanged.add(this, [this] {
    isRestoredSaveData = false;
    Initialize();
  });
}

void OptionsStoreScreenController::Initialize() {
  for (const Ref<EditableButton>& button : {loadGame, saveGame})
    onTap(button->mainButton, this, [this] {
      PlatformServicesManager::isFirstTimeSave = false;
      SaveGame();
    });
  onTap(signIn->mainButton, this, [] { MainController::platformServicesManager->InitPlatformServices(true); });
  onTap(signOut->mainButton, this, [] { MainController::platformServicesManager->Sign_Out(); });
  // Set silently because from the second run on the handler below is already attached, and merely
  // showing the stored answer would count as a new one.
  statistics->setOnSilently(consent::isGiven());
  onChange(statistics, this, [this] { findInScenes<PrivacyPolicyController>()->AcceptScreen(statistics->isOn()); });
  Sign_In_Refresh(false);
  FeedData();
  showCloudState(isRestoredSaveData ? CloudState::done : CloudState::normal);
}

void OptionsStoreScreenController::Sign_In_Refresh(bool /*isInitialize*/) {
  const bool signedIn = PlatformServicesManager::isSignedIn();
  notSignedInGO->setActive(!signedIn);
  fade(gameServicesCanvas, signedIn ? 1 : 0.4f, fadeTime);
  signOut->object().setActive(signedIn);
}

void OptionsStoreScreenController::FeedData() { playerName->text = upperCase(PlatformServicesManager::userName()); }

void OptionsStoreScreenController::SaveGame() {
  // Signed out or offline no pass runs, and no event would end the wait.
  if (MainController::platformServicesManager->SaveGame(true)) showCloudState(CloudState::inProgress);
}

// The flag keeps the buttons on done when the page is opened again, since Initialize redraws them
// from it.
void OptionsStoreScreenController::RestoredSaveLoadData() {
  isRestoredSaveData = true;
  showCloudState(CloudState::done);
}

// The texts have three entries, icons and colours only two, picked by a bool. So inProgress takes
// text 2 but keeps icon and colour 0, the normal ones.
void OptionsStoreScreenController::showCloudState(CloudState state) {
  const bool done = state == CloudState::done;
  loadGame->buttonText->text = translated(load[static_cast<int>(state)]);
  saveGame->buttonText->text = translated(save[static_cast<int>(state)]);
  for (const Ref<EditableButton>& button : {loadGame, saveGame}) {
    button->icon->texture = status[done];
    button->buttonText->color = textColor[done];
    button->mainButton->interactable = !done;
  }
}
