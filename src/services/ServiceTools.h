// What the wrappers share: their settings, waiting for an answer, and their dialogs.
#pragma once

#include "platform/platform.h"

// The game's listings with the services, from assets/settings/services.json.
struct ServiceSettings {
  std::string topSpeedLeaderboard;
  List<std::string> leaderboardIDsCodes;  // in the order of GameService::leaderboardIDs
  std::string adAppKey, rewardedAdUnit, interstitialAdUnit;
  std::string adNetworkName;
  std::string marketingAppKey;
  int mediationPlatformCode = 0;  // the marketing service's number for the advertising service
  std::string privacyPolicyLink, termsOfServiceLink;

  DESCRIBED_RECORD
};
ServiceSettings& serviceSettings();

// The answer to one request, for a sequence to wait for. An answer that comes after the wait has ended is dropped.
//
//   ServiceAnswer<bool> written;
//   phone().cloudSaves->write(snapshot, bytes, cover, written.receiver());
//   co_await written.wait();
//   if (written.value()) ...
template <class Value>
class ServiceAnswer {
 public:
  static constexpr double timeLimit = 30;  // real seconds

  std::function<void(Value)> receiver() const {
    return [slot = slot_](Value value) { *slot = std::move(value); };
  }
  auto wait() const {
    return until([this, deadline = realTime() + timeLimit] { return arrived() || realTime() >= deadline; });
  }
  bool arrived() const { return slot_->has_value(); }
  Value value() const { return slot_->value_or(Value()); }  // the default value if none has arrived

 private:
  std::shared_ptr<std::optional<Value>> slot_ = std::make_shared<std::optional<Value>>();
};

// Opens the alert dialog. The arguments are text keys; an empty caption hides its button. Returns false if this scene
// has no dialog: the message then waits for the next scene that has one, without its confirm button.
bool showServiceAlert(const std::string& title, const std::string& message, const std::string& confirm,
                      const std::string& cancel);
