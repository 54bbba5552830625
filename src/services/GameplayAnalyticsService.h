// Tells how the game is played: what is earned, spent and unlocked.
#pragma once

#include "platform/platform.h"

ENUM(ResourceFlow, Source, Sink)
ENUM(ProgressionStatus, Start, Complete, Fail)

// stand-in: the analytics' own code will bring progression, design and advertising events, and the player's consent
class GameplayAnalyticsService : public Component {
 public:
  static void ResourceEvent(ResourceFlow flow, const std::string& currency, int amount, const std::string& itemType,
                            const std::string& itemId);
  static void UnlockVehicle(int packageId);
  static void LogEvents(const std::string& designEvent);
  static void CustomModeEvent() {}
  static void CustomModeStatus(ProgressionStatus status) { LogEvents("CustomMode:" + nameOf(status)); }
  static void ChallengeLogEvent(ProgressionStatus /*status*/) {}

  static void SeasonLogEvent(ProgressionStatus /*status*/) {}
  static void SeasonAnalytics(const std::string& /*levelSequenceData*/) {}  // in season chapters only

  DESCRIBED(GameplayAnalyticsService)
};
