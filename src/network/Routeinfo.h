// The route catalogue: the graph of all cities.
#pragma once

#include "content/IconInfoController.h"
#include "network/CityClass.h"

class Routeinfo : public Component {
 public:
  Ref<IconInfoController> routeInfoController;
  List<Ref<CityClass>> cities;

  // The first city in the list that has it; none when there is none.
  Ref<CityClass> GetCityClassFromID(int id) const;
  Ref<CityClass> GetCityClassFromStationName(StationName stationName) const;

  Asset<Texture> GetThumbnail(int id);
  Asset<Texture> GetThumbnail(int id, int type);

  DESCRIBED(Routeinfo)
};
