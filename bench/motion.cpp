// What moving things cost. Aims stand beside the figures.
#include <benchmark/benchmark.h>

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

}  // namespace
