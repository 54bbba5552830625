// The base of the chapter generators: it lays out a week of seven days, of which Tuesday has the trip, and fills that
// day from a candidate level. Its static operations answer the screens' questions about the saved week.
//
// Around it: ChapterGenerators.h decides which trip each kind of chapter gets, ChapterGenerationCommon finds stop
// lists.
#pragma once

#include <functional>

#include "career/CareerTools.h"

class CommonGenerationBasedOnWeek : public Component {
 public:
  static constexpr int totaldays = 7;

  // Authored for each chapter.
  int maximumStopsPerWeek = 7;  // no extra stops are handed out once TotalStopCount() has reached it
  int initalStopsPerWeek = 2;   // the stop count of a new day
  int minimum_no_of_Coaches = 5, maximum_no_of_Coaches = 5;  // of contests; the maximum is exclusive
  int fromPlatformId = -1, toPlatformId = -1;                // of fixed trips
  StationName stationParticularStopId = StationName::None;
  List<StationName> stationInBetweenStops;
  List<TrainCoach> trainCoachBasedPerWeek;
  List<TrainEngine> trainEngineBasedPerWeek;

  int currentStationId = 0;    // where the trip being generated starts
  int lastAssignedTripId = 0;  // where this generator's previous trip of the run ended; 0: none yet
  int minimumLevelPerWeek = 2, maximumLevelPerWeek = 5;  // trip days; every generation sets both to 1
  List<career::Level> availablegameDataForCareerLevels;  // the express levels that the player owns a train for

  // Generating --------------------------------------------------------------------------------------------------------
  virtual void Onopen() {}  // replaces the saved week with one of this chapter
  void GenerationInit(const std::function<void()>& StopAssigning);
  bool AutoGenerationForEveryLevel(int minimumLevels, int maximumLevels);
  // Appends the level of one express service, train number and direction to the express catalogue's list.
  static void CareerGeneration(int expressIndex, int expressSubIndex, bool isForward);
  // Fills the day from the level, with its pay and the stops to skip. Without engines the player chooses one later.
  static void CareerGenerationWeeklyDays(const GameDataForCareerLevel& level, int currentSelectionDay,
                                         const List<TrainEngine>& trainEngines);
  static List<int> ExtraStopCountFeeding();  // the trip days that have had no extra stops yet
  int TotalStopCount() const;

  // Levels and stop lists ---------------------------------------------------------------------------------------------
  static int TotalStopCount(const career::Stops& stationListClasses);  // calls between the first and the last stop
  static float TotalKilometer(const career::Stops& stationLists);      // in metres
  static bool AvailableStation(int cityId, const career::Stops& stationListClasses);  // the last stop doesn't count
  // Whether the level leaves that city (one of those cities), and has more stops than the day needs.
  static bool IsavailableToStopCurrentCities(const GameDataForCareerLevel& level, int CurrentCities, int day);
  static bool IsavailableToThroughStop(const GameDataForCareerLevel& level, const List<StationName>& CurrentCities,
                                       int day);
  static bool IsengineAvaliable(const List<TrainEngine>& _trainEngine);  // one of them is owned
  static bool isTrainSet(const career::Level& level);                    // its engine and coaches can't be exchanged
  static Ref<ExpressType> GetExpressType(ExpressTypeEnum expressTypeEnum);
  static float ServicingAvailable(const career::Train& train);  // the sum of its items' percentages
  static float TotalServicingAvailable(const career::Train& train);

  // The saved week ----------------------------------------------------------------------------------------------------
  static int WeekDays();               // the week of the year
  static int PercentDriven();          // of the week's trips
  static int LevelCareerGeneration();  // the first trip day that is not played; 0 if there is none
  static bool IsCompletedAllCareer();  // also true for an empty week
  static void SelectionDaysEngine(int currentSelectionDay, TrainEngine trainEngine);
  static void AssignCityClassForWeekDays();

  // The game does not use these.
  static void RemovedSelectionDayData(int calendarCardIndex);
  static void IsErrorOccured();  // empties a week that was not generated to the end

  DESCRIBED(CommonGenerationBasedOnWeek)

 private:
  void collectDrivableLevels();
};
