#include "core/Program.h"

#include <chrono>
#include <random>
#include <thread>

#include "platform/drawing/Display.h"
#include "platform/services/Application.h"
#include "platform/services/Files.h"

namespace {

using Clock = std::chrono::steady_clock;

// The game counts on steady frames, at most 60 a second.
constexpr std::chrono::microseconds shortestFrame{16667};

}  // namespace

int runProgram() {
  if (!Display::open({.title = applicationName()})) logWarning("there is no display: the game runs unseen");
  loadScenesBesideFrames(Display::isOpen());
  chance().seed(std::random_device{}());
  Scene::open(0);
  auto last = Clock::now();
  while (!quitting()) {
    std::this_thread::sleep_until(last + shortestFrame);
    auto now = Clock::now();
    runFrame(std::chrono::duration<float>(now - last).count());
    last = now;
  }
  finishWriting();
  Display::close();
  return 0;
}
