// The wrappers around what a phone offers, as far as the start makes them.
#pragma once

#include "platform/platform.h"

// Does nothing: the program's own loop keeps the frame rate.
class FrameRateManager : public Component {
 public:
  COMPONENT(FrameRateManager, Component)
};

// stand-in: game-services sign-in and saves in the cloud
class PlatformServicesManager : public Component {
 public:
  bool isSignedIn() const { return false; }
  void InitPlatformServices(bool /*manual*/) {}
  COMPONENT(PlatformServicesManager, Component)
};

// stand-in: the leaderboards
class GameService : public Component {
 public:
  COMPONENT(GameService, Component)
};

// stand-in: reminders while the game is closed
class LocalNotification : public Component {
 public:
  void Initialized() {}
  COMPONENT(LocalNotification, Component)
};

ENUM(AppAnalyticsStatus, none, initalize)

// stand-in: the analytics of the phone's platform
class AppAnalyticsService : public Component {
 public:
  AppAnalyticsStatus status = AppAnalyticsStatus::none;
  void ServiceCalled() {}
  COMPONENT(AppAnalyticsService, Component)
};

// stand-in: crash reports
class CrashReportService : public Component {
 public:
  COMPONENT(CrashReportService, Component)
};

// stand-in: the store's request for a review
class InGameReviewManager : public Component {
 public:
  COMPONENT(InGameReviewManager, Component)
};

// stand-in: how players found the game
class AttributionService : public Component {
 public:
  COMPONENT(AttributionService, Component)
};

// stand-in: custom analytics events
class EventAnalyticsService : public Component {
 public:
  static inline Ref<EventAnalyticsService> instance;
  void Initialize() {}
  COMPONENT(EventAnalyticsService, Component)

 protected:
  void onCreated() override { instance = this; }
};

// stand-in: marketing analytics
class MarketingAnalyticsService : public Component {
 public:
  static inline Ref<MarketingAnalyticsService> instance;
  void Initialize() {}
  COMPONENT(MarketingAnalyticsService, Component)

 protected:
  void onCreated() override { instance = this; }
};

// stand-in: the store's update check
class InappUpdate : public Component {
 public:
  void Initialized() {}
  COMPONENT(InappUpdate, Component)
};

// stand-in: the permission to keep pictures
class PermissionCheckingStatus : public Component {
 public:
  COMPONENT(PermissionCheckingStatus, Component)
};

// stand-in: advertising
class AdScript : public Component {
 public:
  static inline bool adscriptInit = true;  // the wrapper is still to be made in this run
  void AdInitStart(Ref<MarketingAnalyticsService> /*analytics*/) {}
  void Initialize() {}
  COMPONENT(AdScript, Component)
};
