// The player's last free-drive choices.
#pragma once

#include "core/saves/SavedRecord.h"

struct EngineSelection {
  // Engine 2 is the choice until the player picks another or a save is loaded.
  int driveEngineId = 2;
  DESCRIBED_RECORD
};

struct CoachSelection {
  int driveCoachId = 0, drivePayloadId = 0;
  DESCRIBED_RECORD
};

struct ConditionSelection {
  int driveWeather = 0;
  float driveTime = 8;
  int driveTimer = 1;  // the selected time-of-day card
  DESCRIBED_RECORD
};

struct RouteSelection {
  int tripType = 0, driveFromRoute = 0, driveToRoute = 0, countryFromRoute = 0, countryToRoute = 0;
  DESCRIBED_RECORD
};

struct DriveSelection {
  int driveSelection = 1, payLoad = 0;
  DESCRIBED_RECORD
};

class DriverData : public SerializationKestrova {
 public:
  // The groups are held by value, so one save or load covers all five. A field added to a group
  // must also go into its description in the .cpp to be stored.
  EngineSelection engineSelection;
  CoachSelection coachSelection;
  ConditionSelection conditionSelection;
  RouteSelection routeSelection;
  DriveSelection driveSelection;

  void SerializedDriverData();
  void DeSerializedDriverData();

  DESCRIBED_RECORD
};
