/*
 * Drives whole starts of the game through RunningGame: a test starts it, changes records in
 * memory, ends it with leave() or kill(), starts it again and checks what came back. Saves in the
 * install folder and the stored preferences carry state from one start to the next, while the
 * static members of MainController and the menu classes are how a test reaches into the running
 * game. What a change needs in order to last is a save, which leave() brings about, so the order
 * of change, leave and start matters. Other tests spoil that path on purpose, with emptied files,
 * read errors, null entries or a folder that takes no writes, and check both the notices and the
 * values that survive. The last ones check the language choice, the completeness of the texts and
 * the shadows.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <set>

#include "Complaints.h"
#include "career/Seasons.h"
#include "career/seasons/LobbySampleCard.h"
#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/TestPackages.h"
#include "core/RunningGame.h"
#include "core/Settings.h"
#include "core/records/BuilderData.h"
#include "core/records/OptionsData.h"
#include "core/records/PlayerData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/LanguageSelection.h"
#include "core/start/MenuController.h"
#include "core/start/MenuInstantiator.h"
#include "core/texts/LocalizationManager.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "platform/drawing/Quality.h"
#include "platform/services/DiskFaults.h"
#include "platform/services/FakePrograms.h"
#include "platform/services/Files.h"
#include "services/consent/PrivacyPolicyController.h"
#include "stage/GameData.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/MainMenuScreenController.h"

namespace fs = std::filesystem;

namespace {

struct Start : testing::Test {
  RunningGame game;

  Start() { runFrame(); }  // a scene that an earlier test's trip had on its way

  std::string saveFile(SaveGameEnum name) const { return game.install.folder + "/Temp/" + nameOf(name) + "2020.dat"; }
  // Reads the label on the screen and not the record behind it, so a test that compares coins also
  // proves that the display was refreshed.
  static std::string coinsShown() { return CommonPop::_commonPopController->rupees->text; }
  static Ref<SceneObject> inMenu(const char* name) {
    return MainController::mainMenuScreenController->object().child(name);
  }

  // What the dialog says, one notice after the other, until the player has tapped them all away.
  List<std::string> readNotices() {
    // Half a second passes before the first look, which gives a notice time to open, and again
    // after each tap, so that the next one can take its place. The limit of 20 ends the loop after
    // about ten seconds if a dialog never closes; the caller's count then fails instead of the
    // test hanging.
    List<std::string> read;
    Ref<AlertWindow> dialog = AlertWindow::_instance;
    for (runSeconds(0.5f); dialog->bg->isActive() && read.count() < 20; runSeconds(0.5f)) {
      read.add(dialog->description->text);
      game.tap(dialog->cancel->object());
    }
    return read;
  }
};

TEST_F(Start, OpensTheMenuAndFindsEverythingAgainNextTime) {
  long long before = frameCount();
  ASSERT_TRUE(game.startAtMenu());
  // Frames last a sixtieth of a second in these tests, so the menu has to be there in less than
  // one second of game time.
  EXPECT_LT(frameCount() - before, 60);
  EXPECT_EQ(game.complaints(), "");
  EXPECT_EQ(Scene::current()->number(), 1);
  EXPECT_TRUE(MenuController::ui_manager->currentScreen.as<MainMenuScreenController>());
  EXPECT_EQ(coinsShown(), "500");
  EXPECT_TRUE(readNotices().empty());

  // The id is read before the restart and used again after it, so the record is found by its id
  // and not by its position in the list.
  int engine = MainController::engineBuilderData[0]->id;
  MainController::playerDetails->pay(120);
  // Called before a level's state is changed or compared, here and in the tests below that do the
  // same.
  offerAllLevels();
  MainController::seasonCareerData->ChangeFinishedState(EventEnum::trainingDay);
  MainController::builderData->SetKiloMeter(engine);  // these two wait for the next save
  MainController::playerHistory->StationStopped();
  game.leave();

  ASSERT_TRUE(game.start());
  // A new game shows 500 coins, and 500 - 120 = 380. The 500 must not be handed out again by the
  // second start.
  EXPECT_EQ(coinsShown(), "380");
  EXPECT_EQ(MainController::seasonCareerData->GetChapterStateLevel(EventEnum::trainingDay),
            State_Chapter_Level::finished);
  EXPECT_EQ(MainController::builderData->GetBuilderData(engine)->trainDataDetails.storedKiloMeter, 5);
  EXPECT_EQ(MainController::playerdata->stationStopped, 1);
}

// Ends the game at many points of its loading and checks that no half-loaded record was written
// over a good save. The progress is made once, before the loop, and read only after the last
// interrupted start, so damage done by any round shows up at the end.
TEST_F(Start, LeftAtAnyFrameCostsNothing) {
  ASSERT_TRUE(game.startAtMenu());
  MainController::playerDetails->Credit_System(77, 0, 0, 0, true);
  offerAllLevels();
  MainController::seasonCareerData->ChangeFinishedState(EventEnum::trainingDay);
  game.leave();
  // Takes every frame count from 1 to 6 and then every fourth, 10, 14 and so on up to 46, which
  // makes 16 interrupted starts. The early frames are tried one by one, the later ones only
  // sampled to keep the test short.
  for (int frames = 1; frames < 48; frames += frames < 6 ? 1 : 4) {
    Scene::open(0);
    for (int frame = 0; frame < frames; ++frame) runFrame();
    // Leaving comes first, as it is the step that could save records which are not loaded yet.
    // Only then is the game killed, so that the next round starts afresh.
    game.leave();
    runFrame();  // a scene that was on its way
    game.kill();
  }
  ASSERT_TRUE(game.start());
  // 500 + 77 = 577, after all the interrupted starts.
  EXPECT_EQ(coinsShown(), "577");
  EXPECT_EQ(MainController::seasonCareerData->GetChapterStateLevel(EventEnum::trainingDay),
            State_Chapter_Level::finished);
}

// Each case stores a version number, lets the game start over a set of installed packages and
// compares which of them are gone. The packages have to be registered in a narrow window: after
// the registry has appeared and before the first loading is done, since the clean-up happens in
// between.
TEST_F(Start, RemovesThePackagesThatANewVersionHasOutdated) {
  constexpr int route = 9001, pack = 9002, other = 9003;
  // The three high numbers are ids made up for this test. They stand for packages that are removed
  // because of their kind, a route or a store pack, while 402, 703 and 2000 are removed by their
  // id.
  const List<int> all{402, 703, 2000, route, pack, other};
  struct Case {
    // Without a value the preference isn't set at all, as on a first start. That case removes
    // nothing and comes first, before the loop has stored any number.
    std::optional<int> stored;
    int storedAfter;
    List<int> removed;
  };
  // One start doesn't always reach the highest number. From 303 the game goes to 304 and removes
  // 703; only a start from 304 goes on to 305 and removes 2000. A stored number above these, such
  // as 400, stays as it is and removes nothing.
  for (const Case& each :
       {Case{{}, 304, {}}, Case{299, 304, all}, Case{300, 304, {route, pack}}, Case{301, 304, {402, 703, pack}},
        Case{302, 304, {703}}, Case{303, 304, {703}}, Case{304, 305, {2000}}, Case{305, 305, {}}, Case{400, 400, {}}}) {
    SCOPED_TRACE(each.stored.value_or(0));
    if (each.stored) preferences::set("gameversion", *each.stored);
    Scene::open(0);
    // A reference to the static member, not a copy of it: the registry is created while the frames
    // run, and the condition below has to see it appear.
    Ref<AllAssetManager>& registry = MainController::allAssetManager;
    ASSERT_TRUE(runUntil([&] { return registry && !registry->Infos.empty() && registry->Infos[0]; }));
    FakeStorePacks store;
    // Only the pack counts as delivered by the store. Its removal is therefore read from this
    // list, and that of the others from their files on the disk.
    store.delivered = {text(pack)};
    List<Ref<AssetBundleClass>> installed;
    for (int id : all) {
      Ref<AssetBundleClass> package = SceneObject::make("package", registry->Infos[0])->add<AssetBundleClass>();
      package->id = id;
      package->asset_name = text(id);
      // Every package gets a file, because a file that is missing later is the sign of its
      // removal.
      writeFile(packageFiles::path("", package->asset_name), "a package");
      if (id == route) package->assetType = AssetBundleType::route;
      if (id == pack) package->bundleDownloadType = BundleDownloadType::PlayAssetDelivery;
      installed.add(package);
    }
    // Holds once the first loading is through; looking at the files earlier could miss removals
    // that are still to come.
    ASSERT_TRUE(runUntil([] { return DynamicLoad::instance->isFirstTime; }));
    // Filled in the order of `all`, so the lists in the cases must name their ids in that order
    // too.
    List<int> removed;
    for (const Ref<AssetBundleClass>& package : installed)
      if (package->id == pack ? store.delivered.empty() : !fileExists(packageFiles::path("", package->asset_name)))
        removed.add(package->id);
    EXPECT_EQ(removed, each.removed);
    EXPECT_EQ(preferences::getInt("gameversion"), each.storedAfter);
    EXPECT_EQ(MenuInstantiator::isVersionChanged, 0);
    // Waits for the writes of this round, so that none of them reaches into the next one.
    finishWriting();
    game.kill();
  }
}

// Makes a start fail halfway and checks three things: that a mail with the error is prepared, that
// neither the password nor the device's identifier is in it or in the log, and that the saves
// still hold the coins.
TEST_F(Start, ThatFailsIsMailedWithoutSecretsAndLeavesTheSavesAlone) {
  expectComplaint("never set, or destroyed");
  // The setting is shared by all tests, so the old value is kept and put back as soon as the mail
  // has been caught.
  const std::string address = std::exchange(settings().supportAddress, "help@kestrova.test");
  FakePrograms desktop({"xdg-open"});
  game.kill();
  ASSERT_TRUE(game.startAtMenu());
  MainController::playerDetails->Credit_System(77, 0, 0, 0, true);
  // Read while the game still runs, because the search for it happens after the failed start.
  std::string password = MainController::saveTextFile->passwordValue;
  game.leave();

  Scene::open(0);
  ASSERT_TRUE(runUntil([] { return LocalizationManager::instance; }));
  // The start is stopped between two waits: the texts exist already, the main controller doesn't.
  // Under another name the object isn't found by what comes next, and that brings about the
  // expected complaint.
  LocalizationManager::instance->object().rename("lost");
  ASSERT_TRUE(runUntil([] { return MainController::instance; }));
  std::string mail = desktop.calls(1);
  settings().supportAddress = address;
  EXPECT_NE(mail.find("?subject=Exception%20in%20Tarvalo&body=%0A%0A%0A%0A%0A%0AException%3A%20"), mail.npos) << mail;
  for (const std::string& secret : {password, device::identifier()})
    EXPECT_EQ((mail + game.complaints()).find(secret), mail.npos);
  game.leave();

  ASSERT_TRUE(game.start());
  // 500 + 77: leaving the failed start didn't overwrite the save.
  EXPECT_EQ(coinsShown(), "577");
}

// An empty file counts as damaged. Two saves are emptied and must be told of in a single notice,
// the coins in a third one must survive, and the start after that must be silent, since the damage
// has been told and replaced.
TEST_F(Start, TellsOnceWhatWasDamaged) {
  expectComplaint("2020.dat is damaged");
  ASSERT_TRUE(game.startAtMenu());
  MainController::playerDetails->Credit_System(77, 0, 0, 0, true);
  game.leave();
  for (SaveGameEnum name : {SaveGameEnum::BuilderDataTVQAlpha_New, SaveGameEnum::OptionDataTVQ_New})
    writeFile(saveFile(name), "");
  ASSERT_TRUE(game.start());
  List<std::string> notices = readNotices();
  ASSERT_EQ(notices.count(), 1);
  // The notice has an order of its own: the settings come before the garage, although the garage's
  // file is the first one emptied above.
  EXPECT_NE(notices[0].find(": settings, garage."), std::string::npos) << notices[0];
  EXPECT_EQ(coinsShown(), "577");
  game.leave();
  ASSERT_TRUE(game.start());
  EXPECT_TRUE(readNotices().empty());
}

// A file that can't be read at the moment is not a damaged one: it may be whole, so the game has
// to leave it alone. The player sees other words for it, and the coins are back once the disk can
// be read.
TEST_F(Start, TellsWhatIsUnreadableAndFindsItAgainNextTime) {
  ASSERT_TRUE(game.startAtMenu());
  MainController::playerDetails->Credit_System(77277, 0, 0, 0, true);
  game.leave();
  {
    // The fault lasts as long as this object. The block therefore holds the start and the leaving,
    // which must not write the empty record over the unreadable file, and ends before the next
    // start.
    ReadErrorIn fault(saveFile(SaveGameEnum::PlayerDataTVQ_New));
    ASSERT_TRUE(game.start());
    List<std::string> notices = readNotices();
    ASSERT_EQ(notices.count(), 1);
    EXPECT_TRUE(notices[0].starts_with("This can't be read just now: coins, gems")) << notices[0];
    game.leave();
  }
  ASSERT_TRUE(game.start());
  // 500 + 77277 = 77777, an amount that no fresh record could show by chance.
  EXPECT_EQ(coinsShown(), "77777");
}

// The first release had six levels, in another order and partly in another season.
TEST_F(Start, ASaveWithTheFirstStoriesKeepsThemInTheirNewPlaces) {
  using enum State_Chapter_Level;
  // The ids 901 to 906 that are passed in here occur in no current season, so the check of the ids
  // below fails for a level that was carried over without being matched to its new entry.
  const auto level = [](int id, EventEnum event, State_Chapter_Level state) {
    return Shared<CareerSeasonLevel>::make(
        CareerSeasonLevel{.assetId = id, .eventEnum = event, .state_Chapter_Level = state});
  };
  // Runs the change once with the film still locked and once with it finished. In the first run
  // the second season stays closed, in the second run its first level is open.
  for (const bool hasWon : {false, true}) {
    ASSERT_TRUE(game.startAtMenu());
    MainController::seasonCareerData->careerSeasonChapters = {
        {playable,
         {level(901, EventEnum::inauguration, playable), level(902, EventEnum::trainingDay, locked),
          level(903, EventEnum::packageDelivery, locked)}},
        {playable,
         {level(904, EventEnum::filmShoot, hasWon ? finished : locked), level(905, EventEnum::animalCrossing, locked),
          level(906, EventEnum::oxygenCylinder, locked)}}};
    game.leave();
    ASSERT_TRUE(game.start());
    offerAllLevels();
    // A reference, taken after the restart, since the list that was filled above belonged to the
    // game that has been left.
    const List<CareerSeasonChapter>& seasons = MainController::seasonCareerData->careerSeasonChapters;
    ASSERT_EQ(seasons.count(), 3);
    for (int i = 0; i < seasons.count(); ++i) {
      // The catalogue decides how many levels there are and in which order, and the loaded save
      // has to match it one by one. A missing level would shift all that follow, so the counts are
      // asserted before anything is read by index.
      const auto& levels = MainController::seasonInfo->seasonChapters[i]->seasonChapterLevels;
      ASSERT_EQ(seasons[i].seasonLevel.count(), levels.count());
      for (int j = 0; j < levels.count(); ++j)
        EXPECT_EQ(seasons[i].seasonLevel[j]->assetId, levels[j]->levelDetailsData.assetId);
    }
    EXPECT_EQ(seasons[0].seasonLevel[0]->state_Chapter_Level, playable) << "the first day";
    EXPECT_EQ(seasons[0].seasonLevel[6]->state_Chapter_Level, locked) << "the inauguration comes later now";
    EXPECT_EQ(seasons[0].seasonLevel[7]->state_Chapter_Level, hasWon ? finished : locked) << "the film";
    EXPECT_EQ(seasons[1].seasonLevel[0]->state_Chapter_Level, hasWon ? playable : locked) << "it was open";
    game.leave();
  }
}

// A null entry in a list makes the whole save damaged. The three lines set one null each in the
// seasons, the garage and the routes, and the next start has to keep a copy of each damaged file
// but tell the player only once.
TEST_F(Start, TreatsASaveWithANullEntryAsDamaged) {
  expectComplaint("an entry is missing");
  ASSERT_TRUE(game.startAtMenu());
  MainController::seasonCareerData->careerSeasonChapters[0].seasonLevel[1] = nullptr;
  MainController::builderData->_builderDataValue[0] = nullptr;
  MainController::routeNetworkData->networkDataValue[0] = nullptr;
  game.leave();
  ASSERT_TRUE(game.start());
  EXPECT_EQ(readNotices().count(), 1);
  EXPECT_EQ(game.install.damagedCopies("/Temp").size(), 3u);
}

// Plays with a folder that can be read but not written. The start must succeed, the coins must go
// on counting in memory, one notice must say that saving is impossible, and everything must be
// saved once the folder takes writes again.
TEST_F(Start, InAFolderThatRefusesChangesTellsSoAndGoesOn) {
  ASSERT_TRUE(game.startAtMenu());
  MainController::playerDetails->Credit_System(77, 0, 0, 0, true);
  game.leave();
  // No folder refuses the administrator, so they play as a guest, who may read but not write.
  constexpr uid_t guest = 65534;
  const bool isAdministrator = geteuid() == 0;
  // Read and enter for everybody, write for nobody, the owner included.
  const fs::perms readable = static_cast<fs::perms>(0555);
  for (const auto& entry : fs::recursive_directory_iterator(game.install.folder)) fs::permissions(entry, readable);
  fs::permissions(game.install.folder, readable);
  // The order of the conditions counts: only the administrator changes the user, and the assets
  // are tried after that change, as the guest. seteuid changes just the effective user, which is
  // why the way back to 0 is open.
  if (isAdministrator && seteuid(guest) == 0 && !readAssetBytes("scenes/start.json")) {
    std::ignore = seteuid(0);
    GTEST_SKIP() << "a guest can't read the game's assets here";
  }
  // Kept in a variable and asserted further down. An assertion here would leave the test at once,
  // still as the guest and with the folder locked.
  bool started = game.start();
  if (started) MainController::playerDetails->Credit_System(100, 0, 0, 0, true);
  // The writes have to be tried while the guest is still in charge, because the administrator's
  // would succeed.
  finishWriting();
  if (isAdministrator) std::ignore = seteuid(0);
  // The empty name stands for the install folder itself.
  for (const char* folder : {"", "/Temp"}) fs::permissions(game.install.folder + folder, fs::perms::owner_all);

  ASSERT_TRUE(started) << game.complaints();
  // 500 + 77 from the save and 100 from this run, which exists only in memory until the game is
  // left below.
  EXPECT_EQ(coinsShown(), "677");
  EXPECT_EQ(readNotices(), List<std::string>{LocalizationManager::TextWritten("save_impossible_text")});
  game.leave();  // the folder takes them again
  ASSERT_TRUE(game.start());
  EXPECT_EQ(coinsShown(), "677");
}

// Follows a new player through the first choice: the language screen comes before the privacy
// question, a tap shows the language at once, and confirming keeps it. After the restart the
// question isn't asked again, though the menu can still open the screen.
TEST_F(Start, AsksForTheLanguageOnceAndKeepsIt) {
  constexpr int tamil = 2;
  for (const char* key : {"firstDriveAnswered", "storyShown"}) preferences::set(key, 1);  // no card covers the menu
  game.hasAcceptedPrivacy = false;
  ASSERT_TRUE(game.start());
  runFrame();
  Ref<LanguageSelection> screen = MenuInstantiator::language;
  ASSERT_TRUE(screen->container->isActiveInScene());
  // Looks the label up on every call, because the restart further down builds a new menu and a
  // kept reference would point into the old one.
  auto menuButton = [] { return inMenu("buttons/sign in/text")->find<Label>()->text; };
  EXPECT_EQ(menuButton(), "Sign in");
  // Only a tap on the language, without confirming: the menu and the featured season have to
  // change right away.
  game.tap(screen->Language[tamil]->object());
  EXPECT_EQ(menuButton(), "உள்நுழை");
  EXPECT_EQ(MainController::mainMenuScreenController->featured->seasonName->text, "பன்னிரு நாட்கள்");
  for (int k = 0; k < screen->Language.count(); ++k)
    EXPECT_EQ(screen->Language[k]->object().find<Image>()->color, k == tamil ? screen->sel : screen->unSel);
  const Ref<PrivacyPolicyController> privacy = findInScenes<PrivacyPolicyController>();
  EXPECT_FALSE(privacy->isAsking());  // in a language that the player may not read
  game.tap(screen->confirm->object());
  EXPECT_FALSE(screen->container->isActive());
  runFrame();
  EXPECT_TRUE(privacy->isAsking());
  game.tap(privacy->accept->object());
  finishWriting();
  // Killed without leaving, so the choice must have been written when it was confirmed.
  game.kill();

  ASSERT_TRUE(game.start());
  runFrame();
  // Read again, as the screen from before belonged to the game that was killed.
  screen = MenuInstantiator::language;
  EXPECT_FALSE(screen->container->isActive());
  EXPECT_EQ(menuButton(), "உள்நுழை");
  game.tap(inMenu("buttons/language"));  // a look at the others changes nothing
  EXPECT_TRUE(screen->container->isActive());
  // Going back closes the screen without a choice, and the language in the record has to be the
  // one from before.
  pressKey(Key::back);
  releaseKey(Key::back);
  runSeconds(0.1f);
  EXPECT_FALSE(screen->container->isActive());
  EXPECT_EQ(MainController::optionData->language, tamil);
}

// Collects the keys of all tables while it checks their rows, then looks up the key of each label
// in the scenes. The second half needs the finished set, so the tables have to come first.
TEST_F(Start, HasEveryTextInEveryLanguageThatItOffers) {
  ASSERT_TRUE(game.start());
  const LocalizationManager& texts = *LocalizationManager::instance;
  EXPECT_EQ(MenuInstantiator::language->Language.count(), texts.languageName.count());
  std::set<std::string> keys;
  const auto check = [&](const List<LocalizedTextData>& rows) {
    for (const LocalizedTextData& row : rows) {
      keys.insert(row.data);
      // A row without a text of its own uses its key as the English text.
      const std::string& english = row.Value.empty() ? row.data : row.Value;
      // English isn't among the others, hence one less than the number of languages.
      EXPECT_EQ(row.others.count(), texts.languageName.count() - 1) << row.data;
      for (const std::string& other : row.others) {
        EXPECT_NE(other, "") << row.data;
        // A placeholder must be in both texts or in neither. If \"{0} stops\" were translated
        // without {0}, the number would vanish from the screen.
        EXPECT_EQ(other.find("{0}") == other.npos, english.find("{0}") == other.npos) << row.data;
      }
    }
  };
  check(texts._data);
  for (const Ref<TextTable>& table : texts.tables) check(table->rows);
  // These two are not part of the open scenes, so they are brought in for their labels to be
  // searched as well.
  for (const char* path : {"menu/CommonDialogueBox", "loading/between-routes"}) spawn(path);
  for (const Ref<LocalizedText>& label : findAllInScenes<LocalizedText>(Among::all))
    EXPECT_TRUE(keys.contains(label->key)) << label->key;
}

// Shadows need the hour and the settings together. The cases place the day from 6 to 20 o'clock,
// both included: 5.9 and 20.1 are without shadows, whatever the settings say.
TEST_F(Start, ShadowsFollowTheGraphicsSettingsAndTheHourOfTheTrip) {
  const int qualityBefore = quality();
  const bool shadowsBefore = shadowsOn();
  struct Case {
    List<GraphicsData> rows;
    float hour;
    bool shadows;
  };
  // The first row gives the quality and the second one the shadows. At noon the level 0 in the
  // second row switches them off, while a list with a single row leaves them on, as the case at 20
  // o'clock shows.
  for (const Case& each :
       {Case{{{false, 1}, {false, 0}}, 12, false}, Case{{{false, 1}, {false, 1}}, 6, true},
        Case{{{false, 1}, {false, 1}}, 20.1f, false}, Case{{{false, 2}}, 20, true}, Case{{{false, 3}}, 5.9f, false}}) {
    MainController::optionData->graphicsData = each.rows;
    MainController::_gameData->timer = each.hour;
    MainController::OptionQuality();
    EXPECT_EQ(quality(), each.rows[0].graphicsLevel);
    EXPECT_EQ(shadowsOn(), each.shadows) << each.hour;
  }
  // Quality and shadows belong to the whole process and would carry over into the tests that
  // follow.
  setQuality(qualityBefore);
  setShadowsOn(shadowsBefore);
}

}  // namespace
