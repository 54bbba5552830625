// What moving things cost.
#include "Aims.h"
#include "platform/assets/Templates.h"
#include "platform/drawing/Camera.h"
#include "platform/motion/Animator.h"
#include "platform/motion/Follower.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// 1,000 coach points that run on a winding track of 20 km.
void runningFollowers(benchmark::State& state) {
  aimAt(state, 0.2);
  Ref<SceneObject> track = SceneObject::make("track");
  // Points 0 to 400 lie 50 apart along z, which makes the 20 km, while x swings 300 to either
  // side. Point 100 has the angle 5, so it stands at about x = -288, z = 5000.
  for (int i = 0; i <= 400; ++i) {
    float angle = static_cast<float>(i) * 0.05f;
    SceneObject::make("CP" + padded(i, 4), track)->setPosition({300 * std::sin(angle), 0, static_cast<float>(i) * 50});
  }
  Ref<Spline> spline = track->add<Spline>();
  Ref<SceneObject> train = SceneObject::make("train");
  // The last point starts at 999 * 18 = 17,982, short of the track's end.
  for (int i = 0; i < 1000; ++i) {
    Ref<Follower> point = SceneObject::make("point", train)->add<Follower>();
    point->spline = spline;
    point->position = static_cast<float>(i) * 18;
    point->speed = 0.1f;
  }
  // The first frame after the set-up stays out of the measurement.
  runFrame();
  for (auto _ : state) runFrame();
  clearStage();
}
BENCHMARK(runningFollowers);

// 200 people who walk on a platform: near a camera, and where nobody looks.
void animatedPeople(benchmark::State& state) {
  aimAt(state, state.range(0) ? 0.5 : 0.05);
  addAssetSource("bench", [](std::string_view path) -> std::optional<std::string> {
    if (path != "people") return {};
    return R"({ "clips": ["models/people/motions.glb"], "states": [ { "name": "Walk", "clip": "walk" } ] })";
  });
  auto states = Asset<AnimatorStates>::load("bench:people");
  removeAssetSource("bench");
  Ref<SceneObject> eye = SceneObject::make("eye");
  eye->add<Camera>();
  // The people stand at z 10 to 19, so half a turn puts them all behind the eye.
  eye->setAngles({0, state.range(0) ? 0.0f : 180.0f, 0});
  for (int i = 0; i < 200; ++i) {
    Ref<SceneObject> person = spawn("models/people/man_shirt.glb");
    // Ten rows of twenty, half a unit apart: person 37 gets x = (17 - 10) / 2 = 3.5 and z = 10 + 1
    // = 11.
    person->setPosition({static_cast<float>(i % 20 - 10) / 2, 0, 10 + static_cast<float>(i / 20)});
    person->add<Animator>()->states = states;
  }
  for (int i = 0; i < 30; ++i) runFrame();
  for (auto _ : state) runFrame();
  clearStage();
}
BENCHMARK(animatedPeople)->ArgName("seen")->Arg(1)->Arg(0);

}  // namespace
