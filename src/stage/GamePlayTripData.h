// The running trip: the level it came from, where the train is in the list of stops, and the results so far. Also
// starts the trips of career and seasons. Never saved.
#pragma once

#include "career/GameDataForCareerWeekDays.h"
#include "core/saves/SavedRecord.h"

class EngineClass;
class SeasonChapterLevel;

class GamePlayTripData : public SerializationKestrova {
 public:
  float sampleTimer = 0;  // the start hour, kept for a replay
  float wholeTimer = 0;   // midnights passed
  Ref<EngineClass> engineClass;
  int ending_station = 0, starting_station = 0;  // station ids
  // Indices into GameData::StationList: the stop the train stands at or last left, and the one it drives to.
  int currentStationIndex = 0, targetStationIndex = 0;
  float topSpeed = 0;                                  // km/h
  float CurrentScoreValue = 0;                         // points earned; may be negative
  int totalScoreValue = 0;                             // points that could have been earned
  float tripDuration = 0;                              // the game time at which the trip began, in seconds
  float distanceDriven = 0, everyStationDistance = 0;  // metres: of the trip, of this leg
  int platformId = 0, stationId = 0;                   // of the stop reached last
  int passengerCount = 0, totalPassengerCount = 0;
  Shared<GameDataForCareerWeekDays> _gameDataForCareerWeekDays;  // the level; none in free drive
  Ref<SeasonChapterLevel> seasonChapterLevel;                    // season trips only
  bool isLevelWon = false;                                       // talks may still follow

  StationListClass& currentStop() const;
  StationListClass& targetStop() const;

  // Starting a trip ---------------------------------------------------------------------------------------------------
  void StartTrip(Shared<GameDataForCareerWeekDays> gameDataForCareerLevel);
  void StartTripForCareer(Ref<SeasonChapterLevel> seasonCareerLevel, bool isPlayable);
  // Fills GameData from a level and opens the driving scene 0.1 s of real time later.
  void FeedPlayingData(Shared<GameDataForCareerWeekDays> gameDataForCareerLevel);
  // A stop between two calls at the same station is not skipped.
  void SkipStationHandle();
  // Resets the results and every class-wide flag that must not reach the next trip.
  void ClearFinalData();

  void TopSpeedFeed(float speed) { topSpeed = std::max(topSpeed, speed); }

  // The game does not use these two.

  // Draws a weather id: 0 in 70 % of all cases, 1 and 5 in 15 % each.
  static int ReturnConditionId();
  // Draws a start hour: from 7:00 to 17:59 in about `percentage` of 100 cases, else from 18:00 to 23:59.
  static float ReturnTimer(int percentage);
};
