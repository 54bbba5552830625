/*
 * Checks the options, then locks the data folder, opens the window and scene 0, and runs frames
 * until quitting. Afterwards it finishes pending writes and closes the window. A failure on the
 * way ends the program with a message and an exit code other than 0.
 */
#include "core/Program.h"

#include <cstdio>
#include <random>
#include <thread>

#include "core/FramePacer.h"
#include "platform/drawing/Display.h"
#include "platform/services/Application.h"
#include "platform/services/Files.h"
#include "platform/services/SafeFiles.h"

namespace {

constexpr int exitFailure = 1, exitBadArgument = 2;
constexpr const char* usage =
    "Options:\n"
    "  --fullscreen  start in full screen; F11 or Alt+Enter switches while the game runs\n"
    "  --developer   enable the developers' keys\n"
    "  --help        show this list\n";

int endWith(const std::string& message) {
  showFailure(message);
  return exitFailure;
}

void runFrames() {
  FramePacer pacer;
  auto last = FramePacer::Clock::now();
  while (!quitting()) {
    auto started = FramePacer::Clock::now();
    runFrame(std::chrono::duration<float>(started - last).count());
    // The time step runs from start to start, so it includes the sleep; the first one is close to
    // 0.
    last = started;
    std::this_thread::sleep_until(pacer.nextStart(started, FramePacer::Clock::now()));
  }
}

}  // namespace

int runProgram(const std::vector<std::string>& arguments) {
  Display::Settings window{.title = applicationName()};
  for (const std::string& argument : arguments) {
    if (argument == "--fullscreen") {
      window.fullScreen = true;
    } else if (argument == "--developer") {
      setDeveloperMode(true);
    } else if (argument == "--help") {
      std::fputs(usage, stdout);
      return 0;
    } else {
      std::fprintf(stderr, "Unknown option %s\n%s", argument.c_str(), usage);
      return exitBadArgument;
    }
  }
  // Comes after the options, so that --help works while another copy runs.
  if (!lockDataFolder()) return endWith(applicationName() + " is already running.");
  if (!Display::open(window))
    return endWith(applicationName() + " can't open its window. It needs X11 or XWayland, and OpenGL ES.");

  setAsyncLoading(true);
  rng().seed(std::random_device{}());
  Scene::open(0);
  runFrames();
  // The result is kept until the window is closed; a failed save then still changes the exit code.
  const bool saved = finishWriting();
  Display::close();
  return saved ? 0 : endWith("The latest progress could not be saved in " + dataFolder() + ". Is the disk full?");
}
