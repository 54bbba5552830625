// The crowds on the platforms.
#pragma once

#include "platform/platform.h"

class PlatformPeople;
class TrainData;

// stand-in: the crowd manager will fill platforms and let people board; until then no platform has a crowd
class PeopleManager : public Component {
 public:
  int current_station_id = 0, current_platform_id = 0;  // the platform filled last

  void Init() {}
  void SetPeopleInPlatforms(int station_id, int platform_id) {
    current_station_id = station_id;
    current_platform_id = platform_id;
  }
  void ClearPeopleFromPlatforms(int /*station_id*/, int /*platform_id*/) {}
  Ref<PlatformPeople> GetPlatform(int /*station_id*/, int /*platform_id*/) const { return nullptr; }
  void StaionMasterAction(Ref<PlatformPeople>, bool /*startAnim*/, const std::string& /*colour*/) {}
  void PeopleInOut(Ref<PlatformPeople>, Ref<TrainData>) {}
  void StopPeopleInOut(Ref<PlatformPeople>, Ref<TrainData>) {}

  DESCRIBED(PeopleManager)
};
