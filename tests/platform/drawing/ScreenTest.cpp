/*
 * Gives tests that look at pictures a display and a way to read colours from what was captured.
 * SetUp comes first: where DISPLAY is not set it starts Xvfb, which sets it, then it opens the
 * window if none is open and brings it to the size of the test. A test that finds no display is
 * skipped and does not fail.
 */
#include "platform/drawing/ScreenTest.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

#include "platform/drawing/Quality.h"

namespace {

// Started once for all tests of a run, and ended with it.
class VirtualScreen {
 public:
  VirtualScreen() {
    int ends[2];
    if (pipe(ends) != 0) return;
    process_ = fork();
    if (process_ == 0) {
      close(ends[0]);
      const std::string end = std::to_string(ends[1]);
      freopen("/dev/null", "w", stderr);
      // It chooses a free number itself, and writes it when it is ready.
      execlp("Xvfb", "Xvfb", "-displayfd", end.c_str(), "-screen", "0", "1920x1080x24", "-noreset", nullptr);
      _exit(1);
    }
    // The parent has to drop its own writing end, or the loop below would wait for ever when Xvfb
    // cannot be started.
    close(ends[1]);
    std::string number;
    for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';) number += letter;
    close(ends[0]);
    if (!number.empty()) setenv("DISPLAY", (":" + number).c_str(), 1);
  }
  ~VirtualScreen() {
    // The window goes while its server still runs, and waitpid leaves no dead process behind.
    platform::Display::close();
    if (process_ <= 0) return;
    kill(process_, SIGTERM);
    waitpid(process_, nullptr, 0);
  }

 private:
  pid_t process_ = -1;
};

}  // namespace

void ScreenTest::SetUp() {
  if (!std::getenv("DISPLAY")) static VirtualScreen screen;
  if (!platform::Display::isOpen() && !platform::Display::open({"Test", width, height}))
    GTEST_SKIP() << "there is no display, and no Xvfb to stand in for it";
  platform::Display::resize(width, height);
  platform::setShadowsOn(true);  // an earlier test's trip at night has none
}

ScreenTest::Shade ScreenTest::shadeAt(const platform::Bitmap& picture, float x, float y) {
  constexpr int half = 2;
  const int middleX = int(x * float(picture.width)), middleY = int(y * float(picture.height));
  Shade sum{0, 0, 0};
  // With x at 0.5 in a picture 320 wide, columns 158 to 162 are summed.
  for (int row = middleY - half; row <= middleY + half; ++row)
    for (int column = middleX - half; column <= middleX + half; ++column) {
      const std::uint8_t* pixel = &picture.pixels.at(std::size_t(row * picture.width + column) * 4);
      sum.red += pixel[0];
      sum.green += pixel[1];
      sum.blue += pixel[2];
    }
  constexpr int pixels = (2 * half + 1) * (2 * half + 1);
  return {sum.red / pixels, sum.green / pixels, sum.blue / pixels};
}
