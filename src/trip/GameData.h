// The trip to play, and the trip as it runs.
#pragma once

#include "career/GameDataForCareerWeekDays.h"
#include "core/saves/SavedRecord.h"
#include "network/cities/StationListClass.h"

// stand-in: the trip's own code will bring the rest of both records
class GameData : public SerializationKestrova {
 public:
  List<Shared<StationListClass>> StationList_;    // the stops in travel order
  int route_id = 0, engine_id = 0, coach_id = 0;  // no coach: 0 or less
  int weather = 0;
  TripType _tripType = TripType::OneWay;
  float timer = 0;  // the start hour

  DESCRIBED_RECORD
};

class GamePlayTripData : public SerializationKestrova {
 public:
  int currentStationIndex = 0, targetStationIndex = 0;
  Shared<GameDataForCareerWeekDays> _gameDataForCareerWeekDays;  // the day that is played, in career and seasons
};
