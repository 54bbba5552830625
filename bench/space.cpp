// What touching, bumping and walking cost. Aims stand beside the figures.
#include <benchmark/benchmark.h>

#include "platform/scene/Scene.h"
#include "platform/space/Body.h"

using namespace platform;

namespace {

void clear() {
  for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
  runFrame();
}

// A scene with 5,000 colliders at rest and ten trains' triggers that move: below 0.1 ms a frame.
void restingColliders(benchmark::State& state) {
  auto box = [](Vector3 position, bool trigger) {
    Ref<SceneObject> object = SceneObject::make("box");
    object->setPosition(position);
    object->add<BoxCollider>()->setTrigger(trigger);
    return object;
  };
  for (int i = 0; i < 5000; ++i) box({i % 100 * 1.5f, 0, i / 100 * 1.5f}, i % 10 == 0);
  List<Ref<SceneObject>> trains;
  for (int i = 0; i < 10; ++i) trains.add(box({static_cast<float>(i * 10), 0, 0}, true));
  runFrame();
  for (auto _ : state) {
    for (const Ref<SceneObject>& train : trains) train->setPosition(train->position() + Vector3{0, 0, 0.01f});
    runFrame();
  }
  clear();
}
BENCHMARK(restingColliders)->Unit(benchmark::kMillisecond);

}  // namespace
