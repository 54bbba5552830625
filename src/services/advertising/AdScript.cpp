/*
 * Holds one rewarded and one interstitial advertisement of the phone's advertising service and
 * follows their load states through its notifications. AdInitStart() subscribes, Initialize()
 * starts the service given consent and a connection, and pollConnection() tries again while it has
 * not started. An advertisement is then requested, loaded, shown and, once it has ended, requested
 * again. The Show methods store the place in _rewardPlace, which routeReward() reads later, so it
 * must stay set until the reward is reported. Impressions take a separate path, through
 * forwardImpression() to the event and marketing analytics.
 */
#include "services/advertising/AdScript.h"

#include "career/chapters/ChapterWeekScreenController.h"
#include "career/seasons/SeasonCardLevelDetails.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "freedrive/endscreens/CareerModeEndScreenController.h"
#include "freedrive/setup/DriveLocoController.h"
#include "platform/services/phone/Phone.h"
#include "services/ServiceTools.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "services/consent/Consent.h"
#include "store/packs/StoreScreenController.h"

DESCRIPTION(AdScript, Component)

namespace {

using Action = AnalyticsAdAction;
using Status = KestrovaAdStatus;

constexpr double pollInterval = 5;    // game seconds
constexpr float placeResetDelay = 1;  // real seconds

void logRewarded(Action action, const std::string& placement) {
  GameplayAnalyticsService::AdsEventLogs(action, AnalyticsAdType::RewardedVideo, placement);
}

void logInterstitial(Action action, const std::string& placement) {
  GameplayAnalyticsService::AdsEventLogs(action, AnalyticsAdType::Interstitial, placement);
}

// The spellings are matched exactly: "REWARDED" gives Undefined here, although adKindCode() in the
// marketing analytics ignores case.
AdTypeImpression typeOfFormat(const std::string& format) {
  if (format == "Rewarded" || format == "rewarded") return AdTypeImpression::Rewarded;
  if (format == "Interstitial" || format == "interstitial") return AdTypeImpression::Interstitial;
  return AdTypeImpression::Undefined;
}

// Null if the scene has changed since the screen asked for its advertisement.
template <class Screen>
Ref<Screen> screenInScene() {
  return findInScenes<Screen>(Among::all);
}

// The timer flag and its start time are set before the record is serialized, so that the saved
// data holds both.
void grantStorePack(PremiumPackController& panel) {
  if (panel.watchAdsButton) panel.watchAdsButton->setScale({1, 1, 1});
  saveTogether([&] {
    panel.CommonFunction();
    PlayerData& player = *MainController::playerdata;
    player.adPackTimer = true;
    player.adPackTime = PlayerDetails::GetTime();
    player.SerializedPlayerData();
  });
}

// Calls the screen that gives this reward. If that screen has left the scene, nothing is granted
// here, but routeReward() still raises its event for the same place. EndGamePlay needs no screen,
// as it opens the menu.
void grantReward(RewardGiven place) {
  switch (place) {
    case RewardGiven::watchAdsStore:
      if (auto panel = screenInScene<PremiumPackController>()) grantStorePack(*panel);
      break;
    case RewardGiven::CareerWeek:
      if (auto week = screenInScene<ChapterWeekScreenController>()) week->StartWeek(true);
      break;
    case RewardGiven::Season:
      if (auto panel = screenInScene<SeasonCardLevelDetails>()) panel->SeasonVideoAdRewardedEvent();
      break;
    case RewardGiven::StoryEndScreen:
      if (auto end = screenInScene<CareerModeEndScreenController>()) end->CareerModeVideoAdRewardedEvent();
      break;
    case RewardGiven::EndGamePlay:
      DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MENU, false);
      break;
    case RewardGiven::CustomMode:
      if (auto page = screenInScene<DriveLocoController>()) page->StartGame(ShowAds::RewardAds);
      break;
    default:
      break;  // the other places listen to rewardGivenShowedSucess
  }
}

}  // namespace

// Starting and loading ------------------------------------------------------------------------------------------------

void AdScript::AdInitStart(Ref<MarketingAnalyticsService> marketing) {
  // A null argument keeps the service that was set before.
  if (marketing) marketingAnalyticsService = marketing;
  // Both subscriptions come before Initialize(), which may start the service at once; a
  // notification sent during the start would otherwise be missed.
  phone().advertising->impression.add(this, &AdScript::forwardImpression);
  phone().advertising->started.add(this, [this] {
    // Initialize() has already requested both advertisements, so their states may be loading when
    // the service reports its start. Without this reset RequestInterstitial() would take that
    // early request as still pending and would not load again.
    kestrovaRewardAdStatus = kestrovaInterAdStatus = Status::not_loaded;
    loadBoth();
  });
  Initialize();
  start(pollConnection());
}

// May be called repeatedly: a started service is not started twice. Consent is tested before the
// connection, so a withdrawal also takes effect offline. The poll does not come here once the
// service is started, so a withdrawal must be followed by a call of this method.
void AdScript::Initialize() {
  if (!consent::isGiven()) {  // it may have been withdrawn in the options
    rewardedAd.reset();
    interstitialAd.reset();
    kestrovaRewardAdStatus = kestrovaInterAdStatus = Status::not_loaded;
    kestrovaAdInitStatus = KestrovaAdInitStatus::notinitialize;
    return;
  }
  if (!device::online()) return;
  if (!isStarted()) startService();
  loadBoth();
}

void AdScript::startService() {
  // Set before anything is loaded. While isStarted() is false both load methods call Initialize(),
  // which calls them again, and without this line that circle would not end.
  kestrovaAdInitStatus = KestrovaAdInitStatus::initialize;
  internetStatus = InternetStatus::Connected;
  isInternetOn = true;
  Advertising& service = *phone().advertising;
  // The service gets the consent, and both advertisements get their handlers, before start(), so
  // that no early notification finds them missing.
  service.setConsent(true);
  createRewardedAd();
  createInterstitialAd();
  service.start(serviceSettings().adAppKey);
  service.validateIntegration();
  GameplayAnalyticsService::subscribeToImpressions();
}

void AdScript::loadBoth() {
  RequestInterstitial();
  LoadRewardsAds();
}

void AdScript::RequestInterstitial() {
  if (!device::online()) return;
  if (!isStarted()) return Initialize();
  // The advertisement's own answer wins over the stored state. Otherwise a request goes out from
  // not_loaded alone, so repeated calls while one is loading do not send a second.
  if (IsInteristialAds()) {
    kestrovaInterAdStatus = Status::sucessfully_loaded;
  } else if (kestrovaInterAdStatus == Status::not_loaded) {
    kestrovaInterAdStatus = Status::loading;
    interstitialAd->load();
    logInterstitial(Action::Request, "");
  }
}

void AdScript::LoadRewardsAds(RewardGiven /*place*/) {
  if (!device::online()) return;
  if (!isStarted()) return Initialize();
  // A ready advertisement is kept unless its state says it has been used. Unlike the interstitial,
  // the state loading does not stop a new request, so the poll can ask again after the connection
  // was lost during a load.
  if (kestrovaRewardAdStatus != Status::not_loaded && IsRewardAds()) return;
  kestrovaRewardAdStatus = Status::loading;
  rewardedAd->load();
  logRewarded(Action::Request, "");
}

// Each poll takes one step: note the loss, start the service, or announce the connection. If the
// poll itself starts the service, the announcement follows one poll later, after 5 seconds. An
// outage that begins and ends between two polls goes unnoticed, for example from second 11 to
// second 14 with polls at 10 and 15.
Sequence AdScript::pollConnection() {
  bool isAnnounced = false;
  co_await nextFrame;
  for (;;) {
    if (!device::online()) {
      isInternetOn = isAnnounced = false;
    } else if (!isStarted()) {
      Initialize();
    } else if (!isAnnounced) {
      isInternetOn = isAnnounced = true;
      if (kestrovaRewardAdStatus == Status::sucessfully_loaded)
        internetStatusForAds.raise(true);
      else
        LoadRewardsAds();
    }
    co_await seconds(pollInterval);
  }
}

void AdScript::onBackground(bool away) {
  if (isStarted()) phone().advertising->setPaused(away);
}

// Showing -------------------------------------------------------------------------------------------------------------

bool AdScript::IsRewardAvailable(bool report) {
  if (device::online()) return IsRewardAds();
  if (report) ShowNoInternetStatus();
  return false;
}

// False for two pacing states, FirstTime and InterstialAds; the others allow rewarded
// advertisements.
bool AdScript::IsRewardStatus() const {
  const ShowAds pacing = MainController::playerdata->_showAdsType;
  return pacing != ShowAds::FirstTime && pacing != ShowAds::InterstialAds;
}

void AdScript::ShowNoInternetStatus() {
  showServiceAlert("Internet Status",
                   "No internet connection. Make sure Wi-Fi or mobile data is turned on, then try again", "", "OKAY");
}

void AdScript::ShowRewardsAds(RewardGiven place, const std::string& placement) {
  setRewardPlace(place);
  // Kept because the click, failure and reward handlers log it after this call has returned.
  rewardedPlacement = placement;
  if (!device::online()) return ShowNoInternetStatus();
  if (!isStarted()) return Initialize();
  if (kestrovaRewardAdStatus != Status::sucessfully_loaded && !IsRewardAds()) return LoadRewardsAds();
  rewardedAd->show();
  logRewarded(Action::Show, placement);
}

void AdScript::ShowInterstitial(RewardGiven place, const std::string& placement) {
  if (!device::online()) return;
  if (!isStarted()) return Initialize();
  setRewardPlace(place);
  // Either sign is enough to show: the stored state or the advertisement's own answer.
  if (kestrovaInterAdStatus != Status::sucessfully_loaded && !IsInteristialAds()) return RequestInterstitial();
  interstitialAd->show();
  logInterstitial(Action::Show, placement);
}

// The delayed reset after the previous reward must not clear the place of this advertisement.
void AdScript::setRewardPlace(RewardGiven place) {
  placeReset.stop();
  _rewardPlace = place;
}

// The service's notifications -----------------------------------------------------------------------------------------

void AdScript::createRewardedAd() {
  rewardedAd = phone().advertising->rewardedAd(serviceSettings().rewardedAdUnit);
  rewardedAd->loaded.add(this, [this] {
    kestrovaRewardAdStatus = Status::sucessfully_loaded;
    logRewarded(Action::Loaded, "None");
  });
  rewardedAd->showFailed.add(this, [this] {
    logRewarded(Action::FailedShow, rewardedPlacement);
    rewardedAdEnded();
  });
  rewardedAd->clicked.add(this, [this] { logRewarded(Action::Clicked, rewardedPlacement); });
  // The reward has to be reported before closed, which sets the place to None. Clearing the place
  // here also tells the closed handler that the reward was given, so it does not reopen the season
  // panel.
  rewardedAd->rewarded.add(this, [this] {
    kestrovaRewardAdStatus = Status::not_loaded;
    routeReward();
    _rewardPlace = RewardGiven::None;
  });
  rewardedAd->closed.add(this, [this] {
    if (_rewardPlace == RewardGiven::Season)  // closed early: back to the level's panel
      if (auto panel = screenInScene<SeasonCardLevelDetails>())
        panel->OnSelectedLevelDetails(panel->_tempSeasonChapterLevel);
    rewardedAdEnded();
  });
}

void AdScript::rewardedAdEnded() {
  // The state must be not_loaded before the next call, or LoadRewardsAds() would keep an
  // advertisement that still reports itself ready.
  kestrovaRewardAdStatus = Status::not_loaded;
  _rewardPlace = RewardGiven::None;
  LoadRewardsAds();
}

void AdScript::createInterstitialAd() {
  interstitialAd = phone().advertising->interstitialAd(serviceSettings().interstitialAdUnit);
  interstitialAd->loaded.add(this, [this] {
    kestrovaInterAdStatus = Status::sucessfully_loaded;
    logInterstitial(Action::Loaded, "None");
  });
  // Does not retry by itself; the state not_loaded lets the next RequestInterstitial() send a new
  // request.
  interstitialAd->loadFailed.add(this, [this] { kestrovaInterAdStatus = Status::not_loaded; });
  interstitialAd->shown.add(this, [] { logInterstitial(Action::Show, "EndScreen"); });
  interstitialAd->clicked.add(this, [] { logInterstitial(Action::Clicked, "EndScreen"); });
  interstitialAd->showFailed.add(this, [this] {
    logInterstitial(Action::FailedShow, "EndScreen");
    interstitialEnded();
  });
  interstitialAd->closed.add(this, [this] {
    // Comes before interstitialEnded(), which clears the place that the reward is routed by.
    routeReward();
    interstitialEnded();
  });
}

void AdScript::interstitialEnded() {
  // RequestInterstitial() loads from this state alone, so it must be set before the call.
  kestrovaInterAdStatus = Status::not_loaded;
  _rewardPlace = RewardGiven::None;
  RequestInterstitial();
}

void AdScript::routeReward() {
  // The known screens act first, so listeners of the event find their changes already made.
  grantReward(_rewardPlace);
  rewardGivenShowedSucess.raise(_rewardPlace);
  placeReset.stop();
  placeReset = after(placeResetDelay, this, [this] { _rewardPlace = RewardGiven::None; });
  logRewarded(Action::RewardReceived, rewardedPlacement);
  // Cleared after the log line above, which still needs the name.
  rewardedPlacement.clear();
}

void AdScript::forwardImpression(AdImpression impression) {
  adImpressionRecord = {typeOfFormat(impression.format), impression.network, impression.unit, impression.revenue};
  // The event service gets the typed record, while the marketing service gets the impression as it
  // came and reads the format itself.
  EventAnalyticsService::instance->LogEvent(adImpressionRecord);
  if (marketingAnalyticsService) marketingAnalyticsService->HandleImpressionData(impression);
}
