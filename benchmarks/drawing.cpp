// What drawing a trip costs at quality 3: draw calls and triangles against the budget of a mid-range phone, and the CPU
// time of frames while scenery comes and goes. The driver discards all GPU work, so this needs a window but no GPU.
// That driver never frees a vertex buffer: each survey of all legs leaves the process 6 to 10 GB larger.
#include <stdlib.h>

#include <algorithm>
#include <fstream>
#include <thread>

#include "Aims.h"
#include "Drawn.h"
#include "Heap.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/OptionsData.h"
#include "network/cities/Routeinfo.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ShaderWarmUp.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "stations/stops/StationStopController.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trip/RunLeg.h"

bool openDisplay(benchmark::State& state) {
  setenv("GALLIUM_NOOP", "1", 1);
  // A virtual screen restarts when its last window closes, and refuses new ones meanwhile.
  for (int tries = 0; tries < 20; ++tries) {
    if (Display::isOpen() || Display::open({"Benchmark", 1280, 720})) return true;
    std::this_thread::sleep_for(std::chrono::milliseconds(250));
  }
  state.SkipWithError("there is no display");
  return false;
}

double megabytesInUse() { return static_cast<double>(heapBytes() + Display::gpuMemory()) / 1e6; }

namespace {

constexpr int coaches = 15, heaviestTraffic = 2;
constexpr float cameraFade = 0.5f;  // seconds until a chosen view shows

// With the longest train and the heaviest traffic. Returns as the loading screen closes.
bool openTrip(RunningTrip& trip, TripPlan plan, int level) {
  rng().seed(1);
  plan.coaches = coaches;
  plan.traffic = heaviestTraffic;
  if (!trip.prepare(plan)) return false;
  MainController::optionData->graphicsData[0].graphicsLevel = level;
  MainController::optionData->graphicsData[1].graphicsLevel = 1;  // shadows, which a new install has off
  setQuality(level);
  return trip.open();
}

void showView(CameraPermitType view) {
  RunningTrip::hub().cameraController->ChangeAngleManualRefresh(view);
  runSeconds(cameraFade);
}

// Leaves the train ready to depart.
bool enterCab(RunningTrip& trip) {
  if (!trip.startEngine()) return false;
  runSeconds(6);  // the opening view ends
  showView(CameraPermitType::Driver);
  return true;
}

// Shows every view that the player can choose; ends in the cab.
void forAllCameras(const std::function<void()>& look) {
  for (const Ref<AngleClass>& angle : CameraController::Angles(RunningTrip::hub().cameraController->permitId)) {
    showView(angle->angle);
    look();
  }
  showView(CameraPermitType::Driver);
}

struct WorstView {
  struct Most {
    double value = 0;
    std::string place;
  };
  Most drawCalls, thousandTriangles;
  Most otherDrawCalls, otherThousandTriangles;  // shadows and interface
  Most megabytes;
  std::string place;  // of the next samples

  void sampleAllCameras() {
    forAllCameras([this] { add(); });
  }

  // From the cab, from beside the engine looking back along the train, and from above. An outside view hides the cab
  // and the saloons.
  void sample() {
    add();
    RunningTrip::hub().ExteriorStateChange(ExteriorState::ON);
    const SceneObject& engine = Camera::main()->object();
    const Ref<Camera> camera = SceneObject::make("sample")->add<Camera>();
    camera->drawOrder = 100;
    camera->far = Camera::all()[0]->far;
    for (const auto& [offset, target] :
         {std::pair<Vector3, Vector3>{{-4, 1.5f, 12}, {0, 0, -30}}, {{20, 45, -70}, {0, 0, 40}}}) {
      camera->object().setPosition(engine.position() + engine.rotation() * offset);
      camera->object().lookAt(engine.position() + engine.rotation() * target);
      add();
    }
    camera->object().destroyNow();
    RunningTrip::hub().ExteriorStateChange(ExteriorState::OFF);
  }

  void add() {
    Display::capture();
    const Display::FrameStats stats = Display::frameStats();
    const auto note = [&](Most& most, double value) {
      if (value > most.value) most = {value, place};
    };
    note(drawCalls, stats.drawCalls);
    note(thousandTriangles, stats.triangles / 1000.0);
    note(otherDrawCalls, stats.shadowDrawCalls + stats.interfaceDrawCalls);
    note(otherThousandTriangles, (stats.shadowTriangles + stats.interfaceTriangles) / 1000.0);
    note(megabytes, megabytesInUse());
  }
};

constexpr int rain = 2;         // GameData::weather
constexpr float night = 19.9f;  // dark, but a trip that starts before 20:00 also has shadows

// Every pair of neighbouring stations, once.
List<std::pair<StationName, StationName>> allLegs() {
  RunningGame game;
  game.startAtMenu();
  List<std::pair<StationName, StationName>> legs;
  Routeinfo& graph = *MainController::routeInfo;
  for (int route = 0; route < graph.routeClass.count(); ++route) {
    const List<Ref<CityClass>> cities = graph.GetCityClassesFromRouteId(route, false);
    for (int a = 0; a < cities.count(); ++a)
      for (int b = a + 1; b < cities.count(); ++b) {
        const std::pair leg(cities[a]->cityId, cities[b]->cityId);
        if (graph.GetInBetweenStation(cities[a]->stationid, cities[b]->stationid).count() == 2 && !legs.contains(leg))
          legs.add(leg);
      }
  }
  return legs;
}

// The legs take turns at day, night and a rainy night; those with a great terminus get all three. PART=3/16 keeps the
// third sixteenth of them, since all take hours without a GPU.
List<TripPlan> surveyedTrips() {
  using enum StationName;
  const List<TripPlan> conditions{{}, {.hour = night}, {.hour = night, .weather = rain}};
  List<StationName> termini{Chennai, Mumbaijn, NewDelhi, Howrah};
  List<TripPlan> trips;
  int turn = 0;
  for (const auto& [from, to] : allLegs()) {
    const bool isHeavy = std::erase(termini, from) + std::erase(termini, to) > 0;
    for (int left = isHeavy ? conditions.count() : 1; left > 0; --left) {
      trips.add(conditions[turn++ % conditions.count()]);
      trips.back().via = {from, to};
    }
  }
  int part = 0, parts = 1;
  if (const char* wanted = std::getenv("PART"); wanted && std::sscanf(wanted, "%d/%d", &part, &parts) == 2) {
    List<TripPlan> kept;
    for (int i = part - 1; i >= 0 && i < trips.count(); i += std::max(parts, 1)) kept.add(trips[i]);
    return kept;
  }
  return trips;
}

// As on a phone, its picture takes the place of the menu's on the GPU.
Sequence drawLoadingScreen() {
  co_await realSeconds(0.1);
  Display::capture();
}

// Three views every 200 m, and all cameras at the two stations. The player comes from the main menu and owns every
// vehicle, so the other trains all differ. Returns false if the trip does not start, or does not arrive.
bool survey(const TripPlan& plan, int level, WorstView& worst) {
  constexpr float kmh = 600, secondsBetweenSamples = 2.4f, allCamerasWithin = 220;
  RunningTrip trip;
  if (!trip.game.startAtMenu()) return false;
  RunningTrip::ownEveryVehicle();
  Display::capture();
  DynamicLoad::instance->start(drawLoadingScreen());
  if (!openTrip(trip, plan, level) || !enterCab(trip)) return false;
  worst.place = nameOf(plan.via[0]) + " to " + nameOf(plan.via[1]) + (plan.hour == night ? ", night" : "") +
                (plan.weather == rain ? ", rain" : "");
  worst.sampleAllCameras();
  double nextSample = 0;
  bool hasArrived = false;
  runLeg(kmh, [&] {
    runFrame();
    if (gameTime() < nextSample) return;
    nextSample = gameTime() + secondsBetweenSamples;
    worst.sample();
    if (RunningTrip::driver().GetNextStationDistance() > allCamerasWithin) return;
    hasArrived = true;
    PlayerTrainManager::speed = 0;
    worst.sampleAllCameras();
    nextSample = gameTime() + secondsBetweenSamples;
  });
  worst.sample();
  return hasArrived;
}

// The worst view of all surveyed trips, and where it was. The argument is the quality level; level 0 gets half the
// budget. The time in the first line is that of the whole survey.
void drawingBudget(benchmark::State& state) {
  if (!openDisplay(state)) return;
  Display::suspendDrawing(true);
  const int level = static_cast<int>(state.range(0));
  const double share = level == 0 ? 0.5 : 1;
  WorstView worst;
  const List<TripPlan> trips = surveyedTrips();
  if (trips.empty()) return state.SkipWithError("this part has no trips");
  for (auto _ : state)
    for (const TripPlan& plan : trips)
      if (!survey(plan, level, worst)) return state.SkipWithError(("no trip from " + nameOf(plan.via[0])).c_str());
  state.counters["trips"] = trips.count();
  const auto aim = [&](const std::string& figure, const WorstView::Most& most, double budget) {
    aimAt(state, figure, most.value, budget);
    std::printf("most %s: %s\n", figure.c_str(), most.place.c_str());
  };
  aim("draw calls", worst.drawCalls, 150 * share);
  aim("thousand triangles", worst.thousandTriangles, 250 * share);
  aim("shadow and interface calls", worst.otherDrawCalls, 50 * share);
  aim("shadow and interface thousand tri.", worst.otherThousandTriangles, 100 * share);
  aim("heap and GPU, MB", worst.megabytes, 300);
  Display::close();
}
BENCHMARK(drawingBudget)->Arg(3)->Arg(0)->Iterations(1);

// The clock, less the time in which this thread was ready to run but had no core: its own work, and its waits for other
// threads and for files.
double millisecondsWithWaits() {
  double running = 0, queued = 0;  // nanoseconds
  std::ifstream("/proc/thread-self/schedstat") >> running >> queued;
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count() -
         queued / 1e6;
}

// Records the main thread's time for every frame, whoever runs it.
class FrameTimes : public Component {
 public:
  // Of CPU time, without handing the picture over to the window system: on a virtual machine, waking that program can
  // cost milliseconds that are no work of the game.
  List<double> milliseconds;
  double longestWithWaits = 0;  // without those for the screen: here it is a program that copies pictures

  DESCRIBED(FrameTimes)

 private:
  void onCreated() override { start(record()); }
  Sequence record() {
    for (;;) {
      const double startWithWaits = millisecondsWithWaits(), start = threadMilliseconds();
      co_await endOfFrame;
      milliseconds.add(threadMilliseconds() - start - Display::screenWork());
      longestWithWaits = std::max(longestWithWaits, millisecondsWithWaits() - startWithWaits - Display::screenWait());
    }
  }
};
DESCRIPTION(FrameTimes, Component)

constexpr float dusk = 18.2f;
const TripPlan heavyTrips[] = {
    {.via = {StationName::Chennai, StationName::Vaaniyambadi}},
    {.via = {StationName::Mumbaijn, StationName::Surat}, .hour = night},
    {.via = {StationName::Howrah, StationName::Bhubaneshwar}, .weather = rain},
    {.via = {StationName::NewDelhi, StationName::Palwal}, .hour = dusk},
};

// Every frame from the closing of the loading screen, drawing included: the opening view, the other trains' arrival,
// every camera, the first leg at 200 km/h from the cab, and the stop in which the next leg's scenery is loaded. The
// argument is the index of the trip; the first line is the median.
void drawnFrameAt200(benchmark::State& state) {
  if (!openDisplay(state)) return;
  Display::suspendDrawing(false);
  List<double> frames;
  int shaders = 0;
  for (auto _ : state) {
    RunningTrip trip;
    if (!trip.game.startAtMenu()) return state.SkipWithError("no menu");
    RunningTrip::ownEveryVehicle();
    if (!openTrip(trip, heavyTrips[state.range(0)], 3)) return state.SkipWithError("no trip");
    shaders = shadersCompiled();
    const Ref<FrameTimes> times = SceneObject::make("frame times")->add<FrameTimes>();
    if (!enterCab(trip)) return state.SkipWithError("the train is not ready to leave");
    forAllCameras([] {});
    runLeg(200, [] { runFrame(); });
    if (!trip.runToNextStop(20) || !trip.waitUntilReadyToLeave()) return state.SkipWithError("no stop is made");
    frames = times->milliseconds;
    aimAt(state, "longest with waits, ms", times->longestWithWaits, 16.7);
    std::ranges::sort(frames);
    state.SetIterationTime(frames[frames.count() / 2] / 1000);
  }
  state.counters["99th percentile, ms"] = frames[frames.count() * 99 / 100];
  aimAt(state, "longest, ms", frames.back(), 16);
  aimAt(state, "shaders compiled", shadersCompiled() - shaders, 0);
  Display::close();
}
BENCHMARK(drawnFrameAt200)->DenseRange(0, std::size(heavyTrips) - 1)->Iterations(1)->UseManualTime();

}  // namespace
