// An animation state machine, driven by parameters: people, animals, flip signs. The states are an asset
// (AnimatorStates.h).
//
// Skinned meshes are posed less often when far from the camera, and not at all when off screen. Their states and clip
// times still advance.
#pragma once

#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/AnimatorStates.h"
#include "platform/motion/PoseMixer.h"

namespace platform {

class CameraSet;

class Animator : public Component {
 public:
  Asset<AnimatorStates> states;
  float speed = 1;
  bool inRealTime = false;  // ignores the time scale

  // An unknown parameter is logged once and changes nothing. Flags are 0 and 1.
  void set(const std::string& parameter, float value);
  // Sets a flag that is cleared when it causes a transition.
  void trigger(const std::string& parameter);

  // The current state's name; during a crossfade, still the old state's.
  const std::string& state() const;
  // The current clip's length in seconds; during a crossfade, already the new clip's.
  float clipLength() const;

  static void advanceAll();  // once a frame, see scene/Frame.cpp

  DESCRIBED(Animator)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  struct Parameter {
    float value;
    bool triggered = false;
  };
  // Whether a state's conditions hold.
  struct Entry {
    bool hold = false;
    bool waits = false;  // they became true, and the state has not been entered since
  };

  void prepare();
  void advance(const CameraSet& cameras);
  void chooseState();
  bool conditionsHold(const AnimatorStates::State& state) const;
  void enter(int state);
  void play(float seconds);
  void pose(const CameraSet& cameras);

  std::shared_ptr<AnimatorStates> prepared_;  // the asset that the members below were set up for
  List<Parameter> parameters_;
  List<Entry> entries_;          // one per state
  bool changed_ = false;         // a parameter has changed
  int named_ = 0, current_ = 0;  // the old and the new state; equal outside a crossfade
  float time_ = 0, fade_ = 1;
  int number_ = ++count_;  // staggers the updates of distant animators
  inline static int count_ = 0;
  bool posed_ = false;  // the pose is up to date
  Ref<PoseMixer> mixer_;
  Ref<SkinnedRenderer> figure_;  // null for rigid objects
};

}  // namespace platform
