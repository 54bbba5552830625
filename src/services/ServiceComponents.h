// The wrappers around what a phone offers, as far as the start makes them.
#pragma once

#include "platform/platform.h"

// Does nothing: the program's own loop keeps the frame rate.
class FrameRateManager : public Component {
 public:
  DESCRIBED(FrameRateManager)
};

// stand-in: game-services sign-in and saves in the cloud
class PlatformServicesManager : public Component {
 public:
  static inline Event<> restoredSaveData;           // a pass over the cloud saves has finished
  static inline Event<int> platformSignInDelegate;  // the result of a sign-in; 0: success

  bool isSignedIn() const { return false; }
  void InitPlatformServices(bool /*manual*/) {}
  void SaveGame(bool /*isClicked*/) {}  // to the cloud, when signed in
  DESCRIBED(PlatformServicesManager)
};

// stand-in: the leaderboards
class GameService : public Component {
 public:
  DESCRIBED(GameService)
};

// stand-in: reminders while the game is closed
class LocalNotification : public Component {
 public:
  void Initialized() {}
  DESCRIBED(LocalNotification)
};

ENUM(AppAnalyticsStatus, none, initalize)

// stand-in: the analytics of the phone's platform
class AppAnalyticsService : public Component {
 public:
  AppAnalyticsStatus status = AppAnalyticsStatus::none;
  void ServiceCalled() {}
  DESCRIBED(AppAnalyticsService)
};

// stand-in: crash reports
class CrashReportService : public Component {
 public:
  DESCRIBED(CrashReportService)
};

// stand-in: the store's request for a review
class InGameReviewManager : public Component {
 public:
  void RequestReviewCalling() {}
  DESCRIBED(InGameReviewManager)
};

// stand-in: how players found the game
class AttributionService : public Component {
 public:
  DESCRIBED(AttributionService)
};

// stand-in: custom analytics events
class EventAnalyticsService : public Component {
 public:
  static inline Ref<EventAnalyticsService> instance;
  void Initialize() {}
  void LogEvent(const std::string& /*eventName*/) {}
  DESCRIBED(EventAnalyticsService)

 protected:
  void onCreated() override { instance = this; }
};

// stand-in: marketing analytics
class MarketingAnalyticsService : public Component {
 public:
  static inline Ref<MarketingAnalyticsService> instance;
  void Initialize() {}
  void HandleCustomEvent(const std::string& /*eventName*/) {}
  DESCRIBED(MarketingAnalyticsService)

 protected:
  void onCreated() override { instance = this; }
};

// stand-in: the store's update check
class InappUpdate : public Component {
 public:
  void Initialized() {}
  DESCRIBED(InappUpdate)
};

ENUM(FolderPermissionType, Permission_Denied, Permission_Denied_NotAsk, Permission_Granted)

// stand-in: asking for the storage permission, and the warning after a refusal
class PermissionCheckingStatus : public Component {
 public:
  static inline Ref<PermissionCheckingStatus> instance;
  Event<FolderPermissionType> permissionStatusCallBack;
  void WarningToast(int /*sortingOrder*/) {}
  DESCRIBED(PermissionCheckingStatus)

 protected:
  void onCreated() override { instance = this; }
};

// stand-in: advertising
class AdScript : public Component {
 public:
  static inline bool adscriptInit = true;  // the wrapper is still to be made in this run
  void AdInitStart(Ref<MarketingAnalyticsService> /*analytics*/) {}
  void Initialize() {}
  DESCRIBED(AdScript)
};
