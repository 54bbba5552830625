#include <gtest/gtest.h>

#include <signal.h>
#include <sys/wait.h>

#include <filesystem>
#include <random>

#include "Complaints.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/saves/AES.h"
#include "core/saves/FramedText.h"
#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "platform/services/Device.h"
#include "platform/services/Files.h"

using Common::Cryptography::AES;

namespace {

// An install of its own, with the services that a start makes.
struct Saves : testing::Test {
  std::string folder = testing::TempDir() + "saves";

  Saves() {
    finishWriting();
    std::filesystem::remove_all(folder);
    useDataFolder(folder);
    forgetPlayerNotices();
    startAgain();
  }
  ~Saves() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
    MainController::createGlobals();
    forgetPlayerNotices();
  }

  void startAgain() {
    finishWriting();
    forgetFiles();
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    MainController::createGlobals();
    MainController::saveTextFile = SceneObject::make("SaveTextFile")->add<SaveTextFile>();
    MainController::saveTextFileOld = SceneObject::make("SaveTextFileOld")->add<SaveTextFileOld>();
    MainController::saveTextFile->ReadPassword();
    MainController::saveTextFileOld->ReadPassword();
    MainController::DeSerializedData();
  }
  // A new run has to read everything.
  void forgetFiles() {
    std::string here = dataFolder();
    useDataFolder(folder + "-elsewhere");
    device::identifier();
    useDataFolder(here);
  }
  std::string file(const std::string& name) {
    finishWriting();
    return folder + "/Temp/" + name + ".dat";
  }
};

TEST(SaveCipher, KeepsItsFormAndBearsMangledPlusSigns) {
  EXPECT_EQ(fromBase64(AES::Encrypt("", "1234")).size(), 16u);
  std::string plain = "ten lakh passengers";
  std::string cipher;
  for (int i = 0; cipher.find('+') == std::string::npos; ++i) cipher = AES::Encrypt(plain += text(i), "1234");
  EXPECT_EQ(AES::Decrypt(replaced(cipher, "+", " "), "1234"), plain);
  for (int wrong = 2000; wrong < 2600; ++wrong) EXPECT_THROW(AES::Decrypt(cipher, text(wrong)), Error) << wrong;
  // What players have on their disks.
  EXPECT_EQ(AES::Encrypt("Chennai Central", "1234"), "OmYipqBEhSQRzVon2ouT4A==");
}

TEST(SaveFrame, PassesOverWhatFollowsAndRefusesWhatIsCut) {
  std::string framed = toFramedText(std::string(300, 'a'));
  EXPECT_EQ(framed.size(), 22u + 2 + 300 + 1);
  EXPECT_EQ(fromFramedText(framed + "older tail", "f"), std::string(300, 'a'));
  for (std::size_t length = 0; length < framed.size(); length += 7)
    EXPECT_THROW(fromFramedText(std::string_view(framed).substr(0, length), "f"), Error) << length;
}

TEST_F(Saves, ANewPlayerStartsWithTheFirstBalancesAndKeepsThemWithEverySave) {
  EXPECT_EQ(MainController::bdt->GetCT(), 500);
  EXPECT_EQ(MainController::bdt->GetGt(), 10);
  EXPECT_TRUE(fileExists(file("PlayerDataTVQ_New2020")));
  MainController::bdt->SetCT(250);
  MainController::playerdata->driverLevel = 7;
  MainController::playerdata->SerializedPlayerData();
  startAgain();
  EXPECT_EQ(MainController::bdt->GetCT(), 750);
  EXPECT_EQ(MainController::playerdata->driverLevel, 7);
}

TEST_F(Saves, ADamagedFileCostsOnlyItselfIsKeptAndToldOnce) {
  expectComplaint("PlayerDataTVQ_New2020.dat is damaged");
  MainController::playerdata->driverLevel = 7;
  MainController::builderData->builderTabIndex = 3;
  MainController::SerializedData(false);
  std::string damaged = readFile(file("PlayerDataTVQ_New2020")).substr(0, 100);
  writeFile(file("PlayerDataTVQ_New2020"), damaged);
  startAgain();
  EXPECT_EQ(MainController::playerdata->driverLevel, 1);
  EXPECT_EQ(MainController::builderData->builderTabIndex, 3);

  int kept = 0;
  for (const auto& entry : std::filesystem::directory_iterator(folder + "/Temp"))
    if (entry.path().filename().string().find("damaged") != std::string::npos) {
      ++kept;
      EXPECT_EQ(readFile(entry.path()), damaged);
    }
  EXPECT_EQ(kept, 1);
  std::optional<PlayerNotice> notice = takePlayerNotice();
  ASSERT_TRUE(notice);
  EXPECT_EQ(notice->about, List<std::string>{"saved_wallet"});
  EXPECT_FALSE(takePlayerNotice());
}

TEST_F(Saves, AnotherRecordsFileIsRefused) {
  expectComplaint("this is no PlayerData");
  std::filesystem::copy_file(file("BuilderDataTVQAlpha_New2020"), file("PlayerDataTVQ_New2020"),
                             std::filesystem::copy_options::overwrite_existing);
  MainController::playerdata->driverLevel = 7;
  startAgain();
  EXPECT_EQ(MainController::playerdata->driverLevel, 1);
}

TEST_F(Saves, FilesOfOlderVersionsAreTakenOver) {
  // The record itself, not enciphered, under the name without the year.
  PlayerData older;
  older.driverLevel = 9;
  older.availableCredits = 1234;
  std::filesystem::remove(file("PlayerDataTVQ_New2020"));
  writeFile(file("PlayerDataTVQ_New"), toFramedText(older.Serialize(older)));
  startAgain();
  EXPECT_EQ(MainController::playerdata->driverLevel, 9);
  EXPECT_EQ(MainController::bdt->GetCT(), 1234);
  EXPECT_TRUE(fileExists(file("PlayerDataTVQ_New2020")));
}

TEST_F(Saves, AnInstallWithTheOlderPasswordFileKeepsItsSaves) {
  MainController::playerdata->driverLevel = 5;
  MainController::SerializedData(false);
  std::string password = MainController::saveTextFile->passwordValue;
  std::filesystem::remove(file("AssetInfosNew"));
  writeFile(file("AssetInfos"), toFramedText(AES::Encrypt(password, "")));
  startAgain();
  EXPECT_EQ(MainController::playerdata->driverLevel, 5);
  MainController::saveTextFile->FinishPasswordMigration();
  EXPECT_FALSE(fileExists(file("AssetInfos")));
  startAgain();
  EXPECT_EQ(MainController::playerdata->driverLevel, 5);
}

TEST_F(Saves, OnAFullDiskTheOlderPasswordFileStays) {
  MainController::playerdata->driverLevel = 5;
  MainController::SerializedData(false);
  writeFile(file("AssetInfos"), toFramedText(AES::Encrypt(MainController::saveTextFile->passwordValue, "")));
  std::filesystem::remove(file("AssetInfosNew"));
  std::filesystem::create_symlink("/dev/full", file("AssetInfosNew") + ".new");
  startAgain();
  MainController::saveTextFile->FinishPasswordMigration();
  EXPECT_TRUE(fileExists(file("AssetInfos")));
  EXPECT_EQ(takePlayerNotice().value().title, "save_impossible");
  EXPECT_EQ(MainController::playerdata->driverLevel, 5);
}

TEST_F(Saves, AFileThatWasNotReadIsNotWrittenOver) {
  MainController::builderData->builderTabIndex = 3;
  MainController::SerializedData(false);
  MainController::createGlobals();
  MainController::saveTextFile = SceneObject::make("SaveTextFile")->add<SaveTextFile>();
  MainController::saveTextFile->ReadPassword();
  MainController::SerializedData(false);  // a start that failed, and the player leaves
  startAgain();
  EXPECT_EQ(MainController::builderData->builderTabIndex, 3);
}

TEST_F(Saves, NoSingleFileCostsAllOfThem) {
  expectComplaint("AssetInfosNew.dat is damaged");
  MainController::playerdata->driverLevel = 5;
  MainController::playerdata->SerializedPlayerData();
  for (std::string lost : {folder + "/device", folder + "/preferences.json", file("AssetInfosNew")}) {
    writeFile(lost, "damaged");
    startAgain();
    EXPECT_EQ(MainController::playerdata->driverLevel, 5) << lost;
  }
}

TEST_F(Saves, ADiskThatRefusesIsToldAndTheGameGoesOn) {
  writeFile(folder + "-file", "");
  useDataFolder(folder + "-file/no-folder");
  startAgain();
  MainController::playerdata->driverLevel = 5;
  MainController::playerdata->SerializedPlayerData();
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
  // A thousand times the disk's own delay would take too long.
  useDataFolder("/dev/shm/tarvalo-saves-" + std::to_string(getpid()));
  startAgain();
  MainController::playerdata->driverLevel = MainController::builderData->builderTabIndex = 0;
  MainController::SerializedData(false);
  Ref<PlayerDetails> wallet = SceneObject::make("wallet")->add<PlayerDetails>();
  auto worth = [] { return MainController::bdt->GetCT() + 50 * MainController::bdt->GetGt(); };
  const int firstWorth = worth();
  auto saved = [] { return std::filesystem::last_write_time(dataFolder() + "/Temp/PlayerDataTVQ_New2020.dat"); };
  std::minstd_rand random(7);
  for (int turn = 0; turn < 1000; ++turn) {
    finishWriting();
    auto before = saved();
    int level = MainController::playerdata->driverLevel, tab = MainController::builderData->builderTabIndex;
    pid_t player = fork();
    while (player == 0) {
      ++MainController::playerdata->driverLevel;
      ++MainController::builderData->builderTabIndex;
      int gems = MainController::bdt->GetCT() >= 50 && random() % 2 ? 1 : -std::min(MainController::bdt->GetGt(), 1);
      wallet->Credit_System(-50 * gems, gems, 0, 0, false);  // saves the player
      MainController::builderData->SerializedBuilderData();
    }
    while (saved() == before) usleep(50);
    usleep(random() % 1000);
    kill(player, SIGKILL);
    waitpid(player, nullptr, 0);
    MainController::DeSerializedData();
    ASSERT_GT(MainController::playerdata->driverLevel, level) << turn;
    ASSERT_GE(MainController::builderData->builderTabIndex, tab) << turn;
    ASSERT_EQ(worth(), firstWorth) << turn;
  }
  EXPECT_FALSE(takePlayerNotice());
  std::filesystem::remove_all(dataFolder());
}

}  // namespace
