// The snow cutter.
#include "SeasonLevels.h"

#include "missions/snow/SnowWayOutEvent.h"
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Layout.h"
#include "stations/people/PeopleAssetController.h"
#include "stations/people/PeopleManager.h"

namespace {

using Drifts = SnowWayOutEvent;

// The layout is brought up to date first, since the centre is read from the rectangle and the
// touch has to land where the widget lies now.
Vector2 middleOf(const SceneObject& widget) {
  layOutNow();
  const Vector3 middle = widget.find<Rectangle>()->centre();
  return {middle.x, middle.y};
}

// Whoever has to hit the next drift has to see it, also while one view turns into another.
bool seesNextDrift() {
  constexpr float mouth = 5;  // metres from the machine's coupler
  const Drifts& mission = *currentMission<Drifts>();
  // Outside the cutting there is no drift to look for, so such frames count as seen. The mission
  // itself must exist, for it is dereferenced before this.
  if (!mission.cutsceneController || mission.eventState != Drifts::State_SnowCutterRunning) return true;
  float nearest = INFINITY;
  Vector3 next;
  for (const Ref<SceneObject>& drift : mission.drifts->children()) {
    if (!drift->name().starts_with("drift")) continue;
    // Measured along the machine's own axis, whichever way the line turns. Drifts behind it come
    // out negative and drop out; of drifts at 3, 12 and 40 m the one at 12 is next, since 3 is
    // already within the mouth.
    const float ahead = mission.snowCuttingMachine->toLocal(drift->position()).z;
    if (ahead > mouth && ahead < nearest) nearest = ahead, next = drift->position();
  }
  // View coordinates run from 0 to 1 across the picture, with the depth in z. The depth must be
  // positive, or a point behind the camera could pass for a visible one.
  const Vector3 seen = mission.cutsceneController->cutsceneCamera->worldToView(next);
  // If nothing lies ahead, nearest is still infinite and the place in next means nothing, so that
  // case is answered first.
  return nearest == INFINITY || (seen.z > 0 && seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1);
}

// With the cut button held from the first drift on, or never touched.
void clearTheLine(SeasonTrip& level, bool cuts) {
  // A failed ASSERT leaves this helper but not the test that called it, whose own expectations are
  // still checked.
  ASSERT_TRUE(level.start(EventEnum::Snow_Way_Out));
  for (const Ref<PeopleBehaviour>& person : stage::crowds().peopleAssetController->commonPeople_list)
    EXPECT_TRUE(person->object().name().starts_with("winter_")) << person->object().name() << " is cold";
  // Asked anew for each message, so that a failure names the state it happened in; -1 stands for
  // no mission.
  const auto state = [] { return currentMission<Drifts>() ? currentMission<Drifts>()->eventState : -1; };
  // Pointers to members, so that both buttons go through the same steps: wait until the button has
  // faded in completely, then tap it. The coupling has to come first.
  for (const auto button : {&Drifts::couplingBtn, &Drifts::snowCutterStartBtn}) {
    const CanvasGroupButton& shown = *(*currentMission<Drifts>().*button);
    ASSERT_TRUE(level.playUntil([&] { return shown.canvasGroup->alpha == 1; }, 120)) << state();
    level.driver.tap(shown.object());
  }
  const CanvasGroupButton& cut = *currentMission<Drifts>()->snowCutterBtn;
  ASSERT_TRUE(level.playUntil([&] { return cut.canvasGroup->alpha == 1; }, 30));
  if (cuts) {
    // Finger 1 stays down through the whole run and is lifted at the end of this function.
    pressTouch(1, middleOf(cut.object()));
  } else {
    // Without the finger the test calls this step itself, then waits for the train to pass a speed
    // of 10 although no lever is touched.
    currentMission<Drifts>()->PathFoundStatus();
    ASSERT_TRUE(runUntil([] { return stage::speed() > 10; }, 20)) << "nobody touches the levers";
  }
  float blind = 0;  // seconds
  // The condition also does the measuring: each time it is asked, a view without the next drift
  // adds one frame's time. That makes a total and not the longest gap, so ten gaps of 0.06 s come
  // to 0.6 and fail.
  EXPECT_TRUE(level.playUntil(
      [&] {
        if (!seesNextDrift()) blind += frameTime();
        return SeasonTrip::report() != nullptr;
      },
      300))
      << state();
  EXPECT_LT(blind, 0.5f);
  if (cuts) releaseTouch(1);
}

TEST_F(SeasonLevels, TheLineIsClearedByWhoHoldsTheCutter) {
  clearTheLine(level, true);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Snow_Way_Out), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, DriftsThatNobodyCutsEndTheWay) {
  clearTheLine(level, false);
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  // Shows that the trip failed with no drift cleared at all, and not after a few.
  EXPECT_EQ(currentMission<Drifts>()->snowCutter->noOfSnowCleared, 0);
}

TEST(AISnowCutterTest, CutsTheSnowThatItMeets) {
  // Three heaps lie ahead of the cutter, at 3, 6 and 12 m. It will be driven to about 8 m, so it
  // meets the first two, of which the second is tagged as rock, and never comes near the third.
  const Ref<SceneObject> model = buildTemplate(AssetFile::parse("line.json", R"({
    "children": [
      {
        "name": "cutter",
        "components": {
          "BoxCollider": { "trigger": true }, "AISnowCutter": { "snowCutterPart": "@cutter/drum", "snowSpreadingParticle": "@cutter/spray" }
        },
        "children": [
          { "name": "drum" },
          { "name": "spray", "components": { "ParticleEmitter": { "loops": false, "duration": 0.5, "lifetime": [0.1, 0.2] } } }
        ]
      },
      { "name": "drift", "base": "missions/season2/drift", "position": [0, 0, 3] },
      { "name": "rock", "tag": "Rock", "base": "missions/season2/drift", "position": [0, 0, 6] },
      { "name": "beyond", "base": "missions/season2/drift", "position": [0, 0, 12] }
    ]
  })"),
                                               "line");
  const Ref<SceneObject> line = model->copy();
  SceneObject& cutter = *line->child("cutter");
  const Ref<ParticleEmitter> spray = cutter.findBelow<ParticleEmitter>();
  runFrame();
  EXPECT_TRUE(spray->isPlaying());
  // The spray does not loop: 0.5 s of emission and at most 0.2 s of life are over after 0.7 s.
  // Once it has been seen to stop, it can play again only because the cutter met something.
  runSeconds(1);
  EXPECT_FALSE(spray->isPlaying());
  EXPECT_NE(cutter.child("drum")->localRotation(), Quaternion{});

  // Small steps with a frame after each, so that the colliders get to touch instead of jumping
  // past one another. The spray must play before the second stretch goes on to the rock.
  for (float z = 0; z < 3; z += 0.1f) {
    cutter.setPosition({0, 0, z});
    runFrame();
  }
  EXPECT_TRUE(spray->isPlaying());
  for (float z = 3; z < 8; z += 0.1f) {
    cutter.setPosition({0, 0, z});
    runFrame();
  }
  runSeconds(2);
  // A heap counts as gone when its renderer is off. The object itself has to remain, since it is
  // looked up by name.
  const auto lies = [&](const char* heap) { return line->child(heap)->findBelow<Renderer>()->enabled(); };
  EXPECT_FALSE(lies("drift"));
  EXPECT_TRUE(lies("rock"));
  EXPECT_TRUE(lies("beyond"));
  line->destroyNow();
  model->destroyNow();
}

}  // namespace
