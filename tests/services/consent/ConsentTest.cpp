/*
 * Checks that nothing is collected or advertised until the player accepts the privacy policy, and
 * that a refusal lasts over a restart. The Consent fixture begins with the question unanswered;
 * its tests answer it by a tap, by the back key or through AcceptScreen, and provoke the services
 * to see whether one reacts. The last test follows the storage permission from a final denial,
 * through the settings dialog, to a grant.
 */
#include "core/records/PlayerData.h"
#include "platform/services/Files.h"
#include "services/SubstitutePhone.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "services/consent/PrivacyPolicyController.h"

namespace {

struct Consent : SubstitutePhone {
  void SetUp() override {
    game.hasAcceptedPrivacy = false;
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
  }
  // Looked up on every call, because a restart within a test replaces the panel.
  static PrivacyPolicyController& panel() { return *findInScenes<PrivacyPolicyController>(); }

  // Gives every service a reason and the time to start. Returns whether any was contacted.
  bool isAnythingCollected() {
    GameplayAnalyticsService::LogEvents("Trip");
    EventAnalyticsService::instance->LogEvent("Trip");
    MarketingAnalyticsService::instance->HandleCustomEvent("Trip");
    MainController::adObject->ShowRewardsAds(RewardGiven::MenuReward, "Wheel");
    runSeconds(7);
    return !analytics->contacted.empty() || !analytics->events.empty() || ads->starts > 0 || ads->video;
  }
};

TEST_F(Consent, ARefusalIsKeptAndNothingStarts) {
  ASSERT_TRUE(panel().isAsking());
  EXPECT_FALSE(panel().privacyPolicy->active()) << "its address is a placeholder";
  game.tap(panel().close->object());
  EXPECT_FALSE(panel().isAsking());
  EXPECT_EQ(ads->consent, false);
  EXPECT_FALSE(isAnythingCollected());

  // The refusal has to be written before the kill, or the second start would have nothing to
  // remember it by.
  finishWriting();
  game.kill();
  ASSERT_TRUE(game.startAtMenu());
  EXPECT_TRUE(MainController::playerdata->privacyPolicyAsked);
  EXPECT_FALSE(panel().isAsking());
  EXPECT_FALSE(isAnythingCollected());
}

TEST_F(Consent, AcceptingStartsTheServicesWithoutWhatHappenedBefore) {
  // Also leaves a Trip event with the gameplay, event and marketing services, which must not be
  // sent once consent is given.
  EXPECT_FALSE(isAnythingCollected());
  game.tap(panel().accept->object());
  EXPECT_EQ(analytics->running, (std::set<std::string>{"app", "events", "gameplay", "marketing"}));
  EXPECT_EQ(ads->starts, 1);
  EXPECT_EQ(ads->consent, true);
  EXPECT_TRUE(analytics->take("events").empty() && analytics->take("marketing").empty());
  EXPECT_FALSE(analytics->take("gameplay").contains("design|Trip"));
}

TEST_F(Consent, WithdrawingItEndsAdvertisingAndEvents) {
  game.tap(panel().accept->object());
  ads->video->arrive();
  ASSERT_TRUE(MainController::adObject->IsRewardAds());
  panel().AcceptScreen(false);
  // Acceptance has filled these records, and isAnythingCollected would report them as new.
  analytics->contacted.clear();
  analytics->events.clear();
  ads->starts = 0;
  ads->video = nullptr;
  EXPECT_FALSE(MainController::adObject->IsRewardAds());
  EXPECT_FALSE(isAnythingCollected());
}

TEST_F(Consent, TheBackKeyDeclinesAndGoesNoFurther) {
  pressKey(Key::back);
  releaseKey(Key::back);
  runSeconds(0.1f);
  EXPECT_TRUE(consent::isAnswered());
  EXPECT_FALSE(consent::isGiven());
  // One press answers the panel and must not also reach the menu behind it.
  EXPECT_EQ(dialogTitle(), "") << "no exit question";
}

using StorageAccess = SubstitutePhone;

TEST_F(StorageAccess, ARefusalLeadsToTheSettings) {
  using Kind = StoragePermission::Kind;
  ASSERT_TRUE(game.startAtMenu());
  PermissionCheckingStatus& permission = *PermissionCheckingStatus::instance;
  std::string heard;
  permission.permissionStatusCallBack.removeAll();
  // Joins the result and the title of the dialog open at that moment, so Permission_Denied_NotAsk
  // followed by Permission Needed shows that the dialog is already up when the callback runs.
  permission.permissionStatusCallBack.add(&permission,
                                          [&](FolderPermissionType type) { heard = nameOf(type) + dialogTitle(); });

  storage->answer = StoragePermission::Answer::deniedForGood;
  EXPECT_FALSE(permission.PermissionAskingMethod());
  runSeconds(0.5f);
  EXPECT_EQ(heard, "Permission_Denied_NotAskPermission Needed");
  game.tap(dialog().confirm->object());
  EXPECT_EQ(storage->settingsOpened, 1);
  EXPECT_EQ(dialogTitle(), "");

  storage->answer = StoragePermission::Answer::granted;
  storage->granted = {Kind::write};
  EXPECT_TRUE(permission.PermissionAskingMethod());
  runFrame();
  EXPECT_EQ(heard, "Permission_Granted");
  storage->granted.insert(Kind::read);
  EXPECT_TRUE(permission.PermissionAskingMethod());
  // Three calls have asked for each kind once: write, granted before the second call, is not asked
  // for again.
  EXPECT_EQ(storage->asked, (List<Kind>{Kind::write, Kind::read}));

  permission.StorageWarning();
  runSeconds(0.5f);
  EXPECT_EQ(dialogTitle(), "Not Enough Storage");
  game.tap(dialog().confirm->object());
  EXPECT_EQ(dialogTitle(), "");
  EXPECT_EQ(storage->settingsOpened, 1);
}

}  // namespace
