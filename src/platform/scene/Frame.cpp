#include "platform/scene/Frame.h"

#include <algorithm>

#include "platform/drawing/Display.h"
#include "platform/interface/Layout.h"
#include "platform/motion/Animator.h"
#include "platform/motion/ClipPlayer.h"
#include "platform/motion/Follower.h"
#include "platform/motion/Timeline.h"
#include "platform/motion/Tween.h"
#include "platform/motion/VirtualCamera.h"
#include "platform/scene/FrameStepsInternal.h"
#include "platform/scene/Lifecycle.h"
#include "platform/scene/SceneClock.h"
#include "platform/sound/SoundSystemInternal.h"

namespace platform {

namespace {

constexpr float nominalFrameTime = 1 / 60.0f;

struct Clock {
  float frame = 1 / 60.0f, realFrame = 1 / 60.0f, scale = 1;
  double game = 0, real = 0;
  double sceneOpenedAt = 0;  // in game time
  double physicsDue = 0;     // game time that physics has not caught up with
  long long frames = 0;
  bool quitting = false, opened = false;
};
Clock frameClock;

// An exception ends only the step that threw it.
void run(void (*step)()) {
  try {
    step();
  } catch (...) {
    reportError("a step of the frame", nullptr);
  }
}

// Runs as many fixed steps as are due; frameTime() is the step's length meanwhile.
void runPhysics() {
  frameClock.physicsDue += frameClock.frame;
  float frame = frameClock.frame;
  frameClock.frame = physicsStep;
  while (frameClock.physicsDue >= physicsStep - 1e-6) {
    frameClock.physicsDue -= physicsStep;
    Lifecycle::physicsStep();
    run([] { Follower::advanceAll(MovesIn::physicsSteps); });
    run(stepPhysicsWorld);
  }
  frameClock.frame = frame;
}

void advanceClock(float realSeconds) {
  constexpr float longest = 0.1f;  // s; after a hitch the game falls behind instead of jumping
  frameClock.realFrame = frameClock.opened ? nominalFrameTime : std::clamp(realSeconds, 0.0f, longest);
  frameClock.opened = false;
  frameClock.frame = frameClock.realFrame * frameClock.scale;
  frameClock.real += frameClock.realFrame;
  frameClock.game += frameClock.frame;
  ++frameClock.frames;
}

}  // namespace

void sceneOpened() {
  frameClock.sceneOpenedAt = frameClock.game;
  frameClock.opened = true;
  frameClock.realFrame = nominalFrameTime;
  frameClock.frame = nominalFrameTime * frameClock.scale;
}

void runFrame(float realSeconds) {
  advanceClock(realSeconds);

  // Input, and whatever has arrived from other threads.
  run(updateInput);
  run(publishWebRequests);
  run(deliverServiceAnswers);
  updateSceneLoads();

  // Game logic.
  Lifecycle::startSteps();
  runPhysics();
  Lifecycle::perFrameSteps();
  run([] { Follower::advanceAll(MovesIn::frames); });
  resumeSequences();
  run(advanceTweens);

  // Animation. Where several of these move one object, the later one wins.
  run(Animator::advanceAll);
  run(ClipPlayer::advanceAll);
  run(Timeline::advanceAll);
  run(Follower::applyLateWrites);
  run(updateNavigation);  // after everything that moves a coach, since people walk in it

  // What follows moved objects.
  Lifecycle::lateSteps();
  run(fitCanvasesToScreen);
  run(hideUnusedDebugItems);
  run(layOutNow);
  run(CameraBrain::filmAll);

  // Output.
  run(SoundSystem::update);
  run([] { Display::draw(frameTime()); });

  resumeEndOfFrameSequences();
  Lifecycle::endOfFrame();  // deferred destruction
}

void runSeconds(float seconds) {
  for (double end = frameClock.game + seconds - 1e-6; frameClock.game < end && frameClock.scale > 0;) runFrame();
}

float physicsStepFraction() { return clamp01(static_cast<float>(frameClock.physicsDue) / physicsStep); }
float frameTime() { return frameClock.frame; }
float realFrameTime() { return frameClock.realFrame; }
double gameTime() { return frameClock.game; }
double realTime() { return frameClock.real; }
float secondsSinceSceneOpened() { return static_cast<float>(frameClock.game - frameClock.sceneOpenedAt); }
long long frameCount() { return frameClock.frames; }
float timeScale() { return frameClock.scale; }
void setTimeScale(float scale) { frameClock.scale = scale > 0 ? scale : 0; }

void quit() {
  if (frameClock.quitting) return;
  frameClock.quitting = true;
  Lifecycle::notifyQuit();
}
bool quitting() { return frameClock.quitting; }
void setInBackground(bool away) { Lifecycle::notifyBackground(away); }

}  // namespace platform
