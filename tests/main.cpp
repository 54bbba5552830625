// Runs the tests and closes with one line that counts them.
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>

#include "Complaints.h"
#include "platform/basics/Random.h"
#include "platform/drawing/Display.h"
#include "platform/services/Device.h"
#include "platform/services/NewInstall.h"

namespace {

// Every test finds the same dice, screen and network, whichever ran before it. --gtest_random_seed=N gives
// other dice.
class StartEachTestAlike : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    platform::rng().seed(static_cast<std::uint64_t>(std::max(GTEST_FLAG_GET(random_seed), 1)));
    platform::Display::resize(1280, 720);
    platform::device::pretendOnline(false);  // whatever this machine is connected to
  }
};

// In the whole suite nobody sees which test runs, so one that hangs ends its process and names itself.
class NameTheHanging : public testing::EmptyTestEventListener {
  static constexpr unsigned limit = 20 * 60;  // seconds; the longest takes one minute on a quiet machine
  static inline std::string complaint;

  void OnTestStart(const testing::TestInfo& test) override {
    complaint = std::string(test.test_suite_name()) + "." + test.name() + " hangs\n";
    std::signal(SIGALRM, [](int) {
      (void)!write(STDOUT_FILENO, complaint.data(), complaint.size());
      _exit(1);
    });
    alarm(limit);
  }
  void OnTestEnd(const testing::TestInfo&) override { alarm(0); }
};

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  if (std::getenv("EVERY_DRIVER")) GTEST_FLAG_SET(also_run_disabled_tests, true);  // the long drives among them
  watchComplaints();
  testing::UnitTest::GetInstance()->listeners().Append(new StartEachTestAlike);
  if (std::getenv("GTEST_TOTAL_SHARDS")) testing::UnitTest::GetInstance()->listeners().Append(new NameTheHanging);
  NewInstall install;                                        // the developer's own saved game stays as it is
  setenv("TEST_TMPDIR", (install.folder + "/").c_str(), 1);  // two runs at a time keep their files apart
  int result = RUN_ALL_TESTS();
  const testing::UnitTest& tests = *testing::UnitTest::GetInstance();
  std::printf("%d passed, %d failed\n", tests.successful_test_count(), tests.failed_test_count());
  return tests.test_to_run_count() == 0 ? 1 : result;
}
