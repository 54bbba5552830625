/*
 * Plays ads that load, show, pay and close on command, and checks what the ad wrapper makes of
 * each signal. The fixture starts the game at the menu and collects the places reported by
 * rewardGivenShowedSucess; tests raise a substitute ad's events by hand and compare rewards, load
 * counts and analytics lines. Others cut the connection, silence the cloud, or ask AdShowing which
 * scene follows the break after a trip.
 */
#include "content/SeasonInfo.h"
#include "core/GameConstants.h"
#include "core/records/PlayerData.h"
#include "core/records/SeasonCareerData.h"
#include "services/SubstitutePhone.h"
#include "services/advertising/AdShowing.h"
#include "store/packs/StoreScreenController.h"

namespace {

using GameConstants::SceneIndex;

struct Advertisements : SubstitutePhone {
  // Keeps order and duplicates, so a place paid twice shows up as two entries.
  List<RewardGiven> rewards;

  void SetUp() override {
    ASSERT_TRUE(game.startAtMenu());
    wrapper().rewardGivenShowedSucess.add(&wrapper(), [this](RewardGiven place) { rewards.add(place); });
    runFrame();
    analytics->events.clear();
  }
  static AdScript& wrapper() { return *MainController::adObject; }
};

TEST_F(Advertisements, OnlyAWatchedVideoPaysAndItPaysOnce) {
  SubstituteAd& video = *ads->video;
  wrapper().ShowRewardsAds(RewardGiven::achievement, "Tasks");
  EXPECT_EQ(video.shows, 0) << "none has loaded";

  // Neither ending carries a reward: each must ask for exactly one new video and reset the place,
  // so that no later payment goes to the chest.
  for (Event<>* ending : {&video.showFailed, &video.closed}) {
    video.arrive();
    wrapper().ShowRewardsAds(RewardGiven::chestBox, "Chest");
    const int loads = video.loads;
    ending->raise();
    EXPECT_EQ(video.loads, loads + 1);
    EXPECT_EQ(wrapper()._rewardPlace, RewardGiven::None);
  }
  EXPECT_TRUE(rewards.empty());

  analytics->events.clear();
  video.arrive();
  wrapper().ShowRewardsAds(RewardGiven::BoosterReward, "Booster");
  video.rewarded.raise();
  video.closed.raise();
  // The video loads before anyone has asked for it, so its place is None; the request that follows
  // closing carries an empty place.
  EXPECT_EQ(
      analytics->take("gameplay"),
      (List<std::string>{"ad|Loaded|RewardedVideo|mediation|None", "ad|Show|RewardedVideo|mediation|Booster",
                         "ad|RewardReceived|RewardedVideo|mediation|Booster", "ad|Request|RewardedVideo|mediation|"}));

  // A second video, begun within a second of the first reward, keeps its place.
  video.arrive();
  wrapper().ShowRewardsAds(RewardGiven::watchAdsStore, "Store");
  if (!findInScenes<PremiumPackController>(Among::all)) SceneObject::make("packs")->add<PremiumPackController>();
  // Long enough for anything delayed by the first reward to fall due while the second video is
  // open.
  runSeconds(2);
  video.rewarded.raise();
  EXPECT_EQ(rewards, (List<RewardGiven>{RewardGiven::BoosterReward, RewardGiven::watchAdsStore}));
  EXPECT_TRUE(MainController::playerdata->adPackTimer);
}

TEST_F(Advertisements, VideosWaitForTheirTurn) {
  for (ShowAds pacing : allOf<ShowAds>()) {
    MainController::playerdata->_showAdsType = pacing;
    EXPECT_EQ(wrapper().IsRewardStatus(), pacing != ShowAds::FirstTime && pacing != ShowAds::InterstialAds);
  }
}

TEST_F(Advertisements, ClosingAnInterstitialAfterATripOpensTheMenu) {
  SubstituteAd& interstitial = *ads->interstitial;
  interstitial.loadFailed.raise();
  wrapper().ShowInterstitial(RewardGiven::EndGamePlay, "EndScreen");
  EXPECT_EQ(interstitial.loads, 2);
  EXPECT_EQ(interstitial.shows, 0);
  interstitial.arrive();
  wrapper().ShowInterstitial(RewardGiven::EndGamePlay, "EndScreen");
  interstitial.closed.raise();
  EXPECT_EQ(rewards, List<RewardGiven>{RewardGiven::EndGamePlay});
  EXPECT_TRUE(DynamicLoad::instance->container->isActive()) << "the loading overlay";
  EXPECT_EQ(interstitial.loads, 3);
}

TEST_F(Advertisements, AReturningConnectionIsAnnouncedOnce) {
  int announcements = 0;
  // With a video at hand, the refusal below comes from the lost connection and not from a missing
  // ad.
  ads->video->arrive();
  device::pretendOnline(false);
  runSeconds(6);
  // Added after the loss has had six seconds to be noticed, so the count covers the return alone.
  wrapper().internetStatusForAds.add(&wrapper(), [&](bool) { ++announcements; });
  EXPECT_FALSE(wrapper().IsRewardAvailable(true));
  EXPECT_EQ(dialogTitle(), "Internet Status");
  device::pretendOnline(true);
  runSeconds(11);
  EXPECT_EQ(announcements, 1);
  EXPECT_EQ(ads->starts, 1);
}

TEST_F(Advertisements, ImpressionsReachBothAnalyticsServices) {
  ASSERT_TRUE(runUntil(EventAnalyticsService::IsInitialized));
  ads->impression.raise({"rewarded", "Big Net", "unit", 0.25});
  // Case matters to the event service, which files the upper-case format under interstitial. The
  // marketing line squeezes the network to bignet and counts revenue in thousandths: 0.25 becomes
  // 250.
  ads->impression.raise({"REWARDED", "Big Net", "unit", 0.5});
  EXPECT_EQ(analytics->take("events"),
            (List<std::string>{"ad|rewarded|Big Net|unit|0.25", "ad|interstitial|Big Net|unit|0.5"}));
  EXPECT_EQ(analytics->take("marketing"),
            (List<std::string>{"impression|1|bignet|0|unit|250|USD|true", "impression|1|bignet|0|unit|500|USD|true"}));
}

TEST_F(Advertisements, TheBreakAfterATripDoesNotWaitForTheCloud) {
  MainController::platformServicesManager->InitPlatformServices(true);
  runSeconds(3);
  // From here the cloud gives no answer, so a break that waited for a backup would miss the 1.5
  // seconds allowed for each scene.
  cloud->opening = Reply::silence;
  DynamicLoad::instance->OpenScene(SceneIndex::AD_SHOW, false);
  for (int scene : {SceneIndex::AD_SHOW, SceneIndex::MENU})
    EXPECT_TRUE(runUntil([&] { return DynamicLoad::instance->index == scene; }, 1.5f));
  EXPECT_EQ(MainController::platformServicesManager->currentSelection, 0) << "a backup has begun";
}

TEST_F(Advertisements, TheBreakLeadsToTheMapOnceThatIsOpen) {
  List<Ref<SeasonChapter>>& chapters = MainController::seasonInfo->seasonChapters;
  SeasonCareerData& seasons = *MainController::seasonCareerData;
  chapters.resize(2);
  chapters.add(SceneObject::make("map season")->add<SeasonChapter>());
  chapters[2]->seasonDetails._seasontype = Seasontype::MapView;
  // Both lists are indexed by the same chapter number, so the map chapter has to be entry 2 in
  // each.
  seasons.careerSeasonChapters.resize(2);
  seasons.careerSeasonChapters.add({State_Chapter_Level::playable, {Shared<CareerSeasonLevel>::make()}});
  auto nextScene = [&](int chapter) {
    Game::gamemode = GameMode::seasonChapter;
    seasons.chapterSelection = chapter;
    return AdShowing::takeNextScene();
  };

  EXPECT_EQ(nextScene(2), SceneIndex::MENU);
  EXPECT_EQ(Game::gamemode, GameMode::custom_mode);
  seasons.careerSeasonChapters[2].seasonLevel[0]->state_Chapter_Level = State_Chapter_Level::finished;
  EXPECT_EQ(nextScene(2), SceneIndex::MAP_MENU);
  // A success is used up by the first answer: chapter 0 leads to the map once, then to the menu.
  seasons.isGameSucess = true;
  EXPECT_EQ(nextScene(0), SceneIndex::MAP_MENU);
  EXPECT_EQ(nextScene(0), SceneIndex::MENU);
}

}  // namespace
