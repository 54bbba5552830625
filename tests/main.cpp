// Runs the tests and closes with one line that counts them.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>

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

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  watchComplaints();
  testing::UnitTest::GetInstance()->listeners().Append(new StartEachTestAlike);
  NewInstall install;                                        // the developer's own saved game stays as it is
  setenv("TEST_TMPDIR", (install.folder + "/").c_str(), 1);  // two runs at a time keep their files apart
  int result = RUN_ALL_TESTS();
  const testing::UnitTest& tests = *testing::UnitTest::GetInstance();
  std::printf("%d passed, %d failed\n", tests.successful_test_count(), tests.failed_test_count());
  return tests.test_to_run_count() == 0 ? 1 : result;
}
