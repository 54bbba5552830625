// What the chapter generators draw their trips from: stop lists out of the city graph, start hours, weathers and train
// lengths.
#pragma once

#include "career/CareerTools.h"
#include "content/RewardVocabulary.h"

class AssetBundleClass;
class CityClass;
class CoachClass;
class EngineClass;
struct TrainLoyaltyData;

class ChapterScreen : public Component {
 public:
  int chapterLevelCount = 0;

  virtual void onClose() {}
  virtual void onOpen() {}
  virtual void onBackButtonPressed() {}
  virtual void onNextButtonPressed() {}
  // The game does not use these four.
  virtual void OnDataAssign() {}
  virtual void StationGeneration(int /*stationStation*/, int /*levelCount*/) {}
  virtual void EngineGeneration(int /*engineId*/) {}
  virtual void CoachGeneration(int /*coachId*/) {}

  DESCRIBED(ChapterScreen)
};

class ChapterGenerationCommon : public ChapterScreen {
 public:
  int timerIndex = 2;  // one express level in so many may start at any hour; drawn with the levels

  // Stop lists, made anew for each call. They throw an Error if the graph has no such route. -------------------------
  static career::Stops GetStationList(int fromId, int toId);
  static career::Stops GetInBetweenStation(int fromId, int to);
  static career::Stops ToandFromBasedOnStopCount(int fromId, int stopCount);  // to one of that many nearby cities
  static career::Stops GetStationListToBasedOnStopCount(int fromId, int toId, int StopCount);  // from its end
  // A trip from the current city with that many stops, as far as the graph allows. With named cities: a trip out of the
  // current city if it is one of them, otherwise the whole way to one of them.
  static career::Stops GetThrough_StopCountStationList(int stopCount, int currentCities,
                                                       const List<StationName>& stationNames = {});
  static bool IsCurrentStation(int currentCities, const List<StationName>& stationNames);
  static int GetStationId(int currentCities, const List<StationName>& stationNames);  // another one, by chance

  // Draws -------------------------------------------------------------------------------------------------------------
  float TimerData(int index) const;  // a start hour
  static int WeatherData();          // never snow
  static int NumberOfCoach(float coachCount, bool isSpecial);

  // The game does not use the rest. -----------------------------------------------------------------------------------
  List<Ref<AssetBundleClass>> engineList, coachList;
  List<Ref<EngineClass>> engineClassList;
  List<Ref<CoachClass>> coachClassList;
  List<Ref<CityClass>> routeList;
  List<int> engineIdList, coachIdList, routeIdList;

  static int SelectionStartingStation(const List<int>& stationList, int stationId);
  // Whether a stop lies in a named city; in the year's first week that city's routes must also be built in.
  static bool IsAvailableCities(const career::Stops& cities, const List<StationName>& stationInBetweenStops);
  static CareerGenerationType ChapterType(const List<CareerGenerationType>& careerTypes);
  static List<int> DaysShedules();  // one to three different weekdays
  static DrivingPermitType weatherType(int id);
  static bool AssetDownload(Ref<AssetBundleClass> asset);  // whether it is built in

  void onOpen() override;  // completes the loyalty record and fills the lists
  void Initialized();
  void GetEngineList();
  void GetCoachList();
  void GetCityList();
  // The entry with this id gains the number of catalogue entries; all others lose 1, down to 0.
  void LoyalityEnginesAddValue(int id) const;
  void LoyalityCoachAddValue(int id) const;
  void LoyalityCitiesAddValue(int id) const;
  // Those ids, the least loyal first.
  static List<int> LoyalityArrangement(const List<int>& TrainId, List<TrainLoyaltyData> tempLoyaltyData, bool isLog);

  DESCRIBED(ChapterGenerationCommon)
};

// Kinds of chapters without behaviour. The game does not use them.
class CustomModeChapterGeneration : public ChapterScreen {
 public:
  void CustomCalledGenerationCalled() {}
  DESCRIBED(CustomModeChapterGeneration)
};
class CoupleDeCoupleChapterGeneration : public ChapterScreen {
 public:
  DESCRIBED(CoupleDeCoupleChapterGeneration)
};
class ExpertDriverChapterGeneration : public ChapterScreen {
 public:
  DESCRIBED(ExpertDriverChapterGeneration)
};
class GoodsChapterGeneration : public ChapterScreen {
 public:
  DESCRIBED(GoodsChapterGeneration)
};
class LongRouteChapterGeneration : public ChapterScreen {
 public:
  DESCRIBED(LongRouteChapterGeneration)
};
