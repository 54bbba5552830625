/*
 * Plays the game's saving and loading against a temporary install and checks what survives damage,
 * read errors, a full disk, lost keys and kills. Most tests follow one path: change the records
 * held by MainController, save them, spoil or block a file, call loop() as a restart, then
 * compare. Records and services are process-wide globals, so loop() rebuilds them and the
 * destructor replaces them for the next test. Writes are queued, so a test must go through file()
 * or finishWriting() before it touches the disk itself. The first two tests need no install and
 * check the cipher and the text frame alone.
 */
#include <gtest/gtest.h>

#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <filesystem>
#include <random>

#include "Complaints.h"
#include "content/AllAssetManager.h"
#include "core/records/BuilderData.h"
#include "core/records/OptionsData.h"
#include "core/records/PlayerData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/saves/AES.h"
#include "core/saves/FramedText.h"
#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "platform/services/DiskFaults.h"
#include "platform/services/Files.h"
#include "platform/services/NewInstall.h"

using Common::Cryptography::AES;

namespace {

// An install of its own, with the services that a start makes.
struct Saves : testing::Test {
  NewInstall install;
  // Refers into install, so it must be declared after it. Assigning to it moves the install
  // itself, which two tests below rely on.
  std::string& folder = install.folder;

  // Every test therefore begins after a first start, with the new player's files already made.
  Saves() { loop(); }
  ~Saves() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
    MainController::createGlobals();
    forgetPlayerNotices();
  }

  // A restart of the game on the same folder. Tests save and call this without finishWriting(),
  // and still expect those saves to be found.
  void loop() {
    install.restart();
    forgetPlayerNotices();
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    MainController::createGlobals();
    MainController::saveTextFile = SceneObject::make("SaveTextFile")->add<SaveTextFile>();
    MainController::saveTextFileOld = SceneObject::make("SaveTextFileOld")->add<SaveTextFileOld>();
    // The passwords come before the records, which can't be deciphered without them.
    MainController::saveTextFile->ReadPassword();
    MainController::saveTextFileOld->ReadPassword();
    MainController::DeSerializedData();
  }
  static int coins() { return MainController::bdt->GetCT(); }
  // InitSetCt replaces the balance, where SetCT adds to it. Only the player's record is saved
  // here.
  static void saveCoins(int coins) {
    MainController::bdt->InitSetCt(coins);
    MainController::playerdata->SerializedPlayerData();
  }
  // The wallet is saved first, but the garage's file name sorts first.
  static void buyBlueprint(int price) {
    // Both saves form one group, so a stop between the two files can't leave coins paid without a
    // blueprint, or the reverse.
    saveTogether([&] {
      saveCoins(coins() - price);
      // A new player's list is empty, and the blueprint needs an entry 0 to be counted in.
      if (MainController::builderData->_builderDataValue.empty())
        MainController::builderData->_builderDataValue.add(Shared<BuilderDataValue>::make());
      // Each call must raise the count by exactly one, since the tests work out the expected coins
      // from the number of blueprints.
      MainController::builderData->SetBluePrintValueManual(0, 1, 1 << 30);
    });
  }
  static int blueprints() {
    // Before the first purchase there is no entry, which counts as 0.
    Shared<BuilderDataValue> engine = MainController::builderData->GetBuilderData(0);
    return engine ? engine->havingBluePrint : 0;
  }
  // Leaves the saves with the password file of an older version as their only key.
  void turnIntoOlderInstall() {
    // The password comes from memory, so the older file can be written before the newer one and
    // the preferences are removed.
    writeFile(file("AssetInfos"), toFramedText(AES::Encrypt(MainController::saveTextFile->passwordValue, "")));
    std::filesystem::remove(file("AssetInfosNew"));
    std::filesystem::remove(folder + "/preferences.json");
  }
  std::string file(const std::string& name) {
    // Without this a test could read bytes from before the last save, or have its own damage
    // overwritten by a queued one. Passed to a fault's constructor, it also drains the queue
    // before the fault begins.
    finishWriting();
    return folder + "/Temp/" + name + ".dat";
  }
};

TEST(SaveCipher, KeepsItsFormAndBearsMangledPlusSigns) {
  // Padding fills an empty text up to one whole block, hence 16 bytes and not 0.
  EXPECT_EQ(fromBase64(AES::Encrypt("", "1234")).size(), 16u);
  std::string plain = "ten lakh passengers";
  std::string cipher;
  // The text grows by "0", "1", "2" and so on until its cipher holds a plus sign. Appending inside
  // the call keeps plain and cipher a matching pair.
  for (int i = 0; cipher.find('+') == std::string::npos; ++i) cipher = AES::Encrypt(plain += text(i), "1234");
  EXPECT_EQ(AES::Decrypt(replaced(cipher, "+", " "), "1234"), plain);
  // If padding were the only check, about one wrong key in 256 would pass by chance, so 600 keys
  // make such a gap likely to show.
  for (int wrong = 2000; wrong < 2600; ++wrong) EXPECT_THROW(AES::Decrypt(cipher, text(wrong)), Error) << wrong;
  // What players have on their disks.
  EXPECT_EQ(AES::Encrypt("Chennai Central", "1234"), "OmYipqBEhSQRzVon2ouT4A==");
}

TEST(SaveFrame, PassesOverWhatFollowsAndRefusesWhatIsCut) {
  std::string framed = toFramedText(std::string(300, 'a'));
  EXPECT_EQ(framed.size(), 22u + 2 + 300 + 1);
  EXPECT_EQ(fromFramedText(framed + "older tail", "f"), std::string(300, 'a'));
  // Cuts at 0, 7, 14 and so on up to 322 of the 325 bytes, so they fall before, inside and after
  // the text.
  for (std::size_t length = 0; length < framed.size(); length += 7)
    EXPECT_THROW(fromFramedText(std::string_view(framed).substr(0, length), "f"), Error) << length;
}

TEST_F(Saves, ANewPlayerStartsWithTheFirstBalancesAndKeepsThemWithEverySave) {
  EXPECT_EQ(MainController::bdt->GetCT(), 500);
  EXPECT_EQ(MainController::bdt->GetGt(), 10);
  EXPECT_TRUE(fileExists(file("PlayerDataTVQ_New2020")));
  // Adds to the first 500, which gives the 750 expected after the restart.
  MainController::bdt->SetCT(250);
  MainController::playerdata->driverLevel = 7;
  MainController::playerdata->SerializedPlayerData();
  loop();
  EXPECT_EQ(MainController::bdt->GetCT(), 750);
  EXPECT_EQ(MainController::playerdata->driverLevel, 7);
}

TEST_F(Saves, AVersionsRecordsAreDeletedTogether) {
  AllAssetManager& packages = *SceneObject::make("packages")->add<AllAssetManager>();
  const auto exists = [&](const std::string& name) { return fileExists(file(name)); };
  // The start made only the files with the year in their names, so the older ones are put there by
  // hand.
  for (const char* name : {"PlayerDataTVQ_New", "PropsDataTvq_New", "SeasonCareerTVQ_New"})
    writeFile(file(name), "old");
  packages.DeleteLocalAssets();
  EXPECT_FALSE(exists("PlayerDataTVQ_New") || exists("PropsDataTvq_New"));
  // The first deletion leaves the older season file and everything with the year. The second takes
  // the files with the year.
  EXPECT_TRUE(exists("SeasonCareerTVQ_New") && exists("PlayerDataTVQ_New2020") && exists("SeasonCareerTVQ_New2020"));
  packages.DeleteLocalAssets2020();
  EXPECT_FALSE(exists("PlayerDataTVQ_New2020") || exists("SeasonCareerTVQ_New2020"));
  EXPECT_TRUE(exists("AssetInfosNew")) << "the password stays";
  EXPECT_EQ(MainController::saveTextFile->LoadPassword(), MainController::saveTextFile->passwordValue);
  EXPECT_NE(MainController::saveTextFile->LoadDataString("AssetInfosNew"), MainController::saveTextFile->passwordValue)
      << "it is enciphered";
}

TEST_F(Saves, BalancesThatWereEditedBecomeTheNearestThatThePurseHolds) {
  // Each balance lies outside its range. 4 and 10522 are just one above their tops of 3 and 10521,
  // so a limit that is off by one would show.
  MainController::bdt->InitSetCt(2'000'000);
  MainController::bdt->InitSetGt(-5);
  MainController::bdt->InitSetTt(4);
  MainController::bdt->InitSetRp(10522);
  MainController::playerdata->SerializedPlayerData();
  loop();
  const bdt::bdtCLS& wallet = *MainController::bdt;
  EXPECT_EQ(wallet.GetCT(), 200501);
  EXPECT_EQ(wallet.GetGt(), 0);
  EXPECT_EQ(wallet.GetTt(), 3);
  EXPECT_EQ(wallet.GetRp(), 10521);
}

TEST_F(Saves, ADamagedFileCostsOnlyItselfIsKeptAndToldOnce) {
  expectComplaint("PlayerDataTVQ_New2020.dat is damaged");
  MainController::playerdata->driverLevel = 7;
  MainController::builderData->builderTabIndex = 3;
  MainController::SerializedData(false);
  // The first 100 bytes stand for a write that was cut short.
  std::string damaged = readFile(file("PlayerDataTVQ_New2020")).substr(0, 100);
  writeFile(file("PlayerDataTVQ_New2020"), damaged);
  loop();
  // The damaged record falls back to a new player's level 1, while the builder's tab from the same
  // save stays 3.
  EXPECT_EQ(MainController::playerdata->driverLevel, 1);
  EXPECT_EQ(MainController::builderData->builderTabIndex, 3);

  EXPECT_EQ(install.damagedCopies("/Temp"), std::multiset{damaged});
  std::optional<PlayerNotice> notice = takePlayerNotice();
  ASSERT_TRUE(notice);
  EXPECT_EQ(notice->about, List<std::string>{"saved_wallet"});
  // Taking a notice uses it up, so the player isn't told twice.
  EXPECT_FALSE(takePlayerNotice());
}

TEST_F(Saves, FilesPutAsideInTheSameSecondAllStay) {
  expectComplaint("PlayerDataTVQ_New2020.dat is damaged");
  const std::multiset<std::string> damaged{"first", "second", "third"};
  // Loading again without a whole restart keeps the three rounds close together, so names made
  // from the time alone would collide and lose a copy.
  for (const std::string& bytes : damaged) {
    writeFile(file("PlayerDataTVQ_New2020"), bytes);
    MainController::DeSerializedData();
  }
  EXPECT_EQ(install.damagedCopies("/Temp"), damaged);
}

TEST_F(Saves, AnUnreadableFileIsNeitherPutAsideNorReplaced) {
  struct Case {
    std::string path;
    // False where the purchase must not reach the disk, because a file it would replace, or the
    // whole folder, couldn't be read.
    bool progressIsSaved;
  };
  for (const Case& each :
       {Case{file("PlayerDataTVQ_New2020"), false}, Case{file("BuilderDataTVQAlpha_New2020"), false},
        Case{folder + "/Temp", false}, Case{file("OptionDataTVQ_New2020"), true}, Case{file("AssetInfosNew"), true},
        Case{folder + "/device", true}, Case{folder + "/preferences.json", true}}) {
    SCOPED_TRACE(each.path);
    saveCoins(77777);
    MainController::optionData->language = 2;
    MainController::SerializedData(false);
    // Purchases of earlier cases stay in the install, so the count is compared with this one and
    // not with 0. The coins are set anew for each case.
    const int owned = blueprints();
    {
      ReadErrorIn fault(each.path);
      loop();
      if (!each.progressIsSaved) {
        EXPECT_EQ(takePlayerNotice().value_or(PlayerNotice()).title, "save_unreadable");
      }
      // The purchase touches two files. With only the builder's unreadable, the wallet must stay
      // at 77777 too, or the coins would be gone without the blueprint.
      buyBlueprint(100);
      MainController::SerializedData(false);
      finishWriting();
      // The fault puts a link at the path. If it is still there, no save or copy has replaced it.
      EXPECT_TRUE(std::filesystem::is_symlink(each.path));
    }
    loop();
    EXPECT_EQ(coins(), each.progressIsSaved ? 77677 : 77777);
    // The flag adds 1 when the purchase was saved and 0 when it wasn't.
    EXPECT_EQ(blueprints(), owned + each.progressIsSaved);
    EXPECT_EQ(MainController::optionData->language, 2);
    EXPECT_TRUE(install.damagedCopies("/Temp").empty());
  }
}

TEST_F(Saves, AReadErrorThatPassesDuringTheStartGoesUnnoticed) {
  saveCoins(77777);
  {
    ReadErrorIn fault(file("PlayerDataTVQ_New2020"));
    loop();
  }
  // The second load succeeds. It must withdraw the notice from the first and let the record be
  // saved again, or the purchase below would be lost.
  MainController::DeSerializedData();
  EXPECT_FALSE(takePlayerNotice());
  buyBlueprint(100);
  loop();
  EXPECT_EQ(coins(), 77677);
}

TEST_F(Saves, AReadErrorAfterASuccessfulLoadCostsNoProgress) {
  saveCoins(77777);
  {
    ReadErrorIn fault(folder + "/Temp");
    MainController::saveTextFile->ReadPassword();  // as when the menu opens
    MainController::playerdata = Shared<PlayerData>::make();
    // The folder can't be read now, so a new record must not bring back the first balance of 500
    // in place of the 77777 already loaded.
    MainController::playerdata->DeSerializedPlayerData();
    EXPECT_EQ(coins(), 77777);
  }
  buyBlueprint(100);
  loop();
  EXPECT_EQ(coins(), 77677);
  EXPECT_EQ(blueprints(), 1);
}

TEST_F(Saves, ANumberOutOfRangeDoesNotCostItsRecord) {
  buyBlueprint(100);
  // Not a number, infinite, and finite but beyond a 64-bit integer: three values that a number
  // format or a conversion may refuse.
  for (float kilometres : {NAN, INFINITY, 1e20f}) {
    MainController::builderData->GetBuilderData(0)->trainDataDetails.storedKiloMeter = kilometres;
    MainController::builderData->SerializedBuilderData();
    loop();
    // Stops the test at once, since the next round uses entry 0 without checking that it is there.
    ASSERT_EQ(blueprints(), 1) << kilometres;
  }
}

TEST_F(Saves, AnotherRecordsFileIsRefused) {
  expectComplaint("this is no PlayerData");
  // The copied file is intact, so only a check of which record it holds can refuse it.
  std::filesystem::copy_file(file("BuilderDataTVQAlpha_New2020"), file("PlayerDataTVQ_New2020"),
                             std::filesystem::copy_options::overwrite_existing);
  MainController::playerdata->driverLevel = 7;
  loop();
  EXPECT_EQ(MainController::playerdata->driverLevel, 1);
}

TEST_F(Saves, FilesOfOlderVersionsAreTakenOver) {
  // The record itself, not enciphered, under the name without the year.
  PlayerData older;
  older.driverLevel = 9;
  older.availableCredits = 1234;
  // The first start has already written the newer file, which would otherwise be there to load
  // instead of the older one.
  std::filesystem::remove(file("PlayerDataTVQ_New2020"));
  writeFile(file("PlayerDataTVQ_New"), toFramedText(older.Serialize(older)));
  loop();
  EXPECT_EQ(MainController::playerdata->driverLevel, 9);
  EXPECT_EQ(MainController::bdt->GetCT(), 1234);
  // Once taken over, the record is written under the newer name.
  EXPECT_TRUE(fileExists(file("PlayerDataTVQ_New2020")));
}

TEST_F(Saves, AnInstallWithTheOlderPasswordFileKeepsItsSaves) {
  MainController::playerdata->driverLevel = 5;
  MainController::SerializedData(false);
  turnIntoOlderInstall();
  loop();
  EXPECT_EQ(MainController::playerdata->driverLevel, 5);
  MainController::saveTextFile->FinishPasswordMigration();
  EXPECT_FALSE(fileExists(file("AssetInfos")));
  // With the older password file gone, this start shows that the newer one is enough.
  loop();
  EXPECT_EQ(MainController::playerdata->driverLevel, 5);
}

TEST_F(Saves, OnAFullDiskTheOlderPasswordFileStays) {
  MainController::playerdata->driverLevel = 5;
  MainController::SerializedData(false);
  turnIntoOlderInstall();
  // Lasts to the end of the test, so neither the start nor the migration can write the newer
  // password file.
  NoRoomFor fault(file("AssetInfosNew"));
  loop();
  MainController::saveTextFile->FinishPasswordMigration();
  // The older file may go only once the password is stored anew. Deleting it here would leave the
  // saves without a key.
  EXPECT_TRUE(fileExists(file("AssetInfos")));
  EXPECT_EQ(takePlayerNotice().value().title, "save_impossible");
  EXPECT_EQ(MainController::playerdata->driverLevel, 5);
}

TEST_F(Saves, AFileThatWasNotReadIsNotWrittenOver) {
  MainController::builderData->builderTabIndex = 3;
  MainController::SerializedData(false);
  // New records holding first values, with the password read but DeSerializedData not called.
  // Saving them must not replace the tab 3 on the disk.
  MainController::createGlobals();
  MainController::saveTextFile = SceneObject::make("SaveTextFile")->add<SaveTextFile>();
  MainController::saveTextFile->ReadPassword();
  MainController::SerializedData(false);  // a start that failed, and the player leaves
  loop();
  EXPECT_EQ(MainController::builderData->builderTabIndex, 3);
}

TEST_F(Saves, NoSingleWrongKeyFileCostsAnySave) {
  expectComplaint("AssetInfosNew.dat is damaged");
  saveCoins(77777);
  const std::string key = file("AssetInfosNew"), device = folder + "/device", spares = folder + "/preferences.json";
  std::string changedDigit = readFile(device);
  // One changed character leaves the text well formed but wrong, which is harder to notice than a
  // file that can't be read.
  changedDigit[5] = changedDigit[5] == '0' ? '1' : '0';
  // Two passwords are kept in the preferences. Cases below put one in the other's place, so it is
  // intact but opens the wrong files.
  const std::string rightKey = preferences::getText("AssetInfosNew/Temp"),
                    permitsKey = preferences::getText("AssetInfosNew");
  // Each case relies on the copy that the one before it had to repair or to leave alone.
  const std::pair<std::string, std::string> cases[] = {
      {device, changedDigit},
      {spares, replaced(readFile(spares), readFile(device), changedDigit)},
      {device, "damaged"},
      {spares, "damaged"},
      {key, readFile(folder + "/AssetInfosNew.dat")},
      {spares, replaced(readFile(spares), rightKey, permitsKey)},
      {key, "damaged"}};
  // The cases' bytes were all read before the first was applied. The install isn't reset between
  // them, so a repair left undone shows up in a later case.
  for (const auto& [path, bytes] : cases) {
    finishWriting();
    writeFile(path, bytes);
    loop();
    ASSERT_EQ(coins(), 77777) << path << ": " << bytes;
    EXPECT_FALSE(takePlayerNotice());
  }
}

TEST_F(Saves, WithEveryKeyLostTheOldFilesAreKept) {
  expectComplaint("2020)");
  saveCoins(77777);
  const std::string wallet = readFile(file("PlayerDataTVQ_New2020")), key = readFile(file("AssetInfosNew"));
  // The password file itself stays, but can't be opened without these two, so it is put aside
  // together with the wallet.
  for (const char* lost : {"/device", "/preferences.json"}) std::filesystem::remove(folder + lost);
  loop();
  EXPECT_EQ(takePlayerNotice().value().title, "save_damaged");
  for (const std::string& kept : {wallet, key}) EXPECT_TRUE(install.damagedCopies("/Temp").contains(kept));
  // The game must go on with a new password: what is saved from now on has to load again.
  saveCoins(600);
  loop();
  EXPECT_EQ(coins(), 600);
}

TEST_F(Saves, APurchaseIsWholeOrAbsentWhereverTheDiskStops) {
  // Stopped at the journal, nothing was bought. Stopped at either record's file, the journal
  // already holds the group and the next start completes it. The purchases add up over the cases:
  // 500, 400, then 300 coins.
  for (auto [stopsAt, bought] : {std::pair{folder + "/journal", 0},
                                 {file("BuilderDataTVQAlpha_New2020"), 1},
                                 {file("PlayerDataTVQ_New2020"), 2}}) {
    {
      // Ends before loop(), so the next start has room to finish what the journal holds.
      NoRoomFor fault(stopsAt);
      buyBlueprint(100);
    }
    loop();
    EXPECT_EQ(blueprints(), bought) << stopsAt;
    EXPECT_EQ(coins(), 500 - 100 * bought) << stopsAt;
  }
}

TEST_F(Saves, ADiskThatRefusesIsToldAndTheGameGoesOn) {
  const std::string writable = folder;
  writeFile(folder + "/file", "");
  // A plain file in the middle of the path means no folder can be made below it, whatever rights
  // the tests run with.
  folder += "/file/no-folder";
  loop();
  folder = writable;
  MainController::playerdata->driverLevel = 5;
  MainController::playerdata->SerializedPlayerData();
  // A new record, so that level 5 can only come back through the load that follows.
  MainController::playerdata = Shared<PlayerData>::make();
  MainController::DeSerializedData();  // as when the menu opens
  EXPECT_EQ(MainController::playerdata->driverLevel, 5);
  finishWriting();
  std::optional<PlayerNotice> notice = takePlayerNotice();
  ASSERT_TRUE(notice);
  EXPECT_EQ(notice->title, "save_impossible");
  EXPECT_FALSE(takePlayerNotice());
}

TEST_F(Saves, SurviveAKillAtAnyMoment) {
  // In memory, since hundreds of syncs to a real disk would take too long.
  const std::string onDisk = std::exchange(folder, "/dev/shm/tarvalo-saves-" + std::to_string(getpid()));
  loop();
  // Below the purse's top of 200501, so loading doesn't cut it, and enough for very many purchases
  // at 1 each.
  constexpr int firstCoins = 200'000, price = 1;
  saveCoins(firstCoins);
  auto saved = [&] { return std::filesystem::last_write_time(folder + "/Temp/PlayerDataTVQ_New2020.dat"); };
  // A fixed seed repeats the same delays in every run.
  std::minstd_rand random(7);
  for (int turn = 0; turn < 300 && !HasFailure(); ++turn) {
    // A write of this process still in the queue would change the file's time and be taken for the
    // child's first purchase.
    finishWriting();
    auto before = saved();
    int owned = blueprints();
    // The child buys on its own copy of memory, so this process learns of its purchases only from
    // the disk.
    pid_t player = fork();
    // If the test itself dies, the child must not go on buying and writing forever.
    if (player == 0) prctl(PR_SET_PDEATHSIG, SIGKILL);
    while (player == 0) buyBlueprint(price);
    while (saved() == before) usleep(50);
    // Up to 999 microseconds, so that the kill lands at varying points of a later purchase.
    usleep(random() % 1000);
    kill(player, SIGKILL);
    // Waits until the child is really gone, so that nothing writes while the files are read.
    waitpid(player, nullptr, 0);
    useDataFolder(folder);
    MainController::DeSerializedData();
    EXPECT_GT(blueprints(), owned) << turn;
    // At a price of 1, coins and blueprints must add up to the first balance: 40 blueprints go
    // with 199960 coins. Any other sum means half a purchase was kept.
    EXPECT_EQ(coins() + price * blueprints(), firstCoins) << turn;
  }
  EXPECT_FALSE(takePlayerNotice());
  finishWriting();
  // Puts the install's own folder back before the fixture is torn down, and deletes the one in
  // memory.
  std::filesystem::remove_all(std::exchange(folder, onDisk));
}

}  // namespace
