/*
 * Plays cloud backup passes and checks how local progress and a backup are merged: progress from
 * either side is kept, while money spent and wear suffered are not undone. Most tests change the
 * records of the running game, call pass() to sign in and back up, and compare the outcome with
 * the records and the stored snapshots. The first two use a cloud kept in real folders, the others
 * the substitute phone, where each step can fail or stay silent. The small helpers read whichever
 * game is running, so they need a started one, and a reference they return should be fetched again
 * after a restart.
 */
#include "career/Seasons.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "garage/network/RailNetworkData.h"
#include "platform/services/DiskFaults.h"
#include "platform/services/Files.h"
#include "services/SubstitutePhone.h"

namespace {

using Level = State_Chapter_Level;
const std::string walletSnapshot = "PlayerDataTVQ_New2021";

PlatformServicesManager& manager() { return *MainController::platformServicesManager; }
int coins() { return MainController::bdt->GetCT(); }
// The first amount is coins, the second gems and the third tickets. A new player has 500 coins,
// from which the totals below are reckoned.
void addCoins(int amount) { MainController::playerDetails->Credit_System(amount, 0, 0, 0, true); }
// Counts by place in the first chapter, not by identity. When a test moves levels around, the same
// number means another level.
CareerSeasonLevel& level(int i) { return *MainController::seasonCareerData->careerSeasonChapters[0].seasonLevel[i]; }
RouteNetworkDataValue& station(int i) { return *MainController::routeNetworkData->networkDataValue[i]; }

// An engine that a new player does not own.
Ref<TrainBuilderRequirements> engine() { return MainController::engineBuilderData.back(); }
BuilderDataValue& garage() { return *MainController::builderData->GetBuilderData(engine()->id); }
float& condition() { return garage()._servicingRequirementData[0].servicingValue; }

// Signs in if need be, plays a pass to its end, and returns the events that it raised.
std::string pass(const std::function<void()>& meanwhile = [] {}) {
  std::string outcome;
  // The outcome is appended to and not set, so a pass that ended twice would give "donedone" and
  // fail the comparison.
  PlatformServicesManager::restoredSaveData.add(&manager(), [&] { outcome += "done"; });
  PlatformServicesManager::cloudPassFailed.add(&manager(), [&] { outcome += "failed"; });
  manager().InitPlatformServices(true);
  // Asks again right after the sign-in has been requested. The two requests must lead to one pass,
  // which the count of writes checks further down.
  manager().SaveGame(true);
  runSeconds(0.7f);
  // Runs while the pass is under way, which is how tests buy something, cut the network or sign
  // out in the middle of it.
  meanwhile();
  // Long enough for the game to give up on a silent cloud by itself. If neither event comes, the
  // outcome stays empty and the caller's comparison fails.
  runUntil([&] { return !outcome.empty(); }, 130);
  // Both listeners refer to the local outcome, so they must be gone before it is.
  PlatformServicesManager::restoredSaveData.removeAll(&manager());
  PlatformServicesManager::cloudPassFailed.removeAll(&manager());
  // However a pass ends, it has to leave the manager idle, or the next one couldn't begin.
  EXPECT_EQ(manager().currentSelection, -1);
  return outcome;
}

TEST(TwoInstalls, SharingACloudFolderEachEndsWithTheBestOfBoth) {
  // Both installs live in one process and share its static records, so only one can be played at a
  // time.
  RunningGame home, laptop;
  const std::string cloudFolder = home.install.folder + "/shared-cloud";
  auto playOn = [&](RunningGame& game) {
    if (MainController::instance) game.leave();
    game.kill();
    // Has to be set before the start, so that both installs use the same folder from their first
    // pass on.
    preferences::set("cloudFolder", cloudFolder);
    ASSERT_TRUE(game.startAtMenu());
    offerAllLevels();
  };
  auto backUp = [] {
    // Online only for the length of the pass, so nothing reaches the shared folder between the
    // turns.
    device::pretendOnline(true);
    EXPECT_EQ(pass(), "done");
    device::pretendOnline(false);
  };
  auto expectBestOfBoth = [] {
    // The greater count wins, and the two are not added: 3 at home and 1 on the laptop give 3, not
    // 4.
    EXPECT_EQ(garage().havingBluePrint, 3);
    EXPECT_EQ(engine()->havingBlueprint, 3) << "the next reward is added to this";
    EXPECT_TRUE(garage()._hornRequirementData.back().isClaimed);
    // Unclaimed at home and claimed on the laptop; the horn above is the opposite case. A claim on
    // either side is enough.
    EXPECT_TRUE(garage()._skinRequirementData.back().isClaimed);
    EXPECT_TRUE(station(3).isAvailable && station(5).isAvailable);
    EXPECT_TRUE(MainController::routeNetworkData->GetRailNetworkData(station(3).builderId)->isAvailable);
    EXPECT_TRUE(station(5).announcementData.back().announcementStatus);
    EXPECT_EQ(level(0).state_Chapter_Level, Level::finished);
    EXPECT_TRUE(level(0).isClaimed) << "its reward has been paid";
    EXPECT_EQ(level(1).state_Chapter_Level, Level::finished);
    // Nobody has won this one. It must be open because the level before it has been finished.
    EXPECT_EQ(level(2).state_Chapter_Level, Level::playable);
  };

  playOn(home);
  // As if both were for sale.
  garage()._skinRequirementData.back().isClaimed = station(5).announcementData.back().announcementStatus = false;
  ASSERT_FALSE(station(3).isAvailable);
  addCoins(4500);
  garage().havingBluePrint = 3;
  station(3).isAvailable = station(5).isAvailable = true;
  MainController::seasonCareerData->ChangeFinishedState(level(0).eventEnum);
  level(0).isClaimed = true;
  backUp();

  playOn(laptop);
  MainController::playerDetails->Credit_System(0, 200, -1, 0, true);
  const int gems = MainController::bdt->GetGt();
  // Fewer than at home, so that keeping the local count would show.
  garage().havingBluePrint = 1;
  garage()._hornRequirementData.back().isClaimed = false;  // as if it were for sale
  garage()._skinRequirementData.back().isClaimed = true;
  station(5).isAvailable = station(5).announcementData.back().announcementStatus = true;
  backUp();
  // The 500 of a new player and the 4500 earned at home. The laptop's own 500 are not added on
  // top.
  EXPECT_EQ(coins(), 5000);
  EXPECT_EQ(MainController::bdt->GetGt(), gems) << "the cloud has fewer";
  EXPECT_EQ(MainController::bdt->GetTt(), 1) << "tickets stay local";
  MainController::seasonCareerData->ChangeFinishedState(level(1).eventEnum);
  // The win came after the last pass, so it needs another one to reach the folder.
  backUp();
  expectBestOfBoth();

  playOn(home);
  backUp();
  finishWriting();
  // Starting again from the disk shows that the merged state was saved and not only held in
  // memory.
  home.kill();
  ASSERT_TRUE(home.startAtMenu());
  expectBestOfBoth();
}

TEST(NewDevice, KeepsADamagedBackupAndTellsThePlayer) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  device::pretendOnline(true);
  addCoins(4500);
  ASSERT_EQ(pass(), "done");
  // This folder lies beside the install and not in it, so it outlives the wipe below.
  const std::string file = game.install.folder + "-backup/" + walletSnapshot + ".json", whole = readFile(file);
  std::string oneLetter = whole;
  char& letter = oneLetter[whole.find("\"content\"") + 200];
  // An M becomes an N and any other letter an M, so the text differs from the original whatever
  // stood there.
  letter = letter == 'M' ? 'N' : 'M';
  // Damage of two kinds: a file of full length with one changed letter, and one cut off halfway.
  for (const std::string& damaged : {oneLetter, whole.substr(0, whole.size() / 2)}) {
    game.kill();
    // An emptied install folder makes this a new device, whose only trace of the old progress is
    // the backup.
    std::filesystem::remove_all(game.install.folder);
    makeFolder(game.install.folder);
    game.install.restart();
    writeFile(file, damaged);
    ASSERT_TRUE(game.startAtMenu());
    EXPECT_EQ(pass(), "done");
    // The damaged text must be kept byte for byte, since the pass then puts a new backup in its
    // place.
    EXPECT_EQ(game.install.damagedCopies(), std::multiset{damaged});
    EXPECT_EQ(AlertWindow::_instance->title->text, "Cloud backup damaged");
    EXPECT_NE(AlertWindow::_instance->description->text.find("coins, gems"), std::string::npos);
    EXPECT_NE(readFile(file), damaged) << "the new backup";
  }
  device::pretendOnline(false);
}

struct CloudBackup : SubstitutePhone {
  void SetUp() override { ASSERT_TRUE(game.startAtMenu()); }
  void restart() {
    game.kill();
    ASSERT_TRUE(game.startAtMenu());
  }
};

TEST_F(CloudBackup, APassUndoesNoPurchaseNoWearAndNoWin) {
  addCoins(4500);
  EXPECT_EQ(pass(), "done") << "also after a first backup";
  EXPECT_EQ(cloud->snapshots.size(), 4u);
  // Four records with one write each. A second pass would have made it eight.
  EXPECT_EQ(cloud->writes, 4) << "requests during a pass start no second one";

  addCoins(-3000);
  condition() = 40;
  MainController::seasonCareerData->ChangeFinishedState(level(0).eventEnum);
  EXPECT_EQ(pass(), "done");
  // 500 + 4500 - 3000. The cloud still held 5000 when this pass began, and taking the greater
  // amount again would have paid the purchase back.
  EXPECT_EQ(coins(), 2000);
  EXPECT_EQ(condition(), 40);
  EXPECT_EQ(level(0).state_Chapter_Level, Level::finished);
  // The lower amount has to replace the 5000 in the cloud too, or another device would restore it.
  EXPECT_EQ(SerializationKestrova::DeSerialize<PlayerData>(cloud->snapshots[walletSnapshot])->availableCredits, 2000);
}

TEST_F(CloudBackup, APurchaseDuringAPassReachesTheCloudWithItsPayment) {
  EXPECT_EQ(pass([] { addCoins(-300); }), "done");
  // 500 - 300: the purchase was made after the pass had begun, and the snapshot must already show
  // it.
  EXPECT_EQ(SerializationKestrova::DeSerialize<PlayerData>(cloud->snapshots[walletSnapshot])->availableCredits, 200);
}

// Two installs take turns. Each turn buys a blueprint and wears the engine, and is killed at some point of a pass.
TEST_F(CloudBackup, KillsAtAnyPointTakeNothingAwayAndRefundNothing) {
  struct Install {
    RunningGame& game;
    int coins = 0, blueprints = 0;
    float condition = 0;
  };
  RunningGame other;
  std::array<Install, 2> installs{{{game}, {other}}};
  auto play = [](Install& install) {
    install.game.kill();
    ASSERT_TRUE(install.game.startAtMenu());
  };
  play(installs[0]);
  addCoins(4500);
  finishWriting();
  for (Install& install : installs) {
    play(install);
    ASSERT_EQ(pass(), "done");
    // The first install earned its 5000 and the second got them from the cloud. From here on each
    // keeps its own count.
    install.coins = 5000, install.condition = 100;
  }

  for (int turn = 0; turn < 12; ++turn) {
    SCOPED_TRACE(turn);
    // Turns 0, 3, 6 and 9 go to the second install and the other eight to the first, so there are
    // changes of install as well as two turns running on the same one.
    Install& install = installs[turn % 3 == 0];
    play(install);
    ASSERT_EQ(coins(), install.coins);
    ASSERT_EQ(condition(), install.condition);
    // Only the blueprints may have grown, through what the other install uploaded; coins and
    // condition must be exactly as they were left.
    ASSERT_GE(garage().havingBluePrint, install.blueprints);
    // Payment, wear and blueprint go to the disk as one save, so a kill can't keep one and lose
    // another.
    saveTogether([&] {
      addCoins(-100);
      condition() -= 5;
      MainController::builderData->SetBluePrintValueManual(engine()->id, 1, 20);
    });
    finishWriting();
    // Noted once everything is written but before the pass starts, so that the pass has no excuse
    // for changing it.
    install.coins = coins(), install.condition = condition(), install.blueprints = garage().havingBluePrint;
    manager().InitPlatformServices(true);
    // From 25 frames in the first turn to 146 in the last, so that each turn stops its pass at
    // another point.
    for (int frame = 0; frame < 25 + turn * 11; ++frame) runFrame();
  }
  const int most = std::max(installs[0].blueprints, installs[1].blueprints);
  // The first install uploads, the second merges that and uploads, and the third pass brings the
  // result back to the first, which must then have the most blueprints of both.
  for (int i : {0, 1, 0}) {
    play(installs[i]);
    ASSERT_EQ(pass(), "done");
    EXPECT_EQ(coins(), installs[i].coins);
  }
  EXPECT_EQ(garage().havingBluePrint, most);
}

// The write arrives, but the game never learns of it.
TEST_F(CloudBackup, AKillDuringTheFirstBackupRefundsNothing) {
  addCoins(4500);
  for (int writes : {1, 2}) {
    manager().InitPlatformServices(true);
    // The counter runs on through both rounds, so each waits for its own number of new writes.
    const int before = cloud->writes;
    ASSERT_TRUE(runUntil([&] { return cloud->writes == before + writes; }));
    restart();
    // Round one expects the full 500 + 4500 = 5000. Then 1000 are spent, and round two must find
    // 4000, although the cloud may still hold more.
    EXPECT_EQ(coins(), 6000 - 1000 * writes);
    addCoins(-1000);
    finishWriting();
  }
  condition() = 40;
  EXPECT_EQ(pass(), "done");
  EXPECT_EQ(coins(), 3000);
  EXPECT_EQ(condition(), 40);
}

// Without the first-restore mark on the disk, the next start would take this backup for another device's.
TEST_F(CloudBackup, NothingIsBackedUpThatTheDiskHasRefused) {
  // Has a name so that it lasts to the end of the test; the disk must still refuse while the pass
  // runs.
  const NoRoomFor full(game.install.folder + "/journal");
  saveTogether([] {
    addCoins(4500);
    MainController::builderData->SerializedBuilderData();
  });
  EXPECT_EQ(pass(), "failed");
  EXPECT_EQ(cloud->writes, 0);
  // The mark must not be set in memory either, so that a later pass still counts as the first
  // restore.
  EXPECT_FALSE(MainController::playerdata->isPlayerDataSaved);
}

TEST_F(CloudBackup, MapLevelsComeBackWithTheirDeliveriesInAnyOrder) {
  auto addMapLevels = [](int first, int second) {
    // Replaces both levels with new ones that have nothing but an id, as a map would bring them.
    for (int i : {0, 1}) level(i) = {.assetId = i == 0 ? first : second};
  };
  const TradeItem goods = allOf<TradeItem>().back();
  addMapLevels(901, 902);
  level(0).state_Chapter_Level = Level::playable;
  level(0).tradeItemDelivery.add(goods);
  ASSERT_EQ(pass(), "done");

  // The ids have changed places. State and goods saved for 901 have to follow it to the second
  // place, and 902 must stay locked.
  addMapLevels(902, 901);
  ASSERT_EQ(pass(), "done");
  EXPECT_EQ(level(0).state_Chapter_Level, Level::locked);
  EXPECT_EQ(level(1).state_Chapter_Level, Level::playable);
  EXPECT_TRUE(level(1).tradeItemDelivery.contains(goods));
}

TEST_F(CloudBackup, WonStoriesComeBackWhereverAnUpdateHasMovedThem) {
  const auto change = [] {
    for (int i : {0, 1}) level(i).state_Chapter_Level = Level::finished;
    auto& seasons = MainController::seasonCareerData->careerSeasonChapters;
    // One winner moves within its season, from place 0 to 4, the other into the second season.
    // Only a search across all seasons finds both.
    std::swap(seasons[0].seasonLevel[0], seasons[0].seasonLevel[4]);
    std::swap(seasons[0].seasonLevel[1], seasons[1].seasonLevel[3]);
  };
  change();
  cloud->snapshots["SeasonCareerTVQ_New2021"] = manager().SaveDataString(SaveGameEnum::SeasonCareerTVQ_New);
  // Brings back the game's own order without the wins, so that the snapshot differs from it in
  // both. The check before the pass confirms that the wins are gone.
  restart();
  offerAllLevels();
  ASSERT_NE(level(0).state_Chapter_Level, Level::finished);
  EXPECT_EQ(pass(), "done");
  for (int i : {0, 1}) EXPECT_EQ(level(i).state_Chapter_Level, Level::finished);
  EXPECT_EQ(level(2).state_Chapter_Level, Level::playable) << "what comes next is open";
}

TEST_F(CloudBackup, ADamagedBackupThatCantBeReplacedIsKeptAndToldOfOnce) {
  cloud->writing = Reply::failure;
  cloud->snapshots[walletSnapshot] = "no record";
  // The second round starts the game anew with the same damage still in the cloud. It must
  // remember the damage from the disk, show no dialog and add no second copy.
  for (const bool isKnown : {false, true}) {
    EXPECT_EQ(pass(), "failed");
    runSeconds(1);
    EXPECT_EQ(dialogTitle(), isKnown ? "" : "Cloud backup damaged");
    EXPECT_EQ(game.install.damagedCopies(), std::multiset<std::string>{"no record"});
    restart();
  }
}

TEST_F(CloudBackup, AFirstRestoreBringsTheBetterConditionAndTheBuiltTrains) {
  // A copy and not a reference, since it has to bring back the untouched garage once the snapshot
  // is made.
  const BuilderDataValue fresh = garage();
  ASSERT_FALSE(MainController::builderData->IsCheckBoughtRequirement(engine()->id));
  // All the blueprints are there, but nothing has marked the train as built. The restore itself
  // must do that, as the last two checks show.
  garage().havingBluePrint = truncated(engine()->totalBlueprint);
  garage().trainDataDetails.storedKiloMeter = 35;
  condition() = 70;
  cloud->snapshots["BuilderDataTVQAlpha_New2021"] = manager().SaveDataString(SaveGameEnum::BuilderDataTVQAlpha_New);
  garage() = fresh;
  condition() = 20;

  EXPECT_EQ(pass(), "done");
  // The better of 20 here and 70 in the cloud. This holds for a first restore only; later the
  // local wear counts.
  EXPECT_EQ(condition(), 70);
  EXPECT_EQ(garage().trainDataDetails.storedKiloMeter, 35);
  EXPECT_TRUE(garage().isBuild);
  EXPECT_TRUE(MainController::builderData->IsCheckBoughtRequirement(engine()->id));
}

TEST_F(CloudBackup, AFailingCloudEndsThePassAndKeepsTheBackup) {
  PlayerData rich;
  rich.availableCredits = 9000;
  const std::string backup = rich.Serialize(rich);

  cloud->writing = Reply::failure;
  // The very first pass fails while writing. It must not count as the first restore, or the 9000
  // coins added to the cloud next would be ignored.
  EXPECT_EQ(pass(), "failed");
  cloud->writing = Reply::success;
  cloud->snapshots[walletSnapshot] = backup;  // from another device, meanwhile
  for (Reply* step : {&cloud->opening, &cloud->reading})
    for (Reply reply : {Reply::failure, Reply::silence}) {
      *step = reply;
      // The step recovers in the middle of the pass, but one failed or unanswered request is
      // enough to fail the whole of it.
      EXPECT_EQ(pass([&] { *step = Reply::success; }), "failed");
      EXPECT_EQ(cloud->snapshots[walletSnapshot], backup) << "what was not read is not overwritten";
    }
  EXPECT_EQ(pass(), "done");
  EXPECT_EQ(coins(), 9000) << "no failure has used up the first restore";

  cloud->writing = Reply::silence;
  // The write arrives in the cloud but is not confirmed, and what isn't confirmed counts as
  // failed.
  EXPECT_EQ(pass([&] { cloud->writing = Reply::success; }), "failed");
  EXPECT_EQ(pass([] { device::pretendOnline(false); }), "failed");
  // Offline the request is turned down at once and no pass begins.
  EXPECT_FALSE(manager().SaveGame(true));
  device::pretendOnline(true);
  EXPECT_EQ(pass([] { manager().Sign_Out(); }), "failed");

  cloud->snapshots[walletSnapshot] = "\xff no record";
  // A wallet in the place of a career: a well-formed record of the wrong kind. Like the unreadable
  // one above, it must neither stop the pass nor harm the local progress.
  cloud->snapshots["SeasonCareerTVQ_New2021"] = backup;
  EXPECT_EQ(pass(), "done");
  EXPECT_EQ(coins(), 9000);
  EXPECT_NO_THROW(SerializationKestrova::DeSerialize<SeasonCareerData>(cloud->snapshots["SeasonCareerTVQ_New2021"]));
}

TEST_F(CloudBackup, OnlyASuccessfulSignInIsRepeatedAtTheNextStart) {
  List<int> results;
  PlatformServicesManager::platformSignInDelegate.add(&manager(), [&](int status) { results.add(status); });
  auto signIn = [&](std::optional<SignInStatus> result) {
    account->result = result;
    manager().InitPlatformServices(true);
    runSeconds(0.1f);
  };
  // No answer, so no dialog and no entry in the results: four attempts give only three.
  signIn(std::nullopt);
  EXPECT_EQ(dialogTitle(), "");
  signIn(SignInStatus::cancelled);
  EXPECT_TRUE(dialog().description->text.starts_with("Signing in was cancelled."));
  signIn(SignInStatus::failed);
  EXPECT_TRUE(dialog().description->text.starts_with("Signing in failed."));
  // Neither a cancelled nor a failed attempt may leave the mark that makes the next start sign in
  // by itself.
  EXPECT_EQ(preferences::getInt("SignedInStatus"), 0);
  signIn(SignInStatus::success);
  EXPECT_EQ(results, (List<int>{2, 1, 0}));
  EXPECT_EQ(MainController::playerDetails->playerName, "Meena");
  EXPECT_TRUE(boards->reported.empty()) << "only driven scores are posted";

  finishWriting();
  restart();
  ASSERT_TRUE(runUntil(PlatformServicesManager::isSignedIn, 2));
  // The repeated sign-in passes false for playerAsked, so a start doesn't disturb the player with
  // a prompt.
  EXPECT_FALSE(account->requests.back()) << "without a prompt";
  manager().Sign_Out();
  runSeconds(0.1f);
  finishWriting();
  restart();
  // Signing out takes the mark back: two seconds after the start there is still no sign-in.
  EXPECT_FALSE(runUntil(PlatformServicesManager::isSignedIn, 2));
}

TEST_F(CloudBackup, TheEndScreenNeverWaitsForEverForALeaderboard) {
  GameService& service = *MainController::gameService;
  auto post = [&](std::int64_t score) {
    service.isLeaderBoardLoaded = false;
    service.PositingUserLeaderBoardScore(score, GameService::topSpeedBoard(), true);
    // The flag has to come back within 31 seconds whatever the boards do, because the end screen
    // waits for it.
    EXPECT_TRUE(runUntil([&] { return service.isLeaderBoardLoaded; }, 31));
    return service.playersDatas.count();
  };
  EXPECT_FALSE(service.SigingStatus());
  EXPECT_EQ(dialogTitle(), "SIGN-IN REQUIRED");
  EXPECT_EQ(post(8000), 0);

  pass();
  EXPECT_TRUE(service.SigingStatus());
  ASSERT_EQ(post(9000), 2);
  EXPECT_EQ(service.playersDatas[1].leaderBoardScore.value, 14050);
  EXPECT_EQ(service.playerDataOnly->rank, 41);
  // A score of 0 is not posted, but the list is still loaded. The 8000 from before the sign-in was
  // not posted either, so 9000 is the only entry.
  EXPECT_EQ(post(0), 2);
  EXPECT_EQ(boards->reported, List<std::int64_t>{9000});
  for (Reply* step : {&boards->reporting, &boards->loading})
    for (Reply reply : {Reply::failure, Reply::silence}) {
      *step = reply;
      // A failure or silence in either step ends with an empty list, even though the substitute
      // fills in rows when loading fails.
      EXPECT_EQ(post(9100), 0);
      *step = Reply::success;
    }

  device::pretendOnline(false);
  EXPECT_FALSE(service.SigingStatus());
  EXPECT_EQ(dialogTitle(), "NO INTERNET CONNECTION");
  // Signing in is no help without a network, so the dialog offers no button to confirm.
  EXPECT_FALSE(dialog().confirm->object().isActive());
}

}  // namespace
