// The land, a stretch for each route: every station and three places on every leg by day, and the route once by night
// and once in rain.
#include "Tour.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "presentation/cameras/CameraController.h"
#include "trip/RunLeg.h"
#include "trip/cab/CabObject.h"

namespace {

using enum StationName;

constexpr float kmh = 600, night = 21;
constexpr int rain = 2;  // GameData::weather

// The camera's place and its target, relative to the engine and facing the way it runs.
struct Viewpoint {
  const char* name;
  Vector3 from, to;
};
constexpr Viewpoint driver{"ahead", {0, 1.6f, 6}, {0, 1.6f, 50}}, beside{"beside", {-4.5f, 5, -22}, {4, 2, 30}},
    above{"above", {14, 40, -60}, {0, 0, 50}}, overStation{"station", {0, 11, -34}, {0, 3, 40}},
    onPlatform{"platform", {0.7f, 2.2f, 14}, {0, 1.5f, -30}};

// Without the driving controls.
void picture(Tour& tour, const std::string& subject, const Viewpoint& view) {
  const SceneObject& engine = *Game::player;
  const bool runsBackwards = RunningTrip::driver().trainController->direction != Direction::forward;
  const Quaternion heading = engine.rotation() * rotationOf({0, runsBackwards ? 180.0f : 0, 0});
  const Ref<Camera> camera = SceneObject::make("tour camera")->add<Camera>();
  camera->drawOrder = 100;
  camera->far = RunningTrip::hub().cameraController->farRange();
  camera->object().setPosition(engine.position() + heading * view.from);
  camera->object().lookAt(engine.position() + heading * view.to);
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

// The places are spread evenly over the leg, up to the next town.
void showLeg(Tour& tour, const std::string& subject, const List<Viewpoint>& views) {
  constexpr float openShare = 0.87f;
  const float length = RunningTrip::driver().GetNextStationDistance();
  int shown = 0;
  runLeg(kmh, [&] {
    runFrame();
    const float covered = 1 - RunningTrip::driver().GetNextStationDistance() / length;
    if (shown < views.count() && covered > openShare * float(shown + 1) / float(views.count() + 1))
      picture(tour, subject, views[shown++]);
  });
  if (shown < views.count()) throw Error("The train does not reach the end of " + subject);
}

template <StationName first, StationName last>
void showRoute(Tour& tour) {
  tour.startAtMenu();
  Routeinfo& graph = *MainController::routeInfo;
  const auto id = [&](StationName name) { return graph.GetCityClassFromStationName(name)->stationid; };
  List<StationName> stations;
  for (const Ref<CityClass>& city : graph.GetInBetweenCityClass(id(first), id(last))) stations.add(city->cityId);

  for (int i = 0; i + 1 < stations.count(); ++i) {
    showStation(tour, stations[i], stations[i + 1]);
    showLeg(tour, "to-" + nameOf(stations[i + 1]), {driver, above, beside});
  }
  showStation(tour, last, stations[stations.count() - 2]);
  standAtPlatform(tour, {.via = {first, stations[1]}, .hour = night});
  tour.driver.press(CabItemCategory::headLight);
  picture(tour, "night", overStation);
  showLeg(tour, "night", {driver});
  standAtPlatform(tour, {.via = {first, stations[1]}, .weather = rain});
  showLeg(tour, "rain", {beside});
}

const Stretch routes[]{
    {"Agra-NewDelhi", showRoute<Agra, NewDelhi>},
    {"Asansol-Kharagpur", showRoute<Asansol, Kharagpur>},
    {"Bengaluru-Mumbai", showRoute<Bengalurujn, Mumbaijn>},
    {"Chennai-Bengaluru", showRoute<Chennai, Bengalurujn>},
    {"Howrah-Vishakapatnam", showRoute<Howrah, Vishakapatnam>},
    {"Kashmir", showRoute<S_Banihal, S_Srinagar>},
    {"Kota-Jaipur", showRoute<Kota, Jaipur>},
    {"Mumbai-Vadodara", showRoute<Mumbaijn, Vadodarajn>},
    {"Ratlam-Mathura", showRoute<Ratlamjn, Mathurajn>},
    {"Vadodara-Ahmedabad", showRoute<Vadodarajn, Ahmedabad>},
    {"Vadodara-Ratlam", showRoute<Vadodarajn, Ratlamjn>},
    {"Vishakapatnam-Chennai", showRoute<Vishakapatnam, Chennai>},
};

}  // namespace
