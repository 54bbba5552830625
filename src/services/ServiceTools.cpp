#include "services/ServiceTools.h"

#include "core/Settings.h"
#include "core/saves/PlayerNotices.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"

RECORD_DESCRIPTION(ServiceSettings, topSpeedLeaderboard, leaderboardIDsCodes, adAppKey, rewardedAdUnit,
                   interstitialAdUnit, adNetworkName, marketingAppKey, mediationPlatformCode, privacyPolicyLink,
                   termsOfServiceLink)

ServiceSettings& serviceSettings() {
  static ServiceSettings read = readSettings<ServiceSettings>("settings/services.json");
  return read;
}

bool showServiceAlert(const std::string& title, const std::string& message, const std::string& confirm,
                      const std::string& cancel) {
  Ref<AlertWindow> dialog = AlertWindow::_instance;
  if (!dialog) {
    tellPlayerAgain({title, message});
    return false;
  }
  auto caption = [](const std::string& key) { return key.empty() ? key : screens::translated(key); };
  dialog->confirm->mainButton->clicked.removeAll();  // the action of a question that this one replaces
  dialog->SetDetails(screens::translated(title), screens::translated(message), nullptr, caption(confirm),
                     caption(cancel), true);
  return true;
}
