/*
 * Exercises tweens of position, scale, angles and plain numbers, together with delayed calls. A
 * tween belongs to the object or component it changes, and a delayed call to its owner; both end
 * when that is destroyed. Callbacks write into one shared diary, whose text shows which of them
 * ran and in what order. Frames are stepped by hand, six to a tenth of a second, so results can be
 * foretold frame by frame.
 */
#include <gtest/gtest.h>

#include "Complaints.h"
#include "platform/basics/Log.h"
#include "platform/interface/Canvas.h"
#include "platform/motion/Tween.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

std::string diary;

class Panel : public Component {
 public:
  float volume = 1;
  List<float> heard;

  void SetVolume(float to) {
    volume = to;
    heard.add(to);
  }
  void Opened() { diary += "opened "; }
  // Asks for itself again while the diary is shorter than 12 characters. "again " has 6, so a
  // second call follows the first and then it ends.
  void Again() {
    diary += "again ";
    if (diary.size() < 12) after(0, this, &Panel::Again);
  }
  void Crack() { throw Error("cracked"); }
  Sequence Show() {
    co_await scaleTo(object(), 2, 0.5f, {.ease = Ease::linear, .then = {this, &Panel::Opened}});
    diary += "shown ";
  }

  DESCRIBED(Panel)
};
DESCRIPTION(Panel, Component)

struct Tweens : testing::Test {
  Tweens() { diary.clear(); }
  // Tweens are stopped first, so that none of their callbacks runs in the closing frame. The time
  // scale has to be put back because it would also hold for the next test.
  ~Tweens() override {
    stopAllTweens();
    setTimeScale(1);
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
  }
  // Declared before `panel`, which is added to it: members are built in this order.
  Ref<SceneObject> object = SceneObject::make("panel");
  Ref<Panel> panel = object->add<Panel>();
};

TEST_F(Tweens, ReachExactlyTheirTargetInTimeAlsoOnHiddenObjects) {
  object->setPosition({0.1f, 0, 0});
  moveTo(object, {0.7f, 3, 0}, 0.25f, {.then = {panel.get(), &Panel::Opened}});
  runFrame();
  object->setActive(false);
  runSeconds(0.2f);
  EXPECT_GT(object->localPosition().x, 0.5f);
  EXPECT_NE(object->localPosition().x, 0.7f);
  EXPECT_EQ(diary, "");
  runSeconds(0.05f);
  // The comparison is exact, so the last step has to land on the target itself and not on a sum
  // with a rounding error.
  EXPECT_EQ(object->localPosition(), (Vector3{0.7f, 3, 0}));
  EXPECT_EQ(diary, "opened ");
  runFrame();
  EXPECT_EQ(diary, "opened ") << "only once";
}

TEST_F(Tweens, OfNoLengthApplyInsideTheCall) {
  scaleTo(object, 3, 1);
  // With no length, both the value and the callback take effect before the call returns. The older
  // tween to 3 must not overwrite the 0 in the next frame.
  scaleTo(object, 0, 0, {.then = {panel.get(), &Panel::Opened}});
  EXPECT_EQ(object->scale().x, 0);
  EXPECT_EQ(diary, "opened ");
  runFrame();
  EXPECT_EQ(object->scale().x, 0) << "the older one has ended";
}

TEST_F(Tweens, TheNewerOneWins) {
  auto target = [&] { return tweenEndValue<&SceneObject::localPosition, &SceneObject::setLocalPosition>(object).x; };
  moveTo(object, {1, 0, 0}, 0.5f);
  moveTo(object, {2, 0, 0}, 0.1f);
  EXPECT_EQ(target(), 2);
  // A new tween changes nothing until a frame runs, though its end value can already be asked for.
  EXPECT_EQ(object->localPosition().x, 0);
  runSeconds(1);
  EXPECT_EQ(object->localPosition().x, 2);
  EXPECT_EQ(target(), 2);

  // A notice that shows itself now and goes later.
  moveTo(object, {5, 0, 0}, 0.1f);
  // A waiting tween does not push out the running one, so the object first reaches 5. It takes
  // over only when its delay has passed.
  moveTo(object, {0, 0, 0}, 0.1f, {.delay = 1});
  runSeconds(0.5f);
  EXPECT_EQ(object->localPosition().x, 5);
  object->setLocalPosition({6, 0, 0});
  runSeconds(0.5f);
  EXPECT_GT(object->localPosition().x, 4) << "it starts from where the object is when it begins";
  runSeconds(0.2f);
  EXPECT_EQ(object->localPosition().x, 0);
}

// As a rotation, -720 degrees equals none at all, so the way has to be counted in angles: half the
// time gives -360.
TEST_F(Tweens, TurnThroughAllTheWayThatIsWritten) {
  turnTo(object, {0, 0, -720}, 1, {Ease::linear});
  runSeconds(0.5f);
  EXPECT_NEAR(object->angles().z, -360, 0.1f);
  runSeconds(0.5f);
  EXPECT_EQ(object->angles().z, -720);
}

// With the time scale at 0 the move stands still, while the tween in real time and the delayed
// calls go on, even though the object is hidden.
TEST_F(Tweens, FollowTheGamesTimeAndDelayedCallsRealTime) {
  setTimeScale(0);
  moveTo(object, {1, 0, 0}, 0.1f);
  scaleTo(object, 4, 0.1f, {.inRealTime = true});
  after(0.1f, panel.get(), &Panel::Opened);
  after(0.05f, panel.get(), [] { diary += "earlier "; });
  after(0.1f, panel.get(), [] { diary += "later "; });
  object->setActive(false);
  // Five frames are about 0.083 seconds, enough for the call after 0.05 only. The sixth reaches
  // 0.1, where two calls fall due together and run in the order they were asked for.
  for (int i = 0; i < 5; ++i) runFrame();
  EXPECT_EQ(diary, "earlier ");
  runFrame();
  EXPECT_EQ(diary, "earlier opened later ");
  EXPECT_EQ(object->localPosition().x, 0);
  EXPECT_EQ(object->scale().x, 4);
}

TEST_F(Tweens, EndSilentlyWithTheirTargetAndDelayedCallsWithTheirOwner) {
  Ref<Panel> other = SceneObject::make("other")->add<Panel>();
  // The callback belongs to `other`, which lives on, yet it must stay silent because the moved
  // object is gone. Otherwise the diary would hold "opened " twice.
  moveTo(object, {1, 0, 0}, 0.1f, {.then = {other.get(), &Panel::Opened}});
  tweenValue(0, 1, 1, panel.get(), &Panel::SetVolume);
  after(0.1f, panel.get(), &Panel::Opened);
  after(0.1f, other.get(), &Panel::Opened);
  clearLog();
  object->destroyNow();
  runSeconds(0.2f);
  EXPECT_EQ(diary, "opened ") << "the other panel's own call";
  EXPECT_TRUE(logLines().empty());
}

TEST_F(Tweens, VaryAnyNumber) {
  tweenValue(1, 0, 0.1f, panel.get(), &Panel::SetVolume, {Ease::linear});
  runSeconds(0.1f);
  // One call per frame and none at the start: six frames give six values, the third being 1 - 3 /
  // 6 = 0.5.
  EXPECT_EQ(panel->heard.count(), 6);
  EXPECT_FLOAT_EQ(panel->heard[2], 0.5f);
  EXPECT_EQ(panel->volume, 0);
}

TEST_F(Tweens, CanBeAskedForAndStopped) {
  Ref<SceneObject> wheel = SceneObject::make("wheel");
  Tween move = moveTo(object, {1, 0, 0}, 1, {Ease::linear});
  tweenValue(0, 1, 1, panel.get(), &Panel::SetVolume);
  after(0.1f, panel.get(), &Panel::Opened);
  scaleTo(wheel, 2, 0.1f, {.ease = Ease::linear, .pingPong = true});
  runSeconds(0.05f);
  EXPECT_TRUE(isTweening(object));
  EXPECT_TRUE(isTweening(panel));
  EXPECT_TRUE(isAnythingTweening());
  move.stop();
  // Tweens of the panel do not count for its object, so this is false while the volume is still
  // changing.
  EXPECT_FALSE(isTweening(object));
  // This drops the panel's delayed call as well, which is why the diary is still empty later on.
  stopTweens(panel);
  EXPECT_FALSE(isTweening(panel));
  EXPECT_FALSE(isAnythingTweening()) << "endless ones would count for ever";
  const Ref<Canvas> page = SceneObject::make("page")->add<Canvas>();
  scaleTo(SceneObject::make("icon", &page->object()), 2, 0.5f);
  EXPECT_TRUE(isAnythingTweening());
  page->setEnabled(false);
  EXPECT_FALSE(isAnythingTweening()) << "nobody sees the closed page";
  runSeconds(0.95f);
  EXPECT_EQ(diary, "");
  EXPECT_NEAR(object->localPosition().x, 0.05f, 1e-5f) << "it stays where it was stopped";
  // One second is ten legs of 0.1, so the wheel is back at 1; half a leg later it stands at 1.5.
  EXPECT_NEAR(wheel->scale().x, 1, 1e-4f);
  runSeconds(0.05f);
  EXPECT_NEAR(wheel->scale().x, 1.5f, 1e-4f);
}

// A call that throws is reported but does not keep the next one from running. A call asked for
// from within a call waits for the next frame, even with no delay.
TEST_F(Tweens, CallsMayAskForMoreAndFailAlone) {
  expectComplaint("cracked");
  after(0, panel.get(), &Panel::Crack);
  after(0, panel.get(), &Panel::Again);
  runFrame();
  EXPECT_EQ(diary, "again ");
  runFrame();
  runFrame();
  EXPECT_EQ(diary, "again again ");
}

TEST_F(Tweens, SequencesWaitForThem) {
  panel->start(panel->Show());
  runSeconds(0.5f);
  // The callback runs when the tween ends, and the waiting sequence goes on only after it.
  EXPECT_EQ(diary, "opened ");
  runSeconds(0.2f);
  EXPECT_EQ(diary, "opened shown ");
}

}  // namespace
