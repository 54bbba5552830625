// What starting the game and keeping its records cost.
#include <filesystem>

#include "Aims.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "platform/services/Files.h"

namespace {

// The game starts once in a run, with a new player.
void startGame() {
  static bool started = false;
  if (std::exchange(started, true)) return;
  std::filesystem::path folder = std::filesystem::temp_directory_path() / "tarvalo-benchmark";
  std::filesystem::remove_all(folder);
  useDataFolder(folder.string());
  Scene::open(0);
  do runFrame();
  while (!DynamicLoad::instance || !DynamicLoad::instance->isFirstTime);
}

// From the first scene to the open menu: below 1 s, and below 2 s when nothing has been read since the machine started.
void startToMenu(benchmark::State& state) {
  aimAt(state, 1000);
  for (auto _ : state) startGame();
}
BENCHMARK(startToMenu)->Iterations(1);

// All records, with every engine and coach in the garage.
void savedRecords(benchmark::State& state) {
  aimAt(state, 30);
  startGame();
  for (auto _ : state) MainController::SerializedData(false);
}
BENCHMARK(savedRecords);

// The same read again.
void loadedRecords(benchmark::State& state) {
  aimAt(state, 30);
  startGame();
  MainController::SerializedData(false);
  for (auto _ : state) MainController::DeSerializedData();
}
BENCHMARK(loadedRecords);

}  // namespace
