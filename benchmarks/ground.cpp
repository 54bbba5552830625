// What land and particles cost.
#include "Aims.h"
#include "platform/assets/Templates.h"
#include "platform/atmosphere/Heightfield.h"
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

Ref<Terrain> landBehindTheMenu() {
  Scene::make("bench")->makeCurrent();
  return spawn("landscape/scenery/station-morning")->findBelow<Terrain>();
}

void measuringTheLand(benchmark::State& state) {
  const Ref<Terrain> terrain = landBehindTheMenu();
  for (auto _ : state) benchmark::DoNotOptimize(Heightfield(*terrain).heightAt({}));
  terrain->object().root()->destroyNow();
}
BENCHMARK(measuringTheLand);

// A terrain's six textures have about a million texels.
void colouringAPointOfTheLand(benchmark::State& state) {
  const Ref<Terrain> terrain = landBehindTheMenu();
  const Heightfield land(*terrain);
  float x = 0;
  for (auto _ : state)
    benchmark::DoNotOptimize(land.groundAt({x = std::fmod(x + 1.37f, 380.0f), x * 0.7f - 100}, 0.7f, {}));
  terrain->object().root()->destroyNow();
}
BENCHMARK(colouringAPointOfTheLand);

void aFrameWithSmokeOverTwentyTrains(benchmark::State& state) {
  Scene::make("bench")->makeCurrent();
  const Ref<SceneObject> yard = SceneObject::make("yard");
  for (int i = 0; i < 20; ++i) spawn("effects/diesel-smoke", yard);
  runSeconds(3);
  for (auto _ : state) runFrame();
  yard->destroyNow();
}
BENCHMARK(aFrameWithSmokeOverTwentyTrains);

}  // namespace
