/*
 * Checks scene objects and their components: life cycle, references, copying, parents, lookup and
 * calls by name, reading from JSON, and events. Lamp callbacks write into one shared diary, so a
 * test compares the order of calls as a single string; the fixture empties it at the start and
 * destroys leftover objects at the end. Tests drive time themselves by calling runFrame, which
 * separates what happens at once from what waits for a frame. The DESCRIPTION lists tell the
 * platform which fields and methods it can copy, read or call by name.
 */
#include <gtest/gtest.h>

#include "Complaints.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

std::string diary;

// Values count on from the last one given, so bright is 6.
ENUM(LampState, dark, dim = 5, bright)

struct Bulb {
  float watts = 60;
  Ref<SceneObject> socket;
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(Bulb, watts, socket)

class Lamp : public Component {
 public:
  LampState state = LampState::dark;
  List<Bulb> bulbs;
  List<bool> switches;
  Color colour;
  Ref<Lamp> next;
  Ref<SceneObject> post, elsewhere;
  int count = 0;

  void Switch(LampState to, int times) {
    state = to;
    count = times;
  }

  DESCRIBED(Lamp)

 protected:
  void onCreated() override { note("created"); }
  void onEnabled() override { note("enabled"); }
  void onStart() override { note("start"); }
  void onFrame() override { note("frame"); }
  void onDisabled() override { note("disabled"); }
  void onDestroyed() override { note("destroyed"); }

 private:
  // The name is read at each call, so a copied lamp signs as post(Clone). The trailing space
  // separates entries and belongs to the expected strings.
  void note(const char* what) { diary += object().name() + ":" + what + " "; }
};
DESCRIPTION(Lamp, Component, state, bulbs, switches, colour, next, post, elsewhere, count, Switch)

// Lights its lamps, one of which is forgotten in the description.
class Porch : public Component {
 public:
  Ref<Lamp> front, back;
  bool isFrontLit = false;
  DESCRIBED(Porch)

 protected:
  void onFrame() override {
    // On the first frame the flag is still false, so only front is used. The flag is set before
    // that use, so even if front raises an error, the second frame gets as far as back.
    if (isFrontLit) back->count = 1;
    isFrontLit = true;
    front->count = 1;
  }
};
DESCRIPTION(Porch, Component, front)

struct Objects : testing::Test {
  Objects() { diary.clear(); }
  ~Objects() override {
    // Ending leftovers here keeps their last entries out of the next test, whose fixture clears
    // the diary as it is made.
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
  }
  // Returns the diary and empties it, so each check sees only what happened since the last one.
  std::string taken() { return std::exchange(diary, ""); }
};

TEST_F(Objects, ComeToLifeWhenFirstShownAndOnlyOnce) {
  Ref<SceneObject> hidden = SceneObject::make("a");
  // Hidden before the lamp is added, so that add itself doesn't bring the lamp to life.
  hidden->setActive(false);
  hidden->add<Lamp>();
  runFrame();
  EXPECT_EQ(taken(), "");
  hidden->setActive(true);
  // Creation and enabling happen inside setActive; start waits for the frame.
  EXPECT_EQ(taken(), "a:created a:enabled ");
  runFrame();
  EXPECT_EQ(taken(), "a:start a:frame ");
  hidden->setActive(false);
  runFrame();
  hidden->setActive(true);
  runFrame();
  // The hidden frame leaves no entry, and start doesn't come a second time.
  EXPECT_EQ(taken(), "a:disabled a:enabled a:frame ");
  hidden->destroy();
  // destroy only announces the end: the lamp still gets its next frame, and the reference turns
  // empty once that frame is over.
  EXPECT_TRUE(hidden);
  runFrame();
  EXPECT_FALSE(hidden);
  EXPECT_EQ(taken(), "a:frame a:disabled a:destroyed ");
}

TEST_F(Objects, ReferencesToWhatIsGoneAreEmptyAndRaiseWhenUsed) {
  Ref<SceneObject> object = SceneObject::make("a");
  Ref<Lamp> lamp = object->add<Lamp>();
  List<Ref<Component>> kept{lamp};
  object->destroyNow();
  EXPECT_FALSE(lamp);
  EXPECT_EQ(kept[0], nullptr);
  EXPECT_THROW(lamp->Switch(LampState::dim, 1), Error);
  // The list holds one entry, so index 1 is out of range and raises an error.
  EXPECT_THROW(kept[1], Error);
  EXPECT_NE(SceneObject::make("b")->add<Lamp>(), lamp) << "a new one in the same memory is another one";
}

TEST_F(Objects, CopiesReferToTheirOwnParts) {
  Ref<SceneObject> outside = SceneObject::make("outside");
  Ref<SceneObject> post = SceneObject::make("post");
  Ref<SceneObject> head = SceneObject::make("head", post);
  post->setPosition({1, 2, 3});
  head->setAngles({0, 400, 0});
  Ref<Lamp> lamp = post->add<Lamp>(), second = head->add<Lamp>();
  lamp->next = second;
  lamp->elsewhere = outside;
  lamp->bulbs = {{40, head}};
  lamp->switches = {true, false};
  second->post = post;
  // With head inactive, the lamp on its copy doesn't come to life, so the diary will show only the
  // clone of post. The originals' own entries are dropped by the next line.
  head->setActive(false);
  taken();

  Ref<SceneObject> copy = post->copy();
  EXPECT_EQ(taken(), "post(Clone):created post(Clone):enabled ");
  EXPECT_EQ(copy->name(), "post(Clone)");
  Ref<Lamp> copied = copy->find<Lamp>();
  Ref<SceneObject> copiedHead = copy->child("head");
  ASSERT_TRUE(copiedHead);
  // References into the copied tree are redirected to the copy, whether they sit in a field, in a
  // record of a list or in a child that points back to the root. Only elsewhere, which points
  // outside the tree, stays as it was.
  EXPECT_EQ(copied->next, copiedHead->find<Lamp>());
  EXPECT_EQ(copied->bulbs[0].socket, copiedHead);
  EXPECT_EQ(copied->bulbs[0].watts, 40);
  EXPECT_TRUE(copied->switches[0]);
  EXPECT_EQ(copied->elsewhere, outside);
  EXPECT_EQ(copiedHead->find<Lamp>()->post, copy);
  EXPECT_EQ(copiedHead->angles().y, 400) << "written angles are read back as written";
  EXPECT_EQ(copy->position(), (Vector3{1, 2, 3}));
}

TEST_F(Objects, KeepTheirPlaceWhenTheParentChanges) {
  Ref<SceneObject> train = SceneObject::make("train"), man = SceneObject::make("man"), flat = SceneObject::make("flat");
  train->setPosition({10, 0, 0});
  train->setAngles({0, 90, 0});
  train->setScale(2);
  man->setPosition({10, 0, 4});
  man->setParent(train);
  // The man stands 4 further along z than the train. Turned by 90 degrees, the train has its right
  // side towards -z, so he is 4 to its left, halved by its scale of 2: -2.
  EXPECT_NEAR(man->localPosition().x, -2, 1e-5) << "what lies ahead of the world lies left of a train that looks right";
  EXPECT_NEAR(man->position().z, 4, 1e-5);
  // To keep his size of 1 below a parent of scale 2, his own scale becomes 1 / 2.
  EXPECT_NEAR(man->scale().x, 0.5, 1e-5);
  EXPECT_NEAR(train->forward().x, 1, 1e-5);
  flat->setScale(0);
  // No scale of his own can make up for a factor of 0, so the 0.5 from the train is kept.
  man->setParent(flat);
  EXPECT_EQ(man->scale().x, 0.5f) << "a scale below nothing stays as it was";
  // The man is already below flat, so this would close a circle.
  EXPECT_THROW(flat->setParent(man), Error);
  man->setParent(nullptr, Keep::local);
  EXPECT_EQ(man->parent(), nullptr);
}

TEST_F(Objects, AreFoundByNameWhileActive) {
  Ref<SceneObject> a = SceneObject::make("lamp"), b = SceneObject::make("lamp");
  EXPECT_EQ(findObject("lamp"), a);
  a->setActive(false);
  // Hidden objects are passed over, so the second lamp now answers to the name.
  EXPECT_EQ(findObject("lamp"), b);
  b->rename("post");
  EXPECT_FALSE(findObject("lamp"));
  EXPECT_EQ(findObject("post"), b);
  b->destroyNow();
  Ref<SceneObject> successor = SceneObject::make("post");
  EXPECT_EQ(findObject("post"), successor) << "in the very frame in which the old one ended";
}

class LastWish : public Component {
 public:
  std::function<void()> wish;
  DESCRIBED(LastWish)

 protected:
  // The wish must be set before the object ends, since calling an empty std::function throws.
  void onDestroyed() override { wish(); }
};
DESCRIPTION(LastWish, Component)

TEST_F(Objects, MayChangeTheirTreeWhileTheyEnd) {
  Ref<SceneObject> train = SceneObject::make("train"), coach = SceneObject::make("coach", train);
  Ref<SceneObject> eye = SceneObject::make("eye", coach);
  eye->add<Lamp>();
  // Runs while coach is being destroyed and changes the tree in three directions: a child moves
  // out, a new child comes in, and the parent is destroyed as well.
  coach->add<LastWish>()->wish = [&] {
    eye->setParent(nullptr);
    SceneObject::make("late", coach)->add<Lamp>();
    train->destroyNow();
  };
  // Uses up the eye's start, so that after the destruction only its plain frame entry can follow.
  runFrame();
  taken();
  coach->destroyNow();
  EXPECT_FALSE(train);
  runFrame();
  // late is made below an object that is already ending, so it is created and destroyed without a
  // start or a frame. eye was moved out in time and lives on.
  EXPECT_EQ(taken(), "late:created late:enabled late:disabled late:destroyed eye:frame ");
}

class Errand : public Component {
 public:
  int step = 0;
  Sequence Run() {
    // The first step runs inside start, so this wait moves the destruction into a frame.
    co_await nextFrame;
    object().destroyNow();
    step = 7;  // its own fields stay readable until the next wait
    diary += text(step);
    co_await nextFrame;
    diary += "never";
  }
  DESCRIBED(Errand)
};
DESCRIPTION(Errand, Component)

TEST_F(Objects, MayEndInsideTheirOwnStepAndReadOn) {
  Ref<Errand> mission = SceneObject::make("mission")->add<Errand>();
  mission->start(mission->Run());
  runFrame();
  // This second frame would add "never" if the sequence went on after its owner's end.
  runFrame();
  EXPECT_EQ(diary, "7");
}

TEST_F(Objects, OperationsAreCalledByName) {
  Ref<Lamp> lamp = SceneObject::make("a")->add<Lamp>();
  // Arguments come as text and are converted to the types of the parameters: "bright" becomes the
  // enum value and "3" a whole number. Too few arguments or an unknown name raise an Error.
  lamp->call("Switch", {{"bright"}, {"3"}});
  EXPECT_EQ(lamp->state, LampState::bright);
  EXPECT_EQ(static_cast<int>(lamp->state), 6);
  EXPECT_EQ(lamp->count, 3);
  EXPECT_THROW(lamp->call("Switch", {{"bright"}}), Error);
  EXPECT_THROW(lamp->call("Explode"), Error);
}

// Parses the text under the name lamps.json, so messages name that file. The result is the
// template itself; its components come to life only in a copy.
SceneObject* built(std::string_view content) { return buildTemplate(AssetFile::parse("lamps.json", content), "lamps"); }

TEST_F(Objects, AreReadFromTextAssets) {
  // "@" is the object that holds the component, and "@head#2" the second Lamp on the child head. A
  // single number for the scale also sets y.
  Ref<SceneObject> post = built(R"({
    "position": [1, 2, 3], "scale": 2,  // comments are welcome
    "components": { "Lamp": { "state": "dim", "colour": "#ff0000", "next": "@head#2", "bulbs": [ { "socket": "@" } ] } },
    "children": [ { "name": "head", "active": false, "components": { "Lamp": {}, "Lamp#2": { "count": 2 } } } ]
  })");
  EXPECT_EQ(diary, "") << "templates have no life";
  Ref<Lamp> lamp = post->copy()->find<Lamp>();
  EXPECT_EQ(lamp->state, LampState::dim);
  EXPECT_EQ(lamp->colour, (Color{1, 0, 0, 1}));
  EXPECT_EQ(lamp->next->count, 2);
  EXPECT_EQ(lamp->bulbs[0].socket.get(), &lamp->object());
  EXPECT_EQ(lamp->object().scale().y, 2);
}

TEST_F(Objects, MistakesInAssetsNameTheirPlaceAndCostOnlyThemselves) {
  expectComplaint("lamps.json, ");
  struct Case {
    const char *content, *message;
  };
  // Every case pairs one mistake with a valid state, so the checks show both that a single line is
  // logged and that the rest is still read.
  for (auto [content, message] : std::initializer_list<Case>{
           {R"({"components": {"Lamp": {"count": "many", "state": "dim"}}})",
            "lamps.json, Lamp.count: expected a whole number, found \"many\""},
           {R"({"components": {"Lamp": {"count": 1e99, "state": "dim"}}})", "expected a whole number, found 1e+99"},
           {R"({"components": {"Lamp": {"lumen": 1, "state": "dim"}}})", "Lamp.lumen: Lamp has no such field"},
           {R"({"components": {"Lamp": {"next": "@foot", "state": "dim"}}})", "there is no object foot in this file"},
           {R"({"components": {"Lamp": {"state": "dim"}, "Lmap": {}}})", "there is no component type Lmap"},
           {R"({"components": {"Lamp": {"state": "dim"}}, "children": [{"name": "head", "children": [{"name": "cap",
               "components": {"Lamp": {"state": "off"}}}]}]})",
            "lamps.json, head/cap, Lamp.state: expected one of dark, dim, bright, found \"off\""},
       }) {
    clearLog();
    SceneObject* object = built(content);
    ASSERT_EQ(logLines().size(), 1u) << content;
    EXPECT_NE(logLines()[0].text.find(message), std::string::npos) << logLines()[0].text;
    EXPECT_EQ(object->find<Lamp>()->state, LampState::dim);
  }
  try {
    // In the second line the bare word follows two spaces, six characters of quoted name, a colon
    // and a space, so it starts at column 11.
    AssetFile::parse("lamps.json", "{\n  \"name\": lamp }");
    FAIL();
  } catch (const Error& error) {
    EXPECT_NE(std::string(error.what()).find("lamps.json, line 2, column 11"), std::string::npos) << error.what();
  }
}

class Bell : public Component {
 public:
  // Not owned, and must be set before RingOnce is called.
  Event<int>* event = nullptr;
  std::string heard;
  void Ring(int times) { heard += text(times); }
  // Swaps its own handler while the event is being raised. The swap comes before the throw, so it
  // holds even when the call fails on 3.
  void RingOnce(int times) {
    heard += "once";
    event->remove(this, &Bell::RingOnce);
    event->add(this, &Bell::Ring);
    if (times == 3) throw Error("cracked");
  }
  DESCRIBED(Bell)
};
DESCRIPTION(Bell, Component)

TEST_F(Objects, AnErrorNamesTheFieldThatIsEmpty) {
  expectComplaint("there is no ");
  clearLog();
  const Ref<Porch> porch = SceneObject::make("house")->add<Porch>();
  runFrame();
  // The first frame failed on the empty front. With front set, the second gets as far as back,
  // which DESCRIPTION(Porch) doesn't list, so the message can't name that field.
  porch->front = SceneObject::make("lamp")->add<Lamp>();
  runFrame();
  ASSERT_EQ(logLines().size(), 2u);
  EXPECT_TRUE(logLines()[0].text.ends_with("; empty is front of DESCRIPTION(Porch)")) << logLines()[0].text;
  EXPECT_TRUE(logLines()[1].text.ends_with("; it is no field of DESCRIPTION(Porch)")) << logLines()[1].text;
}

TEST_F(Objects, EventsRunWhatWasThereWhenTheyWereRaised) {
  expectComplaint("cracked");
  Event<int> event;
  Ref<Bell> bell = SceneObject::make("bell")->add<Bell>(), other = SceneObject::make("other")->add<Bell>();
  bell->event = &event;
  event.add(bell.get(), &Bell::RingOnce);
  event.add(other.get(), &Bell::Ring);
  // Added twice, the handler is called twice, and one remove takes away only one of the two.
  event.add(other.get(), &Bell::Ring);
  event.raise(3);
  // Ring was added during the raise and isn't called by it, or this would read "once3".
  EXPECT_EQ(bell->heard, "once");
  EXPECT_EQ(other->heard, "33") << "one handler's error is not another's";
  event.remove(other.get(), &Bell::Ring);
  event.raise(4);
  EXPECT_EQ(bell->heard, "once4");
  EXPECT_EQ(other->heard, "334");
  bell->object().destroyNow();
  other->object().destroyNow();
  // Destroying a component takes its handlers out of the event, so the last raise reaches neither
  // bell.
  EXPECT_FALSE(event.hasHandlers());
  event.raise(5);
}

}  // namespace
