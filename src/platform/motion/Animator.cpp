#include "platform/motion/Animator.h"

#include "platform/basics/Log.h"
#include "platform/drawing/Camera.h"
#include "platform/motion/TurnList.h"

namespace platform {

DESCRIPTION(Animator, Component, states, speed, inRealTime, set, trigger)

namespace {
TurnList<Animator> animators;
}

// The cameras, and how well they see who moves.
class Audience {
 public:
  // After how many frames a person at this place has to move on; 0 when nobody would notice.
  int patience(Vector3 place) const {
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
    constexpr float margin = 0.25f;  // a person is wider than a point, and their shadow longer
    if (seen.z < 0 || std::abs(seen.x - 0.5f) > 0.5f + margin || std::abs(seen.y - 0.5f) > 0.5f + margin) return 0;
    float looksAway = away * std::tan(camera.fieldOfView / 2 * toRadians) / 0.577f;  // through a lens of 60 degrees
    if (looksAway < 25) return 1;
    return looksAway < 50 ? 2 : looksAway < 100 ? 4 : looksAway < 200 ? 12 : 0;
  }

  List<Ref<Camera>> cameras_ = Camera::all();
};

void Animator::advanceAll() {
  Audience audience;
  animators.each([&](Animator& animator) { animator.advance(audience); });
}

void Animator::onEnabled() {
  animators.add(this);
  puppet_ = Puppet::of(object());
  figure_ = object().findBelow<SkinnedRenderer>(Among::all);
}
void Animator::onDisabled() { animators.remove(this); }

// Code may set parameters before the first turn, and give it other states later.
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

void Animator::advance(const Audience& audience) {
  prepare();
  if (!prepared_) return;
  if (changed_) chooseState();
  play(inRealTime ? realFrameTime() : frameTime());
  pose(audience);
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
  changed_ = true;  // others may have waited for this state
  if (next == current_ && !triggered) return;
  if (state.clip) puppet_->takeOver();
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

// Whoever comes into view unposed would stand there for a frame as the state before had them.
void Animator::pose(const Audience& audience) {
  const AnimatorStates::State& state = prepared_->states[current_];
  if (!state.clip) return;
  if (figure_ && (posed_ || fade_ < 1)) {
    int frames = audience.patience(object().position());
    if (frames == 0 || (frameCount() + number_) % frames != 0) return;
  }
  puppet_->show(state.clip, time_, fade_);
  posed_ = fade_ >= 1;
}

}  // namespace platform
