// Moves an object by clips, from one state to the next as its parameters say: people, animals, signs that flip. What
// the states are stands in an asset (AnimatorStates.h).
//
// Figures with bones move only as well as a camera sees them: less often from afar, not at all when nobody looks. Their
// states and clips go on all the same.
#pragma once

#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/AnimatorStates.h"
#include "platform/motion/Puppet.h"

namespace platform {

class Audience;

class Animator : public Component {
 public:
  Asset<AnimatorStates> states;
  float speed = 1;
  bool inRealTime = false;  // goes on while the game is paused

  // An unknown parameter is logged once and changes nothing. Flags are 0 and 1.
  void set(const std::string& parameter, float value);
  // Sets a flag until a state has been entered by it.
  void trigger(const std::string& parameter);

  // The state that it is in: while another one takes over, still the old one.
  const std::string& state() const;
  // Of the clip now playing, in seconds: while another one takes over, already of the new one.
  float clipLength() const;

  static void advanceAll();  // once a frame, see Turns.cpp

  DESCRIBED(Animator)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  struct Parameter {
    float value;
    bool triggered = false;
  };
  // How it stands with a state's conditions.
  struct Entry {
    bool hold = false;
    bool waits = false;  // they have come true, and it has not been entered since
  };

  void prepare();
  void advance(const Audience& audience);
  void chooseState();
  bool conditionsHold(const AnimatorStates::State& state) const;
  void enter(int state);
  void play(float seconds);
  void pose(const Audience& audience);

  std::shared_ptr<AnimatorStates> prepared_;  // what the following belongs to
  List<Parameter> parameters_;
  List<Entry> entries_;          // for each state
  bool changed_ = false;         // a parameter
  int named_ = 0, current_ = 0;  // the old state and the new one; the same when none takes over
  float time_ = 0, fade_ = 1;
  int number_ = ++count_;  // those far away take turns
  inline static int count_ = 0;
  bool posed_ = false;  // as the current state has it
  Ref<Puppet> puppet_;
  Ref<SkinnedRenderer> figure_;  // none: its parts are no bones
};

}  // namespace platform
