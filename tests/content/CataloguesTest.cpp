#include <gtest/gtest.h>

#include "career/CareerGenerationData.h"
#include "content/AllAssetManager.h"
#include "content/CareerInfo.h"
#include "content/EngineInfo.h"
#include "core/RunningGame.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/wallet/bdtCLS.h"
#include "platform/services/Files.h"
#include "stage/GameData.h"

namespace {

struct Catalogues : testing::Test {
  RunningGame game;
  void SetUp() override { ASSERT_TRUE(game.startAtMenu()); }
};

TEST_F(Catalogues, AnEngineWeakensOnceItsConditionIsBelowEighty) {
  EngineClass& engine = *MainController::engineInfo->engineClass[1];
  Shared<BuilderDataValue> garage = MainController::builderData->GetBuilderData(engine._builderRequirements->id);
  for (auto [condition, share] : {std::pair{100.0f, 1.0f}, {80, 1}, {35, 0.75f}, {0, 0.5556f}}) {
    for (ServicingRequirementData& part : garage->_servicingRequirementData) part.servicingValue = condition;
    MainController::engineInfo->FeedRealTimeData();
    EXPECT_NEAR(engine.GetSpecPercentage(SpecType::Braking), share, 1e-4) << condition;
  }
  Game::gamemode = GameMode::seasonChapter;
  EXPECT_EQ(engine.GetSpecPercentage(SpecType::Braking), 1);
}

// Downloads, the package cache and the garage record all rely on this.
TEST_F(Catalogues, NoTwoPackagesShareAnIdOrAName) {
  std::set<int> ids;
  std::set<std::string> names;
  for (const Ref<AssetBundleClass>& package :
       MainController::allAssetManager->object().findAllBelow<AssetBundleClass>(Among::all)) {
    EXPECT_TRUE(ids.insert(package->id).second) << package->object().path();
    EXPECT_TRUE(names.insert(package->asset_name).second) << package->object().path();
  }
}

TEST_F(Catalogues, TheWeeksLastTripKeepsItsResultAndMovesTheDateOnce) {
  constexpr int tuesday = 2;
  List<Shared<GameDataForCareerWeekDays>>& week = MainController::careerGenerationData->weekDaysLevelDatasGeneration;
  week.clear();
  for (int day = 0; day < 7; ++day) {
    week.add(Shared<GameDataForCareerWeekDays>::make());
    week[day]->days = day;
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
  MainController::careerInfo->LastStaionIndex(false);  // the engine starts
  MainController::careerInfo->LastStaionIndex(true);
  EXPECT_TRUE(week[tuesday]->isSucess);
  EXPECT_FALSE(week[0]->isSucess);

  finishWriting();
  game.kill();
  ASSERT_TRUE(game.start());
  EXPECT_EQ(MainController::bdt->GetCT(), coins + 700);
  EXPECT_EQ(MainController::playerdata->playerCurrentDays, DaysEnum::Sunday);
  EXPECT_EQ((MainController::playerdata->currentDays - date).hours(), 7 * 24);
}

}  // namespace
