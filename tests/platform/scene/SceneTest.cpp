/*
 * Checks how scenes are opened, held back, replaced, added and closed, with their files served
 * from a map in memory through an asset source named test. Each test runs twice, with asynchronous
 * loading off and on, and has to see the same results. A load moves on only while frames run, so
 * tests pump runFrame until it is done or has reached the point where it waits. Scenes, templates
 * and the asset source are global, so the fixture removes them after each test.
 */
#include <gtest/gtest.h>

#include <map>

#include "Complaints.h"
#include "EmptyStage.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"

using namespace platform;

namespace {

// Looks for its neighbours, as the parts of a trip do.
class Porter : public Component {
 public:
  // trolley is filled from the file by its path; clock isn't described and is looked up in code.
  Ref<SceneObject> trolley, clock;
  DESCRIBED(Porter)

 protected:
  // The clock stands after the porter in station.json, so this finds it only if the scene's
  // objects exist before the first onCreated runs.
  void onCreated() override { clock = findObject("clock"); }
};
DESCRIPTION(Porter, Component, trolley)

const std::map<std::string, std::string, std::less<>> files{
    {"station.json", R"({ "objects": [
       { "name": "porter", "components": { "Porter": { "trolley": "@hall/trolley" } } },
       { "name": "clock" },
       { "name": "hall", "base": "hall", "children": [ { "name": "trolley", "position": [4, 0, 0] } ] } ] })"},
    {"hall.json", R"({ "children": [ { "name": "bench", "base": "bench" }, { "name": "trolley" } ] })"},
    {"bench.json", R"({ "scale": 2 })"},
    {"village.json", R"({ "objects": [ { "name": "temple" } ] })"},
    {"cut.json", R"({ "objects": [ { "na)"},
    {"knot.json", R"({ "objects": [ { "name": "hen", "base": "hen" }, 5, { "name": "temple" } ] })"},
    {"hen.json", R"({ "base": "egg" })"},
    {"egg.json", R"({ "base": "hen" })"},
};

// Each as tests run it, and as a player's game does: beside the frames.
struct Scenes : testing::TestWithParam<bool> {
  EmptyStage stage;

  Scenes() {
    setAsyncLoading(GetParam());
    addAssetSource("test", [](std::string_view path) -> std::optional<std::string> {
      // The map's std::less<> lets it be searched by string_view without building a string.
      auto file = files.find(path);
      return file == files.end() ? std::nullopt : std::optional(file->second);
    });
  }
  ~Scenes() override {
    setAsyncLoading(false);
    forgetTemplates("test:");
    removeAssetSource("test");
    // Closing takes effect with a frame, so one has to follow before the next test.
    for (const Ref<Scene>& scene : Scene::all()) scene->close();
    runFrame();
  }

  // Runs frames until the load is done and returns its scene, which is empty if loading failed. A
  // held load would keep this loop running forever, so tests of those call Scene::open themselves.
  static Ref<Scene> opened(const std::string& name, Opening opening = Opening::main) {
    auto load = Scene::open("test:" + name, opening);
    while (!load->done()) runFrame();
    return load->scene();
  }
};
INSTANTIATE_TEST_SUITE_P(BesideFrames, Scenes, testing::Bool());

TEST_P(Scenes, AHeldOneWaitsUnseenAndThenReplacesAllButWhatSurvives) {
  Ref<Scene> village = opened("village");
  Ref<SceneObject> driver = SceneObject::make("driver");
  driver->surviveSceneChanges();
  // Loading has to go on while game time stands still; the change of the main scene then sets the
  // scale back to 1.
  setTimeScale(0);

  auto load = Scene::open("test:station", Opening::main, true);
  while (load->progress() < 0.9f) runFrame();
  // One more frame shows that a held load stays at 0.9 and the old scene stays in place.
  runFrame();
  EXPECT_EQ(load->progress(), 0.9f);
  EXPECT_TRUE(findObject("temple"));
  EXPECT_FALSE(findObject("porter"));

  load->allowActivation();
  runFrame();
  ASSERT_TRUE(load->done());
  EXPECT_FALSE(village);
  EXPECT_FALSE(findObject("temple"));
  EXPECT_EQ(Scene::current(), load->scene());
  EXPECT_EQ(timeScale(), 1);
  // The station gives the hall's trolley a position of its own, which overrides what hall.json
  // says.
  EXPECT_EQ(findObject("porter")->find<Porter>()->trolley->position().x, 4);
  // The trolley has the same name as one in the base, so the two are merged: bench and trolley,
  // not three children.
  EXPECT_EQ(findObject("hall")->childCount(), 2);
  EXPECT_EQ(findObject("bench")->scale().x, 2);
  ASSERT_TRUE(driver);
  // It survives scene changes, so the fixture's closing of scenes can't be relied on to end it.
  driver->destroyNow();
}

TEST_P(Scenes, OneThatIsOpenedAgainFindsItsOwnObjects) {
  opened("station");
  Ref<Scene> again = opened("station");
  // While the second station replaces the first, both have a clock; the new porter must find the
  // new one.
  Ref<SceneObject> clock = findObject("porter")->find<Porter>()->clock;
  ASSERT_TRUE(clock);
  EXPECT_EQ(clock->scene(), again);
}

TEST_P(Scenes, AddedOnesComeAndGoBesideTheMainOneAndNeverOutliveIt) {
  Ref<Scene> station = opened("station"), village = opened("village", Opening::added);
  EXPECT_EQ(Scene::current(), station);
  EXPECT_EQ(findObject("temple")->scene(), village);
  village->close();
  runFrame();
  EXPECT_FALSE(findObject("temple"));
  EXPECT_TRUE(findObject("porter"));

  auto late = Scene::open("test:village", Opening::added, true);
  // The main scene changes while the added one is still held, so the late scene is finished on
  // activation but leaves no objects behind.
  opened("station");
  late->allowActivation();
  runFrame();
  EXPECT_TRUE(late->done());
  EXPECT_FALSE(findObject("temple"));
}

TEST_P(Scenes, ADamagedOneIsToldAndCostsOnlyItself) {
  expectComplaint("test:cut.json");
  expectComplaint("test:nowhere");
  expectComplaint("test:egg.json");
  expectComplaint("test:knot.json");
  Ref<Scene> station = opened("station");
  // Searches every line since the last clearLog, so the order of messages doesn't matter.
  auto told = [](const std::string& words) {
    return std::ranges::any_of(logLines(),
                               [&](const LogLine& line) { return line.text.find(words) != line.text.npos; });
  };
  clearLog();
  EXPECT_FALSE(opened("cut"));
  EXPECT_TRUE(told("test:cut.json, line 1"));
  EXPECT_FALSE(opened("nowhere"));
  EXPECT_TRUE(told("there is no scene test:nowhere"));
  EXPECT_EQ(Scene::current(), station);

  // hen and egg are each other's base, and 5 is no object; both entries are reported, and the
  // temple after them is still made.
  EXPECT_TRUE(opened("knot"));
  EXPECT_TRUE(told("there is no template"));
  EXPECT_TRUE(told("expected an object, found 5"));
  EXPECT_TRUE(findObject("temple"));
}

}  // namespace
