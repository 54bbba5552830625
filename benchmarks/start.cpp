// What starting the game and keeping its records cost.
#include "Aims.h"
#include "content/Vocabulary.h"
#include "core/RunningGame.h"
#include "core/records/BuilderData.h"
#include "platform/services/Files.h"

namespace {

// From the first scene to the open menu, for a new player in a program that has read nothing yet.
void startToMenuCold(benchmark::State& state) {
  aimAt(state, 500);
  RunningGame game;
  const std::clock_t before = std::clock();
  for (auto _ : state)
    if (!game.start()) state.SkipWithError("the menu never opened");
  // Unlike the time above, this hardly grows on a busy machine.
  aimAt(state, "CPU ms of all threads", 1000.0 * static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC, 500);
}
BENCHMARK(startToMenuCold)->Iterations(1);

// The same player again.
void startToMenuWarm(benchmark::State& state) {
  aimAt(state, 500);
  RunningGame game;
  game.start();
  for (auto _ : state) {
    state.PauseTiming();
    game.leave();
    state.ResumeTiming();
    if (!game.start()) state.SkipWithError("the menu never opened");
  }
}
BENCHMARK(startToMenuWarm)->Iterations(5);

// One vehicle for every engine and coach that the game has a name for, whether the catalogues hold it yet or not.
void fillGarage() {
  List<Shared<BuilderDataValue>>& garage = MainController::builderData->_builderDataValue;
  while (garage.size() < allOf<TrainEngine>().size() + allOf<TrainCoach>().size()) {
    garage.add(Shared<BuilderDataValue>::make(*garage[0]));
    garage.back()->builderId = 10000 + garage.count();
  }
  MainController::SerializedData(false);
  finishWriting();
}

// All records, as long as the frame waits for them. With 1, until the disk has them too.
void savedRecords(benchmark::State& state) {
  aimAt(state, 30);
  RunningGame game;
  game.start();
  fillGarage();
  for (auto _ : state) {
    MainController::SerializedData(false);
    if (state.range(0)) finishWriting();
  }
}
BENCHMARK(savedRecords)->UseRealTime()->ArgName("disk")->Arg(0)->Arg(1);

// The same read again from the disk.
void loadedRecords(benchmark::State& state) {
  aimAt(state, 30);
  RunningGame game;
  game.start();
  fillGarage();
  for (auto _ : state) {
    MainController::DeSerializedData();
    state.PauseTiming();
    finishWriting();
    state.ResumeTiming();
  }
}
BENCHMARK(loadedRecords)->UseRealTime();

// The slowest frame of a backup and of the restore that follows it, in the menu.
void cloudPass(benchmark::State& state) {
  aimAt(state, 16);
  RunningGame game;
  game.startAtMenu();
  fillGarage();
  runSeconds(1);
  device::pretendOnline(true);
  PlatformServicesManager& services = *MainController::platformServicesManager;
  services.InitPlatformServices(true);
  runFrame();
  for (auto _ : state) {
    double slowest = 0;
    for (int pass = 0; pass < 2; ++pass) {
      if (!services.SaveGame(false)) state.SkipWithError("no pass runs");
      while (services.currentSelection != -1) slowest = std::max(slowest, millisecondsOfFrame());
    }
    state.SetIterationTime(slowest / 1000);
  }
  device::pretendOnline(false);
}
BENCHMARK(cloudPass)->Iterations(1)->UseManualTime();

}  // namespace
