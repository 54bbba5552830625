// The trip to play: train, route, stops, weather and clock. The menus fill it before the driving scene opens.
#pragma once

#include "core/saves/SavedRecord.h"
#include "network/cities/StationListClass.h"
#include "stage/GamePlayTripData.h"
#include "trains/parts/SideDetect.h"

class GameData : public SerializationKestrova {
 public:
  TripType _tripType = TripType::OneWay;
  float timer = 8;  // the hour of the day: the start hour, then advanced by the game clock
  int weather = 0;
  int engine_id = 0, coach_id = 0;  // package ids; no coach: 0 or less
  int route_id = 0;
  int number_of_cars = 5;
  bool is_OnlyEngine = false, is_DoubleEngine = false, is_CouplingEngine = false, is_RoundTrip = false;
  int payloadId = -1;  // the Payload of the wagons; -1: one by chance
  int fromRouteSelection = 0, toRouteSelection = 0;
  SideDetection direction = SideDetection::Front;  // the end of the engine that leads
  List<Shared<StationListClass>> StationList;      // the stops in driving order

  // Trip layouts: this record as a named file in a folder of the player's data. A failed write throws.
  void SerializedGameData(const std::string& saveDataName, const std::string& filePath);
  // Makes the file's record the trip to play. A missing or damaged file leaves the trip as it is.
  // The game does not use it.
  void SerializedLoadGameData(const std::string& saveDataName, const std::string& filePath);

  DESCRIBED_RECORD
};
