#include "core/Program.h"

#include <chrono>

int runProgram() {
  using Clock = std::chrono::steady_clock;
  Scene::open(0);
  auto last = Clock::now();
  while (!quitting()) {
    auto now = Clock::now();
    runFrame(std::chrono::duration<float>(now - last).count());
    last = now;
  }
  return 0;
}
