// Reports how the game is played. Dashboards query the identifiers, so their spelling must not change. A design event
// is one identifier, its fields joined by ":". Without the player's consent nothing is sent or kept.
#pragma once

#include "platform/platform.h"

ENUM(ResourceFlow, Source, Sink)
ENUM(AnalyticsProgressionStatus, Undefined, Start, Complete, Fail)
ENUM(AnalyticsAdAction, Undefined, Clicked, Show, FailedShow, RewardReceived, Request, Loaded)
ENUM(AnalyticsAdType, Undefined, Video, RewardedVideo, Playable, Interstitial, OfferWall, Banner, AppOpen)

class GameplayAnalyticsService : public Component {
 public:
  // Free drive
  static void CustomModeEvent();  // the chosen cities, trip type and train
  static void CustomModeStatus(AnalyticsProgressionStatus status);
  // In career mode only
  static void ChallengeLogEvent(AnalyticsProgressionStatus status);
  // In season chapters only
  static void SeasonLogEvent(AnalyticsProgressionStatus status);
  static void SeasonAnalytics(const std::string& levelSequenceData);

  // Menus, store and garage
  static void LogEvents(const std::string& identifier);
  static void CustomEvent(const std::string& _eventName, const std::string& _param1);
  static void CustomEvent(const std::string& _eventName, const std::string& _param1, const std::string& _param2);
  // The game does not use it.
  static void PurchaseOfferCustomEvent(const std::string& _eventName, const std::string& _param1);
  static void Garage(const std::string& _eventName, const std::string& _value);
  static void UnlockVehicle(int builderId);
  static void ResourceEvent(ResourceFlow flow, const std::string& currency, int amount, const std::string& itemType,
                            const std::string& itemId);

  // Advertising
  static void AdsEventLogs(AnalyticsAdAction action, AnalyticsAdType type, const std::string& placement);
  static void subscribeToImpressions();  // the service's own revenue reporting

  DESCRIBED(GameplayAnalyticsService)

 protected:
  void onStart() override { start(startWhenAllowed()); }

 private:
  Sequence startWhenAllowed();
};
