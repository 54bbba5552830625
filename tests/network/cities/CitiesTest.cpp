/*
 * Checks Routeinfo, first on the game's own catalogue of cities and then on small lines built by
 * hand. Cities spawns the catalogue and puts new GameData and GamePlayTripData into
 * MainController, because methods such as StopStateChanged, routeIdReturn and GetNextCity are
 * given no list of stops and work on the trip stored there; tripOver() fills that trip from city
 * names. Lines needs no trip: it links CityClass objects itself to show how running directions
 * pass through a junction and that a search in a circle ends.
 */
#include <gtest/gtest.h>

#include <set>
#include <sstream>

#include "content/AssetBundleClass.h"
#include "core/start/MainController.h"
#include "garage/network/RailNetworkData.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"
#include "network/track/TrackSet.h"
#include "stage/GameData.h"
#include "trip/loading/StationAssets.h"

namespace {

std::string names(const List<Ref<CityClass>>& cities) {
  std::string names;
  for (const Ref<CityClass>& city : cities) names += (names.empty() ? "" : ", ") + city->object().name();
  return names;
}

struct Cities : testing::Test {
  Ref<SceneObject> catalogue;
  Ref<Routeinfo> routes;

  Cities() {
    Scene::make("cities")->makeCurrent();
    catalogue = spawn("Tvq_Info/routeinfo");
    routes = catalogue->find<Routeinfo>();
    MainController::_gameData = Shared<GameData>::make();
    MainController::_gamePlayTripData = Shared<GamePlayTripData>::make();
  }
  ~Cities() override { catalogue->destroyNow(); }

  Ref<CityClass> city(const std::string& name) { return catalogue->child(name)->find<CityClass>(); }
  // Replaces the trip in the shared GameData and returns a reference to that same list. A later
  // call therefore also changes what an earlier one returned, and changes of stopState through the
  // reference are seen by Routeinfo.
  const Routeinfo::Stops& tripOver(const std::string& cities) {
    Routeinfo::Stops& stops = MainController::_gameData->StationList;
    stops.clear();
    std::istringstream words(cities);
    // std::ws drops the blank after a comma but leaves those inside a name, so "Kota, Sawai
    // Madhopur" gives "Kota" and "Sawai Madhopur".
    for (std::string name; std::getline(words >> std::ws, name, ',');) {
      auto stop = Shared<StationListClass>::make();
      stop->city = city(name);
      stop->station_id = stop->city->stationid;
      stops.add(stop);
    }
    return stops;
  }
  // A story's line of its own is joined to no other.
  static bool areJoined(const CityClass& a, const CityClass& b) {
    // Comparing the first route id is enough for two cities of one line; a pair from different
    // lines needs both to be available.
    return a.route_id[0] == b.route_id[0] ||
           (a._availableState == AvailableState::available && b._availableState == AvailableState::available);
  }
  static std::string states(const Routeinfo::Stops& stops) {
    std::string states;
    for (const auto& stop : stops) states += (states.empty() ? "" : " ") + nameOf(stop->stopState);
    return states;
  }
};

// From every city to every other, on rails that the trip has: a new route is only loaded where the stops say so.
TEST_F(Cities, AreReachedFromAllOthers) {
  ASSERT_GE(routes->cities.count(), 32);
  for (const Ref<CityClass>& from : routes->cities)
    for (const Ref<CityClass>& to : routes->cities) {
      if (from == to || !areJoined(*from, *to)) continue;
      SCOPED_TRACE(names({from, to}));
      // The way found becomes the current trip, and stops refers to it, so the states that
      // StopStateChanged writes below can be read here.
      auto& stops = MainController::_gameData->StationList =
          routes->GetInBetweenStation(from->stationid, to->stationid);
      ASSERT_GE(stops.count(), 2);
      EXPECT_EQ(names({stops[0]->city, stops.back()->city}), names({from, to}));
      routes->StopStateChanged();
      MainController::_gamePlayTripData->currentStationIndex = 0;
      // The route is asked for at the first stop and again where the state is change. In between
      // it stays as it is, so both cities of every pair up to the next change must lie on it. The
      // loop ends one short of the last stop because it looks at pairs.
      for (int i = 0, route = -1; i + 1 < stops.count(); ++i) {
        Ref<CityClass> here = stops[i]->city, next = stops[i + 1]->city;
        if (i == 0 || stops[i]->stopState == StopState::change) route = routes->routeIdReturn(i);
        ASSERT_TRUE(here->checkIfCityExistsinNext(next) || here->checkIfCityExistsinPrev(next));
        ASSERT_TRUE(here->route_id.contains(route) && next->route_id.contains(route)) << names({here, next});
        ASSERT_NE(stops[i]->stopState, StopState::rotate) << names({here});
      }
    }
  EXPECT_EQ(names(routes->GetInBetweenCityClass(1, 5)), "Chennai, Arakkonam, Vaaniyambadi, Bengaluru");
  EXPECT_EQ(names(routes->GetInBetweenCityClass(18, 14)), "Ahmedabad, Anand, Vadodara, Godhra");
  EXPECT_EQ(names(routes->GetInBetweenCityClass(1, 99)), "");
}

TEST_F(Cities, AreNotReachedWhereNoRailsLead) {
  // A connection is noted in both of its cities. Both notes have to go, or the cut would still be
  // open from one side.
  city("Pune")->next_cities.clear();
  city("Mumbai")->previous_cities.clear();
  List<Ref<CityClass>> south;
  // Traverse fills the list with what can be reached from Pune; after the cut that is one half of
  // the network.
  routes->Traverse(city("Pune"), south, 0);
  EXPECT_TRUE(south.contains(city("Chennai")) && south.contains(city("Howrah")));
  EXPECT_FALSE(south.contains(city("Mumbai")) || south.contains(city("New Delhi")));
  // A way must be missing exactly when one city is south of the cut and the other is not, or when
  // the two are not joined. The pairs include a city with itself, for which the list must not be
  // empty.
  for (const Ref<CityClass>& from : routes->cities)
    for (const Ref<CityClass>& to : routes->cities)
      EXPECT_EQ(routes->GetInBetweenCityClass(from->stationid, to->stationid).empty(),
                south.contains(from) != south.contains(to) || !areJoined(*from, *to))
          << names({from, to});
}

TEST_F(Cities, LieAsTheTracksLeadThere) {
  for (const Ref<CityClass>& city : routes->cities)
    for (const CityConnectionData& way : city->next_cities) {
      MapDirection there = routes->getMapDirection(city->stationid, way.City->stationid);
      MapDirection back = routes->getMapDirection(way.City->stationid, city->stationid);
      EXPECT_EQ(there.text(), "leaveDir: forward\t reachDir: forward") << city->object().name();
      EXPECT_EQ(back.text(), "leaveDir: backward\t reachDir: backward") << city->object().name();
    }
  EXPECT_TRUE(routes->checkIfEndStation(32));
  EXPECT_FALSE(routes->checkIfEndStation(3));
  for (const Ref<CityClass>& city : routes->cities)
    EXPECT_TRUE(city->cityIcon && routes->GetThumbnail(city->stationid, 0)) << city->object().name();
  EXPECT_FALSE(routes->GetThumbnail(99)) << "no such city";
  // The two lookups return different classes for the same station, and the id of one has to match
  // the stationid of the other.
  EXPECT_EQ(routes->GetCityClassFromRailNetworkStationName(StationName::Surat)->id,
            routes->GetCityClassFromStationName(StationName::Surat)->stationid);
}

TEST_F(Cities, AreTheStationsOfTheirRoutes) {
  for (int id = 0; id < routes->routeClass.count(); ++id) {
    Ref<SceneObject> package = findTemplate(routes->routeClass[id]->object().find<AssetBundleClass>()->local_link);
    // The station ids are read from a copy of the route's common object, which is destroyed at the
    // end of each round.
    Ref<SceneObject> route = package->find<StationAssets>()->common->copy();
    List<int> stations = route->find<TrackSetData>()->stationIDs, cities;
    for (const Ref<CityClass>& city : routes->GetCityClassesFromRouteId(id, true)) cities.add(city->stationid);
    // Only the track's ids are sorted here. The cities are compared as they come, so
    // GetCityClassesFromRouteId must give them in rising order of station id.
    std::sort(stations.begin(), stations.end());
    EXPECT_EQ(cities, stations) << route->name();
    route->destroyNow();
  }
}

TEST_F(Cities, TripsArePlannedInSeveralWays) {
  std::set<std::string> ways;
  // The plan can differ from call to call. Fifty calls gather the results in a set, which must end
  // up with both ways and no third one.
  for (int i = 0; i < 50; ++i) {
    routes->ToandFromBasedOnStopCount(city("Howrah")->stationid, 2);
    ways.insert(names(routes->GetCitiesList().cities));
  }
  EXPECT_EQ(ways, (std::set<std::string>{"Howrah, Kharagpur", "Howrah, Kharagpur, Bhubaneshwar"}));
  routes->ToBasedOnStopCount(1, 4, 0);
  // Station 1, Chennai, is where this plan ends, while ToandFromBasedOnStopCount above began its
  // ways at the city it was given.
  EXPECT_EQ(names(routes->GetCitiesList().cities), "Vaaniyambadi, Arakkonam, Chennai");
  city("Vaaniyambadi")->_availableState = AvailableState::notAvailable;
  routes->FromStationOnlyPassing(1, 5);
  EXPECT_EQ(names(routes->GetCitiesList().cities), "Chennai, Arakkonam") << "the first one that is open";
}

TEST_F(Cities, OtherTrainsStayOnTheTripsRoute) {
  using Ways = std::set<std::string>;
  // The trimmed ways depend on the trip's route: on route 2 nothing follows Vadodara, on route 4
  // the same city leads on to Ahmedabad. The city asked about is not part of its own ways.
  MainController::_gameData->route_id = 2;
  auto local = [&](const char* from, Direction direction) {
    Ways ways;  // those that part beyond the route are the same on it
    for (const RouteInfoMenu& way : routes->getAllPossibleRoutesTrimmed(city(from), direction))
      ways.insert(names(way.cities));
    return ways;
  };
  EXPECT_EQ(local("Surat", Direction::forward), Ways{"Bharuch, Vadodara"});
  EXPECT_EQ(local("Surat", Direction::backward), Ways{"Valsad, Mumbai"});
  // An empty set means that there is no way at all, not one way without cities, which would have
  // put an empty string into the set.
  EXPECT_EQ(local("Vadodara", Direction::forward), Ways()) << "the route ends there";
  MainController::_gameData->route_id = 4;
  EXPECT_EQ(local("Vadodara", Direction::forward), Ways{"Anand, Ahmedabad"});
}

TEST_F(Cities, TripsChangeRoutesAndTurnRound) {
  struct Case {
    const char *trip, *states;
  };
  // One state for each stop. At Bengaluru the trip goes on over another route, so that stop is
  // change; Arakkonam, Vaaniyambadi, Arakkonam goes back the way it came, so the middle stop is
  // rotate. A trip of one stop needs neither.
  for (const Case& trip : {Case{"Chennai, Arakkonam, Vaaniyambadi", "none none none"},
                           {"Vaaniyambadi, Bengaluru, Anantapur", "none change none"},
                           {"Arakkonam, Vaaniyambadi, Arakkonam, Chennai", "none rotate none none"},
                           {"Kota, Sawai Madhopur, Jaipur", "none change none"},
                           {"Chennai", "none"}}) {
    const Routeinfo::Stops& stops = tripOver(trip.trip);
    routes->StopStateChanged();
    EXPECT_EQ(states(stops), trip.states) << trip.trip;
  }
  const Routeinfo::Stops& stops = tripOver("Arakkonam, Vaaniyambadi, Bengaluru, Anantapur");
  stops[1]->stopState = stops[2]->stopState = StopState::skip;
  EXPECT_EQ(states(routes->UpdateCityStateRotate(stops)), "none skip change none") << "a change can't be skipped";
  // 5 is Bengaluru, where this trip leaves its first route.
  EXPECT_EQ(routes->getLastStationIDinRouteNew(stops, 0, 0), 5);
  EXPECT_EQ(routes->getLastStationIDinRouteNew(stops, 0, 3), -1);
  // One number for each of the three legs; the skipped Vaaniyambadi still divides two of them. The
  // 2680 between Arakkonam and Vaaniyambadi comes back below, where that leg is run the other way
  // and the leg without rails adds nothing.
  EXPECT_EQ(routes->TotalKilometer(stops), 2680 + 2955 + 2530);
  EXPECT_EQ(routes->TotalKilometer(tripOver("Vaaniyambadi, Arakkonam, Pune")), 2680) << "no rails between the last two";
}

TEST_F(Cities, ATripGoesFromStopToStop) {
  GamePlayTripData& trip = *MainController::_gamePlayTripData;
  const Routeinfo::Stops& stops = tripOver("Chennai, Arakkonam, Vaaniyambadi, Bengaluru, Anantapur");
  stops[1]->stopState = StopState::skip;
  EXPECT_EQ(routes->routeIdReturn(0), 0);
  // Asking for the route has also set the target. Index 1 is skipped, so the target from index 0
  // is 2, Vaaniyambadi, whose station id is 4.
  EXPECT_EQ(trip.targetStationIndex, 2);
  EXPECT_EQ(routes->GetTargetStationId(), 4);
  EXPECT_EQ(routes->GetNextStationId(false, 1, 5), 3) << "the train still passes it";
  EXPECT_EQ(routes->GetNextCity(4), city("Bengaluru"));
  // Besides returning the city after station 4, GetNextCity has moved the trip to the stop with
  // that id, index 2. As these calls change the trip, the checks depend on their order.
  EXPECT_EQ(trip.currentStationIndex, 2);
  EXPECT_EQ(routes->routeIdReturn(3), 1);
  EXPECT_EQ(routes->GetNextCity(6), nullptr) << "the trip ends there";
  EXPECT_EQ(routes->routeIdReturn(4), 0);
  stops[4]->stopState = StopState::skip;
  // With the last stop skipped there is nothing left to go to, and the answer is -1 although the
  // target index stands at 4.
  EXPECT_EQ(routes->GetTargetStation(), -1);
  EXPECT_EQ(trip.targetStationIndex, 4);

  EXPECT_EQ(routes->GetNextStationId(true, 26, 9), 25);
  // From a station to itself there is no next one, which is told by 0.
  EXPECT_EQ(routes->GetNextStationId(true, 18, 18), 0);
}

// Lines made by hand.
struct Lines : testing::Test {
  Ref<SceneObject> root;
  Ref<Routeinfo> routes;

  Lines() {
    Scene::make("lines")->makeCurrent();
    root = SceneObject::make("cities");
    routes = root->add<Routeinfo>();
  }
  ~Lines() override { root->destroyNow(); }

  Ref<CityClass> add(const char* name, int id, const List<int>& route) {
    Ref<CityClass> city = SceneObject::make(name, root)->add<CityClass>();
    city->stationid = id;
    city->route_id = route;
    routes->cities.add(city);
    return city;
  }
  // A full stop closes every way, so the text shows the number and the order of the ways as well
  // as their cities.
  std::string waysFrom(const Ref<CityClass>& city) {
    std::string ways;
    for (const RouteInfoMenu& way : routes->getAllPossibleRoutes(city, Direction::forward))
      ways += names(way.cities) + ".";
    return ways;
  }
};

TEST_F(Lines, MeetAtJunctions) {
  // From the west, the line goes on to the east; the other one that comes in there is run the other way.
  Ref<CityClass> west = add("west", 1, {1}), east = add("east", 2, {2}), north = add("north", 3, {1});
  // The junction's route ids follow the order in which the loop below links the cities: 1 for
  // west, 2 for east, 1 for north.
  Ref<CityClass> junction = add("junction", -1, {1, 2, 1}), far = add("far", 4, {1});
  // The junction has every neighbour on both of its sides. East is linked to it by its previous
  // side, west and north by their next side, so a train from west runs through north against that
  // city's own order.
  for (const Ref<CityClass>& city : {west, east, north}) {
    junction->next_cities.add({city});
    junction->previous_cities.add({city});
    (city == east ? city->previous_cities : city->next_cities).add({junction});
  }
  north->previous_cities.add({far});
  far->next_cities.add({north});

  // The search looks through the junction without naming it and leaves a running direction in the
  // cities it finds: 1 for east, entered from its previous side, and 0 for north, entered from its
  // next side.
  EXPECT_EQ(names(routes->GetNextCities(west)), "east, north");
  EXPECT_EQ(east->direction, 1);
  EXPECT_EQ(north->direction, 0);
  // Both are set to 1 first, so that the sum of 0 below proves that the two searches wrote into
  // them.
  west->direction = far->direction = 1;
  EXPECT_EQ(names(routes->GetPreviousCities(east)), "west, north");
  EXPECT_EQ(names(routes->GetPreviousCities(north)), "far");
  EXPECT_EQ(west->direction + far->direction, 0);
  // North is run against its order, so the way goes on to its previous city, far. The junction is
  // left out here, while GetInBetweenCityClass names it.
  EXPECT_EQ(waysFrom(west), "west, east.west, north, far.");
  EXPECT_EQ(names(routes->GetInBetweenCityClass(1, 4)), "west, junction, north, far");
}

TEST_F(Lines, MayGoRoundInACircle) {
  Ref<CityClass> left = add("left", 1, {0}), right = add("right", 2, {0});
  // Each city is both the next and the previous one of the other. A search that did not notice a
  // city already on its way would go round without end.
  left->next_cities = left->previous_cities = {{right}};
  right->next_cities = right->previous_cities = {{left}};
  EXPECT_EQ(waysFrom(left), "left, right.");
  EXPECT_EQ(names(routes->GetInBetweenCityClass(1, 2)), "left, right");
}

}  // namespace
