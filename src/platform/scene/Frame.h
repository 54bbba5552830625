// One turn of the game, and its time. In this order a frame does
//   input · start steps of new components · physics steps · per-frame steps · spline followers · sequences ·
//   tweens and delayed calls · animation · late steps, those of cameras last · layout · sound · drawing ·
//   end-of-frame waits · destruction
#pragma once

namespace platform {

// Where the modules of this layer take their turn.
enum class Phase { input, physics, followers, tweens, animation, layout, sound, drawing, count };
// Called once a frame in that phase (Phase::physics: once in each physics step), in the order of registering. For the
// life of the program.
bool atPhase(Phase phase, void (*turn)());

// Runs one frame that takes this long in real time. Without a display every frame takes exactly 1/60 s.
void runFrame(float realSeconds = 1 / 60.0f);
// Frames until that much game time has passed; for tests, which have no display.
void runSeconds(float seconds);

inline constexpr float physicsStep = 0.02f;

float frameTime();  // game time of this frame: 0 while the time scale is 0; inside a physics step that step's length
float realFrameTime();  // the same without the time scale
double gameTime();      // since the start of the program
double realTime();
long long frameCount();

float timeScale();  // 0 stops physics, waits in seconds and tweens; frames go on
void setTimeScale(float scale);

// Ends the program after this frame; every component is told before.
void quit();
bool quitting();
// The program went to the background, or came back.
void setInBackground(bool away);

}  // namespace platform
