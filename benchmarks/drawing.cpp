// What drawing a trip costs at quality 3: draw calls and triangles against the budget of a mid-range phone, and the CPU
// time of frames while scenery comes and goes. The driver discards all GPU work, so this needs a window but no GPU.
#include <malloc.h>
#include <stdlib.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "Aims.h"
#include "Drawn.h"
#include "core/records/OptionsData.h"
#include "network/cities/Routeinfo.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Quality.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "stations/stops/StationStopController.h"
#include "trip/RunLeg.h"

// The heap is counted here, because the allocator's own figure includes the driver that discards GPU work, and that
// never frees a vertex buffer.
static std::atomic<std::size_t> heapBytes;

[[gnu::noinline]] void* operator new(std::size_t size) {
  void* block = std::malloc(size);
  if (!block) throw std::bad_alloc();
  heapBytes.fetch_add(malloc_usable_size(block), std::memory_order_relaxed);
  return block;
}

[[gnu::noinline]] void operator delete(void* block) noexcept {
  heapBytes.fetch_sub(malloc_usable_size(block), std::memory_order_relaxed);
  std::free(block);
}

void operator delete(void* block, std::size_t) noexcept { operator delete(block); }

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

double megabytesInUse() { return static_cast<double>(heapBytes + Display::gpuMemory()) / 1e6; }

namespace {

constexpr int coaches = 15, heaviestTraffic = 2;
constexpr float cameraFade = 0.5f;  // seconds until a chosen view shows

// Leaves the train ready to depart, with the player in the cab and drawing suspended.
bool startTrip(RunningTrip& trip, StationName from, StationName to, int level) {
  Display::suspendDrawing(true);
  rng().seed(1);
  if (!trip.prepare({.via = {from, to}, .coaches = coaches, .traffic = heaviestTraffic})) return false;
  MainController::optionData->graphicsData[0].graphicsLevel = level;
  MainController::optionData->graphicsData[1].graphicsLevel = 1;  // shadows, which a new install has off
  setQuality(level);
  if (!trip.open() || !trip.startEngine()) return false;
  runSeconds(6);  // the opening view ends
  trip.hub().cameraController->ChangeAngleManualRefresh(CameraPermitType::Driver);
  runSeconds(cameraFade);
  return true;
}

struct WorstView {
  int drawCalls = 0, triangles = 0;
  int otherDrawCalls = 0, otherTriangles = 0;  // shadows and interface
  double megabytes = 0;

  // From every view that the player can choose; ends in the cab.
  void sampleAllCameras() {
    CameraController& cameras = *RunningTrip::hub().cameraController;
    for (const Ref<AngleClass>& angle : CameraController::Angles(cameras.permitId)) {
      cameras.ChangeAngleManualRefresh(angle->angle);
      runSeconds(cameraFade);
      add();
    }
    cameras.ChangeAngleManualRefresh(CameraPermitType::Driver);
    runSeconds(cameraFade);
  }

  // From the cab, from beside the engine looking back along the train, and from above.
  void sample() {
    add();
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
  }

  void add() {
    Display::capture();
    const Display::FrameStats stats = Display::frameStats();
    drawCalls = std::max(drawCalls, stats.drawCalls);
    triangles = std::max(triangles, stats.triangles);
    otherDrawCalls = std::max(otherDrawCalls, stats.shadowDrawCalls + stats.interfaceDrawCalls);
    otherTriangles = std::max(otherTriangles, stats.shadowTriangles + stats.interfaceTriangles);
    megabytes = std::max(megabytes, megabytesInUse());
  }
};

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

// The worst of three views every 200 m of every leg, and of all cameras at its two stations. The argument is the
// quality level; level 0 gets half the budget. The time in the first line is that of the whole survey.
void drawingBudget(benchmark::State& state) {
  if (!openDisplay(state)) return;
  Display::suspendDrawing(true);
  constexpr float kmh = 600, secondsBetweenSamples = 2.4f, allCamerasWithin = 220;
  const int level = static_cast<int>(state.range(0));
  const double share = level == 0 ? 0.5 : 1;
  WorstView worst;
  const auto legs = allLegs();
  for (auto _ : state)
    for (const auto& [from, to] : legs) {
      RunningTrip trip;
      if (!startTrip(trip, from, to, level)) return state.SkipWithError(("no trip from " + nameOf(from)).c_str());
      worst.sampleAllCameras();
      double nextSample = 0;
      runLeg(kmh, [&] {
        runFrame();
        if (gameTime() < nextSample) return;
        nextSample = gameTime() + secondsBetweenSamples;
        worst.sample();
        if (RunningTrip::driver().GetNextStationDistance() > allCamerasWithin) return;
        PlayerTrainManager::speed = 0;
        worst.sampleAllCameras();
        nextSample = gameTime() + secondsBetweenSamples;
      });
      worst.sample();
    }
  state.counters["legs"] = legs.count();
  aimAt(state, "draw calls", worst.drawCalls, 150 * share);
  aimAt(state, "thousand triangles", worst.triangles / 1000.0, 250 * share);
  aimAt(state, "shadow and interface calls", worst.otherDrawCalls, 50 * share);
  aimAt(state, "shadow and interface thousand tri.", worst.otherTriangles / 1000.0, 100 * share);
  aimAt(state, "heap and GPU, MB", worst.megabytes, 300);
  Display::close();
}
BENCHMARK(drawingBudget)->Arg(3)->Arg(0)->Iterations(1);

// The main thread's time for whole frames, drawing included, from the cab at 200 km/h. The first line is the median.
void drawnFrameAt200(benchmark::State& state) {
  if (!openDisplay(state)) return;
  List<double> frames;
  for (auto _ : state) {
    RunningTrip trip;
    if (!startTrip(trip, StationName::Chennai, StationName::Arakkonam, 3)) return state.SkipWithError("no trip");
    Display::suspendDrawing(false);
    runSeconds(1);  // the first frame builds all that is in view; in the game the loading screen covers it
    runLeg(200, [&] { frames.add(millisecondsOfFrame()); });
    std::ranges::sort(frames);
    state.SetIterationTime(frames[frames.count() / 2] / 1000);
  }
  state.counters["99th percentile, ms"] = frames[frames.count() * 99 / 100];
  aimAt(state, "longest, ms", frames.back(), 16);
  Display::close();
}
BENCHMARK(drawnFrameAt200)->Iterations(1)->UseManualTime();

}  // namespace
