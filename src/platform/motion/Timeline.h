// A staged scene: clips that move objects, and operations that are called, each at its time.
//
//   "Timeline": {
//     "moves": [ { "object": "@hero", "clips": "hero.glb", "clip": "walk", "at": 1, "until": 4, "repeats": true } ],
//     "calls": [ { "at": 3.2, "run": { "on": "@Mission", "call": "FindCoach" } },
//                { "at": 5, "run": { "on": "@horn", "call": "play" } } ]
//   }
//
// Clips move objects below their parents, so a scene may play in a moving coach. Cameras and other things are shown and
// hidden by clips that move "active".
#pragma once

#include "platform/interface/Call.h"
#include "platform/motion/Puppet.h"

namespace platform {

// A clip on an object. When it has ended the object keeps its last pose, until a later clip moves it on.
struct TimelineMove {
  Ref<SceneObject> object;
  Asset<Clips> clips;
  std::string clip;  // empty: the first
  float at = 0;
  float until = 0;  // 0: as long as the clip is
  float speed = 1;
  bool repeats = false;
  DESCRIBED_RECORD

  float end() const;
  float clipTime(float time) const;
};

struct TimelineCall {
  float at = 0;
  Call run;
  DESCRIBED_RECORD
};

class Timeline : public Component {
 public:
  List<TimelineMove> moves;
  List<TimelineCall> calls;
  float endsAt = 0;  // 0: with the last of them
  bool playsWhenShown = false;
  bool inRealTime = false;  // goes on while the game is paused

  // From where its time stands; from the beginning once it has come to its end.
  void play();
  void pause();  // the picture stays
  void resume();
  void stop();  // the next time it plays from the beginning; the objects keep their pose
  bool playing() const { return state_ == State::playing; }

  float duration() const;
  float time() const { return static_cast<float>(time_); }
  // A jump: what lies between is not called, and a call that jumps is not called again by that.
  void setTime(float time);
  // Puts the objects to where they belong at this time, also while it doesn't play.
  void evaluate();

  // At its end, and when it is stopped.
  Event<Ref<Timeline>> stopped;

  static void advanceAll();  // once a frame, see Turns.cpp

  DESCRIBED(Timeline)

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  enum class State { stopped, paused, playing };

  void prepare();
  void advance(float seconds);
  void showMoves(bool all = false);
  void showMove(int i, float time);
  void end();

  State state_ = State::stopped;
  double time_ = 0;
  int next_ = 0, calling_ = -1;  // calls
  bool jumped_ = false;
  List<float> shown_;  // for each move the clip's time that its object shows; not a number: none
};

}  // namespace platform
