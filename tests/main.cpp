// Runs the tests and closes with one line that counts them.
#include <gtest/gtest.h>

#include <cstdio>

#include "Complaints.h"
#include "platform/services/Device.h"
#include "platform/services/NewInstall.h"

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  watchComplaints();
  NewInstall install;                                        // the developer's own saved game stays as it is
  platform::device::pretendOnline(false);                    // whatever this machine is connected to
  setenv("TEST_TMPDIR", (install.folder + "/").c_str(), 1);  // two runs at a time keep their files apart
  int result = RUN_ALL_TESTS();
  const testing::UnitTest& tests = *testing::UnitTest::GetInstance();
  std::printf("%d passed, %d failed\n", tests.successful_test_count(), tests.failed_test_count());
  return tests.test_to_run_count() == 0 ? 1 : result;
}
