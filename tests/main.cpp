// Runs the tests and closes with one line that counts them.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>

#include "Complaints.h"
#include "platform/basics/Random.h"
#include "platform/services/Device.h"
#include "platform/services/NewInstall.h"

namespace {

// A test draws the same numbers whichever tests ran before it. --gtest_random_seed=N gives it others.
class SeedEachTest : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    platform::rng().seed(static_cast<std::uint64_t>(std::max(GTEST_FLAG_GET(random_seed), 1)));
  }
};

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  watchComplaints();
  testing::UnitTest::GetInstance()->listeners().Append(new SeedEachTest);
  NewInstall install;                                        // the developer's own saved game stays as it is
  platform::device::pretendOnline(false);                    // whatever this machine is connected to
  setenv("TEST_TMPDIR", (install.folder + "/").c_str(), 1);  // two runs at a time keep their files apart
  int result = RUN_ALL_TESTS();
  const testing::UnitTest& tests = *testing::UnitTest::GetInstance();
  std::printf("%d passed, %d failed\n", tests.successful_test_count(), tests.failed_test_count());
  return tests.test_to_run_count() == 0 ? 1 : result;
}
