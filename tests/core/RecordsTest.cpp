/*
 * Plays with the player's saved records and the game's catalogues, without screens, and checks
 * what is still there after the next start. The fixture begins with an empty data folder, and loop
 * stands for quitting and starting again: it finishes writing, destroys everything, opens the
 * catalogues anew and loads the records from the folder. The records live in MainController's
 * globals and look things up in the catalogues, so these have to be open before load. Many tests
 * pass an id of -7, which nothing has, to show that an unknown id changes nothing.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "career/Seasons.h"
#include "content/AllAssetManager.h"
#include "content/SeasonInfo.h"
#include "core/Catalogues.h"
#include "core/records/BuilderData.h"
#include "core/records/CategorygameData.h"
#include "core/records/PlayerData.h"
#include "core/records/PropsData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/records/SeasonData.h"
#include "core/records/TrainAllLoyaltyData.h"
#include "core/saves/SaveTextFile.h"
#include "core/start/MainController.h"
#include "core/wallet/RDataTVQ.h"
#include "events/EventSystemManager.h"
#include "garage/network/RailNetworkData.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"
#include "platform/services/Device.h"
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"
#include "stage/GameData.h"
#include "store/permits/PermitController.h"
#include "store/reveal/AddRewards.h"

namespace {

using enum State_Chapter_Level;

// A new player with the game's own catalogues.
struct SavedProgress : testing::Test {
  // Parent of the save files and of the catalogues. Destroying it in close takes all of them away
  // at once.
  Ref<SceneObject> game;

  // Writes of the test before have to be finished first, or they could still land in the folder
  // after it has been emptied.
  SavedProgress() {
    finishWriting();
    useDataFolder(testing::TempDir() + "records");
    std::filesystem::remove_all(dataFolder());
    openCatalogues();
    load();
  }
  ~SavedProgress() override { close(); }

  // Reads no progress yet, so a test can change the catalogues between this and load.
  void openCatalogues() {
    game = SceneObject::make("game");
    MainController::saveTextFile = game->add<SaveTextFile>();
    MainController::saveTextFileOld = game->add<SaveTextFileOld>();
    MainController::saveTextFile->ReadPassword();
    MainController::saveTextFileOld->ReadPassword();
    MainController::allAssetManager = game->add<AllAssetManager>();
    ::openCatalogues(game);
    // Two short seasons.
    MainController::seasonInfo->seasonChapters.resize(2);
    // Three levels each keep the expected states below short, and a level beyond them doesn't
    // exist in the tests.
    for (const auto& season : MainController::seasonInfo->seasonChapters) season->seasonChapterLevels.resize(3);
    offerAllLevels();
  }
  void load() {
    MainController::DeSerializedData();
    MainController::PassData->SeasonPassDeSerialized();
  }
  // Finishes writing before anything is destroyed, so the next load finds all that was saved. The
  // fresh globals keep records in memory from passing for saved ones.
  void close() {
    finishWriting();
    game->destroyNow();
    MainController::createGlobals();
  }
  // References and pointers into the records or catalogues are stale after this; tests fetch them
  // again from MainController.
  void loop() {
    close();
    openCatalogues();
    load();
  }

  // Looks among the engines first and then among the coaches; null when neither has the id.
  static Ref<TrainBuilderRequirements> vehicle(int id) {
    for (const Component* catalogue :
         std::initializer_list<const Component*>{MainController::engineInfo.get(), MainController::coachInfo.get()})
      for (const auto& found : catalogue->object().findAllBelow<TrainBuilderRequirements>(Among::all))
        if (found->id == id) return found;
    return nullptr;
  }
};

// A new player has the first one from the start and not the second, which the garage tests rely
// on.
constexpr int ownedEngine = 102, unownedEngine = 103;

// The second round starts from what the first one saved, so buying and opening the garage must
// leave the same ownership on both days.
TEST_F(SavedProgress, TheGarageShowsWhatThePlayerOwnsAndNeverTakesItBack) {
  for (bool firstDay : {true, false}) {
    SCOPED_TRACE(firstDay ? "first day" : "next day");
    Ref<TrainBuilderRequirements> owned = vehicle(ownedEngine);
    EXPECT_TRUE(MainController::builderData->IsAlreadyBuild(owned));
    EXPECT_FALSE(MainController::builderData->IsAlreadyBuild(vehicle(unownedEngine)));
    MainController::builderData->BuySKin(owned, SkinType::newyearSkin);
    MainController::builderData->SetBuilderData(owned);  // as the garage does whenever it opens
    EXPECT_TRUE(MainController::builderData->IsCheckBoughtRequirement(ownedEngine));
    EXPECT_FALSE(MainController::builderData->IsCheckBoughtRequirement(unownedEngine));
    // Skins up to newyearSkin, in the order of the enum, must be claimed; later ones may be
    // either.
    for (const SkinRequirementData& skin :
         MainController::builderData->GetBuilderData(ownedEngine)->_skinRequirementData)
      EXPECT_TRUE(skin.isClaimed || skin._skinType > SkinType::newyearSkin);
    loop();
  }

  // An engine won in a season, and a card with two more blueprints of it.
  BuilderData& garage = *MainController::builderData;
  int all = truncated(vehicle(unownedEngine)->totalBlueprint);
  // Sets the blueprints to as many as the engine needs, which alone makes it bought, without a
  // purchase.
  garage.SetBluePrintValueManual(unownedEngine, all, all);
  EXPECT_TRUE(garage.IsCheckBoughtRequirement(unownedEngine));
  garage.SetBuilderBluePrintDataFeed(
      garage.GetTrainBuilderRequirements({.rewardType = RewardType::engine, .id = unownedEngine, .itemCount = 2}));
  // The two extra blueprints are kept on top of the full number, not cut off.
  EXPECT_EQ(garage.GetBuilderData(unownedEngine)->havingBluePrint, all + 2);

  // An update asks for more blueprints.
  vehicle(unownedEngine)->totalBlueprint = static_cast<float>(all + 9);
  // The engine has all + 2 blueprints and now needs all + 9. Since it is already bought, Init
  // fills up the number instead of asking for the seven that are missing.
  garage.Init();
  EXPECT_EQ(garage.GetBuilderData(unownedEngine)->havingBluePrint, all + 9) << "or packs would go on filling it";
  EXPECT_TRUE(garage.IsCheckBoughtRequirement(unownedEngine));
  vehicle(unownedEngine)->totalBlueprint = static_cast<float>(all);
}

TEST_F(SavedProgress, TheGarageTellsWhichPartIsNextAndKeepsABoughtHorn) {
  BuilderData& garage = *MainController::builderData;
  using enum RequirementType;
  struct Case {
    List<BuilderRequirementData> parts;
    bool isAnyBought;
    int next;
  };
  // The next part is the first one that is neither None nor bought: in the second case entries 0
  // and 1 are None, so it is 2, and the None marked as bought doesn't count as a purchase. With no
  // parts, or with all of them bought, the answer is 0, the same as for a first part.
  for (const Case& each :
       {Case{{}, false, 0}, Case{{{None, true}, {None, false}, {Cabin, false}}, false, 2},
        Case{{{Cabin, true}, {Bogie, false}, {Shell, false}}, true, 1}, Case{{{Cabin, true}}, true, 0}}) {
    garage.GetBuilderData(unownedEngine)->_builderRequirementData = each.parts;
    EXPECT_EQ(garage.isBoughtAnyRequirement(unownedEngine), each.isAnyBought);
    EXPECT_EQ(garage.IsBuilderRequirementIndex(unownedEngine), each.next);
  }
  EXPECT_FALSE(garage.isBoughtAnyRequirement(-7));
  EXPECT_EQ(garage.IsBuilderRequirementIndex(-7), 0);

  List<HornRequirementData>& horns = garage.GetBuilderData(ownedEngine)->_hornRequirementData;
  for (HornRequirementData& horn : horns) horn.isClaimed = false;  // as if all were for sale
  const int wanted = horns.back()._hornId;
  // The unknown horn comes first and must neither claim one nor get in the way of the real
  // purchase after it.
  for (int horn : {-7, wanted}) garage.BuyHorn(vehicle(ownedEngine), horn);
  loop();
  for (const HornRequirementData& horn : MainController::builderData->GetBuilderData(ownedEngine)->_hornRequirementData)
    EXPECT_EQ(horn.isClaimed, horn._hornId == wanted) << horn._hornId;
}

TEST_F(SavedProgress, VehiclesWearEveryTenKilometresAndServicingMendsThem) {
  BuilderData& garage = *MainController::builderData;
  Ref<TrainBuilderRequirements> engine = vehicle(ownedEngine);
  float last = garage.GetServicingTotalValue(engine);
  EXPECT_EQ(last, 100);
  for (int kilometres = 5; kilometres <= 40; kilometres += 5) {
    // Each call stands for five kilometres. The first brings 5 and changes nothing, the second
    // reaches 10 and lowers the value, and so on up to 40.
    garage.SetKiloMeter(ownedEngine);
    float now = garage.GetServicingTotalValue(engine);
    EXPECT_EQ(now < last, kilometres % 10 == 0) << kilometres;
    last = now;
  }
  // Far more wear than the engine can take, to show that the total stops at 0 and doesn't go below
  // it.
  for (int i = 0; i < 1000; ++i) garage.SetServicingData(ownedEngine);
  EXPECT_EQ(garage.GetServicingTotalValue(engine), 0);
  EXPECT_TRUE(garage.ReturnServicingStatus(ownedEngine));
  // Servicing goes item by item, and the total is back at 100 after each of them has been mended.
  // The stored kilometres begin at 0 again.
  for (const ServicingRequirement& item : engine->servicingData) garage.SetAfterServicingData(ownedEngine, 100, item);
  EXPECT_EQ(garage.GetServicingTotalValue(engine), 100);
  EXPECT_EQ(garage.GetBuilderData(ownedEngine)->trainDataDetails.storedKiloMeter, 0);
}

// The states of one season's levels as the player's progress has them, in the order of the levels.
List<State_Chapter_Level> states(int season = 0) {
  List<State_Chapter_Level> found;
  for (const auto& level : MainController::seasonCareerData->careerSeasonChapters[season].seasonLevel)
    found.add(level->state_Chapter_Level);
  return found;
}

TEST_F(SavedProgress, ASeasonIsPlayedLevelByLevel) {
  using States = List<State_Chapter_Level>;
  EXPECT_EQ(states(), (States{playable, locked, locked}));
  struct Case {
    EventEnum finishes;
    States after;
  };
  // Finishing a level opens the one after it. Finishing it again, or finishing none, must not open
  // another. Each step is checked before and after a restart.
  for (const Case& each : {Case{EventEnum::trainingDay, {finished, playable, locked}},
                           Case{EventEnum::trainingDay, {finished, playable, locked}},  // played again
                           Case{EventEnum::chainPullEventSeason, {finished, finished, playable}},
                           Case{EventEnum::none, {finished, finished, playable}},
                           Case{EventEnum::maintenanceSeason, {finished, finished, finished}}}) {
    EXPECT_FALSE(MainController::seasonCareerData->UnlockedLevelStatus());
    MainController::seasonCareerData->ChangeFinishedState(each.finishes);
    EXPECT_EQ(states(), each.after) << nameOf(each.finishes);
    loop();
    EXPECT_EQ(states(), each.after) << nameOf(each.finishes) << ", after the next start";
  }

  // Rewards wait in the order of the levels.
  SeasonCareerData& progress = *MainController::seasonCareerData;
  // GetLevelClaimId gives the level whose reward waits, so claiming it moves on to the next. When
  // all three are taken it gives -1.
  for (int level : {0, 1, 2}) {
    EXPECT_EQ(progress.ReturnCurrentLevelIndex(), level);
    progress.ClaimedStatusChanged(progress.GetLevelClaimId(0));
  }
  EXPECT_EQ(progress.GetLevelClaimId(0), -1);

  // The menu offers the next season, and the story is over with its last level.
  EXPECT_EQ(progress.UnlockIndex(), 1);
  EXPECT_TRUE(progress.ChapterIsLocked(1));
  // ChangeFinishedState works on the selected season, so the second one has to be selected before
  // its levels can be finished.
  progress.chapterSelection = 1;
  for (const auto& level : progress.careerSeasonChapters[1].seasonLevel) {
    // The status must stay false up to the very last level and turn true only after it.
    EXPECT_FALSE(progress.UnlockedLevelStatus());
    progress.ChangeFinishedState(level->eventEnum);
  }
  EXPECT_TRUE(progress.UnlockedLevelStatus());
}

TEST_F(SavedProgress, ALevelKeepsWhatWasDoneInIt) {
  SeasonCareerData* progress = MainController::seasonCareerData.get();
  const auto offered = [](int level) {
    return MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels[level];
  };
  const auto id = [&](int level) { return offered(level)->levelDetailsData.assetId; };
  EXPECT_EQ(progress->GetLevelIndexSavedData(id(2)), 2);
  EXPECT_EQ(progress->GetLevelIndexSavedData(-7), -1);

  EXPECT_EQ(progress->GetLastUnlockedIndex(), 0);
  // Opens level 2 while level 1 is still locked. The last unlocked index is then 2, so it is the
  // highest open level and not the end of an unbroken row.
  progress->ChangeLevelStatus(0, id(2), playable);  // past one that is locked
  EXPECT_EQ(progress->GetLastUnlockedIndex(), 2);
  for (int level : {0, 1, 2}) {
    EXPECT_FALSE(progress->IsCompletedAllLevels());
    progress->ChangeLevelStatus(0, id(level), finished);
  }
  EXPECT_TRUE(progress->IsCompletedAllLevels());

  EXPECT_EQ(progress->GetCurrentChapeterLevel(0), offered(0));
  progress->ChangeIsClickedState(id(1));
  // Salt is delivered twice and must be listed once, in the order of first delivery: Salt, Wood.
  for (TradeItem delivered : {TradeItem::Salt, TradeItem::Wood, TradeItem::Salt})
    progress->AddMileStoneTradeItem(0, id(1), delivered);
  for (int level : {-7, id(0)}) progress->ClaimedObjectiveStatus(level, true);
  loop();
  progress = MainController::seasonCareerData.get();
  EXPECT_EQ(progress->GetCurrentChapeterLevel(0), offered(1));
  // All three levels were finished above, and one claimed reward is enough to make the answer
  // false.
  EXPECT_FALSE(progress->IsCompletedAllLevels()) << "one reward has been taken";
  for (int level : {0, 1, 2}) {
    const CareerSeasonLevel& saved = *progress->GetSelectedSavedData(id(level));
    EXPECT_EQ(saved.isClicked, level == 1);
    EXPECT_EQ(saved.tradeItemDelivery,
              level == 1 ? (List<TradeItem>{TradeItem::Salt, TradeItem::Wood}) : List<TradeItem>());
  }
}

TEST_F(SavedProgress, OnAMapAClaimedRewardOpensTheLevelsThatDependOnIt) {
  SeasonChapter& chapter = *MainController::seasonInfo->seasonChapters[1];
  const List<Ref<SeasonChapterLevel>>& levels = chapter.seasonChapterLevels;
  chapter.seasonDetails._seasontype = Seasontype::MapView;
  // Level 0 names only level 2, so a correct result must skip level 1, which an ordinary season
  // would open next.
  levels[0]->levelDetailsData.dependencyDetailsData.dependencyChapterLevel = {levels[2]};
  SeasonCareerData& progress = *MainController::seasonCareerData;
  // A chapter of its first release, which had more levels, begins anew.
  progress.careerSeasonChapters[1].seasonLevel.assign(12, Shared<CareerSeasonLevel>::make());
  progress.Init();
  progress.chapterSelection = 1;
  EXPECT_EQ(states(1), (List<State_Chapter_Level>{playable, locked, locked}));
  progress.ChangeFinishedState(levels[0]);
  // Unlike in an ordinary season, finishing alone opens nothing here; the next level opens with
  // the claim below.
  EXPECT_EQ(states(1), (List<State_Chapter_Level>{finished, locked, locked}));
  progress.ClaimedStatusChanged(levels[0]->levelDetailsData.assetId);
  EXPECT_EQ(states(1), (List<State_Chapter_Level>{finished, locked, playable}));
  // The current level is the playable one at 2, past the locked one at 1.
  EXPECT_EQ(progress.ReturnCurrentLevelIndex(), 2);
}

// A single blueprint must already raise the percentage, and the same value must come out again
// from the saved garage after a restart.
TEST_F(SavedProgress, PricesFollowTheBlueprintsInTheGarage) {
  float before = RewardSystem::LeftOutRewardPercentage();
  MainController::builderData->SetBluePrintValueManual(unownedEngine, 1, 99);
  float owned = RewardSystem::LeftOutRewardPercentage();
  EXPECT_GT(owned, before);
  loop();
  EXPECT_EQ(RewardSystem::LeftOutRewardPercentage(), owned);
}

TEST_F(SavedProgress, AnnouncementsAreBoughtForOneStation) {
  int here = MainController::routeInfo->cities[0]->_railNetworkData->id;
  int there = MainController::routeInfo->cities[1]->_railNetworkData->id;
  int pack = MainController::announcementInfo->announcementClass.back()->id;
  // Takes the pack away from every station first, so that any station that has it afterwards got
  // it from the purchase.
  for (const auto& station : MainController::routeNetworkData->networkDataValue)
    station->announcementData.back().announcementStatus = false;  // as if it were for sale
  for (int station : {here, -7}) MainController::routeNetworkData->BuyAnnouncement(station, pack);
  loop();
  for (int station : {here, there, -7})
    EXPECT_EQ(MainController::routeNetworkData->GetAnnouncementStatus(station, pack), station == here) << station;
}

TEST_F(SavedProgress, ALevelWithPartsGoesFromOneToTheNextAndRoundAgain) {
  MainController::_eventSystemManager = game->add<EventSystemManager>();
  MainController::_eventSystemManager->list_of_Event.add({.subLevelCount = 3, .eventEnum = EventEnum::trainingDay});
  SeasonCareerData& progress = *MainController::seasonCareerData;
  // With three parts the index goes up to 3 and then back to 0. The other event isn't in the list
  // of events, so its index stays at 0 however often it is fed.
  for (int part : {1, 2, 3, 0, 1}) {
    progress.FeedChapterHideLevelIndex(EventEnum::trainingDay);
    progress.FeedChapterHideLevelIndex(EventEnum::maintenanceSeason);
    EXPECT_EQ(progress.ReturnChapterHideLevelIndex(EventEnum::trainingDay), part);
    EXPECT_EQ(progress.ReturnChapterHideLevelIndex(EventEnum::maintenanceSeason), 0);
  }
}

TEST_F(SavedProgress, CataloguesGrowAndProgressStays) {
  // Yesterday's catalogues had one of each less.
  close();
  // The fixture has already loaded with the full catalogues, so its folder is emptied; otherwise
  // records of the removed entries could remain.
  std::filesystem::remove_all(dataFolder());
  openCatalogues();
  vehicle(ownedEngine)->skinRequirementData.pop_back();
  vehicle(ownedEngine)->hornRequirementData.pop_back();
  vehicle(unownedEngine)->object().destroyNow();
  MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels.pop_back();
  MainController::routeInfo->cities.pop_back();
  MainController::announcementInfo->announcementClass.pop_back();
  MainController::propsInfo->propsClass.pop_back();
  MainController::seasonPassData->seasonLevels.pop_back();
  // The records are made only now, from the shortened catalogues.
  load();

  EXPECT_FALSE(MainController::builderData->GetBuilderData(unownedEngine));
  // Leaves a trace in each kind of record: a chosen skin, a finished level, an available station
  // and a claimed reward. The next start has to keep them all while it adds the new entries.
  MainController::builderData->SkinSelectionFeed(1, ownedEngine);
  MainController::seasonCareerData->ChangeFinishedState(EventEnum::trainingDay);
  Ref<RailNetworkData> station = MainController::routeInfo->cities[0]->_railNetworkData;
  MainController::routeNetworkData->SetBuilderData(station, true);
  MainController::seasonPassData->seasonLevels[0].freePass[0].claimed = true;
  MainController::PassData->SetPassesData();
  // Plain numbers outlive the restart, which destroys the station and the old records.
  int id = station->id, props = MainController::propsData->_propsDetails.count();
  loop();

  const BuilderData& garage = *MainController::builderData;
  EXPECT_TRUE(garage.GetBuilderData(unownedEngine));
  Shared<BuilderDataValue> engine = garage.GetBuilderData(ownedEngine);
  EXPECT_EQ(engine->customizationSelection.builderSkinSelection, 1);
  EXPECT_EQ(engine->_skinRequirementData.count(), vehicle(ownedEngine)->skinRequirementData.count());
  EXPECT_EQ(engine->_hornRequirementData.count(), vehicle(ownedEngine)->hornRequirementData.count());
  // The level that came back into the catalogue is appended as locked, and the two before it keep
  // their states.
  EXPECT_EQ(states(), (List<State_Chapter_Level>{finished, playable, locked}));
  const RouteNetworkData& network = *MainController::routeNetworkData;
  EXPECT_EQ(network.networkDataValue.count(), MainController::routeInfo->cities.count());
  EXPECT_TRUE(network.GetRailNetworkData(id)->isAvailable);
  EXPECT_EQ(network.GetRouteNetworkAvailable(id)->announcementData.count(),
            MainController::announcementInfo->announcementClass.count());
  // One more than before: the missing prop is added and none is doubled.
  EXPECT_EQ(MainController::propsData->_propsDetails.count(), props + 1);
  EXPECT_TRUE(MainController::seasonPassData->seasonLevels[0].freePass[0].claimed);
  EXPECT_FALSE(MainController::seasonPassData->seasonLevels.back().freePass[0].claimed);
}

TEST_F(SavedProgress, LostPreferencesCostNoSeason) {
  MainController::seasonCareerData->chapterSelection = 1;  // the last one
  MainController::seasonCareerData->ChangeFinishedState(EventEnum::Tourists);
  preferences::set("season3quellin", 0);
  loop();
  // The finished level must come from the saved record, since the preference says 0.
  EXPECT_EQ(states(1), (List<State_Chapter_Level>{finished, playable, locked}));
}

TEST_F(SavedProgress, ANewerVersionsSeasonIsKeptAndNotSelected) {
  SeasonCareerData& saved = *MainController::seasonCareerData;
  saved.ChangeFinishedState(EventEnum::trainingDay);
  // A third season, which the catalogue with its two seasons doesn't know.
  saved.careerSeasonChapters.add({finished, {Shared<CareerSeasonLevel>::make()}});
  saved.careerSeasonChapters[2].seasonLevel[0]->eventEnum = EventEnum::PaperKites;
  saved.chapterSelection = saved.tempchapterSelection = 2;  // of two
  // The save is text in base64. The name of the event is exchanged for one that isn't in the enum,
  // so the loader meets a story it can't name, and the file is written past the usual saving.
  const std::string newer = replaced(fromBase64(saved.Serialize(saved)), "PaperKites", "a story of the next version");
  MainController::saveTextFile->SaveData(saveFileName(SaveGameEnum::SeasonCareerTVQ_New), toBase64(newer));
  loop();
  const SeasonCareerData& loaded = *MainController::seasonCareerData;
  EXPECT_EQ(loaded.GetChapterStateLevel(EventEnum::trainingDay), finished);
  // The unknown season stays in the record, but the selection of 2 would point past the catalogue
  // and falls back to 0.
  EXPECT_EQ(loaded.careerSeasonChapters.count(), 3);
  EXPECT_EQ(loaded.tempchapterSelection, 0);
  EXPECT_EQ(loaded.GetPlayableIndex(), 0);
}

TEST_F(SavedProgress, APermitStaysPurchasedHoweverLateItRegisters) {
  for (bool firstDay : {true, false}) {
    // The restart at the end of the first round destroyed the registry, so each day has its own.
    Ref<PermitController> registry = game->add<PermitController>();
    MainController::permitController = registry;
    // The saved states are read before there is any permit; they have to wait until the permits
    // below are registered.
    registry->PermitDeserialize();
    for (int id : {1, 2}) {
      Ref<Permit> permit = SceneObject::make("permit", game)->add<Permit>();
      permit->permitId = id;
      permit->_permitStatus = id == 1 ? PermitTag::Free : PermitTag::Premium;
      registry->permits.add(permit);
    }
    registry->storedPermitData->GetPermitState();
    registry->storedPermitData->SetAllPermitStateFromSaveData();
    EXPECT_EQ(registry->permits[0]->state, PermitState::purchased);
    // The free permit is purchased from the start. The premium one depends on others on the first
    // day, is bought at the end of that round and must come back as purchased.
    EXPECT_EQ(registry->permits[1]->state, firstDay ? PermitState::dependent : PermitState::purchased);
    // Still two on the second day: registering again finds the saved entries and adds none.
    EXPECT_EQ(registry->storedPermitData->allPermitState.count(), 2);
    registry->storedPermitData->ChangeState(2, PermitState::purchased);
    registry->PermitSerialize();
    loop();
  }
}

TEST_F(SavedProgress, TheWheelHoldsItsFieldsForADayAndCountsItsOutcomes) {
  PlayerData& player = *MainController::playerdata;
  EXPECT_TRUE(player.SetSpinnerTime(1, SpinnerRewardItem::Gems));  // a new day: not counted
  EXPECT_EQ(player.spinnerCount, 0);
  // Smallest and largest value allowed for each of the six fields, in their order on the wheel.
  constexpr std::array<std::pair<float, float>, 6> bands{
      {{1, 1}, {0, 0}, {50, 50}, {100, 250}, {250, 500}, {500, 1000}}};
  // The values are drawn anew each time, so many rounds are needed to notice one outside its band.
  for (int day = 0; day < 100; ++day) {
    player.SetRewardSystem();
    ASSERT_EQ(player._rewardSpinner.size(), bands.size());
    for (int i = 0; i < player._rewardSpinner.count(); ++i) {
      EXPECT_GE(player._rewardSpinner[i].rewardValue, bands[i].first) << i;
      EXPECT_LE(player._rewardSpinner[i].rewardValue, bands[i].second) << i;
    }
  }
  // Equal limits leave nothing to chance and show the rounding. The small value just loses its
  // fraction; larger ones go to the nearest 50, with halves to the even multiple: 125 is 2.5 times
  // 50 and becomes 100, 175 is 3.5 times and becomes 200.
  for (auto [drawn, value] : {std::pair{30.9f, 30.0f}, {125, 100}, {175, 200}, {130, 150}}) {
    player.ChangeRewardVale(5, drawn, drawn);
    EXPECT_EQ(player._rewardSpinner[5].rewardValue, value) << drawn;
  }
  for (int spin = 1; spin <= 202; ++spin) {
    EXPECT_FALSE(player.SetSpinnerTime(1, spin % 2 == 0 ? SpinnerRewardItem::Gems : SpinnerRewardItem::JackPot));
    // Even spins win gems. Spin 52 brings the 26th, which sets gemCount back to 0; spin 53 wins
    // none, and with spin 54 it counts up again.
    EXPECT_EQ(player.gemCount == 0, spin == 1 || spin % 52 <= 1) << spin;
    // Odd spins win the jackpot, 101 of them up to spin 201. The count is cleared at spin 202,
    // while spinnerCount goes on.
    EXPECT_EQ(player.jackPotCount == 0, spin == 202) << spin;
  }
  EXPECT_EQ(player.spinnerCount, 202);
}

TEST_F(SavedProgress, TheWheelsSpinsCountUntilTheEndOfTheDay) {
  PlayerData& player = *MainController::playerdata;
  // The date decides, not the hours passed: 14 hours within the first day keep the spins, one hour
  // across midnight clears them.
  for (auto [day, hour, spinsLeftOver] : {std::tuple{1, 9, 0}, {1, 23, 3}, {2, 0, 0}, {2, 12, 3}}) {
    stopClockAt(DateTime::of(2026, 3, day, hour));
    player.spinnerCount = 3;
    player.SetResetTimer();
    EXPECT_EQ(player.spinnerCount, spinsLeftOver) << day << ", " << hour;
  }
  // The stopped clock is global and would stay so for the tests that follow.
  letClockRun();
}

TEST_F(SavedProgress, LoyaltyRisesWithUseAndFallsWithout) {
  TrainAllLoyaltyData& loyalty = *MainController::trainAllLoyaltyData;
  auto of = [](const List<TrainLoyaltyData>& all, int id) {
    return std::ranges::find(all, id, &TrainLoyaltyData::id)->lovaltyValue;
  };
  // Each use adds 2 up to a limit of 10, so the sixth changes nothing. Engines left at home lose
  // loyalty but don't go below 0.
  for (int value : {2, 4, 6, 8, 10, 10}) {
    loyalty.TrainLoyaltyUpdate(ownedEngine, true);
    EXPECT_EQ(of(loyalty.trainEngineLoyaltyDatas, ownedEngine), value);
    EXPECT_EQ(of(loyalty.trainEngineLoyaltyDatas, unownedEngine), 0);
  }
  loyalty.TrainLoyaltyUpdate(unownedEngine, true);
  // One use of the other engine costs this one a single point, from 10 to 9.
  EXPECT_EQ(of(loyalty.trainEngineLoyaltyDatas, ownedEngine), 9);
  EXPECT_TRUE(loyalty.IsEngineAvailable(ownedEngine) && !loyalty.IsEngineAvailable(-7));
  // Engines and coaches are looked up apart: the id of an engine isn't found among the coaches.
  EXPECT_TRUE(loyalty.IsCoachAvailable(loyalty.trainCoachLoyaltyDatas[0].id) && !loyalty.IsCoachAvailable(ownedEngine));

  // A trip counts for the city where it begins.
  List<Shared<StationListClass>> stops;
  for (int i : {0, 1}) {
    stops.add(Shared<StationListClass>::make());
    stops[i]->station_id = loyalty.citiesLoyaltyDatas[i].id;
    loyalty.citiesLoyaltyDatas[i].lovaltyValue = 9;
  }
  // Both cities start at 9. The first gains 2 and is held at 10; the second loses 1 with each
  // trip, although the trip stops there.
  for (auto [first, second] : {std::pair{10, 8}, {10, 7}}) {
    loyalty.CityLoyaltyData(stops);
    EXPECT_EQ(loyalty.citiesLoyaltyDatas[0].lovaltyValue, first);
    EXPECT_EQ(loyalty.citiesLoyaltyDatas[1].lovaltyValue, second);
  }
  // Without stops there is no city to reward, so the first one falls as well, from 10 to 9.
  loyalty.CityLoyaltyData({});
  EXPECT_EQ(loyalty.citiesLoyaltyDatas[0].lovaltyValue, 9);
}

TEST_F(SavedProgress, APropIsBoughtOnce) {
  PropsDetails& prop = MainController::propsData->_propsDetails.back();
  for (PropsDetails& each : MainController::propsData->_propsDetails) each.isClaimed = false;
  MainController::propsData->AssignBoughtPropsData(prop.propsItems);
  loop();
  const List<PropsDetails>& props = MainController::propsData->_propsDetails;
  // The list was read anew, so the bought prop is known by its place at the end, and the address
  // tells whether this is that entry.
  for (const PropsDetails& each : props) EXPECT_EQ(each.isClaimed, &each == &props.back()) << nameOf(each.propsItems);
}

TEST_F(SavedProgress, DeedsCountForALifetimeAndForTheDay) {
  CategorygameData& deeds = *MainController::categorygameData;
  // Three trips with two different engines: two for the first and one for the other.
  for (int engine : {ownedEngine, ownedEngine, unownedEngine}) {
    MainController::_gameData->engine_id = engine;
    deeds.EveryTimeSave();
  }
  deeds.CategoryRewardValueFeed(achievementType::distance, 0, 12.9f, true);
  deeds.CategoryRewardValueFeed(achievementType::distance, 0, 30, true);
  struct Case {
    achievementType type;
    float id;
    bool howMany;
    int value;
  };
  // With howMany set, the answer is the number of different vehicles and not of trips. The two
  // distances, 12.9 and 30, count as 42, without the fraction.
  for (const Case& each :
       {Case{achievementType::engineUnique, ownedEngine, false, 2}, Case{achievementType::engineUnique, 0, true, 2},
        Case{achievementType::coachunique, 0, true, 0}, Case{achievementType::distance, 0, false, 42}})
    for (bool online : {false, true}) {
      device::pretendOnline(online);
      EXPECT_EQ(deeds.ReturnValue(each.type, each.id, false, each.howMany), each.value);
      // The day's count reads as 0 while offline; the lifetime count is the same either way.
      EXPECT_EQ(deeds.ReturnValue(each.type, each.id, true, each.howMany), online ? each.value : 0);
    }
  device::pretendOnline(false);
  EXPECT_GE(deeds.IsDailyCategoryAvailable(achievementType::engineUnique, ownedEngine), 0);
  // An entry that exists gives its index, so 0 counts as found and -1 means there is none.
  EXPECT_EQ(deeds.IsDailyCategoryAvailable(achievementType::coachunique, ownedEngine), -1);
}

}  // namespace
