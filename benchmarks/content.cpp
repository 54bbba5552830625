// What the catalogues and a large download cost.
#include <malloc.h>

#include <random>

#include "Aims.h"
#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "content/delivery/TestPackages.h"
#include "content/delivery/WebServer.h"
#include "core/RunningGame.h"
#include "core/records/BuilderData.h"

namespace {

// Allocated by all threads.
double heapMegabytes() {
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6;
}

// All twelve read from their files, and compared with the garage record.
void cataloguesUp(benchmark::State& state) {
  aimAt(state, 100);
  RunningGame stage;
  forgetTemplates("");
  runFrame();
  releaseUnusedAssets();
  const double before = heapMegabytes();
  for (auto _ : state) {
    Ref<SceneObject> registry = SceneObject::make("catalogues");
    for (AssetBundleType kind : allOf<AssetBundleType>())
      if (kind != AssetBundleType::none) spawn("Tvq_Info/" + nameOf(kind) + "info", registry);
    MainController::engineInfo = registry->findBelow<EngineInfo>();
    MainController::coachInfo = registry->findBelow<CoachInfo>();
    MainController::builderData->Init();
    MainController::engineInfo->Init();
    runFrame();
  }
  aimAt(state, "MB", heapMegabytes() - before, 30);
}
BENCHMARK(cataloguesUp)->Iterations(1);

std::string incompressible(std::size_t size) {
  std::mt19937 random;
  std::string bytes(size, '\0');
  for (char& byte : bytes) byte = static_cast<char>(random());
  return bytes;
}

// Through the queue and its widget, from nginx on this machine: fetched, checked, opened and moved into place.
void packageOf50MBInstalled(benchmark::State& state) {
  RunningGame game;
  game.startAtMenu();
  WebServer mirror;
  Ref<AssetBundleClass> package = MainController::allAssetManager->GetEngineClassFromCareer(TrainEngine::WAP7);
  {
    const std::string bytes = packageBytes(package->asset_name, incompressible(50'000'000));
    expectOnMirrors(*package, bytes);
    mirror.put(package->server_link, bytes);
  }
  MainController::allAssetManager->serverLinks = {mirror.address()};
  AssetInstaller& queue = *MainController::assetInstaller;
  setAsyncLoading(true);

  const double before = heapMegabytes();
  double longestFrame = 0, mostMemory = before;
  for (auto _ : state) {
    queue.IsAddedAsset(package);
    queue.AssignDownloadParent(ScreenNames::railNetwork);
    queue.Install_Asset();
    while (queue.downloadstate == AssetDownloadState::Downloading) {
      const auto start = std::chrono::steady_clock::now();  // the wall clock: a wait for the disk must count
      runFrame();
      const std::chrono::duration<double, std::milli> frame = std::chrono::steady_clock::now() - start;
      longestFrame = std::max(longestFrame, frame.count());
      mostMemory = std::max(mostMemory, heapMegabytes());
      usleep(4000);
    }
  }
  setAsyncLoading(false);
  if (!queue.assetList.empty()) longestFrame = INFINITY;  // it was not installed
  aimAt(state, "longest frame, ms", longestFrame, 16);
  aimAt(state, "extra memory, MB", mostMemory - before, 20);
}
BENCHMARK(packageOf50MBInstalled)->Iterations(1)->UseRealTime();

}  // namespace
