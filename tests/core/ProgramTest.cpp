/*
 * Checks how the program ends when it can't start, and how evenly frames are paced. The first
 * needs a child process, because the error stream and the exit code are what is tested; the second
 * counts time in variables, so its 6000 frames need no real waiting.
 */
#include "core/Program.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/FramePacer.h"
#include "platform/services/Files.h"
#include "platform/services/NewInstall.h"
#include "platform/services/SafeFiles.h"

using namespace std::chrono_literals;

namespace {

// Runs the program in a child process without a display. Returns its error stream, followed by its exit code.
std::string runWithoutDisplay() {
  int output[2];
  if (pipe(output) != 0) return "no pipe";
  const pid_t child = fork();
  if (child == 0) {
    // Ends a child that hangs by a signal, which is reported as "killed".
    alarm(10);
    dup2(output[1], STDERR_FILENO);
    for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY", "XDG_RUNTIME_DIR"}) unsetenv(name);
    _exit(runProgram({}));
  }
  // While this copy of the writing end is open, the loop below would never see the end of the
  // stream.
  close(output[1]);
  std::string said;
  for (char letter; read(output[0], &letter, 1) == 1;) said += letter;
  close(output[0]);
  int status = 0;
  waitpid(child, &status, 0);
  return said + (WIFEXITED(status) ? "exit " + text(WEXITSTATUS(status)) : "killed");
}

TEST(Program, EndsWithAMessageWithoutAWindowOrAsASecondCopyAndTouchesNothing) {
  NewInstall install;
  std::string said = runWithoutDisplay();
  EXPECT_NE(said.find("Tarvalo can't open its window"), said.npos) << said;
  EXPECT_TRUE(said.ends_with("exit 1")) << said;

  ASSERT_TRUE(lockDataFolder());  // the first copy, in the middle of a transaction
  writeFile(install.folder + "/journal", "5:write6:wallet3:6003:end");
  said = runWithoutDisplay();
  EXPECT_NE(said.find("Tarvalo is already running."), said.npos) << said;
  EXPECT_TRUE(said.ends_with("exit 1")) << said;
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(install.folder), {}), 1);
}

TEST(FramePacer, ShowsSixtyFramesASecondAndMissesNoBlankOfASixtyHertzDisplay) {
  struct Case {
    double displayHertz;  // 0: swapping doesn't wait
    double framesASecond;
  };
  constexpr int frames = 6000;
  constexpr auto work = 5ms;
  constexpr auto lateWakeUp = 200us;
  for (const Case& each : {Case{0, 60}, Case{59.94, 59.94}, Case{60, 60}, Case{60.05, 60.05}, Case{144, 60}}) {
    FramePacer pacer;
    const FramePacer::Clock::time_point first(1h);
    FramePacer::Clock::time_point now = first;
    for (int frame = 0; frame < frames; ++frame) {
      const auto started = now;
      now += work;
      if (each.displayHertz > 0) {
        const std::chrono::nanoseconds refresh(std::llround(1e9 / each.displayHertz));
        // The swap waits for the next blank, counted from the first frame: at 60 Hz, work that
        // ends at 5 ms moves on to 16.67 ms.
        now += refresh - (now - first) % refresh;
      }
      if (auto next = pacer.nextStart(started, now); next > now) now = next + lateWakeUp;
    }
    // At 60 Hz one missed blank in 6000 frames costs about 0.01 frames a second, so a third one
    // fails.
    EXPECT_NEAR(frames / std::chrono::duration<double>(now - first).count(), each.framesASecond, 0.025)
        << each.displayHertz;
  }
}

}  // namespace
