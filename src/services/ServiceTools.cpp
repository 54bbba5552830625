#include "services/ServiceTools.h"

#include "core/saves/PlayerNotices.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"

RECORD_DESCRIPTION(ServiceSettings, topSpeedLeaderboard, leaderboardIDsCodes, adAppKey, rewardedAdUnit,
                   interstitialAdUnit, adNetworkName, marketingAppKey, mediationPlatformCode, privacyPolicyLink,
                   termsOfServiceLink)

ServiceSettings& serviceSettings() {
  static ServiceSettings loaded = [] {
    ServiceSettings settings;
    try {
      std::string name = "settings/services.json";
      auto file = AssetFile::parse(name, readAssetBytes(name).value_or(""));
      ServiceSettings::staticType().readFields(&settings, file->content());
    } catch (const Error& error) {
      logError(error.what());
    }
    return settings;
  }();
  return loaded;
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
