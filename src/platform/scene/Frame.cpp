#include "platform/scene/Frame.h"

#include <algorithm>
#include <array>
#include <vector>

#include "platform/scene/Life.h"
#include "platform/scene/SceneClock.h"

namespace platform {

namespace {

constexpr float usual = 1 / 60.0f;

struct Clock {
  float frame = 1 / 60.0f, realFrame = 1 / 60.0f, scale = 1;
  double game = 0, real = 0;
  double sceneOpenedAt = 0;  // in game time
  double physicsDue = 0;  // game time that physics has not caught up with
  long long frames = 0;
  bool quitting = false, opened = false;
};
Clock clock;

using TurnsOfPhase = std::vector<void (*)()>;
std::array<TurnsOfPhase, static_cast<int>(Phase::count)>& phases() {
  static std::array<TurnsOfPhase, static_cast<int>(Phase::count)> all;
  return all;
}

void run(Phase phase) {
  for (auto turn : phases()[static_cast<int>(phase)]) {
    try {
      turn();
    } catch (...) {
      reportError("a frame's phase", nullptr);
    }
  }
}

void runPhysics() {
  clock.physicsDue += clock.frame;
  float frame = clock.frame;
  clock.frame = physicsStep;
  while (clock.physicsDue >= physicsStep - 1e-6) {
    clock.physicsDue -= physicsStep;
    Life::physicsStep();
    run(Phase::physics);
  }
  clock.frame = frame;
}

}  // namespace

bool atPhase(Phase phase, void (*turn)()) {
  phases()[static_cast<int>(phase)].push_back(turn);
  return true;
}

void sceneOpened() {
  clock.sceneOpenedAt = clock.game;
  clock.opened = true;
  clock.realFrame = usual;
  clock.frame = usual * clock.scale;
}

void runFrame(float realSeconds) {
  constexpr float longest = 0.1f;  // after a hitch the game is late; it doesn't leap
  clock.realFrame = clock.opened ? usual : std::clamp(realSeconds, 0.0f, longest);
  clock.opened = false;
  clock.frame = clock.realFrame * clock.scale;
  clock.real += clock.realFrame;
  clock.game += clock.frame;
  ++clock.frames;

  run(Phase::input);
  turnOfSceneLoads();
  Life::startSteps();
  runPhysics();
  Life::perFrameSteps();
  run(Phase::followers);
  turnOfSequences();
  run(Phase::tweens);
  run(Phase::animation);
  Life::lateSteps();
  run(Phase::layout);
  run(Phase::sound);
  run(Phase::drawing);
  sequencesAfterDrawing();
  Life::endOfFrame();
}

void runSeconds(float seconds) {
  for (double end = clock.game + seconds - 1e-6; clock.game < end && clock.scale > 0;) runFrame();
}

float frameTime() { return clock.frame; }
float realFrameTime() { return clock.realFrame; }
double gameTime() { return clock.game; }
double realTime() { return clock.real; }
float secondsSinceSceneOpened() { return static_cast<float>(clock.game - clock.sceneOpenedAt); }
long long frameCount() { return clock.frames; }
float timeScale() { return clock.scale; }
void setTimeScale(float scale) { clock.scale = scale > 0 ? scale : 0; }

void quit() {
  if (clock.quitting) return;
  clock.quitting = true;
  Life::tellQuit();
}
bool quitting() { return clock.quitting; }
void setInBackground(bool away) { Life::tellBackground(away); }

}  // namespace platform
