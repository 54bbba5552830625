#include "platform/motion/Animator.h"

#include "platform/basics/Log.h"
#include "platform/motion/TurnList.h"

namespace platform {

DESCRIPTION(Animator, Component, states, speed, inRealTime, set, trigger)

namespace {
TurnList<Animator> animators;
}

void Animator::advanceAll() {
  animators.each([](Animator& animator) { animator.advance(animator.inRealTime ? realFrameTime() : frameTime()); });
}

void Animator::onEnabled() {
  animators.add(this);
  puppet_ = Puppet::of(object());
}
void Animator::onDisabled() { animators.remove(this); }

// Code may set parameters before the first turn, and give it other states later.
void Animator::prepare() {
  if (prepared_ == states.shared()) return;
  prepared_ = states.shared();
  parameters_.clear();
  held_.clear();
  named_ = current_ = 0;
  time_ = 0;
  if (!prepared_) return;
  for (const AnimatorStates::Parameter& parameter : prepared_->parameters) parameters_.push_back({parameter.value});
  for (const AnimatorStates::State& state : prepared_->states) held_.push_back(conditionsHold(state));
  wanted_.assign(held_.size(), false);
}

void Animator::set(const std::string& name, float value) {
  prepare();
  int i = prepared_ ? prepared_->parameter(name) : -1;
  if (i < 0) return warnOnce(object().path() + ": its animator has no parameter " + name);
  Parameter& parameter = parameters_[static_cast<std::size_t>(i)];
  changed_ = changed_ || parameter.value != value;
  parameter = {value};
}

void Animator::trigger(const std::string& name) {
  set(name, 1);
  if (int i = prepared_ ? prepared_->parameter(name) : -1; i >= 0)
    parameters_[static_cast<std::size_t>(i)].triggered = true;
}

const std::string& Animator::state() const {
  static const std::string none;
  if (!states) return none;
  return states->states[prepared_ == states.shared() ? named_ : 0].name;
}

float Animator::clipLength() const {
  if (!states) return 0;
  return states->states[prepared_ == states.shared() ? current_ : 0].clip->length;
}

void Animator::advance(float seconds) {
  prepare();
  if (!prepared_) return;
  if (changed_) chooseState();
  play(seconds);
}

void Animator::chooseState() {
  changed_ = false;
  int chosen = -1;
  for (int i = 0; i < prepared_->states.count(); ++i) {
    const AnimatorStates::State& state = prepared_->states[i];
    auto place = static_cast<std::size_t>(i);
    bool holds = conditionsHold(state);
    wanted_[place] = holds && (wanted_[place] || !held_[place]);
    held_[place] = holds;
    if (wanted_[place] && chosen < 0 && (state.from.empty() || state.from.contains(current_))) chosen = i;
  }
  if (chosen >= 0) enter(chosen);
}

bool Animator::conditionsHold(const AnimatorStates::State& state) const {
  for (const AnimatorStates::Condition& condition : state.when)
    if (!condition.holds(parameters_[static_cast<std::size_t>(condition.parameter)].value)) return false;
  return !state.when.empty();
}

void Animator::enter(int next) {
  const AnimatorStates::State& state = prepared_->states[next];
  wanted_[static_cast<std::size_t>(next)] = false;
  bool triggered = false;
  for (const AnimatorStates::Condition& condition : state.when) {
    Parameter& parameter = parameters_[static_cast<std::size_t>(condition.parameter)];
    if (!parameter.triggered) continue;
    triggered = true;
    parameter = {0};
  }
  changed_ = true;  // others may have waited for this state
  if (next == current_ && !triggered) return;
  puppet_->takeOver();
  current_ = next;
  time_ = 0;
  fade_ = state.fade > 0 ? 0 : 1;
}

void Animator::play(float seconds) {
  const AnimatorStates::State& state = prepared_->states[current_];
  float length = state.clip->length;
  float pace =
      speed * state.speed * (state.speedBy < 0 ? 1 : parameters_[static_cast<std::size_t>(state.speedBy)].value);
  time_ += seconds * pace;
  if (state.repeats && length > 0)
    time_ -= length * std::floor(time_ / length);
  else
    time_ = std::clamp(time_, 0.0f, length);
  if (fade_ < 1) fade_ = std::min(fade_ + seconds / state.fade, 1.0f);
  if (fade_ >= 1) named_ = current_;
  puppet_->show(state.clip, time_, fade_);
  if (state.next >= 0 && time_ >= length) enter(state.next);
}

}  // namespace platform
