// The timetable, the clock, and the start of a trip from a level.
#include <gtest/gtest.h>

#include <map>

#include "career/CareerGenerationData.h"
#include "content/EngineInfo.h"
#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "network/cities/Routeinfo.h"
#include "network/track/PlatformController.h"
#include "stage/Stage.h"
#include "trip/RunningTrip.h"
#include "trip/TimeData.h"
#include "trip/TripTimingData.h"
#include "trip/cab/DrivingController.h"
#include "trip/hud/TextController.h"

namespace {

// Checks the records behind a trip: the times worked out for its stops, the running clock, levels
// turned into a plan, saved layouts, and the drawing of hour and weather. The timetable and layout
// tests go no further than prepare, as they need only the plan. The level tests wait for
// everythingInitialised, because the scene fills in the values they read. Both the plan and the
// season levels are shared by the program, so a test that edits a level puts it back.
struct TripRecords : testing::Test, RunningTrip {
  static GameData& plan() { return *MainController::_gameData; }
  // Distance from the stop before to the stop with this index, so the index starts at 1.
  static float leg(int to) {
    return TripTimingData::GetNextStationDistance(plan().StationList[to - 1]->city, plan().StationList[to]->city);
  }
};

TEST_F(TripRecords, TheTimetableGivesLessTimeToALegThatSkipsAStation) {
  ASSERT_TRUE(prepare({.via = {StationName::Chennai, StationName::Bengalurujn}}));
  const auto& stops = plan().StationList;
  stops[1]->stopState = StopState::skip;
  MainController::_tripTimingData->TraverseTimeTravelCity(23.95f);

  float topSpeed = record().engineClass->GetSpecTotalValue(SpecType::TopSpeed);
  ASSERT_GT(leg(1), 0);
  EXPECT_EQ(stops[0]->arrivalTimer, 23.95f);
  // A run that passes a skipped station counts with 3 instead of 4, plus a fixed 0.016. Legs of
  // 1000 and 2000 at a top speed of 100 give 3 * 3000 / 100 / 60 = 1.5 hours, where 4 would give
  // 2.
  EXPECT_NEAR(stops[2]->arrivalTimer, stops[0]->depatureTimer + 0.016 + 3 * (leg(1) + leg(2)) / topSpeed / 60, 1e-4);
  EXPECT_NEAR(stops[3]->arrivalTimer, stops[2]->depatureTimer + 4 * leg(3) / topSpeed / 60, 1e-4);
  // The halt lasts about 0.03 to 0.06 hours, roughly 1.8 to 3.6 minutes. The skipped stop 1 is
  // left out.
  for (int i : {0, 2, 3}) EXPECT_NEAR(stops[i]->depatureTimer - stops[i]->arrivalTimer, 0.045, 0.0151);
}

TEST_F(TripRecords, TheClockWaitsForTheEngineAndPassesMidnight) {
  ASSERT_TRUE(start({.hour = 23.99f}));
  const Label& clock = *hub().textController->slot(TextTypes::time).value;
  // 23.99 hours is 23:59, and five seconds with the engine off must not move it.
  runSeconds(5);
  EXPECT_EQ(plan().timer, 23.99f);
  EXPECT_EQ(clock.text, "23:59");

  // Setting the state directly avoids the time that the starting sequence takes, so the first tick
  // can be awaited closely.
  Game::engineState = EngineState::On;
  ASSERT_TRUE(runUntil([] { return record().wholeTimer == 1; }, 1.1f));
  EXPECT_EQ(clock.text, "<b>00:00</b>");
  hub().TimerUpdateAfterReachedStation();
  EXPECT_EQ(record().targetStop().reachedTimer, 24) << "the end screen takes 0 for a missed stop";
  runSeconds(8.1f);
  // 0.032 hours is just under two minutes past midnight: the clock has begun again at 0 and does
  // not run on beyond 24.
  EXPECT_FLOAT_EQ(plan().timer, 0.032f);
}

TEST_F(TripRecords, ACareerLevelBecomesATripAndLeavesNoTraceInFreeDrive) {
  ASSERT_TRUE(game.startAtMenu());
  auto level = Shared<GameDataForCareerWeekDays>::make();
  level->engineId = TrainEngine::WAP7;
  level->coachId = TrainCoach::LHB_Rajdhani;
  level->no_of_Coaches = 12;
  level->time = 15.5f;
  level->fromPlatFormId = 2;
  // The level names stations by number: out from 1 to 3 and back to 1, which makes the middle one
  // the turning point.
  for (int station : {1, 3, 1})
    level->stationList.add(Shared<StationListClass>::make(StationListClass{.station_id = station}));
  level->stationList[1]->stopState = StopState::skip;

  // All seven days hold the same level, so it does not matter which day the trip looks up.
  MainController::careerGenerationData->weekDaysLevelDatasGeneration.assign(7, level);

  // Game time stands still, so the clock can be compared exactly with the level's hour. Loading
  // has to finish all the same.
  setTimeScale(0);
  record().StartTrip(level);
  ASSERT_TRUE(runUntil([] { return InputController::everythingInitialised; }));
  EXPECT_EQ(Game::gamemode, GameMode::career_mode);
  EXPECT_EQ(plan().timer, 15.5f);
  EXPECT_EQ(record().targetStationIndex, 1) << "a train cannot skip the station at which it turns round";
  const std::string& next = hub().textController->slot(TextTypes::upcomingStation).value->text;
  EXPECT_TRUE(next.starts_with("<b>Arakkonam</b>")) << next << ": the level gives its stops by number";
  EXPECT_EQ(Game::platform_id, 2);
  EXPECT_EQ(Game::compartment_count, 6) << "only the long-train chapter keeps its number";

  // A free trip started afterwards must not carry the career record along.
  ASSERT_TRUE(start());
  EXPECT_FALSE(record()._gameDataForCareerWeekDays);
}

TEST_F(TripRecords, ASeasonLevelNamesItsStopsAndMayStartWithTheEngineRunning) {
  ASSERT_TRUE(game.startAtMenu());
  constexpr int mapSeason = 2;  // a cinematic level without its mission ends at once
  MainController::seasonCareerData->chapterSelection = mapSeason;
  Ref<SeasonChapterLevel> level = MainController::seasonInfo->seasonChapters[mapSeason]->seasonChapterLevels[0];
  GameDataForCareerWeekDays& day = *level->playingData._gameDataForCareerWeekDays;
  // A full copy taken before the first change, which the last line of the test writes back.
  const GameDataForCareerWeekDays written = day;
  day.no_of_Coaches = 3;
  day.engineStatus = EngineState::On;
  // Here the stops come by name and have to be turned into the numbers 3 and 1 that are checked
  // below.
  day.stationList.clear();
  for (StationName name : {StationName::Arakkonam, StationName::Chennai})
    day.stationList.add(Shared<StationListClass>::make(StationListClass{.stationName = name}));

  record().StartTripForCareer(level, true);
  ASSERT_TRUE(runUntil([] { return InputController::everythingInitialised; }));
  EXPECT_EQ(record().starting_station, 3);
  EXPECT_EQ(record().ending_station, 1);
  EXPECT_EQ(Game::compartment_count, 3);
  EXPECT_EQ(hub().drivingControls, hub().drivingControlsNewLever);
  EXPECT_TRUE(runUntil([] { return driver().playerPathStatus == PlayerPathStatus::in_path; })) << "without the key";
  // stage::day() belongs to the running trip, so a change made there must not reach the level it
  // came from.
  stage::day()->isDorrAvailability = true;  // as the report on a first part does
  EXPECT_FALSE(day.isDorrAvailability) << "the next try begins as this one did";
  day = written;  // all games of this program play the same level
}

TEST_F(TripRecords, ALayoutComesBackWithItsCitiesAndADamagedOneChangesNothing) {
  ASSERT_TRUE(prepare({.coaches = 9}));
  plan().SerializedGameData("evening", "GameLayout");
  // 6 differs from the saved 9, which shows for each load whether it replaced the plan or left it
  // alone.
  plan().number_of_cars = 6;
  MainController::saveTextFile->SaveData("damaged", "no trip", "GameLayout");
  for (const char* name : {"missing", "damaged"}) plan().SerializedLoadGameData(name, "GameLayout");
  EXPECT_EQ(plan().number_of_cars, 6);

  plan().SerializedLoadGameData("evening", "GameLayout");
  EXPECT_EQ(plan().number_of_cars, 9);
  // The city is reached through the loaded stop, so it too must have been restored and not just
  // the plain numbers.
  EXPECT_EQ(plan().StationList[1]->city->cityId, StationName::Arakkonam);
}

TEST_F(TripRecords, ADrawnTripIsMostlyByDayAndUnderAClearSky) {
  std::map<int, int> weathers;
  for (int i = 0; i < 2000; ++i) {
    ++weathers[GamePlayTripData::ReturnConditionId()];
    // An argument of 100 must give an hour from 7 to 18 on every draw, and -1 one from 18 to 24.
    const float day = GamePlayTripData::ReturnTimer(100), evening = GamePlayTripData::ReturnTimer(-1);
    ASSERT_TRUE(day >= 7 && day < 18 && evening >= 18 && evening < 24) << day << ", " << evening;
  }
  EXPECT_EQ(weathers.size(), 3u);
  // Of 2000 draws about 1400 should have id 0 and 300 each of the ids 1 and 5. The margin of 0.05
  // is 100 draws, nearly five standard deviations for the largest share, so chance hardly ever
  // fails it.
  for (const auto& [id, share] : {std::pair(0, 0.7), {1, 0.15}, {5, 0.15}})
    EXPECT_NEAR(weathers[id] / 2000.0, share, 0.05) << id;
}

}  // namespace
