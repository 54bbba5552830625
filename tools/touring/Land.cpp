// The land, two stretches for each route: every station and three places on every leg by day, and the first leg at
// other hours and in other weathers.
#include "Tour.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "platform/atmosphere/Sky.h"
#include "platform/atmosphere/Weather.h"
#include "presentation/cameras/CameraController.h"
#include "trip/RunLeg.h"
#include "trip/cab/CabObject.h"

namespace {

using enum StationName;

// Pictures the land along each route from a camera of its own, with the controls hidden. A Route
// makes two stretches from one pair of stations: showByDay visits every station and runs every
// leg, showAllHours stays on the first leg and changes hour and weather. Both give a list of shots
// to showLeg, which runs the train and calls take at each place; take sets the sky and calls
// picture. standAtPlatform must come first, since the rest reads the running trip.
constexpr float kmh = 600;
constexpr int clear = 0, fewClouds = 1, fog = 5, lightRain = 6, heavyRain = 7;  // the sky's presets

// The camera's place and its target, relative to the engine and facing the way it runs.
struct Viewpoint {
  const char* name;
  Vector3 from, to;
};
// The last number of each place lies along the way the train runs: overStation stands 34 behind
// the engine and looks 40 ahead, onPlatform stands 14 ahead and looks back.
constexpr Viewpoint driver{"ahead", {0, 1.6f, 6}, {0, 1.6f, 50}}, beside{"beside", {-4.5f, 5, -22}, {4, 2, 30}},
    above{"above", {14, 40, -60}, {0, 0, 50}}, overStation{"station", {0, 11, -34}, {0, 3, 40}},
    onPlatform{"platform", {0.7f, 2.2f, 14}, {0, 1.5f, -30}};

// Without the driving controls.
void picture(Tour& tour, const std::string& subject, const Viewpoint& view) {
  const SceneObject& engine = *Game::player;
  // A train that does not run forward gets a half turn, so that a place at 6 is still ahead of it,
  // though at -6 in the engine's own terms.
  const bool runsBackwards = RunningTrip::driver().trainController->direction != Direction::forward;
  const Quaternion heading = engine.rotation() * rotationOf({0, runsBackwards ? 180.0f : 0, 0});
  const Ref<Camera> camera = SceneObject::make("tour camera")->add<Camera>();
  camera->drawOrder = 100;
  camera->far = RunningTrip::hub().cameraController->farRange();
  camera->object().setPosition(engine.position() + heading * view.from);
  camera->object().lookAt(engine.position() + heading * view.to);
  // Canvases that belong to the world stay visible as part of the land. The others are kept in
  // this list, and the same list turns them on again, so one that was hidden before stays hidden.
  List<Canvas*> controls = Canvas::shown();
  std::erase_if(controls, [](const Canvas* canvas) { return canvas->outermost().place == CanvasPlace::world; });
  for (Canvas* canvas : controls) canvas->setEnabled(false);
  tour.picture(subject + "-" + view.name);
  for (Canvas* canvas : controls) canvas->setEnabled(true);
  camera->object().destroyNow();
}

void standAtPlatform(Tour& tour, const TripPlan& plan) {
  tour.startTrip(plan);
  if (!RunningTrip::startEngine()) throw Error("The train does not get ready to leave");
  tour.view(CameraPermitType::Driver);
}

void showStation(Tour& tour, StationName station, StationName towards) {
  standAtPlatform(tour, {.via = {station, towards}});
  for (const Viewpoint& view : {overStation, onPlatform}) picture(tour, nameOf(station), view);
}

// With the defaults a shot that names only subject and view is taken at ten in clear weather, as
// all those by day are.
struct Shot {
  std::string subject;
  Viewpoint view;
  float hour = 10;
  int weather = clear;
};

void take(Tour& tour, const Shot& shot) {
  Sky::current()->hour = shot.hour;
  Weather::current()->change(shot.weather);
  // Brings the change of weather to its end at once; the frame after it lets the new hour and sky
  // take effect before the picture.
  Weather::current()->finishChange();
  runFrame();
  picture(tour, shot.subject, shot.view);
}

// The places are spread evenly over the leg, up to the next town.
void showLeg(Tour& tour, const List<Shot>& shots) {
  // The shots share the first 87 percent of the leg: three fall at about 22, 44 and 65 percent,
  // nine at 8.7 percent and its multiples up to 78.
  constexpr float openShare = 0.87f;
  const float length = RunningTrip::driver().GetNextStationDistance();
  int taken = 0;
  runLeg(kmh, [&] {
    runFrame();
    const float covered = 1 - RunningTrip::driver().GetNextStationDistance() / length;
    // The count is tested first, which keeps the index in range once all shots are taken. One call
    // takes one shot at most.
    if (taken < shots.count() && covered > openShare * float(taken + 1) / float(shots.count() + 1))
      take(tour, shots[taken++]);
  });
  if (taken < shots.count()) throw Error("The train does not reach the end of the leg");
}

// Callers rely on both ends being in the list and on its order: the second entry ends the first
// leg, and the last but one is the neighbour of the last.
List<StationName> stationsBetween(StationName first, StationName last) {
  Routeinfo& graph = *MainController::routeInfo;
  const auto id = [&](StationName name) { return graph.GetCityClassFromStationName(name)->stationid; };
  List<StationName> stations;
  for (const Ref<CityClass>& city : graph.GetInBetweenCityClass(id(first), id(last))) stations.add(city->cityId);
  return stations;
}

template <StationName first, StationName last>
void showByDay(Tour& tour) {
  tour.startAtMenu();
  const List<StationName> stations = stationsBetween(first, last);
  for (int i = 0; i + 1 < stations.count(); ++i) {
    showStation(tour, stations[i], stations[i + 1]);
    const std::string subject = "to-" + nameOf(stations[i + 1]);
    showLeg(tour, {{subject, driver}, {subject, above}, {subject, beside}});
  }
  // The last station has no leg ahead, so its trip is planned back towards the station before it.
  showStation(tour, last, stations[stations.count() - 2]);
}

template <StationName first, StationName last>
void showAllHours(Tour& tour) {
  tour.startAtMenu();
  standAtPlatform(tour, {.via = {first, stationsBetween(first, last)[1]}});
  tour.driver.press(CabItemCategory::headLight);
  take(tour, {"dawn", overStation, 6.3f});
  take(tour, {"wet-night", onPlatform, 21, heavyRain});
  // Subject and view together name a picture, so a subject may come twice only with different
  // views. The hour need not rise along the leg, as each shot sets its own.
  showLeg(tour, {{"dawn", driver, 6.6f},
                 {"dawn", beside, 6.3f, fewClouds},
                 {"rain", driver, 10, lightRain},
                 {"rain", above, 12, heavyRain},
                 {"fog", driver, 8, fog},
                 {"dusk", beside, 18.5f, fewClouds},
                 {"dusk", driver, 18.9f},
                 {"wet-night", driver, 21, heavyRain},
                 {"night", beside, 22}});
}

template <StationName first, StationName last>
struct Route {
  // The stations are template arguments, so each pair has plain functions of its own to hand to
  // Stretch, without captures. Agra-NewDelhi thus also gives Agra-NewDelhi-all-hours.
  explicit Route(const std::string& name)
      : byDay(name, showByDay<first, last>), allHours(name + "-all-hours", showAllHours<first, last>) {}
  Stretch byDay, allHours;
};

const Route<Agra, NewDelhi> agra("Agra-NewDelhi");
const Route<Asansol, Kharagpur> asansol("Asansol-Kharagpur");
const Route<Bengalurujn, Mumbaijn> bengaluru("Bengaluru-Mumbai");
const Route<Chennai, Bengalurujn> chennai("Chennai-Bengaluru");
const Route<Howrah, Vishakapatnam> howrah("Howrah-Vishakapatnam");
const Route<S_Banihal, S_Srinagar> kashmir("Kashmir");
const Route<Kota, Jaipur> kota("Kota-Jaipur");
const Route<Mumbaijn, Vadodarajn> mumbai("Mumbai-Vadodara");
const Route<Ratlamjn, Mathurajn> ratlam("Ratlam-Mathura");
const Route<Vadodarajn, Ahmedabad> vadodaraNorth("Vadodara-Ahmedabad");
const Route<Vadodarajn, Ratlamjn> vadodaraEast("Vadodara-Ratlam");
const Route<Vishakapatnam, Chennai> vishakapatnam("Vishakapatnam-Chennai");

}  // namespace
