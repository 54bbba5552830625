// All platform records of a route, on the object named "PlatformCollection".
#pragma once

#include "stations/people/PlatformPeople.h"

class PlatformCollection : public Component {
 public:
  List<Ref<PlatformPeople>> platforms;

  void Init();
  // Sets the crowd range of every platform of the station. Returns the numbers of the player's platform and its nearest
  // lower and higher neighbours, ascending.
  List<int> SelectPlatformsForPeople(int station_id, int platform_id);

  DESCRIBED(PlatformCollection)
};
