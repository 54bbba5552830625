// One stop of a trip.
#pragma once

#include "content/Vocabulary.h"
#include "network/RailVocabulary.h"
#include "stage/EventCustom.h"

class CityClass;
class ListOfEventItem;

struct StationListClass {
  Ref<CityClass> city;  // not saved; looked up by station_id
  StationName stationName = StationName::None;
  StopState stopState = StopState::none;
  TrainState trainState = TrainState::none;
  int coachId = 0, engineId = 0, payload = 0;
  int station_id = 0;
  bool isEngineOnly = false;
  float accuracy = 0;                                                               // distance from the stopping mark
  float reachedTimer = 0, tripStartTimer = 0, arrivalTimer = 0, depatureTimer = 0;  // hours of the trip's clock
  EventCustom eventEnumForStation = EventCustom::None;
  List<AiStationDetails> _aiDetails;
  bool isRoundTrip = false;
  std::string expressName;
  Ref<ListOfEventItem> game_event;

  DESCRIBED_RECORD
};
