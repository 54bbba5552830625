// What the engine layer's own objects and sequences cost.
#include "platform/scene/Scene.h"
#include "Aims.h"
#include "platform/assets/Asset.h"
#include "platform/assets/Templates.h"

using namespace platform;

namespace {

class Mover : public Component {
 public:
  float speed = 1;
  DESCRIBED(Mover)

 protected:
  void onFrame() override {
    SceneObject& me = object();
    me.setLocalPosition(me.localPosition() + Vector3{speed * frameTime(), 0, 0});
  }
};
DESCRIPTION(Mover, Component, speed)

class Waiter : public Component {
 public:
  Sequence EachFrame() {
    while (true) co_await nextFrame;
  }
  Sequence LongWait() { co_await seconds(1e9); }
  DESCRIBED(Waiter)
};
DESCRIPTION(Waiter, Component)

// 100,000 objects that each move in a per-frame step.
void movingObjects(benchmark::State& state) {
  aimAt(state, 1.5);
  for (int i = 0; i < 100000; ++i) SceneObject::make("mover")->add<Mover>();
  runFrame();
  for (auto _ : state) runFrame();
  clearStage();
}
BENCHMARK(movingObjects);

// 10,000 sequences that each wait a frame, beside as many that wait in seconds.
void waitingSequences(benchmark::State& state) {
  aimAt(state, 0.2);
  Ref<Waiter> waiter = SceneObject::make("waiter")->add<Waiter>();
  for (int i = 0; i < 10000; ++i) waiter->start(waiter->EachFrame());
  for (int i = 0; i < 10000; ++i) waiter->start(waiter->LongWait());
  runFrame();
  for (auto _ : state) runFrame();
  clearStage();
}
BENCHMARK(waitingSequences);

// A template of 1,000 objects copied.
void copiedTemplate(benchmark::State& state) {
  aimAt(state, 2);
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
BENCHMARK(copiedTemplate);

// A text scene of 10,000 objects loaded.
void loadedScene(benchmark::State& state) {
  aimAt(state, 150);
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
  clearStage();
}
BENCHMARK(loadedScene);

// A station with its train and people, and the largest route, read for the first time while the frames go on.
void sceneBesideFrames(benchmark::State& state) {
  addAssetSource("bench", [](std::string_view path) -> std::optional<std::string> {
    if (path != "scene.json") return {};
    return R"({ "objects": [ { "base": "landscape/scenery/station-morning" }, { "base": "routes/Agra-NewDelhi" } ] })";
  });
  setAsyncLoading(true);
  double longest = 0;
  for (auto _ : state) {
    forgetTemplates("");
    forgetAssets("");
    runFrame();
    auto load = Scene::open("bench:scene", Opening::added, true);
    while (load->progress() < 0.9f) longest = std::max(longest, millisecondsOfFrame());
  }
  aimAt(state, "longest frame, ms", longest, 33);
  setAsyncLoading(false);
  removeAssetSource("bench");
  clearStage();
}
BENCHMARK(sceneBesideFrames)->Iterations(3);

}  // namespace
