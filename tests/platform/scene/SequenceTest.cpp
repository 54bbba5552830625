/*
 * Checks sequences, the coroutines that a component starts and that go on frame by frame. Guard's
 * sequences write words into seen, so one string shows which steps ran and in what order. The
 * first step runs inside start, later ones inside runFrame, and a sequence ends with the component
 * that started it, even if its code belongs to another. That is why some tests start guard's
 * sequences on a second object: guard outlives them and can still be read.
 */
#include <gtest/gtest.h>

#include "Complaints.h"
#include "platform/basics/Log.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

class Guard : public Component {
 public:
  SequenceHandle round;
  std::string seen;

  void write(const std::string& what) { seen += what + " "; }

  Sequence Once() {
    write("once");
    // Runs inside start, before the caller assigns the returned handle to the same field.
    round = nullptr;
    co_return;
  }
  Sequence Twice() {
    write("first");
    co_await nextFrame;
    write("second");
  }
  Sequence Outer() {
    write("outer");
    // The inner sequence is part of this one: it ends when this one is stopped, and this one goes
    // on in the same frame in which the inner one finishes.
    co_await Twice();
    write("after");
  }
  // Waits for a sequence that was started on its own, so stopping the wait leaves the other
  // running.
  Sequence WaitFor(SequenceHandle other) {
    co_await other;
    write("joined");
  }
  Sequence StopSelf() {
    // The wait lets start return first, so that round holds this sequence's handle when stop is
    // called.
    co_await nextFrame;
    round.stop();
    write("rest");
    co_await nextFrame;
    write("never");
  }
  // With 0 frames it throws inside start, with 1 or more in a later frame.
  Sequence Fail(int frames) {
    for (int i = 0; i < frames; ++i) co_await nextFrame;
    throw Error("the lamp is broken");
  }
  Sequence FailInside() {
    try {
      co_await Fail(1);
    } catch (const Error&) {
      write("caught");
    }
  }
  // The shared pointer lives in the coroutine's own memory, so its use count tells whether that
  // memory was given back.
  Sequence Count(int frames, std::shared_ptr<int> locals) {
    for (int i = 0; i < frames; ++i) {
      co_await nextFrame;
      write(text(i));
    }
    *locals = 0;
  }
  Sequence Timed() {
    co_await seconds(0.1);
    write("game");
  }
  Sequence RealTimed() {
    co_await realSeconds(0.1);
    write("real");
  }
  Sequence Conditional(std::shared_ptr<int> open) {
    std::string long_local = "something long enough to be on the heap";
    // The condition refers to variables of this coroutine and to the component, so both must live
    // as long as the wait.
    co_await until([&] { return *open > 0 && !seen.empty(); });
    write("open");
  }

  DESCRIBED(Guard)
};
DESCRIPTION(Guard, Component)

struct Sequences : testing::Test {
  Ref<SceneObject> object = SceneObject::make("guard");
  // Made from object, which therefore has to be declared first.
  Ref<Guard> guard = object->add<Guard>();
  ~Sequences() override {
    // The time scale is global, and one test leaves it changed while it waits.
    setTimeScale(1);
    if (object) object->destroyNow();
    runFrame();
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) runFrame();
  }
};

TEST_F(Sequences, RunTheirFirstStepInTheCallAndTheNextAFrameLater) {
  guard->start(guard->Outer());
  EXPECT_EQ(guard->seen, "outer first ");
  runFrame();
  EXPECT_EQ(guard->seen, "outer first second after ");
}

TEST_F(Sequences, AFieldTakesOnlyTheHandleOfWhatStillRuns) {
  guard->round = guard->start(guard->Once());
  EXPECT_FALSE(guard->round) << "it ended in the call, and had cleared the field itself";
  guard->round = guard->start(guard->Twice());
  EXPECT_TRUE(guard->round.running());
  runFrame();
  EXPECT_TRUE(guard->round) << "a handle stays until code clears it";
  EXPECT_FALSE(guard->round.running());
  // Stopping a sequence that has already ended is allowed.
  guard->round.stop();
}

TEST_F(Sequences, StoppingOneselfFinishesTheStep) {
  guard->round = guard->start(guard->StopSelf());
  frames(3);
  EXPECT_EQ(guard->seen, "rest ");
}

TEST_F(Sequences, StoppingEndsThePartsButNotWhatWasStartedApart) {
  SequenceHandle apart = guard->start(guard->Twice());
  SequenceHandle waiting = guard->start(guard->WaitFor(apart));
  SequenceHandle outer = guard->start(guard->Outer());
  waiting.stop();
  outer.stop();
  frames(2);
  // The second "first" comes from Outer's part, which ends with it. Only the sequence started
  // apart reaches "second", and nobody writes "joined".
  EXPECT_EQ(guard->seen, "first outer first second ");
}

TEST_F(Sequences, WhoWaitsGoesOnInTheStepInWhichTheOtherEnds) {
  SequenceHandle other = guard->start(guard->Twice());
  guard->start(guard->WaitFor(other));
  runFrame();
  EXPECT_EQ(guard->seen, "first second joined ");
}

TEST_F(Sequences, ErrorsReachTheCallerAtFirstAndTheLogLater) {
  expectComplaint("the lamp is broken");
  EXPECT_THROW(guard->start(guard->Fail(0)), Error);
  clearLog();
  guard->start(guard->Fail(1));
  guard->start(guard->FailInside());
  SequenceHandle other = guard->start(guard->Count(2, std::make_shared<int>()));
  frames(2);
  // Only Fail(1) reaches the log: the error of Fail(0) went to the caller, and FailInside caught
  // its own.
  ASSERT_EQ(logLines().size(), 1u);
  EXPECT_NE(logLines()[0].text.find("the lamp is broken"), std::string::npos);
  EXPECT_EQ(guard->seen, "caught 0 1 ") << "the others go on";
}

TEST_F(Sequences, EndWithTheirOwnerAndGiveTheirVariablesBack) {
  auto locals = std::make_shared<int>(5);
  Ref<SceneObject> other = SceneObject::make("other");
  // The code runs on guard's fields, but the sequence belongs to the other object's component.
  other->add<Guard>()->start(guard->Count(5, locals));
  guard->start(guard->Conditional(locals));
  frames(2);
  // Three hold the pointer at first: the test, Count and Conditional. Count's first word fills
  // seen, so the condition comes true and Conditional lets go.
  EXPECT_EQ(locals.use_count(), 2) << "the second has seen its condition come true and ended";
  object->destroyNow();
  runFrame();  // the code's own component is gone, but what it runs elsewhere can still use its fields
  EXPECT_FALSE(guard);
  other->destroyNow();
  EXPECT_EQ(locals.use_count(), 1);
}

TEST_F(Sequences, WhoWaitsForAnotherOfTheSameOwnerEndsWithItToo) {
  Ref<SceneObject> story = SceneObject::make("story");
  Ref<Guard> owner = story->add<Guard>();
  SequenceHandle other = owner->start(guard->Twice());
  owner->start(guard->WaitFor(other));
  story->destroyNow();
  // Ending Twice must not wake its waiter on the way, or "joined" would be written.
  EXPECT_EQ(guard->seen, "first ");
}

TEST_F(Sequences, WaitInGameOrRealTime) {
  setTimeScale(0);
  guard->start(guard->Timed());
  guard->start(guard->RealTimed());
  frames(5);
  EXPECT_EQ(guard->seen, "");
  // A wait of 0.1 seconds ends on the sixth frame, in real time as in game time.
  frames(1);
  EXPECT_EQ(guard->seen, "real ");
  setTimeScale(1);
  frames(6);
  EXPECT_EQ(guard->seen, "real game ");
}

TEST_F(Sequences, AWaitThatIsNoNumberHoldsUpNobody) {
  // NaN compares false with every number, so this wait has no place in an order by time; the one
  // started after it must still end on its sixth frame. The lambda captures nothing, so the
  // coroutine doesn't depend on the temporary closure.
  guard->start([]() -> Sequence { co_await seconds(NAN); });
  guard->start(guard->Timed());
  frames(6);
  EXPECT_EQ(guard->seen, "game ");
}

TEST_F(Sequences, GoOnWhileTheObjectIsHidden) {
  guard->start(guard->Twice());
  object->setActive(false);
  runFrame();
  EXPECT_EQ(guard->seen, "first second ");
}

}  // namespace
