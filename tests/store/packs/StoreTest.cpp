/*
 * Opens packs through the store as a player would and checks price, contents, waiting time and the
 * pop-up for missing gems. A pack's contents are granted when it is opened, and the reveal merely
 * shows them, so leaving or losing the reveal must cost nothing. Tests that need certain contents
 * write them into the pack before the panel opens; others work out the expected blueprints from
 * the pack before the tap. The last test needs no game and checks the label that adds up wheel
 * winnings.
 */
#include "career/CareerMenus.h"
#include "career/Seasons.h"
#include "career/seasons/SeasonUnlockedScreenController.h"
#include "content/delivery/AssetInstaller.h"
#include "core/records/SeasonCareerData.h"
#include "store/StoreMenus.h"
#include "store/goals/Achievement_reward_data.h"
#include "store/packs/PackIndications.h"
#include "store/wheel/SpinnerMechanism.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"

namespace {

struct CardPacks : StoreMenus {
  // The badge lies on the store tile and is both read and tapped by this path.
  static constexpr const char* badgePath = "tiles/row/store/classic pack";
  static std::string badge() { return inMainMenu(badgePath)->find<ClassicPackIndication>()->timerText->text; }
  static auto& popUp() { return *AlertWindow::_instance->seasonUnlockedScreenController; }
  static void tapOpen() {
    RunningGame::tap(openButton());
    runSeconds(0.5f);
  }
  static AddRewards entry(RewardType type, int id, int count) {
    return {.rewardType = type, .id = id, .itemCount = count};
  }
};

TEST_F(CardPacks, ThePremiumPackGivesWhatItPreviewsOnceForItsPrice) {
  // Enough for two packs, so a second purchase by mistake would show in the balance.
  setGems(2 * price());
  openStore();
  EXPECT_EQ(store().sampleCard[1]->price->text, text(price()));
  using enum RewardType;
  const int whole = truncated(SeasonPassData::trainOf(engine, 105)->totalBlueprint);
  // Two entries each for the same engine and for coins. The engine's entries together are exactly
  // its full set of blueprints.
  pack(premium).addRewardsItem = {entry(engine, 105, whole - 2), entry(inGameMoney, -1, 700), entry(engine, 105, 2),
                                  entry(inGameMoney, -1, 500)};
  openPanel(premium);
  EXPECT_EQ(panel().title->text, "PREMIUM PACK");
  // The preview joins entries of the same thing: four entries, two cards.
  EXPECT_EQ(panel().tempRewardCard.count(), 2);

  const int coinsBefore = coins(), blueprintsBefore = blueprints();
  // Fetched once, before the loop, because the taps go on at the same place after the purchase has
  // begun.
  const Ref<SceneObject> button = openButton();
  for (int frame = 0; frame < 20; ++frame) {  // an impatient finger
    touch(button);
    runFrame();
  }
  ASSERT_EQ(shown(), ScreenNames::RewardScreen);
  // Twenty touches, one price paid: 2 * price - price.
  EXPECT_EQ(gems(), price());
  EXPECT_EQ(coins(), coinsBefore + 1200);
  EXPECT_EQ(blueprints(), blueprintsBefore + whole);
  EXPECT_TRUE(MainController::builderData->IsCheckBoughtRequirement(105)) << "without a restart";

  ASSERT_TRUE(runUntil([] { return reveal().rewards.count() == 3; }));
  // The newest card stands at 0 and pushes the earlier ones left by 400 each, so three cards are
  // at -800, -400 and 0.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(reveal().rewards[i]->thisObj->anchoredPosition().x, -400 * (2 - i));
  EXPECT_EQ(reveal().rewards[0]->countValue->text, text(whole - 2));
  // The first card alone is 2 blueprints short, but the whole pack was granted before the reveal,
  // so the engine already counts as finished.
  EXPECT_TRUE(reveal().rewards[0]->finished->object().isActive());
  // The claim button is tapped after the reveal has run to its end; the second purchase below
  // covers leaving early.
  ASSERT_TRUE(runUntil([] { return !reveal().rewardCoroutine; }));
  runSeconds(0.5f);
  game.tap(&reveal().claimButton->object());
  runSeconds(0.5f);
  ASSERT_EQ(shown(), ScreenNames::Store);

  // With exactly the price, and leaving in the middle of the reveal.
  const int expected = blueprints() + blueprintsIn(pack(premium).addRewardsItem);
  openPanel(premium);
  tapOpen();
  back();
  EXPECT_EQ(shown(), ScreenNames::Store);
  EXPECT_EQ(gems(), 0);
  EXPECT_EQ(blueprints(), expected);
  // Leaving has to clear the cards, or they would still be there at the next reveal.
  EXPECT_TRUE(reveal().content->object().children().empty());
}

TEST_F(CardPacks, TheClassicPackFollowsTheClockBothWays) {
  EXPECT_EQ(badge(), "Open Now");
  tapInMainMenu(badgePath);
  runSeconds(1);
  // A tap on the badge leads past the store's cards straight to the open panel.
  ASSERT_TRUE(panel().isOpen());
  EXPECT_EQ(store().mainCardTime->text, "FREE");
  tapOpen();
  ASSERT_EQ(shown(), ScreenNames::RewardScreen);
  // The first back leaves the reveal for the store, the second leaves the store for the menu.
  back();
  back();

  // The clock stands still, so this is the exact moment of opening from which the wait of four
  // hours runs.
  const DateTime opened = now;
  struct Case {
    double secondsLater;
    std::string badge, card;
  };
  // Of 14400 seconds, 5400 later leave 9000, which is 2:30:00; 10801 later leave 3599, or 59:59.
  // The card shows the two largest units, the badge just the largest, both rounded down.
  for (const Case& each : {Case{1, "3H", "03H 59M"}, Case{5400, "2H", "02H 30M"}, Case{10801, "59M", "59M 59S"},
                           Case{14370, "30S", "00M 30S"}}) {
    SCOPED_TRACE(each.card);
    // Counted from the opening, not from the case before, so that the offsets do not add up.
    stopClockAt(now = opened + TimeSpan::ofSeconds(each.secondsLater));
    openStore();
    EXPECT_EQ(store().mainCardTime->text, each.card);
    openPanel(classic);
    // The wait is not over in any of these cases, so the tap must not leave the store.
    tapOpen();
    EXPECT_EQ(shown(), ScreenNames::Store);
    back();
    EXPECT_FALSE(panel().container->isActive());
    back();
    ASSERT_EQ(shown(), ScreenNames::MainMenu);
    EXPECT_EQ(badge(), each.badge);
  }

  openStore();
  openPanel(classic);
  // 14370 + 31 = 14401 seconds, one more than the wait. The panel is already open and has to
  // enable its button by itself.
  pass(TimeSpan::ofSeconds(31));
  runSeconds(1.1f);
  EXPECT_EQ(store().mainCardTime->text, "FREE");
  EXPECT_TRUE(panel().getClassicPack->interactable);
  // No frame has run since the clock went back, so the button is still enabled and the opening
  // itself must check the time. Only 7201 of the 14400 seconds have passed by then.
  pass(TimeSpan::ofHours(-2));  // behind the enabled button
  tapOpen();
  EXPECT_EQ(shown(), ScreenNames::Store);
}

TEST_F(CardPacks, AStartWithTheClockAYearAheadLocksNothingForThatYear) {
  pass(TimeSpan::ofDays(365));
  killAndStart();  // begins a day of tasks
  openStore();
  openPanel(classic);
  // Opening the pack and spinning the wheel both leave times that lie a year ahead once the clock
  // is set right.
  tapOpen();
  back();
  back();
  tapInMainMenu("shortcuts/wheel");
  const SpinnerMechanism& wheel = *SpinnerMechanism::instance;
  game.tap(&wheel.spinButton->object());
  ASSERT_EQ(wheel.spinsLeft(), 7);

  // The times saved in the wrong year are now far in the future. Taken at their word, they would
  // lock pack, wheel and tasks until then.
  pass(TimeSpan::ofDays(-365));
  killAndStart();
  EXPECT_EQ(badge(), "Open Now");
  openStore();
  openPanel(classic);
  EXPECT_TRUE(panel().getClassicPack->interactable);
  back();
  back();
  tapInMainMenu("shortcuts/wheel");
  // The instance is read anew, since wheel was bound before the restart.
  EXPECT_TRUE(SpinnerMechanism::instance->spinButton->mainButton->interactable);
  EXPECT_EQ(SpinnerMechanism::instance->spinsLeft(), 8);
  // The day of tasks starts over from the corrected clock instead of ending next year.
  EXPECT_EQ(MainController::achievement_reward_data->rewardTimer, now + TimeSpan::ofDays(1));
}

TEST_F(CardPacks, ADownloadThatKeepsTheRewardScreenAwayLosesNothing) {
  setGems(price());
  openStore();
  openPanel(premium);
  // Counted before the tap, while the pack still holds what is about to be granted.
  const int expected = blueprints() + blueprintsIn(pack(premium).addRewardsItem);
  // The state is changed just for the opening and put back afterwards, so that the rest of the
  // test meets the store as usual.
  const auto before = std::exchange(MainController::assetInstaller->downloadstate, AssetDownloadState::Downloading);
  tapOpen();
  back();
  MainController::assetInstaller->downloadstate = before;
  EXPECT_EQ(shown(), ScreenNames::Store);
  EXPECT_EQ(blueprints(), expected);
  openPanel(classic);
  EXPECT_TRUE(panel().isOpen()) << "the wipe has opened again";
}

TEST_F(CardPacks, NoneIsOpenedWhoseCoinsWouldNotFitIntoThePurse) {
  constexpr int mostCoins = 200501;
  setGems(price());
  // Leaves room for 499 coins: 200501 - 499 = 200002. A pack with 500 would end one coin too high.
  MainController::playerDetails->Credit_System(mostCoins - 499 - coins(), 0, 0, 0, true);
  openStore();
  for (const RewardingType kind : {classic, premium}) {
    const int blueprintsBefore = blueprints();
    // The blueprint is there to show that a refused pack gives none of its contents, not just no
    // coins.
    pack(kind).addRewardsItem = {entry(RewardType::engine, 105, 1), entry(RewardType::inGameMoney, -1, 500)};
    openPanel(kind);
    tapOpen();
    EXPECT_EQ(AlertWindow::_instance->title->text, "YOUR PURSE IS FULL");
    // The classic pack is free and comes first, so the gems are still whole when the premium pack
    // is refused.
    EXPECT_EQ(gems(), price());
    EXPECT_EQ(blueprints(), blueprintsBefore);
    back();
    // Changed behind the open panel: 499 coins fit exactly, and the same dialog must now let the
    // pack through.
    pack(kind).addRewardsItem[1].itemCount = 499;
    tapOpen();
    EXPECT_EQ(blueprints(), blueprintsBefore + 1);
    EXPECT_EQ(coins(), mostCoins);
    // Makes the same room again for the next kind.
    MainController::playerDetails->Credit_System(-499, 0, 0, 0, true);
    runUntil([] { return !reveal().rewardCoroutine; });
    runSeconds(0.5f);
    game.tap(&reveal().claimButton->object());
    runSeconds(1);
  }
  EXPECT_EQ(gems(), 0);
}

TEST_F(CardPacks, WhoeverOwnsEveryTrainIsPromisedCoinsOnly) {
  openStore();
  const Ref<SceneObject> offer = &store().sampleCard[1]->object();
  EXPECT_TRUE(offer->child("text")->isActive() && !offer->child("only coins")->isActive());
  back();
  MainController::instance->FreeMode();
  openStore();
  // The store has to be opened again after FreeMode; the contents and the promise on the card must
  // then agree.
  EXPECT_EQ(StoreMenus::blueprintsIn(pack(premium).addRewardsItem), 0);
  EXPECT_TRUE(!offer->child("text")->isActive() && offer->child("only coins")->isActive());
}

TEST_F(CardPacks, TooFewGemsBringThePopUpAndLeaveTheDialogUsable) {
  // One gem short is the narrowest case that must be refused.
  setGems(price() - 1);
  openStore();
  openPanel(premium);
  const int blueprintsBefore = blueprints();
  // The button to the store comes last because it closes the panel as well, while the loop needs
  // the panel open at the start of each round.
  const std::function<void()> waysOut[] = {back, [] { RunningGame::tap(&popUp().closeBtn->object()); },
                                           [] { RunningGame::tap(&popUp().gotoStoreBtn->mechanismBtn->object()); }};
  for (const auto& wayOut : waysOut) {
    ASSERT_TRUE(panel().isOpen());
    tapOpen();
    EXPECT_TRUE(screens::isShown(popUp().insufficientGems));
    // The pop-up for gems shares the window with ordinary alerts and hides their title while it is
    // shown.
    EXPECT_FALSE(AlertWindow::_instance->title->object().isActiveInScene());
    wayOut();
    runSeconds(0.5f);
    EXPECT_FALSE(screens::isShown(popUp().insufficientGems));
    EXPECT_FALSE(AlertWindow::_instance->isOpen());
  }
  EXPECT_FALSE(panel().isOpen());
  EXPECT_EQ(gems(), price() - 1);
  EXPECT_EQ(blueprints(), blueprintsBefore);
  // An ordinary alert afterwards must have its title back.
  CommonPop::_commonPopController->CashRequired(500);
  EXPECT_TRUE(AlertWindow::_instance->title->object().isActiveInScene());
}

TEST_F(CardPacks, ThePopUpLeadsIntoTheCareerAndLeavesNothingOverIt) {
  setGems(price() - 1);
  openStore();
  openPanel(premium);
  tapOpen();
  EXPECT_EQ(popUp().shortfall->text, "Gems needed: " + text(price()) + ". You have " + text(price() - 1) + ".");
  EXPECT_FALSE(popUp().seasonCard->object().isActive());
  game.tap(&popUp().challengeCardBtn->mechanismBtn->object());
  runSeconds(1.5f);
  EXPECT_EQ(shown(), ScreenNames::Career);
  EXPECT_FALSE(AlertWindow::_instance->isOpen());
  // The name of the screen alone would not show that the career can be used, so a chapter is
  // entered as well.
  EXPECT_NO_THROW(CareerMenus::enterChapter(CareerGenerationType::Normal));
  EXPECT_EQ(CareerMenus::page().careerSubScreen, CareerSubScreen::levelSelection);
}

TEST_F(CardPacks, ThePopUpLeadsBackIntoTheOpenSeason) {
  auto& screens = MenuController::ui_manager->MenuScreens;
  // A bare object with a ScreenType fills the season's slot, which is enough for the pop-up to
  // lead there.
  screens[static_cast<int>(ScreenNames::seasonChapter)] = SceneObject::make("season")->add<ScreenType>();
  offerAllLevels();
  // Chapters count from 0, so 1 selects season 2. The button offers to continue season 1, and its
  // tap must set the selection back to 0.
  MainController::seasonCareerData->chapterSelection = 1;
  popUp().Initialized(ScreenNames::seasonChapter, true, 500);
  runSeconds(0.5f);
  EXPECT_EQ(popUp().seasonCardBtn->messageText->text, "UNLOCK <b>SEASON 2</b> FOR <b> FREE</b>");
  EXPECT_EQ(popUp().seasonCardBtn->buttonText->text, "CONTINUE <b>SEASON 1</b>");
  EXPECT_FALSE(popUp().challengeCard->object().isActive());
  game.tap(&popUp().seasonCardBtn->mechanismBtn->object());
  EXPECT_EQ(shown(), ScreenNames::seasonChapter);
  EXPECT_EQ(MainController::seasonCareerData->chapterSelection, 0);
}

TEST(WheelWinnings, AreAddedToTheLabelOfTheirKind) {
  const Ref<SceneObject> counter = SceneObject::make("winnings");
  const Ref<ResourceTracker> tracker = counter->add<ResourceTracker>();
  tracker->textMeshes = {counter->add<Label>()};
  // Text that is not a number has to count as 0.
  tracker->textMeshes[0]->text = "abc";
  using enum SpinnerRewardItem;
  // There is one label, for cash. The two cash prizes make 50 + 50 = 100; gems and jackpot have no
  // label here and must neither change this one nor fail.
  for (SpinnerRewardItem kind : {Cash, Gems, JackPot, Cash}) tracker->AddResources({.itemType = kind, .itemValue = 50});
  EXPECT_EQ(tracker->textMeshes[0]->text, "100");
  // No game owns this object, so the test destroys it.
  counter->destroyNow();
}

}  // namespace
