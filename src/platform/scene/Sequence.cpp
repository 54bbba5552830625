/*
 * Runs coroutines step by step: a start goes on to the first wait, which puts the run into a queue
 * or into the waiting list of another run. The two resume functions at the end empty the queues.
 * Only the innermost coroutine, leaf, is resumed; nesting just moves leaf, and the loop in
 * advance() goes on. Handles, queue entries and waiting lists each hold a use, so a stopped run
 * stays queued until its turn and is released there.
 */
#include "platform/scene/Sequence.h"

#include <algorithm>
#include <queue>

#include "platform/basics/PoolAllocator.h"
#include "platform/scene/Lifecycle.h"

namespace platform {

// A started sequence, including the nested ones that it awaits.
struct RunningSequence {
  Component* owner;
  RunningSequence *before = nullptr, *after = nullptr;  // links in the owner's list
  // Start number; runs that are due in the same turn resume in this order.
  std::uint64_t order;
  Sequence root;
  Sequence::Frame leaf;  // the innermost coroutine, which is resumed
  detail::Test test = nullptr;
  void* condition = nullptr;
  std::vector<RunningSequence*> waiting;  // resumed when this one ends
  int uses = 0;
  // again asks advance() for another resume in the same step, because leaf has changed; stopping
  // means that the run ends without another resume.
  bool executing = false, again = false, stopping = false, ended = false;

  RunningSequence(Component* owner, Sequence sequence);

  // Runs the next step. Exceptions propagate to the caller.
  void advance();
  void advanceGuarded();
  void stop();

  void use() { ++uses; }
  void release() {
    if (--uses == 0) delete this;
  }
  static void* operator new(std::size_t size) { return poolAllocate(size); }
  static void operator delete(void* run, std::size_t size) { poolFree(run, size); }

  void finish();
};

namespace {

std::uint64_t startedRuns = 0;

struct Waiting {
  RunningSequence* run;
  long long since;  // the frame in which the wait began
};

// priority_queue puts the largest on top, so the comparison is reversed: of the times 1.0 and 2.0,
// the 2.0 counts as smaller and 1.0 leaves first. Equal times leave in the order they were added.
struct Timed {
  double due;
  std::uint64_t order;
  Waiting waiting;
  bool operator<(const Timed& other) const { return due != other.due ? due > other.due : order > other.order; }
};

struct Queues {
  std::vector<Waiting> frame, turn;
  std::vector<RunningSequence*> endOfFrame;
  std::priority_queue<Timed> gameTimers, realTimers;
  std::uint64_t timers = 0;
};

Queues& queues() {
  static Queues all;
  return all;
}

void takeDue(std::priority_queue<Timed>& timers, double now, std::vector<Waiting>& turn) {
  constexpr double tolerance = 1e-6;  // six frames of 1/60 s are 0.1 s, whatever their sum says
  while (!timers.empty() && timers.top().due <= now + tolerance) {
    turn.push_back(timers.top().waiting);
    timers.pop();
  }
}

}  // namespace

// Running -------------------------------------------------------------------------------------------------------------

RunningSequence::RunningSequence(Component* owner, Sequence sequence)
    : owner(owner), order(++startedRuns), root(std::move(sequence)) {
  leaf = root.frame_;
  leaf.promise().run = this;
  after = owner->runs_;
  if (after) after->before = this;
  owner->runs_ = this;
}

// If a coroutine awaits a nested one that returns without waiting, one call resumes three times:
// outer, nested, outer.
void RunningSequence::advance() {
  use();
  executing = true;
  do {
    again = false;
    leaf.resume();
  } while (again && !stopping);
  executing = false;
  // Copied first, because finish() destroys the frame that holds the error.
  std::exception_ptr error = ended ? root.frame_.promise().error : nullptr;
  if (ended || stopping) finish();
  release();
  if (error) std::rethrow_exception(error);
}

void RunningSequence::advanceGuarded() {
  Ref<Component> component = owner;
  try {
    advance();
  } catch (...) {
    reportError("a sequence", component.get());
  }
}

// A coroutine can't be destroyed while it executes, so a run that stops itself is only marked
// here, and advance() finishes it.
void RunningSequence::stop() {
  if (ended || stopping) return;
  stopping = true;
  if (!executing) finish();
}

// Callers hold a use, because destroying the frames can release the last handle to this run. The
// runs that wait for it continue last, when it is already unlinked and marked as ended.
void RunningSequence::finish() {
  ended = true;
  if (before)
    before->after = after;
  else if (owner)
    owner->runs_ = after;
  if (after) after->before = before;
  before = after = nullptr;
  owner = nullptr;
  Sequence over = std::move(root);  // destroys the nested coroutines too
  auto goOn = std::move(waiting);
  waiting.clear();
  for (RunningSequence* run : goOn) {
    if (!run->ended && !run->stopping) run->advanceGuarded();
    run->release();
  }
}

void stopSequencesOf(RunningSequence*& first) {
  // All are marked before the first one ends, or those that wait for it would take another step. A sequence that is in
  // the middle of a step ends when that step returns.
  std::vector<RunningSequence*> all;
  for (RunningSequence* run = first; run; run = run->after) {
    // Finishing one run may release handles to others, so each is held until the second loop has
    // passed it.
    run->use();
    run->stopping = true;
    all.push_back(run);
  }
  for (RunningSequence* run : all) {
    if (!run->executing && !run->ended) run->finish();
    run->release();
  }
}

StartedSequence Component::start(Sequence sequence) {
  if (!object_) failMissing(typeid(*this).name());
  RunningSequence* run = new RunningSequence(this, std::move(sequence));
  // Taken before the first step, or a run that ends in that step would be deleted by advance() and
  // leave nothing to return.
  SequenceHandle handle(run);
  run->advance();
  return StartedSequence(std::move(handle));
}

void Component::stopSequences() { stopSequencesOf(runs_); }

void detail::startCalled(Component& on, Sequence sequence) { on.start(std::move(sequence)); }

void detail::pin(Component& component) { ++component.pins_; }
void detail::unpin(Component& component) { --component.pins_; }
void* detail::allocateFrame(std::size_t size) { return poolAllocate(size); }
void detail::freeFrame(void* frame, std::size_t size) { poolFree(frame, size); }

// Parts ---------------------------------------------------------------------------------------------------------------

void Sequence::await_suspend(Frame outer) {
  RunningSequence* run = outer.promise().run;
  frame_.promise().outer = outer;
  frame_.promise().run = run;
  run->leaf = frame_;
  run->again = true;
}

void Sequence::await_resume() {
  if (frame_ && frame_.promise().error) std::rethrow_exception(frame_.promise().error);
}

// A nested coroutine hands leaf back to the outer one; the outermost has none and marks the run as
// ended, for advance() to finish.
void Sequence::promise_type::End::await_suspend(Frame frame) noexcept {
  promise_type& promise = frame.promise();
  if (promise.outer) {
    promise.run->leaf = promise.outer;
    promise.run->again = true;
  } else {
    promise.run->ended = true;
  }
}

// Handles -------------------------------------------------------------------------------------------------------------

SequenceHandle::SequenceHandle(RunningSequence* run) : run_(run) {
  if (run_) run_->use();
}

SequenceHandle::SequenceHandle(const SequenceHandle& other) : SequenceHandle(other.run_) {}

SequenceHandle::~SequenceHandle() {
  if (run_) run_->release();
}

// After the swap the previous run sits in started and is released with it, but not stopped.
SequenceHandle& SequenceHandle::operator=(StartedSequence started) noexcept {
  if (started.running()) std::swap(run_, started.run_);
  return *this;
}

bool SequenceHandle::running() const { return run_ && !run_->ended && !run_->stopping; }

void SequenceHandle::stop() const {
  if (!run_) return;
  SequenceHandle kept = *this;  // stopping may clear the field that holds *this
  kept.run_->stop();
}

void SequenceHandle::await_suspend(Sequence::Frame waiting) {
  RunningSequence* run = waiting.promise().run;
  run->leaf = waiting;
  run->use();
  run_->waiting.push_back(run);
}

// Waiting -------------------------------------------------------------------------------------------------------------

void detail::waitForFrame(Sequence::Frame frame, Test test, void* condition) {
  RunningSequence* run = frame.promise().run;
  run->leaf = frame;
  run->test = test;
  run->condition = condition;
  run->use();
  queues().frame.push_back({run, frameCount()});
}

void detail::waitForTime(Sequence::Frame frame, double seconds, bool real) {
  RunningSequence* run = frame.promise().run;
  run->leaf = frame;
  // Clears the test of an earlier until(), which resumeSequences() would otherwise call again.
  run->test = nullptr;
  run->use();
  auto& timers = real ? queues().realTimers : queues().gameTimers;
  double now = real ? realTime() : gameTime();
  // NaN counts as 0, because it would break the queue's ordering.
  timers.push({now + (seconds > 0 ? seconds : 0), ++queues().timers, {run, frameCount()}});
}

void detail::waitForEndOfFrame(Sequence::Frame frame) {
  RunningSequence* run = frame.promise().run;
  run->leaf = frame;
  run->use();
  queues().endOfFrame.push_back(run);
}

void resumeSequences() {
  Queues& all = queues();
  all.turn.clear();
  std::swap(all.turn, all.frame);
  takeDue(all.gameTimers, gameTime(), all.turn);
  takeDue(all.realTimers, realTime(), all.turn);
  auto earlier = [](const Waiting& a, const Waiting& b) { return a.run->order < b.run->order; };
  if (!std::is_sorted(all.turn.begin(), all.turn.end(), earlier))
    std::stable_sort(all.turn.begin(), all.turn.end(), earlier);

  long long now = frameCount();
  for (const Waiting& waiting : all.turn) {
    RunningSequence* run = waiting.run;
    // A run that ended while queued has lost its frame, and with it the condition that the test
    // would read.
    if (!run->ended) {
      // A wait that began in this frame isn't ready yet: seconds(0) begun and taken in frame 7
      // moves to the frame list and resumes in frame 8.
      bool ready = waiting.since != now;
      try {
        if (ready && run->test) ready = run->test(run->condition);
      } catch (...) {
        reportError("a sequence's condition", run->owner);
        run->stop();
      }
      if (!ready && !run->ended) {
        all.frame.push_back(waiting);
        continue;
      }
      if (!run->ended) run->advanceGuarded();
    }
    run->release();
  }
}

// A run that waits for the end of the frame again during the loop lands in the emptied queue, so
// it resumes at the next call.
void resumeEndOfFrameSequences() {
  auto turn = std::move(queues().endOfFrame);
  queues().endOfFrame.clear();
  for (RunningSequence* run : turn) {
    if (!run->ended) run->advanceGuarded();
    run->release();
  }
}

}  // namespace platform
