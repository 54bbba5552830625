// A node of the city graph: a station city, or a junction that only joins routes.
#pragma once

#include "content/Vocabulary.h"
#include "network/RailVocabulary.h"
#include "platform/drawing/Texture.h"

class CityClass;
class RailNetworkData;

struct CityConnectionData {
  Ref<CityClass> City;
  List<int> racingPlatformID;  // where the player may start for this connection
  float timer = 0;             // how long a train takes, in hours of the trip's clock
  float distance = 0;
  DESCRIBED_RECORD
};

class CityClass : public Component {
 public:
  StateName stateName = StateName::Tamil_Nadu;
  Stations station = Stations::MAS;
  int direction = 0;  // of the last neighbours asked for: 1 forward, 0 backward
  int stationid = 0;  // the key of every look-up; -1: a junction, no station
  int permitId = 0;
  bool isPermit = false;
  int loyaltyValue = 0;
  List<int> route_id;                                     // at a junction: of each of its connections, in their order
  List<CityConnectionData> previous_cities, next_cities;  // behind and ahead on its line
  bool isAvailable = false, isAISpawn = true;
  StopState _stopState = StopState::none;
  StationName cityId = StationName::None;
  StationType _stationType = StationType::Both;
  AvailableState _availableState = AvailableState::available;
  Asset<Texture> cityIcon;
  std::string description;
  List<int> longStationPlatformId;
  Ref<RailNetworkData> _railNetworkData;

  bool checkIfCityExistsinNext(Ref<CityClass> city) const { return CityExistsinNext(city); }
  bool checkIfCityExistsinPrev(Ref<CityClass> city) const { return CityExistsinPrev(city); }
  // The connection to a neighbour; none when it is no neighbour on that side.
  const CityConnectionData* CityExistsinNext(Ref<CityClass> city) const;
  const CityConnectionData* CityExistsinPrev(Ref<CityClass> city) const;

  static float GetTimerCalculation(float distance);

  DESCRIBED(CityClass)

 protected:
  void onCreated() override;
  void onStart() override;
};
