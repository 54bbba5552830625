// An animator's state machine, as an asset:
//
//   {
//     "clips": ["models/people/man.glb"],
//     "parameters": { "state": 0, "pace": 1 },
//     "states": [
//       { "name": "Idle", "clip": "idle", "when": "state = 0" },
//       { "name": "Walk", "clip": "walk", "when": "state = 1", "speedBy": "pace" },
//       { "name": "Wave", "clip": "wave", "when": "greets and state < 2", "from": ["Idle"], "next": "Idle" }
//   ] }
//
// It starts in the first state. A state is entered once its conditions have come true, from any other state or only
// from those that "from" names. A clip with a "next" state runs once; a state without a clip keeps the pose.
#pragma once

#include "platform/motion/Clip.h"

namespace platform {

struct AnimatorStates : AssetData {
  struct Parameter {
    std::string name;
    float value = 0;
  };
  struct Condition {
    int parameter = 0;
    char compares = '!';  // one of = < >, or ! for "not equal"
    float with = 0;
    bool holds(float value) const;
  };
  struct State {
    std::string name;
    std::shared_ptr<const Clip> clip;  // null: keeps the previous pose
    List<Condition> when;
    List<int> from;
    int next = -1;
    bool repeats = true;
    float fade = 0.2f;  // crossfade time, in seconds
    float speed = 1;    // below 0 the clip runs backward, from its end
    int speedBy = -1;   // a parameter that the speed is multiplied with

    float length() const { return clip ? clip->length : 0; }
  };

  List<Parameter> parameters;
  List<State> states;

  int parameter(std::string_view name) const;  // -1: there is none
  static std::shared_ptr<AnimatorStates> read(const std::string& bytes, const std::string& name);
};

}  // namespace platform
