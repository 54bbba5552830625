/*
 * Checks how clips, state machines and timelines move scene objects, by running engine frames by
 * hand and comparing poses, times and logs. Clips and states come from JSON strings in memory,
 * served through an asset source that the fixture registers before a test and removes after it, so
 * the expected numbers follow from the keys in that text. Each test builds its player, animator or
 * timeline on the same small tree of objects. The timeline tests also have a component write its
 * calls into a shared string, which shows what was called and in what order.
 */
#include <gtest/gtest.h>

#include "Complaints.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Canvas.h"
#include "platform/motion/Animator.h"
#include "platform/motion/ClipPlayer.h"
#include "platform/motion/Timeline.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// The tracks "HandLamp.colour" and "HandLamp.watts" reach these fields by the names given in
// DESCRIPTION. The compiler doesn't compare them with the JSON, so a renamed field needs its
// tracks renamed too.
class HandLamp : public Component {
 public:
  float watts = 0;
  Color colour;
  DESCRIBED(HandLamp)
};
DESCRIPTION(HandLamp, Component, watts, colour)

const std::map<std::string, std::string, std::less<>> files{{"moves.json", R"({ "clips": [
       { "name": "open", "length": 0.5, "tracks": [
         { "object": "left", "value": "position", "keys": [[0, 0, 0, 0], [0.4, -0.8, 0, 0]] },
         { "object": "door/lamp", "value": "HandLamp.colour", "keys": [[0, 1, 1, 1, 1], [0.4, 1, 0, 0, 1]] },
         { "object": "lamp", "value": "HandLamp.watts", "keys": [[0.2, 0], [0.4, 60]] },
         { "object": "lamp", "value": "active", "keys": [[0, 0], [0.1, 1]] } ] },
       { "name": "shift", "tracks": [ { "value": "position", "keys": [[0, 0, 0, 0], [2, 4, 0, 0]] } ] },
       { "name": "back", "tracks": [ { "value": "position", "keys": [[0, 4, 0, 0], [1, 4, 0, 5]] } ] },
       { "name": "grow", "tracks": [ { "value": "Rectangle.size", "keys": [[0, 0, 0], [1, 200, 100]] },
                                     { "value": "Rectangle.position", "keys": [[0, 0, 0], [1, 0, 40]] },
                                     { "value": "CanvasGroup.alpha", "keys": [[0, 0], [1, 1]] } ] },
       { "name": "turn", "tracks": [ { "value": "angles", "keys": [[0, 0, 0, 0], [1, 0, 720, 0]] } ] },
       { "name": "lean", "tracks": [ { "object": "left", "value": "position", "keys": [[0, 0, 2, 0]] } ] },
       { "name": "rest", "length": 2, "tracks": [] }
     ] })"},
                                                            {"states.json", R"({
       "clips": ["moves.json"],
       "parameters": { "state": 0, "pace": 1, "greets": 0, "armed": 0 },
       "states": [
         { "name": "Idle", "clip": "rest", "when": "state = 0" },
         { "name": "Turning", "clip": "turn", "when": "state = 1", "speedBy": "pace", "fade": 0 },
         { "name": "Opening", "clip": "open", "when": "state = 2", "next": "Open", "fade": 0 },
         { "name": "Open", "fade": 0 },
         { "name": "Closing", "clip": "open", "speed": -1, "when": "state = 3", "next": "Closed", "fade": 0 },
         { "name": "Closed" },
         { "name": "Leaning", "clip": "lean", "when": "greets and not armed", "from": ["Idle"], "fade": 0.1 }
       ] })"}};

// Members with initializers are built before the constructor's body runs, so the tree stands
// before the source is added. That works because loading begins later, in player(), animator() or
// the tests themselves.
struct Animation : testing::Test {
  Animation() {
    // The path arrives without the "test:" prefix, as the keys of the map are written. The map
    // compares with std::less<>, so a string_view can be looked up without making a string of it.
    addAssetSource("test", [](std::string_view path) -> std::optional<std::string> {
      auto file = files.find(path);
      return file == files.end() ? std::nullopt : std::optional(file->second);
    });
  }
  // Sources, roots and the time scale are shared by the whole process and would leak into the next
  // test. Objects go first because their components hold assets, which can't count as unused
  // before that. The Ref members still live while this body runs, so the objects are destroyed
  // explicitly.
  ~Animation() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
    releaseUnusedAssets();
    removeAssetSource("test");
    setTimeScale(1);
  }

  // The order of declaration matters, since each object needs its parent made before it. Players
  // sit on the train while "left" and "lamp" hang below the door, so a track must find a bare name
  // deeper than the direct children; "door/lamp" spells out the path. A track without "object"
  // moves the player's own object.
  Ref<SceneObject> object = SceneObject::make("train"), door = SceneObject::make("door", object);
  Ref<SceneObject> left = SceneObject::make("left", door), lamp = SceneObject::make("lamp", door);
  Ref<HandLamp> light = lamp->add<HandLamp>();

  Ref<ClipPlayer> player(const std::string& clip) {
    Ref<ClipPlayer> player = object->add<ClipPlayer>();
    player->clips = Asset<Clips>::load("test:moves.json");
    player->clip = clip;
    return player;
  }
  Ref<Animator> animator() {
    Ref<Animator> animator = object->add<Animator>();
    animator->states = Asset<AnimatorStates>::load("test:states.json");
    return animator;
  }
};

TEST_F(Animation, ClipsMovePartsFieldsAndFlags) {
  // This local hides the fixture's door: here it is the player on the train, not the scene object.
  Ref<ClipPlayer> door = player("open");
  door->play();
  runFrame();
  EXPECT_FALSE(lamp->isActive());
  // Together with the frame above this makes 0.3 s, three quarters of the way to the keys at 0.4:
  // x is -0.8 * 0.75 = -0.6 and green is 1 - 0.75 = 0.25. The watts start at 0.2, so they are
  // halfway to 60.
  runSeconds(0.3f - 1 / 60.0f);
  EXPECT_NEAR(left->localPosition().x, -0.6f, 1e-4f);
  EXPECT_NEAR(light->watts, 30, 1e-2f);
  EXPECT_NEAR(light->colour.g, 0.25f, 1e-4f);
  EXPECT_TRUE(lamp->isActive());
  EXPECT_TRUE(door->playing());
  // This reaches 0.5, the clip's stated length. The last keys lie at 0.4, and the pose holds from
  // there to the end.
  runSeconds(0.2f);
  EXPECT_FALSE(door->playing());
  EXPECT_EQ(left->localPosition().x, -0.8f) << "it keeps its last pose";
}

TEST_F(Animation, ClipsMoveWidgets) {
  Ref<Rectangle> rectangle = object->add<Rectangle>();
  Ref<CanvasGroup> group = object->add<CanvasGroup>();
  player("grow")->play();
  // Half of each one-second track: the size is 100 by 50, y is 20 of 40 and alpha 0.5.
  runSeconds(0.5f);
  EXPECT_NEAR(rectangle->width(), 100, 0.01f);
  EXPECT_NEAR(rectangle->height(), 50, 0.01f);
  EXPECT_NEAR(rectangle->anchoredPosition().y, 20, 0.01f);
  EXPECT_NEAR(group->alpha, 0.5f, 1e-4f);
}

TEST_F(Animation, ClipsPlayBackwardAndAgain) {
  Ref<ClipPlayer> door = player("open");
  door->time = 0.4f;
  door->speed = -0.5f;
  door->play();
  // At half speed backward 0.4 s take 0.2 s off the clip: from 0.4 to 0.2, where x is halfway to
  // -0.8. The next 0.5 s would pass zero, so the player stops there with the first pose.
  runSeconds(0.4f);
  EXPECT_NEAR(left->localPosition().x, -0.4f, 1e-4f);
  EXPECT_TRUE(door->playing());
  runSeconds(0.5f);
  EXPECT_FALSE(door->playing());
  EXPECT_EQ(left->localPosition().x, 0);
  door->play();
  EXPECT_EQ(door->time, 0.5f) << "a wheel that rolls backward begins at the end of its turn";
  // The time is already at the end for a forward run, so the next frame finishes the clip at once.
  door->speed = 1;
  runFrame();
  EXPECT_FALSE(door->playing());
  // The player's object is the train itself, the same one that is switched on again below. While
  // it is off, play() has no effect.
  door->object().setActive(false);
  door->play();
  EXPECT_FALSE(door->playing());
  object->setActive(true);
  door->playClip("turn");
  // Three quarters of 720 degrees. The angle is read back as 540, not reduced to 180, so more than
  // a full turn survives.
  runSeconds(0.75f);
  EXPECT_NEAR(object->angles().y, 540, 0.01f);
}

TEST_F(Animation, StatesFollowTheirParameters) {
  Ref<Animator> person = animator();
  EXPECT_EQ(person->state(), "Idle");
  person->set("state", 1);
  person->set("pace", 0.5f);
  runFrame();
  EXPECT_EQ(person->state(), "Turning");
  // With the frame before, these make 30 frames or 0.5 s, which at a pace of 0.5 is 0.25 s of the
  // clip: 720 * 0.25 = 180 degrees. Had setting the same value again restarted the state, the
  // angle would be far smaller.
  for (int i = 0; i < 29; ++i) {
    person->set("state", 1);  // every frame, without harm
    runFrame();
  }
  EXPECT_NEAR(object->angles().y, 180, 0.01f);

  person->set("state", 2);
  runSeconds(0.4f);
  EXPECT_EQ(person->state(), "Opening");
  EXPECT_EQ(object->angles().y, 0) << "what the new clip doesn't move is back at rest";
  // That makes 0.6 s in a clip of 0.5 s, so "next" has led on to Open. A condition acts when it
  // becomes true, not while it stays true; otherwise Opening would begin again here.
  runSeconds(0.2f);
  EXPECT_EQ(person->state(), "Open") << "and it stays there, though the parameter is still 2";
  EXPECT_EQ(left->localPosition().x, -0.8f) << "without a clip of its own a state keeps the pose";
  person->set("state", 3);
  // At speed -1 the clip starts from its end at 0.5, so after 0.3 s it stands at 0.2, where x is
  // half of -0.8.
  runSeconds(0.3f);
  EXPECT_NEAR(left->localPosition().x, -0.4f, 1e-4f) << "the same clip backward";
  runSeconds(0.3f);
  EXPECT_EQ(person->state(), "Closed");
  object->setActive(false);
  runFrame();
  object->setActive(true);
  person->set("state", 1);
  runFrame();
  EXPECT_EQ(person->state(), "Turning");
}

TEST_F(Animation, OneStateTakesOverFromAnother) {
  Ref<Animator> person = animator();
  runFrame();
  person->set("armed", 1);
  person->trigger("greets");
  // Idle plays "rest", which has a length of 2, so this length shows that Leaning hasn't begun.
  // The trigger isn't lost while "armed" blocks it: it still works once that is cleared below.
  runFrame();
  EXPECT_EQ(person->clipLength(), 2) << "armed ones don't greet";
  person->set("armed", 0);
  // Half of the fade of 0.1 s, so y is halfway from 0 to 2. During a fade state() still names the
  // old state, while clipLength() already tells of the new clip, whose single key at 0 gives it no
  // length.
  runSeconds(0.05f);
  EXPECT_EQ(person->state(), "Idle") << "the old one while the other takes over";
  EXPECT_EQ(person->clipLength(), 0);
  EXPECT_NEAR(left->localPosition().y, 1, 1e-4f);
  runSeconds(0.05f);
  EXPECT_EQ(person->state(), "Leaning");
  EXPECT_EQ(left->localPosition().y, 2);
  // Conditions are looked at once a frame. At both looks "state = 0" holds, so it hasn't newly
  // become true and Idle doesn't take over.
  person->set("state", 5);
  person->set("state", 0);
  runFrame();
  EXPECT_EQ(person->state(), "Leaning") << "nothing has come true between two frames";
}

TEST_F(Animation, MistakesCostOnlyThemselves) {
  expectComplaint("clips.tracks[0].keys");
  Ref<Animator> person = animator();
  clearLog();
  // A parameter that doesn't exist is reported once, not at each call, as a script may set it
  // every frame.
  for (int i = 0; i < 3; ++i) person->set("stat", 1);
  EXPECT_EQ(logLines().size(), 1u);
  EXPECT_EQ(player("jump")->playing(), false);

  struct Case {
    const char *content, *message;
  };
  // Mistakes in a state file throw and reject the whole file, and the message must name the
  // culprit. Mistakes in a clip's track, further below, are logged and cost just that track.
  for (auto [content, message] : std::initializer_list<Case>{
           {R"({})", "states: expected a list"},
           {R"({"states": [{"name": "a", "next": "b"}]})", "there is no state b"},
           {R"({"states": [{"name": "a", "clip": "b"}]})", "no file in \"clips\" has a clip b"},
           {R"({"states": [{"name": "a", "when": "x = 1"}]})", "there is no parameter x"},
           {R"({"parameters": {"x": 0}, "states": [{"name": "a", "when": "x is 1"}]})", "expected a condition like"},
       })
    try {
      AnimatorStates::read(content, "bad");
      ADD_FAILURE() << content;
    } catch (const Error& error) {
      EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
    }
  // No key at all, a key with a time but no value, times that run backward, and more numbers than
  // a scale takes. Each must give one line in the log and leave the clip in place without the
  // track.
  for (const char* keys : {"[]", "[[0]]", "[[0, 1], [-1, 1]]", "[[0, 1, 1, 1, 1, 1]]"}) {
    clearLog();
    auto clips = Clips::read(
        R"({"clips": [{"name": "a", "tracks": [{"value": "scale", "keys": )" + std::string(keys) + "}]}]}", "bad");
    EXPECT_EQ(logLines().size(), 1u) << keys;
    EXPECT_TRUE(clips->find("a")->tracks.empty());
  }
}

TEST_F(Animation, PeopleMoveWhereSomebodyLooks) {
  Ref<SceneObject> person = spawn("models/people/man_shirt.glb");
  Ref<SceneObject> eye = SceneObject::make("eye");
  eye->add<Camera>();
  eye->setPosition({0, 1.5f, -10});
  addAssetSource("people", [](std::string_view path) -> std::optional<std::string> {
    if (path != "states") return {};
    return R"({ "clips": ["models/people/motions.glb"], "parameters": { "state": 0 },
                "states": [ { "name": "Walk", "clip": "walk" }, { "name": "Sit", "clip": "sit", "when": "state = 1" } ] })";
  });
  Ref<Animator> animator = person->add<Animator>();
  animator->states = Asset<AnimatorStates>::load("people:states");
  // The fixture removes just its own source, so this one has to go here. It can go this early
  // because the states have been loaded already.
  removeAssetSource("people");

  Ref<SceneObject> thigh = person->findBelow<SkinnedRenderer>()->bones[15];
  // Comparing the rotation before and after a frame shows whether the animator posed the skeleton
  // in it, so the clip itself must turn this bone from frame to frame.
  auto turns = [&] {  // the frames in which a leg moves, of twenty
    int frames = 0;
    for (int i = 0; i < 20; ++i) {
      Quaternion before = thigh->localRotation();
      runFrame();
      frames += thigh->localRotation() != before;
    }
    return frames;
  };
  EXPECT_EQ(turns(), 20);
  // At a distance of 80 instead of 10 the pose is renewed in one frame of four, 5 of 20. Turned by
  // 180 degrees, the camera has the person behind it and no frame poses the bones.
  eye->setPosition({0, 1.5f, -80});
  EXPECT_EQ(turns(), 5);
  eye->setAngles({0, 180, 0});
  EXPECT_EQ(turns(), 0);
  // A new state is posed once even out of sight, and after that the person rests again.
  animator->set("state", 1);
  EXPECT_EQ(turns(), 1) << "the first picture after a cut must not show somebody standing on a bench";
  EXPECT_EQ(animator->state(), "Sit");
}

// Timelines ----------------------------------------------------------------------------------------------------------

std::string diary;

// The mission that a timeline tells.
class Scenario : public Component {
 public:
  Ref<Timeline> timeline;
  void Speak(const std::string& word) { diary += word + " "; }
  void Halt() {
    diary += "halt ";
    timeline->pause();
  }
  // Jumping back from a later call would repeat forever, so the length of the diary ends it: a
  // test makes the diary longer than 40 characters to let the timeline run on.
  void Again() {
    diary += "again ";
    if (diary.size() < 40) timeline->setTime(1);
  }
  void Close() {
    diary += "close ";
    timeline->stop();
  }
  void Stopped(Ref<Timeline> which) { diary += which == timeline ? "stopped " : "wrong "; }
  DESCRIBED(Scenario)
};
// Operations listed here can be called by name from a timeline. Stopped is missing because stage()
// connects it through a member pointer.
DESCRIPTION(Scenario, Component, timeline, Speak, Halt, Again, Close)

struct Timelines : Animation {
  // The diary is global and would otherwise keep the words of the test before.
  Timelines() { diary.clear(); }

  // A train of which one part moves, with these calls: a time, an operation and its word.
  void stage(std::initializer_list<std::tuple<float, const char*, const char*>> calls) {
    timeline = object->add<Timeline>();
    scenario = object->add<Scenario>();
    scenario->timeline = timeline;
    timeline->stopped.add(scenario.get(), &Scenario::Stopped);
    auto clips = Asset<Clips>::load("test:moves.json");
    // "shift" takes x from 0 to 4 in the first two seconds, then "back", starting at 2, takes z
    // from 0 to 5. The later one stands first in the list, so the order of the list mustn't decide
    // the pose.
    timeline->moves = {{left, clips, "back", 2}, {left, clips, "shift"}};
    timeline->endsAt = 4;
    // An empty word means a call without arguments, as Halt, Again and Close need it.
    for (auto [at, call, word] : calls)
      timeline->calls.add({at, {object, call, *word ? List<Argument>{{word}} : List<Argument>{}}});
  }
  Ref<Timeline> timeline;
  Ref<Scenario> scenario;
};

TEST_F(Timelines, MoveObjectsAndCallOperationsInTime) {
  // Calls come in order of time, not of the list, and those at the same time keep the list's
  // order: "three" before "also". The one at 4 falls on the end and still comes before "stopped".
  stage({{3, "Speak", "three"}, {0, "Speak", "zero"}, {3, "Speak", "also"}, {4, "Speak", "four"}});
  object->setPosition({100, 0, 0});
  timeline->play();
  runSeconds(1);
  EXPECT_EQ(diary, "zero ");
  EXPECT_NEAR(left->position().x, 102, 1e-3f) << "below a train that has moved";
  // A frame advances by at most 0.1 s, so 16 frames add 1.6 s and not 2. The timeline stands at
  // 2.6: z is 0.6 * 5 = 3, and the calls at 3 haven't come yet.
  for (int i = 0; i < 16; ++i) runFrame(0.125f);  // a slow phone: frames of a tenth of a second
  EXPECT_EQ(diary, "zero ");
  EXPECT_NEAR(left->localPosition().z, 3, 1e-3f);
  runSeconds(1.5f);
  EXPECT_EQ(diary, "zero three also four stopped ");
  EXPECT_FALSE(timeline->playing());
  EXPECT_EQ(left->localPosition(), (Vector3{4, 0, 5})) << "it keeps its last pose";
  timeline->play();
  runFrame();
  EXPECT_NEAR(left->localPosition().x, 2 / 60.0f, 1e-4f);
}

TEST_F(Timelines, AnOperationMayPauseJumpOrStopTheTimelineThatCallsIt) {
  stage({{1, "Halt", ""}, {1, "Speak", "on"}, {2, "Again", ""}, {2.5f, "Close", ""}, {3, "Speak", "never"}});
  timeline->play();
  // Halt pauses at 1 in the middle of the calls for that moment, so "on" must wait for resume().
  // The time stays at the call's own 1, not where the frame would have ended, and x is 2 * 1.
  runSeconds(1.5f);
  EXPECT_EQ(diary, "halt ");
  EXPECT_EQ(timeline->time(), 1);
  EXPECT_EQ(left->localPosition().x, 2) << "the picture stays";
  timeline->resume();
  runSeconds(0.5f);
  EXPECT_EQ(diary, "halt on ") << "the call that paused doesn't come again";
  // At 2 Again sets the time back to 1, so Halt comes anew and pauses before "on".
  runSeconds(0.6f);
  EXPECT_EQ(diary, "halt on again halt ") << "after the jump back what lies there comes anew";
  // These 27 characters bring the diary to 46, so the next Again doesn't jump and the timeline
  // gets to Close at 2.5.
  diary += "and so it goes on for long ";
  timeline->resume();
  runSeconds(2);
  EXPECT_TRUE(diary.ends_with("on again close stopped ")) << diary;
  timeline->stop();
  EXPECT_TRUE(diary.ends_with("close stopped ")) << "it had been stopped";
}

TEST_F(Timelines, RunBackwardWhileTheyAreStopped) {
  stage({{1, "Speak", "one"}});
  // The steps pass 2.2 and 1.9 and so avoid the seams at 2 and 3. The last time is about -0.2,
  // which must give the pose at 0. evaluate() sets the pose without making calls, so the diary
  // stays empty.
  for (float time = 4; time > -0.3f; time -= 0.3f) {
    timeline->setTime(time);
    timeline->evaluate();
    if (time < 2) {
      EXPECT_NEAR(left->localPosition().x, std::max(time, 0.0f) * 2, 1e-4f) << time;
    }
    if (time > 2 && time < 3) {
      EXPECT_NEAR(left->localPosition().z, (time - 2) * 5, 1e-4f) << time;
    }
  }
  EXPECT_EQ(left->localPosition(), (Vector3{0, 0, 0}));
  EXPECT_EQ(diary, "");
}

TEST_F(Timelines, AreAuthored) {
  // The name puts the scene in the "test" source, where its "moves.json" is found. "@hero" and "@"
  // stand for a child and for the object itself.
  auto file = AssetFile::parse("test:scene.json", R"({
    "name": "stage",
    "components": {
      "Timeline": { "playsWhenShown": true,
                    "moves": [ { "object": "@hero", "clips": "moves.json", "clip": "lean" } ],
                    "calls": [ { "at": 0.1, "run": { "on": "@", "call": "Speak", "with": ["hello"] } } ] },
      "Scenario": {}
    },
    "children": [ { "name": "hero", "children": [ { "name": "left" } ] } ]
  })");
  SceneObject* stage = buildTemplate(file, "stage");
  // In the copy those references must lead to its own hero and Scenario. A single "hello" shows
  // that the template didn't play along.
  Ref<SceneObject> copy = stage->copy();
  runSeconds(0.2f);
  EXPECT_EQ(copy->child("hero/left")->localPosition().y, 2);
  EXPECT_EQ(diary, "hello ");
  stage->destroyNow();
}

}  // namespace
