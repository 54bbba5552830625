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
  float timer = 0;             // running time, in hours of the trip's clock
  float distance = 0;
  DESCRIBED_RECORD
};

class CityClass : public Component {
 public:
  StateName stateName = StateName::Tamil_Nadu;
  Stations station = Stations::MAS;
  int direction = 0;  // side of the last neighbour query: 1 forward, 0 backward
  int stationid = 0;  // the lookup key; -1 for a junction
  int permitId = 0;
  bool isPermit = false;
  int loyaltyValue = 0;
  List<int> route_id;                                     // at a junction: the route of each connection, in order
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
  // Returns the connection to a neighbour on that side, or null.
  const CityConnectionData* CityExistsinNext(Ref<CityClass> city) const;
  const CityConnectionData* CityExistsinPrev(Ref<CityClass> city) const;

  static float GetTimerCalculation(float distance);

  DESCRIBED(CityClass)

 protected:
  void onCreated() override;
  void onStart() override;
};
