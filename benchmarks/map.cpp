// The map of the third season: a frame with everything that moves on it, and what its views cost to draw.
#include <algorithm>

#include "Aims.h"
#include "Drawn.h"
#include "core/records/OptionsData.h"
#include "mapview/MapHands.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Quality.h"

namespace {

constexpr Vector3 middle{6, 1, 34};
constexpr float highest = 106, lowest = 26;

// While the small train runs the leg that was won last.
bool openMap() {
  rng().seed(1);
  offerAllLevels();
  MapHands::stateOf(0) = State_Chapter_Level::finished;
  return MapHands::open();
}

// The median of 600 frames without drawing, from the highest view, in which everything is awake.
void mapFrame(benchmark::State& state) {
  for (auto _ : state) {
    RunningGame game;
    if (!game.startAtMenu() || !openMap()) return state.SkipWithError("no map");
    MapHands::lookAt(middle, highest);
    List<double> frames;
    for (int i = 0; i < 600; ++i) frames.add(millisecondsOfFrame());
    std::ranges::sort(frames);
    state.SetIterationTime(frames[300] / 1000);
    aimAt(state, "99th percentile, ms", frames[594], 2);
  }
  aimAt(state, 0.5);
}
BENCHMARK(mapFrame)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// The worst of all views, at quality 3.
void drawnMap(benchmark::State& state) {
  if (!openDisplay(state)) return;
  double calls = 0, triangles = 0, otherCalls = 0, otherTriangles = 0;
  for (auto _ : state) {
    RunningGame game;
    if (!game.startAtMenu()) return state.SkipWithError("no menu");
    MainController::optionData->graphicsData[0].graphicsLevel = 3;
    MainController::optionData->graphicsData[1].graphicsLevel = 1;  // shadows
    setQuality(3);
    if (!openMap()) return state.SkipWithError("no map");
    for (float height : {highest, 60.0f, lowest})
      for (float x : {-70.0f, -35.0f, 0.0f, 35.0f, 70.0f}) {
        MapHands::lookAt({x, 1, 40}, height);
        runSeconds(0.5f);
        Display::capture();
        const Display::FrameStats stats = Display::frameStats();
        calls = std::max<double>(calls, stats.drawCalls);
        triangles = std::max(triangles, stats.triangles / 1000.0);
        otherCalls = std::max<double>(otherCalls, stats.shadowDrawCalls + stats.interfaceDrawCalls);
        otherTriangles = std::max(otherTriangles, (stats.shadowTriangles + stats.interfaceTriangles) / 1000.0);
      }
    aimAt(state, "heap and GPU, MB", megabytesInUse(), 300);
  }
  aimAt(state, "draw calls", calls, 150);
  aimAt(state, "thousand triangles", triangles, 250);
  aimAt(state, "shadow and interface calls", otherCalls, 50);
  aimAt(state, "shadow and interface thousand tri.", otherTriangles, 100);
  Display::close();
}
BENCHMARK(drawnMap)->Iterations(1);

}  // namespace
