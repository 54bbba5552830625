#include "network/Routeinfo.h"

DESCRIPTION(Routeinfo, Component, cities)

Ref<CityClass> Routeinfo::GetCityClassFromID(int id) const {
  for (const Ref<CityClass>& city : cities)
    if (city->stationid == id) return city;
  return nullptr;
}

Ref<CityClass> Routeinfo::GetCityClassFromStationName(StationName stationName) const {
  for (const Ref<CityClass>& city : cities)
    if (city->cityId == stationName) return city;
  return nullptr;
}

Asset<Texture> Routeinfo::GetThumbnail(int id) {
  return iconSet(routeInfoController, "InfoIcon/RouteCityIcon").GetThumbnailIcon(id);
}

Asset<Texture> Routeinfo::GetThumbnail(int id, int type) {
  return iconSet(routeInfoController, "InfoIcon/RouteCityIcon").GetThumbnailIcon(id, type);
}
