// Keeps a rewarded and an interstitial advertisement loaded, if the player consents. It could show them and route the
// reward to the screen that asked, but no screen of the game asks.
#pragma once

#include "platform/motion/Tween.h"
#include "services/account/PlatformServicesManager.h"
#include "services/analytics/AnalyticsServices.h"

ENUM(KestrovaAdStatus, not_loaded, loading, sucessfully_loaded)
ENUM(KestrovaAdInitStatus, notinitialize, initialize)
ENUM(ShowAdsStatus, DontShow, Show, BonusAds)
// Where a reward goes.
ENUM(RewardGiven, None, achievement, doubleSmileyGamePlay, doubleSmileyGameFinished, TrainBuilder, Playing,
     watchAdsStore, CareerWeek, Season, StoryEndScreen, EndGamePlay, CustomMode, Career, seasonDoubleReward,
     reduceTimer, ticketReward, chestBox, retry, Manager, DepartmentUpgrade, BoosterReward, MenuReward)

class AdScript : public Component {
 public:
  static inline bool adscriptInit = true;  // the wrapper is still to be made in this run

  Event<RewardGiven> rewardGivenShowedSucess;
  Event<bool> internetStatusForAds;  // the connection is back, and a rewarded advertisement is loaded
  // These two are never raised.
  Event<RewardGiven> rewardClosedShowedSucess;
  static inline Event<> reStoreadSupportButSucess;

  KestrovaAdInitStatus kestrovaAdInitStatus = KestrovaAdInitStatus::notinitialize;
  KestrovaAdStatus kestrovaRewardAdStatus = KestrovaAdStatus::not_loaded;
  KestrovaAdStatus kestrovaInterAdStatus = KestrovaAdStatus::not_loaded;
  InternetStatus internetStatus = InternetStatus::NotConnected;  // Connected once the service is started
  bool isInternetOn = false;                                     // as of the last poll
  RewardGiven _rewardPlace = RewardGiven::None;                  // of the advertisement on the screen
  std::string rewardedPlacement;                                 // its name in the analytics
  AdImpressionRecord adImpressionRecord;                         // the latest impression
  Ref<MarketingAnalyticsService> marketingAnalyticsService;

  void AdInitStart(Ref<MarketingAnalyticsService> marketing);
  void Initialize();  // starts the service if it may, and loads both advertisements
  void RequestInterstitial();
  void LoadRewardsAds(RewardGiven place = RewardGiven::None);

  bool IsRewardAds() const { return rewardedAd && rewardedAd->ready(); }
  bool IsInteristialAds() const { return interstitialAd && interstitialAd->ready(); }
  void ShowNoInternetStatus();

  // The game does not use these.
  bool IsRewardAvailable(bool report);  // offline, `report` opens the no-internet dialog
  bool IsRewardStatus() const;          // whether the player's pacing state allows rewarded advertisements
  // If the advertisement is not ready, these start a load and show nothing: ask first.
  void ShowRewardsAds(RewardGiven place, const std::string& placement);
  void ShowInterstitial(RewardGiven place, const std::string& placement);  // closing it counts as the reward

  DESCRIBED(AdScript)

 protected:
  void onBackground(bool away) override;

 private:
  bool isStarted() const { return kestrovaAdInitStatus == KestrovaAdInitStatus::initialize; }
  void startService();
  void loadBoth();
  void createRewardedAd();
  void createInterstitialAd();
  void rewardedAdEnded();
  void interstitialEnded();
  void setRewardPlace(RewardGiven place);
  void routeReward();
  void forwardImpression(AdImpression impression);
  Sequence pollConnection();

  std::unique_ptr<Ad> rewardedAd, interstitialAd;  // null until the service is started
  DelayedCall placeReset;
};
