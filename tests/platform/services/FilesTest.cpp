#include "platform/services/Files.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "NewInstall.h"
#include "platform/basics/Error.h"

namespace platform {
namespace {

TEST(Files, AGameKilledWhileSavingKeepsTheOldSaveOrTheNew) {
  NewInstall install;
  std::string path = install.folder + "/Temp/player.dat";
  const std::string versions[] = {std::string(3'000'000, 'a'), std::string(20, 'b')};
  writeFile(path, versions[0]);
  for (int round = 0; round < 20; ++round) {
    pid_t game = fork();
    if (game == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);  // it would outlive a test that is broken off
      for (int i = 0;; ++i) writeFile(path, versions[i % 2]);
    }
    usleep(static_cast<useconds_t>(1000 + round * 1700));
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    std::string saved = readFile(path);
    EXPECT_TRUE(saved == versions[0] || saved == versions[1]) << saved.size();
  }
}

TEST(Files, MissingAndImpossibleFilesAreNamed) {
  NewInstall install;
  EXPECT_FALSE(fileExists(install.folder + "/none"));
  EXPECT_NO_THROW(deleteFile(install.folder + "/none"));
  for (const std::string& path : {install.folder + "/none", install.folder}) {
    try {
      readFile(path);
      ADD_FAILURE() << path;
    } catch (const Error& error) {
      EXPECT_NE(std::string(error.what()).find(path), std::string::npos) << error.what();
    }
  }
}

TEST(Files, ATypedNameCannotLeaveItsFolder) {
  const std::pair<const char*, const char*> cases[] = {{"Delhi-Agra_10-30", "Delhi-Agra_10-30"},
                                                       {"../../.bashrc", ".....bashrc"},
                                                       {"..", ""},
                                                       {"a/b\\c:d*?\"<>|\n", "abcd"},
                                                       {"दिल्ली ", "दिल्ली"}};
  for (auto [typed, clean] : cases) EXPECT_EQ(cleanFileName(typed), clean);
}

}  // namespace
}  // namespace platform
