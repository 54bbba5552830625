/*
 * Plays the wallet against a real save folder: a fixture starts a small game, tests change the
 * balances or the clock, and a close followed by an open stands for the next start of the app.
 * What survives that round trip can only have come from the saved data. The tests that wait for
 * routines drive the frames themselves. The two Economy tests at the end need no game and check
 * the arithmetic of the price table alone.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "core/records/PlayerData.h"
#include "core/saves/SaveTextFile.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/RDataTVQ.h"
#include "core/wallet/bdtCLS.h"
#include "platform/services/Files.h"
#include "platform/services/TestServer.h"
#include "ui/overlay/CommonPop.h"

namespace {

// A new player's wallet, with 500 coins, 10 gems, 2 tickets and 10 rp.
struct Wallet : testing::Test {
  // Carries the save and wallet components, so destroying this one object ends both. The objects
  // that tests add below it go the same way.
  Ref<SceneObject> game;

  // Outstanding writes are finished before the folder is removed, because a late one could bring
  // back balances of the test before.
  Wallet() {
    finishWriting();
    std::filesystem::remove_all(testing::TempDir() + "wallet");
    useDataFolder(testing::TempDir() + "wallet");
    openGame();
  }
  ~Wallet() override { closeGame(); }

  // The order matters: the save component has to be in place and its password read before
  // DeSerializedData loads the balances through the controller.
  void openGame() {
    game = SceneObject::make("game");
    MainController::saveTextFile = game->add<SaveTextFile>();
    MainController::saveTextFile->ReadPassword();
    MainController::playerDetails = game->add<PlayerDetails>();
    MainController::DeSerializedData();
  }
  // The globals are made anew after the game is gone, so that no balance left in memory can pass
  // for a saved one. Each test must end with a game open, since the destructor calls this once
  // more.
  void closeGame() {
    game->destroyNow();
    MainController::createGlobals();
  }
  static std::array<int, 4> balances() {
    const bdt::bdtCLS& wallet = *MainController::bdt;
    return {wallet.GetCT(), wallet.GetGt(), wallet.GetTt(), wallet.GetRp()};
  }
};

// The rows build on each other: each starts from the balances that the row before left, even
// across the restart. In the second row 1500 - 1200 gives 300 coins and 15 - 15 gives 0 gems.
TEST_F(Wallet, GivesAndTakesWholeAmountsAndRemembersThem) {
  struct Case {
    std::array<int, 4> change, after;  // coins, gems, tickets, rp
  };
  for (const Case& each : {
           Case{{1000, 5, -1, 100}, {1500, 15, 1, 110}},
           Case{{-1200, -15, 0, 0}, {300, 0, 1, 110}},
           Case{{200201, 1521, 2, 10411}, {200501, 1521, 3, 10521}},  // exactly full
           Case{{1, 1, 1, 1}, {200501, 1521, 3, 10521}},              // one more is dropped whole
           Case{{-501, -21, 0, 0}, {200000, 1500, 3, 10521}},         // a full wallet can pay
           Case{{502, 22, 0, 0}, {200000, 1500, 3, 10521}},
           Case{{-999999, 0, 0, 0}, {0, 1500, 3, 10521}},
       }) {
    MainController::playerDetails->Credit_System(each.change[0], each.change[1], each.change[2], each.change[3], true);
    EXPECT_EQ(balances(), each.after);
    closeGame();
    openGame();
    EXPECT_EQ(balances(), each.after) << "after the next start";
  }
}

// The counter has to show its final number within 30 frames, and the event must follow in the next
// 30, exactly once. The amounts add up from 500: 380, then 429. 300000 would overfill the wallet
// and is dropped, yet the event still comes; -1000 ends at 0.
TEST_F(Wallet, APurchaseIsToldOnceItsCounterHasCome) {
  Ref<CommonPop> overlay = game->add<CommonPop>();
  CommonPop::_commonPopController = overlay;
  overlay->topBarCanvasGroup = game->add<CanvasGroup>();
  overlay->rupees = SceneObject::make("rupees", game)->add<Label>();
  PlayerDetails& wallet = *MainController::playerDetails;
  int told = 0;
  wallet.inGameSourceUpdateFinished.add(&wallet, [&] { ++told; });
  for (auto [amount, shown] : {std::pair{-120, "380"}, {49, "429"}, {300000, "429"}, {-1000, "0"}}) {
    told = 0;
    wallet.CreditGems_CoinBasedOnTypeSystem(amount, true, ItemBuyValue::InMoney);
    EXPECT_TRUE(wallet.IsCoreRoutineRunning());
    for (int frame = 0; frame < 30; ++frame) runFrame();
    EXPECT_FALSE(wallet.IsCoreRoutineRunning());
    EXPECT_EQ(overlay->rupees->text, shown);
    EXPECT_EQ(told, 0) << "too early";
    for (int frame = 0; frame < 30; ++frame) runFrame();
    EXPECT_EQ(told, 1);
  }
}

// The limit holds back gifts only. From 5000 gems, far above 1521, the payment leaves 4990; the
// gift of 1 is then dropped, and the surplus isn't cut down to the limit.
TEST_F(Wallet, PaysAlsoFromMoreThanItCouldBeGiven) {
  MainController::bdt->InitSetGt(5000);  // as an older version may have saved it
  MainController::playerDetails->CreditGemsSystem(-10, false, false, true);
  MainController::playerDetails->CreditGemsSystem(1, false, false, true);
  EXPECT_EQ(MainController::bdt->GetGt(), 4990);
}

// These setters add to the balance, unlike the InitSet ones, which replace it: 500 + 20 is 520, 10
// - 3 is 7, 2 + 1 is 3 and 10 - 10 is 0.
TEST_F(Wallet, ItsBalancesMayBeChangedOneByOne) {
  MainController::bdt->SetCT(20);
  MainController::bdt->SetGt(-3);
  MainController::bdt->SetTT(1);
  MainController::bdt->SetRp(-10);
  EXPECT_EQ(balances(), (std::array{520, 7, 3, 0}));
}

// The first round finds the 10 gems of a new player and raises them to 100. The second spends 30,
// and the remaining 70 must stay 70 in that round and in the third, also after a restart.
TEST_F(Wallet, APoorPlayerGetsAHundredGemsOnce) {
  for (int spent : {0, 30, 0}) {
    MainController::playerDetails->CreditGemsSystem(-spent, false, false, true);
    const int before = MainController::bdt->GetGt();
    MainController::playerdata->CheckCurrencyStatus();
    EXPECT_EQ(MainController::bdt->GetGt(), before == 10 ? 100 : 70);
    closeGame();
    openGame();
  }
}

// A ticket in hand means that the level isn't free. Without one it is free at 0 h, not at 1 h, and
// again at 3 h, from which the wait starts anew, so 4 h is too early. The two rows at 6 h show
// that being asked with a ticket doesn't use up the free level.
TEST_F(Wallet, WithoutATicketASeasonLevelIsFreeEveryTwoHours) {
  const DateTime morning = DateTime::of(2026, 3, 1, 8);
  for (auto [hour, tickets, isFree] : {std::tuple{0, 1, false},
                                       {0, 0, true},
                                       {1, 0, false},
                                       {3, 0, true},
                                       {4, 0, false},
                                       {6, 1, false},
                                       {6, 0, true}}) {
    stopClockAt(morning + TimeSpan::ofHours(hour));
    MainController::bdt->InitSetTt(tickets);
    // Saved before the restart, or the ticket count just set would be lost with the old game.
    MainController::playerdata->SerializedPlayerData();
    closeGame();
    openGame();
    EXPECT_EQ(MainController::playerdata->SeasonFreeToPlay(), isFree) << hour << " h, tickets: " << tickets;
    // Saved again after the question, because the next row counts its wait from a free level
    // granted here.
    MainController::playerdata->SerializedPlayerData();
  }
  // The clock is stopped for the whole process, and a later test compares an answer with the
  // current time.
  letClockRun();
}

TEST_F(Wallet, PiecesFlyToTheCounterAndLeaveNothingBehind) {
  PlayerDetails& wallet = *MainController::playerDetails;
  Ref<SceneObject> sky = SceneObject::make("sky", game), coin = SceneObject::make("coin", sky);
  Ref<Label> counter = SceneObject::make("counter", game)->add<Label>();
  // The wallet already holds 700 before the flight begins; the routine only shows the way from 500
  // to there.
  wallet.Credit_System(200, 0, 0, 0, false);
  wallet.start(wallet.CreditsFlyRoutine(500, 200, ItemBuyValue::InMoney, game, counter->object(), counter, coin));
  runSeconds(0.3f);
  // The flying pieces are expected beside the original coin, below its parent. At the end the coin
  // must be the only child again.
  EXPECT_GT(sky->childCount(), 1);
  EXPECT_NEAR(std::stoi(counter->text), 590, 20);
  runSeconds(1);
  EXPECT_EQ(sky->childCount(), 1);
  EXPECT_EQ(counter->text, "700");
}

TEST_F(Wallet, AsksForTheTimeWithoutHoldingAFrame) {
  const std::string date = "Sun, 06 Dec 2020 08:05:59 GMT";
  TestServer server({{"/", {{"HTTP/1.1 200 OK\r\nDate: " + date + "\r\n\r\n"}, 100}}});
  auto ask = [](const std::string& address) {
    std::optional<DateTime> answer;
    // The callback fills a local variable, so the loop below has to run frames until the answer is
    // there. An answer already present right after the start would mean that the call had blocked.
    MainController::playerDetails->start(PlayerDetails::GetNetTime([&](DateTime time) { answer = time; }, address));
    EXPECT_FALSE(answer) << "it waited for " << address;
    for (int wait = 0; wait < 10000 && !answer; ++wait, usleep(1000)) runFrame();
    // Without an answer after 10000 tries this throws, which fails the test.
    return answer.value();
  };
  EXPECT_EQ(ask(server.root), DateTime::of(2020, 12, 6, 8, 5, 59).toLocal());
  // 0.01 hours are 36 seconds, which leaves room for the request and for clocks that differ a
  // little.
  EXPECT_NEAR((ask("https://time.tarvalo.example/") - DateTime::now()).hours(), 0, 0.01);
}

TEST(Economy, PricesRiseWithTheShareOfTrainsThatThePlayerOwns) {
  RDataTVQ::RDataTVQFInal table;
  struct Case {
    float owned, step, coins, gems, servicing;  // the prices of 10 credits
  };
  // The order of the rows counts, as the table keeps its step between them: 9.99 after 15 shows
  // that the step can also fall, and the last two can only show step 3 because 89 came before.
  for (const Case& each : {Case{0, 0, 5000, 40, 600}, Case{10, 1, 6500, 50, 700}, Case{15, 2, 7500, 60, 800},
                           Case{9.99f, 0, 5000, 40, 600}, Case{99.5f, 4, 10000, 80, 1050}, Case{89, 3, 8500, 70, 950},
                           // These two leave the step as it was.
                           Case{100, 3, 8500, 70, 950}, Case{NAN, 3, 8500, 70, 950}}) {
    SCOPED_TRACE(each.owned);
    table.SetSIndex(each.owned);
    EXPECT_EQ(table.sIndex, each.step);
    EXPECT_EQ(table.ReturnTypeBasedMoney(10, ItemBuyValue::Gems), each.gems);
    EXPECT_EQ(table.ReturnTypeBasedMoney(10, ItemBuyValue::InMoney), each.coins);
    EXPECT_EQ(table.ReturnTypeBasedMoney(10, ItemBuyValue::Rp), each.coins);
    EXPECT_EQ(table.ReturnSpendInGMSRequirement(10), each.servicing);
  }
  table.SetSIndex(0);
}

// Prices rise with the share owned, but rewards must not: 750 coins count as 1.5 credits, 500
// coins each, at a high share as well as at 0.
TEST(Economy, RewardsAreWorthTheSameAtEveryPriceStep) {
  RDataTVQ::RDataTVQFInal table;
  for (float owned : {99.0f, 0.0f}) {
    table.SetSIndex(owned);
    const float premium = table.GetPCValue(RewardingType::PremiumPack);
    EXPECT_EQ(table.GetResource(RewardType::inGameMoney, premium), 32000);
    EXPECT_EQ(table.GetResource(RewardType::gem, table.GetPCValue(RewardingType::WatchAdvertisementPack)), 32);
    EXPECT_EQ(table.GetResource(RewardType::energy, 7), 1);
    EXPECT_EQ(table.RCValueConvertToCreditValue(RewardType::inGameMoney, 750), 1.5f);
    for (auto [rank, gems] : {std::pair{1, 12}, {2, 20}, {3, 32}})
      EXPECT_EQ(table.GetResource(RewardType::gem, table.GetCValue(rank)), gems);
    for (auto [tier, credits] : {std::pair{AssetTier::FirstClass, 1}, {AssetTier::Rare, 2}, {AssetTier::Epic, 4}})
      EXPECT_EQ(table.RCTValue(tier), credits);
  }
}

}  // namespace
