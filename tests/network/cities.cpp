/*
 * Checks the route catalogue placed from Tvq_Info/routeinfo: how many cities a way has, which
 * station comes next, where a line ends, and in which direction neighbouring cities are left and
 * reached. The fixture places a new catalogue for each test and destroys it afterwards.
 */
#include <gtest/gtest.h>

#include "network/Routeinfo.h"

namespace {

struct Cities : testing::Test {
  Ref<SceneObject> catalogue;
  Ref<Routeinfo> routes;

  Cities() {
    Scene::make("cities")->makeCurrent();
    catalogue = place("Tvq_Info/routeinfo");
    routes = catalogue->find<Routeinfo>();
  }
  ~Cities() override { catalogue->destroyNow(); }
};

TEST_F(Cities, AreReachedFromAllOthersOnTheirLines) {
  ASSERT_EQ(routes->cities.count(), 32);
  struct Trip {
    const char *from, *to;
    int cities;  // 0: a train would have to turn round on its way
  };
  for (const Trip& trip :
       {Trip{"Chennai", "Bengalurujn", 4}, Trip{"NewDelhi", "Howrah", 26}, Trip{"Jaipur", "Mumbaijn", 11},
        Trip{"Ahmedabad", "Chennai", 14}, Trip{"Ahmedabad", "Godhra", 0}, Trip{"Agra", "Jaipur", 0}}) {
    int from = catalogue->child(trip.from)->find<CityClass>()->stationid;
    int to = catalogue->child(trip.to)->find<CityClass>()->stationid;
    // Both ends are counted, so a way of 4 has two cities in between. The way back must have the
    // same number.
    EXPECT_EQ(routes->GetInBetweenCityClass(from, to).count(), trip.cities) << trip.from << " to " << trip.to;
    EXPECT_EQ(routes->GetInBetweenCityClass(to, from).count(), trip.cities) << trip.to << " to " << trip.from;
  }
  EXPECT_EQ(routes->GetNextStationId(true, 26, 9), 25);
  EXPECT_EQ(routes->GetNextStationId(true, 18, 14), 0);
  EXPECT_TRUE(routes->checkIfEndStation(32));
  EXPECT_FALSE(routes->checkIfEndStation(3));
}

TEST_F(Cities, LieAsTheTracksLeadThere) {
  for (const Ref<CityClass>& city : routes->cities)
    for (const CityConnectionData& way : city->next_cities) {
      // A connection in next_cities is run forward at both of its ends; taken from the other city,
      // the same connection is run backward at both.
      MapDirection there = routes->getMapDirection(city->stationid, way.City->stationid);
      MapDirection back = routes->getMapDirection(way.City->stationid, city->stationid);
      EXPECT_EQ(there.text(), "leaveDir: forward\t reachDir: forward") << city->object().name();
      EXPECT_EQ(back.text(), "leaveDir: backward\t reachDir: backward") << city->object().name();
    }
}

}  // namespace
