// The game loop's frame, and its clock. runFrame() in Frame.cpp lists everything that a frame does, in order.
#pragma once

namespace platform {

// Runs one frame that takes this long in real time. Without a display every frame takes exactly 1/60 s.
void runFrame(float realSeconds = 1 / 60.0f);
// Runs frames until this much game time has passed; for tests.
void runSeconds(float seconds);

inline constexpr float physicsStep = 0.02f;

float frameTime();      // game seconds of this frame; inside a physics step, that step's length
float realFrameTime();  // ignores the time scale
double gameTime();      // seconds since the program started
double realTime();
long long frameCount();

float timeScale();  // 0 stops physics, waits in seconds and tweens; frames go on
void setTimeScale(float scale);

// Calls every component's onQuit, and ends the program after this frame.
void quit();
bool quitting();
// Calls every component's onBackground.
void setInBackground(bool away);

}  // namespace platform
