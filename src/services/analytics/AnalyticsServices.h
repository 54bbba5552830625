// The analytics services beside the gameplay one. Without the player's consent none starts, sends or queues anything.
#pragma once

#include "platform/platform.h"
#include "platform/services/phone/Advertising.h"
#include "platform/services/phone/Analytics.h"

ENUM(AdTypeImpression, Rewarded, Interstitial, Undefined)

struct AdImpressionRecord {
  AdTypeImpression adTypeImpression = AdTypeImpression::Undefined;
  std::string networkName, adUnitIdName;
  double revenue = 0;  // US dollars
};

// Custom events and advertising revenue. Until the service has started it holds the latest event and impression.
class EventAnalyticsService : public Component {
 public:
  static inline Ref<EventAnalyticsService> instance;

  std::string eventNameLocally;
  std::optional<AdImpressionRecord> pendingAdImpression;
  SequenceHandle eventLogger;  // waits for the start, then sends what is held

  void Initialize();
  void LogEvent(const std::string& eventName);  // dropped offline
  void LogEvent(const AdImpressionRecord& impression);
  void StopRecallLogEVent();  // drops what is held
  static bool IsInitialized();
  static bool IsCheckInternetStatus() { return device::online(); }

  DESCRIBED(EventAnalyticsService)

 protected:
  void onCreated() override {
    if (!instance) instance = this;
  }

 private:
  Sequence replay();
};

ENUM(AppAnalyticsStatus, not_initalize, initalize)
ENUM(DependencyStatus, Available, UnavailableOther)
enum class CareerGenerationType : int;

// The phone platform's own analytics, which collect by themselves once started.
class AppAnalyticsService : public Component {
 public:
  AppAnalyticsStatus _appAnalyticsStatus = AppAnalyticsStatus::not_initalize;
  DependencyStatus dependencyStatus = DependencyStatus::UnavailableOther;

  void ServiceCalled();
  // Gates in front of competitive levels; always open.
  bool SpecialContionCheck() const { return true; }
  bool SpecialContionCheck(CareerGenerationType) const { return true; }

  DESCRIBED(AppAnalyticsService)
};

// Custom events and impressions for marketing. They are queued until the service has started, then sent one a frame.
class MarketingAnalyticsService : public Component {
 public:
  struct CustomEvent {
    std::string name;
    EventValues parameters;
  };

  static inline Ref<MarketingAnalyticsService> instance;

  bool isInitialized = false, isInitializing = false;
  List<CustomEvent> _pendingCustomEvents;
  List<AdImpression> _pendingImpressions;

  void Initialize();  // after a failure, the next event tries again
  void HandleCustomEvent(const std::string& eventName, const EventValues& parameters = {});
  void HandleImpressionData(const AdImpression& impression);
  void TrackCustomEvent(const std::string& eventName, const EventValues& parameters);
  void TrackImpression(const AdImpression& impression);

  DESCRIBED(MarketingAnalyticsService)

 protected:
  void onCreated() override { instance = this; }

 private:
  void startAnswered(bool good);
  Sequence flush();
};

// A named parameter of an event. The game does not use it.
struct Bundle {
  std::string parameterName, parameterValue;
};

// Receives the install-attribution service's callbacks, and ignores them.
class AttributionService : public Component {
 public:
  void onAppOpenAttribution(const std::string&) {}
  void onAppOpenAttributionFailure(const std::string&) {}
  void onConversionDataFail(const std::string&) {}
  void onConversionDataSuccess(const std::string&) {}
  static std::string UppercaseFirst(const std::string& words);

  DESCRIBED(AttributionService)
};

// Has no operations: a phone's crash reporter works by itself.
class CrashReportService : public Component {
 public:
  DESCRIBED(CrashReportService)
};
