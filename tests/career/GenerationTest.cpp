#include <gtest/gtest.h>

#include <numeric>

#include "career/CareerMenus.h"
#include "career/generation/ChapterGenerationCommon.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/records/TrainAllLoyaltyData.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"

namespace {

using career::week;

struct Generation : testing::Test, CareerMenus {
  RunningGame game;

  void SetUp() override { ASSERT_TRUE(game.startAtMenu()); }
  static const GameDataForCareerWeekDays& generate(Kind kind) {
    career::generateWeek(chapter(kind));
    return *week()[2];
  }
  static std::string way(const GameDataForCareerWeekDays& day) {
    std::string names;
    for (const auto& stop : day.stationList) names += (names.empty() ? "" : " ") + stop->city->object().name();
    return names;
  }
  static void expectDrivable(const CareerWeekClassData& card) {
    ASSERT_EQ(week().count(), 7);
    for (int i = 0; i < 7; ++i) {
      ASSERT_EQ(week()[i]->levelType, i == 2 ? LevelType::NormalDay : LevelType::HaltDay);
      ASSERT_TRUE(week()[i]->isAssignDay);
    }
    const GameDataForCareerWeekDays& day = *week()[2];
    const career::Stops& stops = day.stationList;
    SCOPED_TRACE(nameOf(card.chapterName) + ": " + way(day));
    ASSERT_GE(stops.count(), 2);
    for (int i = 0; i + 1 < stops.count(); ++i)
      ASSERT_GT(CommonGenerationBasedOnWeek::TotalKilometer({stops[i], stops[i + 1]}), 0) << "neighbours";
    ASSERT_EQ(stops.front()->stopState, StopState::none);
    ASSERT_EQ(stops.back()->stopState, StopState::none);
    const auto skipped = [&] { return std::ranges::count(stops, StopState::skip, &StationListClass::stopState); };
    const auto drawn = skipped();
    MainController::routeInfo->UpdateCityStateRotate(stops);
    ASSERT_EQ(skipped(), drawn) << "runs through a city where it changes its route";
    ASSERT_EQ(day.inGameMoney, 300 * (stops.count() - 1));
    ASSERT_EQ(day._chapterName, card.chapterName);
    ASSERT_NE(day.weather, 4);
    ASSERT_TRUE(career::isOwned(career::trainOf(day.coachId)));
    ASSERT_FALSE(career::owned(day.availableEngineId).empty());
    if (card.chapterName == Kind::Maintenance || card.chapterName == Kind::chainPull) {
      ASSERT_EQ(day.aiCount, 0) << "these missions hide the HUD, and watch no signals";
      ASSERT_EQ(stops.count(), 2) << "nor a station that is run through";
    }

    const CommonGenerationBasedOnWeek& generator = *card.chapterTypeClass;
    if (!generator.trainCoachBasedPerWeek.empty()) {
      ASSERT_TRUE(generator.trainCoachBasedPerWeek.contains(day.coachId));
    } else {
      ASSERT_TRUE(CommonGenerationBasedOnWeek::GetExpressType(day.expressTypeEnum)->trainCoaches.contains(day.coachId))
          << "no wagons of an earlier chapter";
    }
    if (generator.stationInBetweenStops.count() == 1) {
      const StationName city = generator.stationInBetweenStops[0];
      ASSERT_TRUE(std::ranges::any_of(stops, [&](const auto& stop) { return stop->city->cityId == city; }));
    }
  }
};

TEST_F(Generation, AllChaptersAreListedAndFreeAndHaveAPictureAndTextsOfTheirOwn) {
  std::set<Kind> kinds;
  std::set<const Texture*> pictures;
  std::set<std::string> titles, descriptions;
  for (const Ref<CareerWeekClassData>& card : MainController::careerInfo->weekClassDatas) {
    SCOPED_TRACE(nameOf(card->chapterName));
    const Asset<Texture> picture = MainController::careerInfo->GetCareerThumbnail(static_cast<int>(card->chapterName));
    EXPECT_TRUE(picture && pictures.insert(&*picture).second);
    EXPECT_TRUE(titles.insert(card->titlename).second && descriptions.insert(card->description).second);
    EXPECT_EQ(card->typeOfSpend, TypeOfSpend::Free);
    kinds.insert(card->chapterName);
  }
  const List<Ref<CareerWeekClassData>> written =
      MainController::careerInfo->object().findAllBelow<CareerWeekClassData>(Among::all);
  EXPECT_EQ(static_cast<int>(kinds.size()), written.count());
}

TEST_F(Generation, ACardCountsTheStopsOnTheWay) {
  const auto count = [](const std::string& way) {  // s: a stop, -: run through
    career::Stops stops;
    for (char each : way)
      stops.add(Shared<StationListClass>::make(
          StationListClass{.stopState = each == '-' ? StopState::skip : StopState::none}));
    return CommonGenerationBasedOnWeek::TotalStopCount(stops);
  };
  for (const auto& [way, expected] : {std::pair{"ss", 0}, {"sss", 1}, {"s-s", 0}, {"ssss", 2}, {"ss-sss", 3}})
    EXPECT_EQ(count(way), expected) << way;
}

TEST_F(Generation, EveryOpenChapterGivesADrivableTripToANewAndAFullGarage) {
  for (bool isFull : {false, true}) {
    if (isFull) MainController::instance->FreeMode();
    std::set<Kind> generated;
    for (int seed = 1; seed <= 32; ++seed) {
      rng().seed(static_cast<std::uint64_t>(seed));
      MainController::expressInfo->allLevelDatasGeneration.clear();  // as in a new run
      MainController::playerdata->playerCurrentStation = seed;
      MainController::playerdata->currentDays = DateTime::of(2021, 1, 1 + seed % 3 * 7);
      saveTogether([&] {
        for (const Ref<CareerWeekClassData>& card : MainController::careerInfo->weekClassDatas) {
          if (!card->chapterTypeClass || !ChapterWeekScreenController::IsAvailableToPlay(*card)) continue;
          if (seed % 2 == 0) card->chapterTypeClass->lastAssignedTripId = 0;
          career::generateWeek(*card);
          expectDrivable(*card);
          generated.insert(card->chapterName);
        }
      });
      ASSERT_FALSE(HasFailure()) << "seed " << seed;
    }
    EXPECT_EQ(generated.contains(Kind::Vande_Bharat), isFull);
    if (isFull) {
      EXPECT_EQ(static_cast<int>(generated.size()), MainController::careerInfo->weekClassDatas.count() - 1)
          << "all but the shunting yard";
    }
  }
}

TEST_F(Generation, ANewcomerHasATripWhenNoServiceDrewTheirCoach) {
  generate(Kind::Normal);
  for (const career::Level& level : MainController::expressInfo->allLevelDatasGeneration)
    level->coachId = TrainCoach::Classic_Rajdhani;
  EXPECT_TRUE(career::isOwned(career::trainOf(generate(Kind::Normal).coachId)));
}

TEST_F(Generation, ATrainSetNeverHaulsAChaptersCoaches) {
  for (const career::Train& part : {career::trainOf(TrainEngine::Train_18), career::trainOf(TrainCoach::VandeBharat)})
    for (auto& step : MainController::builderData->GetBuilderData(part->id)->_builderRequirementData)
      step.bought = true;
  generate(Kind::Normal);
  for (const career::Level& level : MainController::expressInfo->allLevelDatasGeneration)
    if (level->coachId != TrainCoach::VandeBharat) level->coachId = TrainCoach::Classic_Rajdhani;  // not owned
  for (int round = 0; round < 8; ++round)
    for (Kind kind : {Kind::Express, Kind::NewTopSpeed_Competitive, Kind::Brake_Competitive, Kind::CLW}) {
      const GameDataForCareerWeekDays& day = generate(kind);
      ASSERT_NE(day.coachId, TrainCoach::VandeBharat) << nameOf(kind);
      ASSERT_TRUE(career::isOwned(career::trainOf(day.coachId))) << nameOf(kind);
      ASSERT_FALSE(day.availableEngineId.contains(TrainEngine::Train_18)) << nameOf(kind);
    }
}

TEST_F(Generation, EachKindShapesItsTripAndLeavesTheServicesAlone) {
  MainController::instance->FreeMode();
  MainController::playerdata->playerCurrentStation = career::stationIdOf(StationName::Howrah);
  EXPECT_EQ(way(generate(Kind::Normal)), "Howrah Kharagpur") << "one leg in the first week";
  EXPECT_EQ(generate(Kind::Normal).stationList[0]->city->cityId, StationName::Kharagpur) << "it carries on";
  EXPECT_EQ(way(generate(Kind::chainPull)), "Howrah Kharagpur");
  EXPECT_EQ(way(generate(Kind::RoundTrip)), "Howrah Kharagpur Howrah");
  EXPECT_EQ(way(generate(Kind::RoundTrip)).rfind("Kharagpur", 0), 0u) << "from where the last one turned";
  EXPECT_EQ(way(generate(Kind::Maintenance)), "Arakkonam Vaaniyambadi");
  EXPECT_EQ(way(generate(Kind::TopSpeed_Competitive)), "Chennai Arakkonam");
  EXPECT_EQ(way(generate(Kind::NewTopSpeed_Competitive)), "Chennai Arakkonam");

  MainController::playerdata->currentDays = DateTime::of(2021, 1, 3);
  const GameDataForCareerWeekDays brake = generate(Kind::Brake_Competitive);
  EXPECT_EQ(way(brake), "Arakkonam Vaaniyambadi");
  EXPECT_EQ(std::tuple(brake.stopsCount, brake.inGameMoney, brake.aiCount, brake.isNewLever, brake.coachId),
            std::tuple(3, 300, 0, true, TrainCoach::ICF_Blue));
  EXPECT_TRUE(brake.time >= 10 && brake.time <= 15);

  const GameDataForCareerWeekDays nonStop = generate(Kind::NonStop);
  EXPECT_GE(nonStop.stationList.count(), 4);
  for (int i = 1; i + 1 < nonStop.stationList.count(); ++i)
    EXPECT_NE(nonStop.stationList[i]->stopState, StopState::none) << "it calls only where it turns or changes route";
  EXPECT_GE(generate(Kind::LongTrain).no_of_Coaches, 12);
  EXPECT_GE(generate(Kind::Freight).no_of_Coaches, 12);
  EXPECT_EQ(generate(Kind::BHEL).engineId, TrainEngine::WCAM_3);

  for (const career::Level& level : MainController::expressInfo->allLevelDatasGeneration) {
    const ExpressData& service = *MainController::expressInfo->expressDatas[level->expressIndex];
    EXPECT_TRUE(service.expressTypeData->trainCoaches.contains(level->coachId));
    EXPECT_EQ(level->engineId, service.trainEngines);
    EXPECT_EQ(level->aiCount, -1);
    EXPECT_LT(level->no_of_Coaches, 6) << "a service that asks for more never gets 6 to 15 at the highest quality";
    EXPECT_GE(level->stationList.count(), 3);
    EXPECT_EQ(CommonGenerationBasedOnWeek::TotalStopCount(level->stationList), level->stationList.count() - 2);
  }
}

TEST_F(Generation, WhatOtherKindsOfChaptersMayDrawFrom) {
  using Common = ChapterGenerationCommon;
  for (auto [wanted, begin] : {std::pair{5, 5}, {-1, 3}, {8, 3}})
    EXPECT_EQ(Common::SelectionStartingStation({3, 5}, wanted), begin);
  std::set<int> lengths;
  for (int draw = 0; draw < 200; ++draw) {
    const List<int> days = Common::DaysShedules();
    const std::set<int> different(days.begin(), days.end());
    ASSERT_TRUE(different.size() == days.size() && *different.begin() >= 0 && *different.rbegin() <= 6);
    lengths.insert(days.count());
  }
  EXPECT_EQ(lengths, (std::set{1, 2, 3}));

  // A way back, from the far end.
  const career::Stops drawn = generate(Kind::Normal).stationList;
  const career::Stops way = Common::GetStationList(drawn.front()->station_id, drawn.back()->station_id);
  const career::Stops back =
      Common::GetStationListToBasedOnStopCount(way.front()->station_id, way.back()->station_id, 1);
  ASSERT_EQ(back.count(), way.count());
  for (int i = 0; i < way.count(); ++i) EXPECT_EQ(back[i]->station_id, way[way.count() - 1 - i]->station_id);
  EXPECT_TRUE(Common::IsAvailableCities(way, {way.back()->city->cityId}));
  EXPECT_FALSE(Common::IsAvailableCities(way, {}));
}

TEST_F(Generation, ADayCanBeTakenBackAndABrokenWeekIsDropped) {
  generate(Kind::Normal);
  CommonGenerationBasedOnWeek::IsErrorOccured();
  ASSERT_EQ(week().count(), 7) << "nothing is wrong with it";
  using Strip = ChapterScreenController;
  for (auto [isPlayed, isShown] : {std::pair{false, false}, {true, false}, {true, true}}) {
    week()[2]->isPlayedAlready = isPlayed;
    week()[2]->isCompletionUiAlready = isShown;
    EXPECT_EQ(Strip::IsCompletionCard(), !isPlayed || isShown);
  }
  EXPECT_TRUE(Strip::IsAutoPlayable(1) && !Strip::IsAutoPlayable(2));

  CommonGenerationBasedOnWeek::RemovedSelectionDayData(1);
  EXPECT_TRUE(week()[0] && !week()[1]);
  week()[3]->isAssignDay = false;
  CommonGenerationBasedOnWeek::IsErrorOccured();
  EXPECT_TRUE(week().empty());
}

TEST_F(Generation, LoyaltyRisesForOneEngineAndOrdersItLast) {
  ChapterGenerationCommon& common = *MainController::careerInfo->chapterGenerationCommon;
  common.onOpen();
  common.LoyalityEnginesAddValue(101);
  common.LoyalityEnginesAddValue(102);
  EXPECT_EQ(
      common.LoyalityArrangement({101, 102, 103}, MainController::trainAllLoyaltyData->trainEngineLoyaltyDatas, false),
      (List<int>{103, 101, 102}));
  common.LoyalityCoachAddValue(201);
  common.LoyalityCitiesAddValue(common.routeIdList[1]);
  const auto sum = [](const List<TrainLoyaltyData>& all) {
    return std::accumulate(all.begin(), all.end(), 0,
                           [](int sum, const auto& each) { return sum + each.lovaltyValue; });
  };
  EXPECT_EQ(sum(MainController::trainAllLoyaltyData->trainCoachLoyaltyDatas), common.coachIdList.count());
  EXPECT_EQ(sum(MainController::trainAllLoyaltyData->citiesLoyaltyDatas), common.routeIdList.count());
}

}  // namespace
