/*
 * Starts three analytics services through the phone's common interface and sends events and
 * advertising revenue to two of them. Each service is known there by its name and starts given
 * consent and a connection. An item that comes too early is held and triggers the start: the event
 * service keeps the latest of each kind and sends it through replay(), while the marketing service
 * queues them in order and sends them through flush(). Consent is tested again on sending, since
 * it may be withdrawn while something waits.
 */
#include "services/analytics/AnalyticsServices.h"

#include "platform/services/phone/Phone.h"
#include "platform/text/Unicode.h"
#include "services/ServiceTools.h"
#include "services/consent/Consent.h"

DESCRIPTION(EventAnalyticsService, Component)
DESCRIPTION(AppAnalyticsService, Component)
DESCRIPTION(MarketingAnalyticsService, Component)
DESCRIPTION(AttributionService, Component)
DESCRIPTION(CrashReportService, Component)

namespace {

constexpr const char *eventService = "events", *appService = "app", *marketingService = "marketing";
constexpr double longestHold = 10;  // real seconds

bool mayStart() { return consent::isGiven() && device::online(); }

// The marketing service's number for an ad format.
int adKindCode(const std::string& format) {
  // Case does not matter: "Rewarded" gives 1, "INTERSTITIAL" gives 3, and another format gives 0.
  const std::string name = lowerCase(format);
  return name == "rewarded" ? 1 : name == "interstitial" ? 3 : 0;
}

}  // namespace

// Event analytics -----------------------------------------------------------------------------------------------------

bool EventAnalyticsService::IsInitialized() { return phone().analytics->started(eventService); }

void EventAnalyticsService::Initialize() {
  if (!mayStart()) return;
  // The answer is ignored because replay() asks IsInitialized() itself.
  if (!IsInitialized()) phone().analytics->start(eventService, [](bool) {});
  // What is to be sent must be stored before this call, as both LogEvent() methods do. The
  // running() test keeps a second replay from starting beside the first.
  const bool holdsSomething = !eventNameLocally.empty() || pendingAdImpression;
  if (holdsSomething && !eventLogger.running()) eventLogger = start(replay());
}

void EventAnalyticsService::LogEvent(const std::string& eventName) {
  if (!consent::isGiven() || !IsCheckInternetStatus()) return;
  if (!IsInitialized()) {
    // There is room for one name: if "a" and then "b" come before the start, "b" remains.
    eventNameLocally = eventName;
    return Initialize();
  }
  phone().analytics->report(eventService, eventName);
  // Must follow the report: replay() passes this very string as eventName, and clearing it first
  // would send an empty name.
  eventNameLocally.clear();
}

// Unlike a named event, an impression is not dropped offline. It is held, and a later Initialize()
// with a connection sends it.
void EventAnalyticsService::LogEvent(const AdImpressionRecord& impression) {
  if (!consent::isGiven()) return;
  if (!IsInitialized()) {
    pendingAdImpression = impression;
    return Initialize();
  }
  const bool isRewarded = impression.adTypeImpression == AdTypeImpression::Rewarded;
  phone().analytics->report(eventService, "ad",
                            {{"kind", isRewarded ? "rewarded" : "interstitial"},
                             {"network", impression.networkName},
                             {"unit", impression.adUnitIdName},
                             {"revenue", text(impression.revenue)}});
}

// Sends one item: a held event wins over a held impression.
Sequence EventAnalyticsService::replay() {
  // Measured in real time: a replay begun at second 40 gives up at second 50, and what it held is
  // then dropped.
  const double deadline = realTime() + longestHold;
  co_await until([deadline] { return IsInitialized() || realTime() >= deadline; });
  if (IsInitialized() && !eventNameLocally.empty()) {
    LogEvent(eventNameLocally);
    co_await nextFrame;
  } else if (IsInitialized() && pendingAdImpression) {
    LogEvent(*pendingAdImpression);
  }
  StopRecallLogEVent();
}

void EventAnalyticsService::StopRecallLogEVent() {
  // replay() calls this as its last step, so stopping its own sequence cuts nothing off.
  eventLogger.stop();
  eventLogger = nullptr;
  eventNameLocally.clear();
  pendingAdImpression.reset();
}

// The platform's analytics --------------------------------------------------------------------------------------------

void AppAnalyticsService::ServiceCalled() {
  // Each call begins again from not_initalize, and the state stays so until the platform answers
  // that it is available.
  _appAnalyticsStatus = AppAnalyticsStatus::not_initalize;
  if (!mayStart()) return;
  phone().analytics->start(appService, [self = Ref(this)](bool available) {
    // The component may be gone by the time the answer comes.
    if (!self) return;
    self->dependencyStatus = available ? DependencyStatus::Available : DependencyStatus::UnavailableOther;
    if (available) self->_appAnalyticsStatus = AppAnalyticsStatus::initalize;
  });
}

// Marketing analytics -------------------------------------------------------------------------------------------------

void MarketingAnalyticsService::Initialize() {
  if (isInitialized || isInitializing) return logNote("marketing analytics are already started");
  if (!mayStart()) return logNote("marketing analytics wait for consent or a connection");
  // Set before start(), because startAnswered() clears it; set afterwards, it would stay true if
  // the answer came at once.
  isInitializing = true;
  phone().analytics->prepare(marketingService, serviceSettings().marketingAppKey);
  phone().analytics->start(marketingService, [self = Ref(this)](bool good) {
    if (self) self->startAnswered(good);
  });
}

// After a failure both flags are false and the queues are kept, so the next event or impression
// tries again and a later success sends them all.
void MarketingAnalyticsService::startAnswered(bool good) {
  isInitializing = false;
  isInitialized = good;
  if (good)
    start(flush());
  else
    logWarning("marketing analytics did not start");
}

// Impressions go first, then events: 3 impressions and 2 events take five frames. isInitialized is
// already true, so a new item is sent directly and may overtake queued ones.
Sequence MarketingAnalyticsService::flush() {
  while (!_pendingImpressions.empty()) {
    TrackImpression(_pendingImpressions.takeFirst());
    co_await nextFrame;
  }
  while (!_pendingCustomEvents.empty()) {
    const CustomEvent event = _pendingCustomEvents.takeFirst();
    TrackCustomEvent(event.name, event.parameters);
    co_await nextFrame;
  }
  logNote("marketing analytics have sent their queues");
}

void MarketingAnalyticsService::HandleCustomEvent(const std::string& eventName, const EventValues& parameters) {
  if (eventName.empty() || !consent::isGiven()) return;
  if (isInitialized) return TrackCustomEvent(eventName, parameters);
  // Without a connection this starts nothing; the event is still queued and waits for a later
  // attempt.
  if (!isInitializing) Initialize();
  logNote("marketing analytics queue the event " + eventName);
  _pendingCustomEvents.add({eventName, parameters});
}

void MarketingAnalyticsService::HandleImpressionData(const AdImpression& impression) {
  if (!consent::isGiven()) return;
  if (isInitialized) return TrackImpression(impression);
  if (!isInitializing) Initialize();
  logNote("marketing analytics queue an impression");
  _pendingImpressions.add(impression);
}

void MarketingAnalyticsService::TrackCustomEvent(const std::string& eventName, const EventValues& parameters) {
  // Tested here too, so items queued before consent was withdrawn are taken from the queue but not
  // sent.
  if (consent::isGiven()) phone().analytics->report(marketingService, eventName, parameters);
}

void MarketingAnalyticsService::TrackImpression(const AdImpression& impression) {
  // The eCPM is the revenue of a thousand impressions: 0.012 dollars for one gives 12. The
  // network's name is sent in lower case without blanks, so "Some Net" becomes "somenet".
  TrackCustomEvent("impression", {{"kind", text(adKindCode(impression.format))},
                                  {"platform", replaced(lowerCase(impression.network), " ", "")},
                                  {"mediation", text(serviceSettings().mediationPlatformCode)},
                                  {"unit", impression.unit},
                                  {"eCPM", text(impression.revenue * 1000)},
                                  {"currency", "USD"},
                                  {"rendered", "true"}});
}

std::string AttributionService::UppercaseFirst(const std::string& words) {
  return firstUpperCase(words);
}
