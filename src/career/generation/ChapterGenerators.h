// The chapter generators. NormalTripChapterGeneration has the steps of a generation; every other class overrides those
// in which its kind of chapter differs.
#pragma once

#include "career/generation/CommonGenerationBasedOnWeek.h"

// A stretch of an express service, from where the chapter's last trip ended. Two stops in the year's first week.
class NormalTripChapterGeneration : public CommonGenerationBasedOnWeek {
 public:
  void Onopen() override;

  DESCRIBED(NormalTripChapterGeneration)

 protected:
  // The steps, in their order.
  virtual void AssigningStopCount();  // hands out extra stops
  virtual void CareerLevelGeneration();
  void CareerGenerationData(int currentDayIndex);
  virtual int GetCurrentCityId(int currentDays);  // the start city
  // A copy of a drivable express level: a candidate if there is one, else a substitute.
  career::Level GetgameDataForCareerLevels(int currentCities, int currentDayIndex);
  virtual bool isCandidate(const GameDataForCareerLevel& level, int currentCities, int day) const;
  virtual career::Level substitute(int day) const;
  virtual career::Stops stopsOf(const GameDataForCareerLevel& level, int day) const;
  virtual void finish(GameDataForCareerLevel& /*level*/) const {}
  virtual List<TrainEngine> enginesToDrawFrom(const GameDataForCareerLevel& /*level*/) const { return {}; }

  // What the steps are made of.
  void addExtraStops(int least, int bound);  // a draw in [least, bound) for each trip day, up to the week's cap
  // The stops from the start city on, for as long as IsAddedRouteList asks for more.
  career::Stops GetTravellingStation(const career::Stops& stationListClasses, int currentDayIndex) const;
  virtual bool IsAddedRouteList(const career::Stops& stops, int day) const;
  career::Stops byStopCount(int day, const List<StationName>& cities = {}) const;
  career::Level anyHauledLevel() const;  // not a train set
};

class GemsChallengeChapterGeneration : public NormalTripChapterGeneration {
 public:
  DESCRIBED(GemsChallengeChapterGeneration)

 protected:
  void AssigningStopCount() override;
};

// The base of the chapters that get their extra stops in the year's first week too.
class FullLengthChapterGeneration : public NormalTripChapterGeneration {
 public:
  DESCRIBED(FullLengthChapterGeneration)

 protected:
  void AssigningStopCount() override { addExtraStops(1, 3); }
  career::Stops stopsOf(const GameDataForCareerLevel& level, int day) const override;
};

// Chapters about a train ----------------------------------------------------------------------------------------------

// With one of trainCoachBasedPerWeek.
class ExpressBasedLevelChapterGeneration : public FullLengthChapterGeneration {
 public:
  bool IsAvailableCoach(const GameDataForCareerLevel& level) const;
  List<TrainCoach> ReturnAvailableCoachs() const { return career::owned(trainCoachBasedPerWeek); }

  DESCRIBED(ExpressBasedLevelChapterGeneration)

 protected:
  bool isCandidate(const GameDataForCareerLevel& level, int currentCities, int day) const override;
  career::Level substitute(int day) const override;
};

class GoodBasedChapterGeneration : public ExpressBasedLevelChapterGeneration {
 public:
  DESCRIBED(GoodBasedChapterGeneration)

 protected:
  void finish(GameDataForCareerLevel& level) const override;
};

// With one of trainEngineBasedPerWeek.
class EngineBasedChapterGeneration : public FullLengthChapterGeneration {
 public:
  bool IsAvailableEngine(const GameDataForCareerLevel& level) const;
  List<TrainEngine> ReturnAvailableEngine() const { return career::owned(trainEngineBasedPerWeek); }
  List<TrainEngine> IsAvailableEngineForCareerGeneration(const GameDataForCareerLevel& level) const;

  DESCRIBED(EngineBasedChapterGeneration)

 protected:
  bool isCandidate(const GameDataForCareerLevel& level, int currentCities, int day) const override;
  career::Level substitute(int day) const override;
  List<TrainEngine> enginesToDrawFrom(const GameDataForCareerLevel& level) const override;
};

// Twelve to fifteen coaches, for as far as the service finds long platforms.
class LongTrainChapterGeneration : public FullLengthChapterGeneration {
 public:
  int GetPlatformAvailableCities() const;  // a city with long platforms, next to the start city if there is one

  DESCRIBED(LongTrainChapterGeneration)

 protected:
  int GetCurrentCityId(int currentDays) override;
  bool IsAddedRouteList(const career::Stops& stops, int day) const override;
  void finish(GameDataForCareerLevel& level) const override;
};

// Chapters about a way ------------------------------------------------------------------------------------------------

class NonStopTrainChapterGeneration : public NormalTripChapterGeneration {
 public:
  DESCRIBED(NonStopTrainChapterGeneration)

 protected:
  void AssigningStopCount() override { addExtraStops(2, 4); }
  void CareerLevelGeneration() override;
  career::Stops stopsOf(const GameDataForCareerLevel&, int day) const override { return byStopCount(day); }
};

class RoundTripChapterGeneration : public FullLengthChapterGeneration {
 public:
  static career::Stops RoundTripClass(career::Stops tempListStation);  // A B C becomes A B C B A

  DESCRIBED(RoundTripChapterGeneration)

 protected:
  void finish(GameDataForCareerLevel& level) const override { level.stationList = RoundTripClass(level.stationList); }
};

// Around stationParticularStopId; the first trip of a run starts in one of stationInBetweenStops.
class SelectedCityTripChapterGeneration : public FullLengthChapterGeneration {
 public:
  int StartingStation() const;
  bool IsAvailableStation(const career::Stops& currentStationList) const;  // it holds the particular station

  DESCRIBED(SelectedCityTripChapterGeneration)

 protected:
  int GetCurrentCityId(int currentDays) override;
  bool isCandidate(const GameDataForCareerLevel& level, int currentCities, int day) const override;
  career::Level substitute(int day) const override;
  bool IsAddedRouteList(const career::Stops& stops, int day) const override;
  career::Stops stopsOf(const GameDataForCareerLevel& level, int day) const override;
};

// The whole way to one of stationInBetweenStops, or out of it.
class TravelThroughChapterGeneration : public FullLengthChapterGeneration {
 public:
  DESCRIBED(TravelThroughChapterGeneration)

 protected:
  bool isCandidate(const GameDataForCareerLevel& level, int currentCities, int day) const override;
  career::Stops stopsOf(const GameDataForCareerLevel& level, int day) const override;
};

// Missions and contests -----------------------------------------------------------------------------------------------

// From stationParticularStopId to the first of stationInBetweenStops, on an empty line.
class MaintenanceChapterGeneration : public FullLengthChapterGeneration {
 public:
  career::Stops GetNextStationId() const;

  DESCRIBED(MaintenanceChapterGeneration)

 protected:
  int GetCurrentCityId(int) override { return career::stationIdOf(stationParticularStopId); }
  career::Stops stopsOf(const GameDataForCareerLevel&, int) const override { return GetNextStationId(); }
  void finish(GameDataForCareerLevel& level) const override { level.aiCount = 0; }
};

// One leg from the player's station, on an empty line.
class ChainEventBasedChapterGeneration : public FullLengthChapterGeneration {
 public:
  DESCRIBED(ChainEventBasedChapterGeneration)

 protected:
  int GetCurrentCityId(int currentDays) override;
  career::Stops stopsOf(const GameDataForCareerLevel& level, int day) const override;
  void finish(GameDataForCareerLevel& level) const override { level.aiCount = 0; }
};

// From the first to the last of stationInBetweenStops, the same for every player.
class ComputiveChapterGeneration : public ExpressBasedLevelChapterGeneration {
 public:
  DESCRIBED(ComputiveChapterGeneration)

 protected:
  career::Stops stopsOf(const GameDataForCareerLevel& level, int day) const override;
  void finish(GameDataForCareerLevel& level) const override;
};

// Chennai to Arakkonam, by day and on an empty line.
class TopSpeedCHallengeController : public NormalTripChapterGeneration {
 public:
  DESCRIBED(TopSpeedCHallengeController)

 protected:
  void AssigningStopCount() override;
  int GetCurrentCityId(int) override { return career::stationIdOf(StationName::Chennai); }
  career::Level substitute(int) const override { return anyHauledLevel(); }
  career::Stops stopsOf(const GameDataForCareerLevel& level, int day) const override;
  void finish(GameDataForCareerLevel& level) const override;
};

// The same from Arakkonam to Vaaniyambadi.
class BrakeEventChapterGeneration : public TopSpeedCHallengeController {
 public:
  DESCRIBED(BrakeEventChapterGeneration)

 protected:
  career::Stops stopsOf(const GameDataForCareerLevel& level, int day) const override;
};
