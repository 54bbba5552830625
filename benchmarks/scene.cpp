// What the engine layer's own objects and sequences cost. Aims stand beside the figures.
#include <benchmark/benchmark.h>

#include "platform/assets/Templates.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

class Mover : public Component {
 public:
  float speed = 1;
  COMPONENT(Mover, Component, speed)

 protected:
  void onFrame() override {
    SceneObject& me = object();
    me.setLocalPosition(me.localPosition() + Vector3{speed * frameTime(), 0, 0});
  }
};

class Waiter : public Component {
 public:
  Sequence EachFrame() {
    while (true) co_await nextFrame;
  }
  Sequence LongWait() { co_await seconds(1e9); }
  COMPONENT(Waiter, Component)
};

void clear() {
  for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
  runFrame();
}

// 100,000 objects that each move in a per-frame step: below 1.5 ms a frame.
void movingObjects(benchmark::State& state) {
  for (int i = 0; i < 100000; ++i) SceneObject::make("mover")->add<Mover>();
  runFrame();
  for (auto _ : state) runFrame();
  clear();
}
BENCHMARK(movingObjects)->Unit(benchmark::kMillisecond);

// 10,000 sequences that each wait a frame: below 0.2 ms.
void waitingSequences(benchmark::State& state) {
  Ref<Waiter> waiter = SceneObject::make("waiter")->add<Waiter>();
  for (int i = 0; i < 10000; ++i) waiter->start(waiter->EachFrame());
  for (int i = 0; i < 10000; ++i) waiter->start(waiter->LongWait());
  runFrame();
  for (auto _ : state) runFrame();
  clear();
}
BENCHMARK(waitingSequences)->Unit(benchmark::kMillisecond);

// A template of 1,000 objects copied: below 2 ms.
void copiedTemplate(benchmark::State& state) {
  SceneObject* root = SceneObject::makeTemplate("root", nullptr);
  for (int i = 0; i < 999; ++i) SceneObject::makeTemplate("part", root)->attachComponent(Mover::staticType());
  for (auto _ : state) {
    Ref<SceneObject> copy = root->copy();
    state.PauseTiming();
    copy->destroyNow();
    runFrame();
    state.ResumeTiming();
  }
  root->destroyNow();
}
BENCHMARK(copiedTemplate)->Unit(benchmark::kMillisecond);

// A text scene of 10,000 objects loaded: below 150 ms.
void loadedScene(benchmark::State& state) {
  std::string content = "{ \"objects\": [";
  for (int i = 0; i < 10000; ++i)
    content += std::string(i ? "," : "") + R"({ "name": "lamp )" + text(i) +
               R"(", "position": [1.5, 2.25, 3], "angles": [0, 90, 0], "components": { "Mover": { "speed": 2.5 } } })";
  content += "] }";
  addAssetSource("bench", [&](std::string_view) { return content; });
  for (auto _ : state) {
    auto load = Scene::open("bench:scene");
    while (!load->done()) runFrame();
  }
  removeAssetSource("bench");
  clear();
}
BENCHMARK(loadedScene)->Unit(benchmark::kMillisecond);

}  // namespace
