// What moving things cost. Aims stand beside the figures.
#include <benchmark/benchmark.h>

#include "platform/motion/Animator.h"
#include "platform/motion/Follower.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

void clear() {
  for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
  runFrame();
}

// 1,000 coach points that run on a winding track of 20 km: below 0.2 ms a frame.
void runningFollowers(benchmark::State& state) {
  Ref<SceneObject> track = SceneObject::make("track");
  for (int i = 0; i <= 400; ++i) {
    float angle = static_cast<float>(i) * 0.05f;
    SceneObject::make("CP" + padded(i, 4), track)->setPosition({300 * std::sin(angle), 0, static_cast<float>(i) * 50});
  }
  Ref<Spline> spline = track->add<Spline>();
  Ref<SceneObject> train = SceneObject::make("train");
  for (int i = 0; i < 1000; ++i) {
    Ref<Follower> point = SceneObject::make("point", train)->add<Follower>();
    point->spline = spline;
    point->position = static_cast<float>(i) * 18;
    point->speed = 0.1f;
  }
  runFrame();
  for (auto _ : state) runFrame();
  clear();
}
BENCHMARK(runningFollowers)->Unit(benchmark::kMicrosecond);

// 200 people of 25 bones that walk.
void walkingPeople(benchmark::State& state) {
  std::string clip = R"({ "clips": [ { "name": "walk", "length": 1, "tracks": [ )", object = "person";
  SceneObject* person = SceneObject::makeTemplate("person", nullptr);
  SceneObject* bone = person;
  for (int i = 0; i < 25; ++i) {
    bone = SceneObject::makeTemplate("bone " + text(i), i % 5 ? bone : person);
    clip += std::string(i ? "," : "") + R"({ "object": "bone )" + text(i) + R"(", "value": "rotation", "keys": [)";
    for (int key = 0; key <= 30; ++key)
      clip += std::string(key ? "," : "") + "[" + text(static_cast<float>(key) / 30) + ", 0, 0, 0, 1]";
    clip += "] }";
  }
  addAssetSource("bench", [clip = clip + "] } ] }"](std::string_view path) -> std::optional<std::string> {
    return path == "walk" ? clip : R"({ "clips": ["walk"], "states": [ { "name": "Walk", "clip": "walk" } ] })";
  });
  auto states = Asset<AnimatorStates>::load("bench:people");
  for (int i = 0; i < 200; ++i) person->copy()->add<Animator>()->states = states;
  runFrame();
  for (auto _ : state) runFrame();
  person->destroyNow();
  clear();
  removeAssetSource("bench");
}
BENCHMARK(walkingPeople)->Unit(benchmark::kMicrosecond);

}  // namespace
