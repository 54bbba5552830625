/*
 * Plays moves and calls against one clock. Each frame a playing timeline goes forward in time,
 * halting at every call that is due to pose the objects and run it, and then poses them for the
 * time reached. Both lists must be sorted before they are used by index, so prepare() comes first
 * in seeking, advancing and evaluating. A call may pause, seek or destroy the timeline that runs
 * it, which is why the state is checked again after each.
 */
#include "platform/motion/Timeline.h"

#include "platform/motion/ActiveList.h"

namespace platform {

RECORD_DESCRIPTION(TimelineMove, object, clips, clip, at, until, speed, repeats)
RECORD_DESCRIPTION(TimelineCall, at, run)
DESCRIPTION(Timeline, Component, moves, calls, endsAt, playsWhenShown, inRealTime, play, pause, resume, stop, setTime)

namespace {

ActiveList<Timeline> timelines;

constexpr auto earlier = [](const auto& a, const auto& b) { return a.at < b.at; };

}  // namespace

void Timeline::advanceAll() {
  timelines.each([](Timeline& timeline) { timeline.advance(timeline.inRealTime ? realFrameTime() : frameTime()); });
}

// A clip of length 3 at speed 2 that starts at 1 ends at 2.5. Without a clip, or at speed 0, the
// move ends where it starts.
float TimelineMove::end() const {
  if (until > 0) return until;
  auto moved = clips ? clips->find(clip) : nullptr;
  return moved && speed != 0 ? at + moved->length / std::abs(speed) : at;
}

float TimelineMove::clipTime(float time) const {
  auto moved = clips ? clips->find(clip) : nullptr;
  float length = moved ? moved->length : 0;
  float since = (std::clamp(time, at, std::max(end(), at)) - at) * speed;
  // Rounding down also wraps backward play: with length 2 and speed -1, half a second in, `since`
  // is -0.5 and the result 1.5.
  if (repeats && length > 0) return since - length * std::floor(since / length);
  return std::clamp(speed < 0 ? length + since : since, 0.0f, length);
}

void Timeline::onEnabled() {
  timelines.add(this);
  if (playsWhenShown) play();
}
// State and time stay, so a timeline disabled while playing goes on from there once enabled again.
void Timeline::onDisabled() { timelines.remove(this); }

float Timeline::duration() const {
  float last = 0;
  for (const TimelineMove& move : moves) last = std::max(last, move.end());
  for (const TimelineCall& call : calls) last = std::max(last, call.at);
  return endsAt > 0 ? endsAt : last;
}

// Sorts moves and calls by time; assets may list them in any order.
void Timeline::prepare() {
  if (!std::is_sorted(calls.begin(), calls.end(), earlier)) std::stable_sort(calls.begin(), calls.end(), earlier);
  // shown_ goes by index, so a new order or count makes all its entries void. The stable sort
  // keeps the listed order of moves with equal times.
  if (shown_.size() == moves.size() && std::is_sorted(moves.begin(), moves.end(), earlier)) return;
  std::stable_sort(moves.begin(), moves.end(), earlier);
  shown_.assign(moves.size(), NAN);
}

void Timeline::play() {
  if (state_ == State::stopped) setTime(time_ < duration() ? time() : 0);
  state_ = State::playing;
}
void Timeline::pause() {
  if (state_ == State::playing) state_ = State::paused;
}
void Timeline::resume() {
  if (state_ == State::paused) state_ = State::playing;
}
void Timeline::stop() {
  if (state_ == State::stopped) return;
  time_ = 0;
  end();
}

// The state changes before the event is raised, so that a listener can call play() again.
void Timeline::end() {
  state_ = State::stopped;
  stopped.raise(this);
}

void Timeline::setTime(float time) {
  prepare();
  time_ = time = std::clamp(time, 0.0f, duration());
  // Tells an advance() that is just running a call to keep this time instead of going on to its
  // goal.
  jumped_ = true;
  next_ = static_cast<int>(std::lower_bound(calls.begin(), calls.end(), TimelineCall{time}, earlier) - calls.begin());
  // A call at 3 that seeks to 3 would otherwise be found again by the search and run anew every
  // frame.
  if (calling_ >= 0 && calls[calling_].at == time) next_ = calling_ + 1;
}

void Timeline::advance(float seconds) {
  if (state_ != State::playing || seconds <= 0) return;
  prepare();
  double goal = std::min(time_ + seconds, static_cast<double>(duration()));
  jumped_ = false;
  // From 2.9 with 0.2 seconds and a call at 3, the objects are posed for 3, the call runs, and
  // they are posed for 3.1.
  while (state_ == State::playing && !jumped_ && next_ < calls.count() && calls[next_].at <= goal) {
    time_ = std::max(time_, static_cast<double>(calls[next_].at));
    showMoves();
    calling_ = next_++;
    // Runs a copy, as the call may change the list it stands in.
    Call(calls[calling_].run).run();
    calling_ = -1;
    if (!alive()) return;
  }
  if (state_ != State::playing) return;
  if (!jumped_) time_ = goal;
  showMoves();
  if (!jumped_ && time_ >= duration()) end();
}

void Timeline::evaluate() {
  prepare();
  showMoves(true);
}

// Applies only the moves whose clip time changed, so that other code can move an object after its clip has ended. After
// a jump back to before a move, its first pose is applied once.
void Timeline::showMoves(bool all) {
  // Goes from last to first, so that of several moves of one object the earliest sets the pose.
  // Moves already under way are then applied again on top.
  for (int i = moves.count() - 1; i >= 0; --i) {
    if (time_ >= moves[i].at || std::isnan(shown_[i])) continue;
    showMove(i, moves[i].at);
    shown_[i] = NAN;
    all = true;
  }
  for (int i = 0; i < moves.count() && moves[i].at <= time_; ++i)
    if (moves[i].clipTime(time()) != shown_[i] || all) showMove(i, time());
}

void Timeline::showMove(int i, float time) {
  const TimelineMove& move = moves[i];
  auto clip = move.clips ? move.clips->find(move.clip) : nullptr;
  if (!clip || !move.object) return;
  Ref<PoseMixer> puppet = PoseMixer::of(*move.object);
  // NaN means that the move starts now, the moment to bind its tracks again.
  if (std::isnan(shown_[i])) puppet->rebind();
  puppet->show(clip, shown_[i] = move.clipTime(time));
}

}  // namespace platform
