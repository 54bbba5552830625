#include "platform/motion/Animator.h"

#include "platform/basics/Log.h"
#include "platform/drawing/Camera.h"
#include "platform/motion/ActiveList.h"

namespace platform {

DESCRIPTION(Animator, Component, states, speed, inRealTime, set, trigger)

namespace {
ActiveList<Animator> animators;
}

// The active cameras, for the animation's level of detail.
class CameraSet {
 public:
  // Frames between pose updates for a figure at this position; 0 if no camera sees it.
  int updateInterval(Vector3 place) const {
    int least = 0;
    for (const Ref<Camera>& camera : cameras_)
      if (int frames = patienceOf(*camera, place); frames > 0) least = least > 0 ? std::min(least, frames) : frames;
    return least;
  }

 private:
  static int patienceOf(const Camera& camera, Vector3 place) {
    float away = distance(camera.object().position(), place);
    if (away < 5) return 1;
    Vector3 seen = camera.worldToView(place);
    constexpr float margin = 0.25f;  // allows for the figure's width and its shadow
    if (seen.z < 0 || std::abs(seen.x - 0.5f) > 0.5f + margin || std::abs(seen.y - 0.5f) > 0.5f + margin) return 0;
    // The equivalent distance at a 60 degree field of view.
    float looksAway = away * std::tan(camera.fieldOfView / 2 * toRadians) / 0.577f;
    if (looksAway < 25) return 1;
    return looksAway < 50 ? 2 : looksAway < 100 ? 4 : looksAway < 200 ? 12 : 0;
  }

  List<Ref<Camera>> cameras_ = Camera::all();
};

void Animator::advanceAll() {
  CameraSet cameras;
  animators.each([&](Animator& animator) { animator.advance(cameras); });
}

void Animator::onEnabled() {
  animators.add(this);
  mixer_ = PoseMixer::of(object());
  figure_ = object().findBelow<SkinnedRenderer>(Among::all);
}
void Animator::onDisabled() { animators.remove(this); }

// Sets up for the current `states`. Code may set parameters before the first update, or replace the asset later.
void Animator::prepare() {
  if (prepared_ == states.shared()) return;
  prepared_ = states.shared();
  parameters_.clear();
  entries_.clear();
  named_ = current_ = 0;
  time_ = 0;
  if (!prepared_) return;
  for (const AnimatorStates::Parameter& parameter : prepared_->parameters) parameters_.add({parameter.value});
  for (const AnimatorStates::State& state : prepared_->states) entries_.add({conditionsHold(state)});
}

void Animator::set(const std::string& name, float value) {
  prepare();
  int i = prepared_ ? prepared_->parameter(name) : -1;
  if (i < 0) return warnOnce(object().path() + ": its animator has no parameter " + name);
  Parameter& parameter = parameters_[i];
  changed_ = changed_ || parameter.value != value;
  parameter = {value};
}

void Animator::trigger(const std::string& name) {
  set(name, 1);
  if (int i = prepared_ ? prepared_->parameter(name) : -1; i >= 0) parameters_[i].triggered = true;
}

const std::string& Animator::state() const {
  static const std::string none;
  if (!states) return none;
  return states->states[prepared_ == states.shared() ? named_ : 0].name;
}

float Animator::clipLength() const {
  if (!states) return 0;
  return states->states[prepared_ == states.shared() ? current_ : 0].length();
}

void Animator::advance(const CameraSet& cameras) {
  prepare();
  if (!prepared_) return;
  if (changed_) chooseState();
  play(inRealTime ? realFrameTime() : frameTime());
  pose(cameras);
  const AnimatorStates::State& state = prepared_->states[current_];
  if (state.next >= 0 && time_ == (state.speed < 0 ? 0 : state.length())) enter(state.next);
}

void Animator::chooseState() {
  changed_ = false;
  int chosen = -1;
  for (int i = 0; i < prepared_->states.count(); ++i) {
    const AnimatorStates::State& state = prepared_->states[i];
    bool hold = conditionsHold(state);
    entries_[i] = {hold, hold && (entries_[i].waits || !entries_[i].hold)};
    if (entries_[i].waits && chosen < 0 && (state.from.empty() || state.from.contains(current_))) chosen = i;
  }
  if (chosen >= 0) enter(chosen);
}

bool Animator::conditionsHold(const AnimatorStates::State& state) const {
  for (const AnimatorStates::Condition& condition : state.when)
    if (!condition.holds(parameters_[condition.parameter].value)) return false;
  return !state.when.empty();
}

void Animator::enter(int next) {
  const AnimatorStates::State& state = prepared_->states[next];
  entries_[next].waits = false;
  bool triggered = false;
  for (const AnimatorStates::Condition& condition : state.when) {
    Parameter& parameter = parameters_[condition.parameter];
    if (!parameter.triggered) continue;
    triggered = true;
    parameter = {0};
  }
  changed_ = true;  // transitions from this state may be pending
  if (next == current_ && !triggered) return;
  if (state.clip) mixer_->beginCrossfade();
  current_ = next;
  time_ = state.speed < 0 ? state.length() : 0;
  posed_ = false;
  fade_ = state.clip && state.fade > 0 ? 0 : 1;
}

void Animator::play(float seconds) {
  const AnimatorStates::State& state = prepared_->states[current_];
  float length = state.length();
  float pace = speed * state.speed * (state.speedBy < 0 ? 1 : parameters_[state.speedBy].value);
  time_ += seconds * pace;
  if (state.repeats && length > 0)
    time_ -= length * std::floor(time_ / length);
  else
    time_ = std::clamp(time_, 0.0f, length);
  if (fade_ < 1) fade_ = std::min(fade_ + seconds / state.fade, 1.0f);
  if (fade_ >= 1) named_ = current_;
}

// A figure that comes into view is posed at once, or it would show its previous state for a frame.
void Animator::pose(const CameraSet& cameras) {
  const AnimatorStates::State& state = prepared_->states[current_];
  if (!state.clip) return;
  if (figure_ && (posed_ || fade_ < 1)) {
    int frames = cameras.updateInterval(object().position());
    if (frames == 0 || (frameCount() + number_) % frames != 0) return;
  }
  mixer_->show(state.clip, time_, fade_);
  posed_ = fade_ >= 1;
}

}  // namespace platform
