// What it costs to open the garage and to look at every train in it: without a display, and with drawing.
#include "Aims.h"
#include "Drawn.h"
#include "garage/GarageMenus.h"
#include "platform/drawing/Display.h"

namespace {

// The longest frame of the 0.7 s that follow a tap on the widget.
double longestFrameAfterTap(SceneObject& widget) {
  if (!GarageMenus::isReachable(widget)) throw Error(widget.path() + " can't be tapped");
  const Vector3 place = widget.find<Rectangle>()->centre();
  pressTouch(0, {place.x, place.y});
  releaseTouch(0);
  double longest = 0;
  for (int frame = 0; frame < 42 || GarageMenus::turntable().isEngineDisplay; ++frame)
    longest = std::max(longest, millisecondsOfFrame());
  return longest;
}

void garageAllTrains(benchmark::State& state) {
  if (state.range(0) && !openDisplay(state)) return;
  Display::suspendDrawing(false);
  RunningGame game;
  game.startAtMenu();
  runSeconds(0.5f);
  double opening = 0, entering = 0, stepping = 0;
  for (auto _ : state) {
    opening = longestFrameAfterTap(*MainController::mainMenuScreenController->object().child("tiles/row/garage"));
    const List<garage::Train> trains = GarageMenus::selection().trainBuilderRequirements;
    for (const garage::Train& train : trains) GarageMenus::own(train->id);
    for (const int first : {0, MainController::engineInfo->engineClass.count()}) {
      entering = std::max(entering, longestFrameAfterTap(GarageMenus::cardOf(trains[first]->id).object()));
      while (screens::isShown(GarageMenus::panel().nextButtonCanVasGroup))
        stepping = std::max(stepping, longestFrameAfterTap(GarageMenus::panel().nextButton->object()));
      GarageMenus::goBack();
    }
  }
  aimAt(state, "opening, longest frame ms", opening, 16);
  aimAt(state, "into the shed, longest frame ms", entering, 16);
  aimAt(state, "stepping, longest frame ms", stepping, 16);
  state.counters["GPU, MB"] = static_cast<double>(Display::gpuMemory()) / 1e6;
  aimAt(state, "heap and GPU, MB", megabytesInUse(), 300);
  Display::close();
}
BENCHMARK(garageAllTrains)->ArgName("drawn")->Arg(0)->Arg(1)->Iterations(1);

}  // namespace
