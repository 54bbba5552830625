// What touching, bumping and walking cost.
#include "Aims.h"
#include "platform/basics/Random.h"
#include "platform/scene/Scene.h"
#include "platform/space/NavAgent.h"
#include "platform/space/RigidBody.h"

using namespace platform;

namespace {

// A scene with 5,000 colliders at rest and ten trains' triggers that move.
void restingColliders(benchmark::State& state) {
  aimAt(state, 0.1);
  auto box = [](Vector3 position, bool trigger) {
    Ref<SceneObject> object = SceneObject::make("box");
    object->setPosition(position);
    object->add<BoxCollider>()->setTrigger(trigger);
    return object;
  };
  // A grid of 100 by 50, 1.5 apart. i / 100 is a whole-number division, so box 250 lies at x = 75,
  // z = 3. Every tenth box is a trigger.
  for (int i = 0; i < 5000; ++i) box({i % 100 * 1.5f, 0, i / 100 * 1.5f}, i % 10 == 0);
  List<Ref<SceneObject>> trains;
  for (int i = 0; i < 10; ++i) trains.add(box({static_cast<float>(i * 10), 0, 0}, true));
  runFrame();
  for (auto _ : state) {
    for (const Ref<SceneObject>& train : trains) train->setPosition(train->position() + Vector3{0, 0, 0.01f});
    runFrame();
  }
  clearStage();
}
BENCHMARK(restingColliders);

// A platform of 400 m with kiosks and benches.
Ref<NavSurface> platform(float x) {
  Ref<SceneObject> object = SceneObject::make("platform");
  object->setPosition({x, 0, 0});
  auto box = [&](Vector3 centre, Vector3 size) {
    Ref<SceneObject> part = SceneObject::make("part", object);
    part->setLocalPosition(centre);
    part->add<BoxCollider>()->setSize(size);
  };
  // One unit thick and centred at -0.5, so the top lies at height 0, where somewhere() puts
  // people.
  box({0, -0.5f, 0}, {10, 1, 400});
  // 39 obstacles from z = -190 to 190. Those at a multiple of 40, such as -160 or 0, stand at x =
  // -1.5, the others at 1.5.
  for (float z = -190; z < 200; z += 10) box({static_cast<int>(z) % 40 ? 1.5f : -1.5f, 0.5f, z}, {1, 1, 2.5f});
  return object->add<NavSurface>();
}

// Picks the point in the platform's own space, half a unit inside the long edges, so it also fits
// the platforms at x = 20 and 40.
Vector3 somewhere(const Ref<NavSurface>& surface) {
  return surface->object().toWorld({rng().real(-4.5f, 4.5f), 0, rng().real(-195.0f, 195.0f)});
}

// 200 people who walk to and fro on three platforms, avoiding one another.
void walkingPeople(benchmark::State& state) {
  aimAt(state, 1.2);
  List<Ref<NavSurface>> platforms{platform(0), platform(20), platform(40)};
  for (const auto& surface : platforms) surface->build();
  while (!platforms.back()->built()) runFrame();
  List<Ref<NavAgent>> people;
  for (int i = 0; i < 200; ++i) {
    Ref<SceneObject> person = SceneObject::make("person");
    person->setPosition(somewhere(platforms[i % 3]));
    people.add(person->add<NavAgent>());
  }
  // Asks for a new goal only once a person has no path and no request is open. i % 3 keeps each of
  // them on the platform they started on.
  auto frame = [&] {
    for (int i = 0; i < people.count(); ++i)
      if (!people[i]->pathPending() && !people[i]->hasPath()) people[i]->setDestination(somewhere(platforms[i % 3]));
    runFrame();
  };
  for (int i = 0; i < 600; ++i) frame();
  for (auto _ : state) frame();
  clearStage();
}
BENCHMARK(walkingPeople);

// The longest frame while a platform's walk surface is built.
void builtWalkSurface(benchmark::State& state) {
  auto surface = platform(0);
  double longest = 0, frames = 0;
  for (auto _ : state) {
    surface->build();
    frames = 0;
    // The check comes after the frame, so a build counts at least one. The longest frame is taken
    // over all builds, the number of frames from the last one.
    for (bool built = false; !built; ++frames) {
      longest = std::max(longest, millisecondsOfFrame());
      built = !surface->building();
    }
  }
  aimAt(state, "longest frame, ms", longest, 16);
  state.counters["frames"] = frames;
  clearStage();
}
BENCHMARK(builtWalkSurface);

}  // namespace
