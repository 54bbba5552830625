/*
 * Checks the game's content against a running game, through the records that MainController holds.
 * The tests change live records, such as an engine's condition, a season's reward or the generated
 * week, then call the game's own methods and compare what these report. Most of them need steps in
 * a fixed order, because a reward or a result must appear at one moment and not before. The last
 * test also ends the game and starts it again, to see that the result was saved.
 */
#include <gtest/gtest.h>

#include "career/CareerGenerationData.h"
#include "content/AllAssetManager.h"
#include "content/CareerInfo.h"
#include "content/EngineInfo.h"
#include "content/SeasonInfo.h"
#include "content/SkinInfo.h"
#include "core/RunningGame.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/wallet/bdtCLS.h"
#include "garage/network/RailNetworkData.h"
#include "network/cities/Routeinfo.h"
#include "platform/services/Files.h"
#include "stage/GameData.h"

namespace {

// Gives each test a freshly started game. The ASSERT is in SetUp because a fatal failure there
// keeps the test body from running.
struct Catalogues : testing::Test {
  RunningGame game;
  void SetUp() override { ASSERT_TRUE(game.startAtMenu()); }
};

TEST_F(Catalogues, AnEngineWeakensOnceItsConditionIsBelowEighty) {
  EngineClass& engine = *MainController::engineInfo->engineClass[1];
  Shared<BuilderDataValue> garage = MainController::builderData->GetBuilderData(engine._builderRequirements->id);
  // The points lie on one line below 80: the share lost is (80 - condition) / 180. At 35 that is
  // 45 / 180, leaving 0.75; at 0 it is 80 / 180, leaving 0.5556.
  for (auto [condition, share] : {std::pair{100.0f, 1.0f}, {80, 1}, {35, 0.75f}, {0, 0.5556f}}) {
    for (ServicingRequirementData& part : garage->_servicingRequirementData) part.servicingValue = condition;
    // Must follow the change to the garage record and precede the reading, so that the engine is
    // judged by the new condition.
    MainController::engineInfo->FeedRealTimeData();
    EXPECT_NEAR(engine.GetSpecPercentage(SpecType::Braking), share, 1e-4) << condition;
  }
  // The loop leaves the condition at 0, so a full share here shows that season chapters ignore
  // wear.
  Game::gamemode = GameMode::seasonChapter;
  EXPECT_EQ(engine.GetSpecPercentage(SpecType::Braking), 1);
}

TEST_F(Catalogues, AFinishedSeasonMayGiveTrainsAndCities) {
  SeasonInfo& seasons = *MainController::seasonInfo;
  SeasonCareerData& progress = *MainController::seasonCareerData;
  const SeasonChapter& season = *seasons.seasonChapters[0];
  // The last engine and the last city serve as rewards. The engine must not be owned at the start,
  // or the check inside the loop fails.
  const int engine = MainController::engineBuilderData.back()->id;
  const Ref<CityClass> city = MainController::routeInfo->cities.back();
  seasons.seasonChapters[0]->seasonRewardDetails = {
      .applicableEngine = {MainController::engineBuilderData.back()->_assetBundleClass->engineId},
      .applicableStationListList = {city->cityId}};
  MainController::routeNetworkData->SetBuilderData(city->_railNetworkData, false);
  EXPECT_TRUE(seasons.IsLockedAnyChapter());
  EXPECT_EQ(seasons.LockedChapterValue(), seasons.seasonChapters[1]->seasonDetails.gameValue);

  for (const Ref<SeasonChapterLevel>& level : season.seasonChapterLevels) {
    EXPECT_EQ(season.GetSeasonChapterLevel(level->levelDetailsData.assetId), level);
    EXPECT_EQ(season.seasonChapterLevels[seasons.PlayableIndex()], level);
    EXPECT_EQ(seasons.LockedIndex(), 0);
    // Called while the current level is still unfinished, so even on the last pass the season is
    // incomplete and must give nothing.
    seasons.seasonChapters[0]->AfterFinished();
    EXPECT_FALSE(MainController::builderData->IsCheckBoughtRequirement(engine)) << "too early";
    // Finishing this level is what moves PlayableIndex to the next one, as the following pass
    // expects.
    progress.ChangeFinishedState(level->playingData._gameDataForCareerWeekDays->_chapterEventType);
  }
  seasons.seasonChapters[0]->AfterFinished();
  EXPECT_TRUE(MainController::builderData->IsCheckBoughtRequirement(engine));
  EXPECT_TRUE(MainController::routeNetworkData->GetRouteNetworkAvailable(city->_railNetworkData->id)->isAvailable);
  EXPECT_EQ(seasons.LockedIndex(), 1);
  // An id that no level has gives an empty reference.
  EXPECT_FALSE(season.GetSeasonChapterLevel(-7));
}

TEST_F(Catalogues, ASkinIsFoundByItsVehicle) {
  using enum TrainEngine;
  const SkinInfo& skins = *MainController::skinInfo;
  // A vehicle is looked up by engine or by coach, with None for the other.
  EXPECT_EQ(skins.ReturnSkinAssetBundle(WAP7, TrainCoach::None)->engineId, WAP7);
  EXPECT_EQ(skins.ReturnSkinAssetBundle(TrainEngine::None, TrainCoach::ICF_Blue)->coachId, TrainCoach::ICF_Blue);
  EXPECT_FALSE(skins.ReturnSkinAssetBundle(TrainEngine::None, TrainCoach::Gondola)) << "wagons have none";
}

// Downloads, the package cache and the garage record all rely on this.
TEST_F(Catalogues, NoTwoPackagesShareAnIdOrAName) {
  std::set<int> ids;
  std::set<std::string> names;
  for (const Ref<AssetBundleClass>& package :
       MainController::allAssetManager->object().findAllBelow<AssetBundleClass>(Among::all)) {
    // insert reports false in second when the value is already there. EXPECT lets the loop go on,
    // so one run lists all clashes with their paths.
    EXPECT_TRUE(ids.insert(package->id).second) << package->object().path();
    EXPECT_TRUE(names.insert(package->asset_name).second) << package->object().path();
  }
}

TEST_F(Catalogues, TheWeeksLastTripKeepsItsResultAndMovesTheDateOnce) {
  // Serves both as the index in the week and as the value of days, with Sunday as 0.
  constexpr int tuesday = 2;
  List<Shared<GameDataForCareerWeekDays>>& week = MainController::careerGenerationData->weekDaysLevelDatasGeneration;
  week.clear();
  for (int day = 0; day < 7; ++day) {
    week.add(Shared<GameDataForCareerWeekDays>::make());
    week[day]->days = day;
    // The other six days are halts, so Tuesday's trip is the last of the week and its success must
    // end the week.
    week[day]->levelType = day == tuesday ? LevelType::NormalDay : LevelType::HaltDay;
  }
  week[tuesday]->inGameMoney = 700;
  MainController::_gamePlayTripData->_gameDataForCareerWeekDays = week[tuesday];
  MainController::playerdata->playerCurrentDays = DaysEnum::Tuesday;
  const DateTime date = MainController::playerdata->currentDays;
  const int coins = MainController::bdt->GetCT();

  MainController::careerInfo->LastStaionIndex(true);
  EXPECT_FALSE(week[tuesday]->isPlayedAlready) << "outside the career";
  Game::gamemode = GameMode::career_mode;
  // A failed result comes first; the later success must replace it, and the 700 coins must be paid
  // once.
  MainController::careerInfo->LastStaionIndex(false);  // the engine starts
  MainController::careerInfo->LastStaionIndex(true);
  EXPECT_TRUE(week[tuesday]->isSucess);
  EXPECT_FALSE(week[0]->isSucess);

  // Waits for the saves before the game is killed, so that the checks after the restart read what
  // was stored.
  finishWriting();
  game.kill();
  ASSERT_TRUE(game.start());
  EXPECT_EQ(MainController::bdt->GetCT(), coins + 700);
  EXPECT_EQ(MainController::playerdata->playerCurrentDays, DaysEnum::Sunday);
  // Seven days are 168 hours; a second move of the date would give 336.
  EXPECT_EQ((MainController::playerdata->currentDays - date).hours(), 7 * 24);
}

}  // namespace
