// The consent panel of a new install, the services' dialogs, and the way from a trip back to the menu.
#include "Tour.h"
#include "core/GameConstants.h"
#include "services/ServiceTools.h"
#include "services/consent/PrivacyPolicyController.h"

namespace {

// The short wait lets a dialog that was just opened appear in full.
void pictureSoon(Tour& tour, const std::string& name) {
  runSeconds(0.6f);
  tour.picture(name);
}

const Stretch services("services", [](Tour& tour) {
  // Set before the menu starts, so that the start already meets a player who has not accepted and
  // shows the consent panel.
  tour.trip.game.hasAcceptedPrivacy = false;
  tour.startAtMenu();
  tour.picture("consent");

  Ref<PrivacyPolicyController> panel = findInScenes<PrivacyPolicyController>();
  // A copy to restore from. The two links are replaced just for the call that opens the policy and
  // are back before the picture.
  const ServiceSettings shipped = serviceSettings();
  serviceSettings().privacyPolicyLink = serviceSettings().termsOfServiceLink = "https://localhost/";
  panel->OpenPrivacyPolicy();
  serviceSettings() = shipped;
  pictureSoon(tour, "consent-with-links");
  RunningGame::tap(panel->close->object());

  PermissionCheckingStatus::instance->WarningToast(4);
  pictureSoon(tour, "permission-needed");
  PermissionCheckingStatus::instance->StorageWarning();
  pictureSoon(tour, "storage-full");
  MainController::adObject->ShowNoInternetStatus();
  pictureSoon(tour, "no-internet");
  // Online for this one call, so that the answer is about signing in and not about the missing
  // connection.
  device::pretendOnline(true);
  MainController::gameService->SigingStatus();
  device::pretendOnline(false);
  pictureSoon(tour, "sign-in-required");

  // Loads another scene, so it comes after the dialogs that are shown over the menu.
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::AD_SHOW, false);
  pictureSoon(tour, "after-a-trip");
});

}  // namespace
