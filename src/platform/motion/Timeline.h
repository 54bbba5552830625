// A cutscene: clips and calls, each at its time.
//
//   "Timeline": {
//     "moves": [ { "object": "@hero", "clips": "hero.glb", "clip": "walk", "at": 1, "until": 4, "repeats": true } ],
//     "calls": [ { "at": 3.2, "run": { "on": "@Mission", "call": "FindCoach" } },
//                { "at": 5, "run": { "on": "@horn", "call": "play" } } ]
//   }
//
// Clips animate local transforms, so a cutscene can play inside a moving coach. Cameras and props are switched by clips
// that animate "active".
#pragma once

#include "platform/interface/Call.h"
#include "platform/motion/PoseMixer.h"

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
  float endsAt = 0;  // 0: when the last move or call ends
  bool playsWhenShown = false;
  bool inRealTime = false;  // ignores the time scale

  // Plays from the current time, or from the start if it has ended.
  void play();
  void pause();
  void resume();
  void stop();  // rewinds; the objects keep their pose
  bool playing() const { return state_ == State::playing; }

  float duration() const;
  float time() const { return static_cast<float>(time_); }
  // Seeks. Calls in between are skipped, and a call that seeks is not triggered again by that seek.
  void setTime(float time);
  // Poses the objects for the current time, even while not playing.
  void evaluate();

  // Raised at the end and by stop().
  Event<Ref<Timeline>> stopped;

  static void advanceAll();  // once a frame, see scene/Frame.cpp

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
  int next_ = 0, calling_ = -1;  // indices into `calls`
  bool jumped_ = false;
  List<float> shown_;  // per move, the clip time last applied; NaN: none
};

}  // namespace platform
