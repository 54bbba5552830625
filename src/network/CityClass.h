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
  float timer = 0, distance = 0;
  DESCRIBED_RECORD
};

class CityClass : public Component {
 public:
  StateName stateName = StateName::Tamil_Nadu;
  Stations station = Stations::MAS;
  int direction = 0;
  int stationid = 0;  // the key of every look-up; -1: a junction, no station
  int permitId = 0;
  bool isPermit = false;
  int loyaltyValue = 0;
  List<int> route_id;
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

  DESCRIBED(CityClass)

 protected:
  void onCreated() override;
};
