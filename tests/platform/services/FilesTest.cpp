/*
 * Checks that files survive kills, full disks and damaged journals: after each fault a file holds
 * either its old content or its new one, never a mixture. Writes are made at once or queued with
 * writeFileSoon, and finishWriting waits for the queue and tells whether it succeeded. Restarting
 * the install plays the next start of the game, when an unfinished journal is carried out.
 */
#include "platform/services/Files.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Complaints.h"
#include "DiskFaults.h"
#include "NewInstall.h"
#include "platform/services/SafeFiles.h"

namespace platform {
namespace {

TEST(Files, AGameKilledWhileSavingKeepsTheOldSaveOrTheNew) {
  NewInstall install;
  std::string path = install.folder + "/Temp/player.dat";
  // The sizes differ widely, so a cut or mixed file matches neither version.
  const std::string versions[] = {std::string(3'000'000, 'a'), std::string(20, 'b')};
  writeFile(path, versions[0]);
  for (int round = 0; round < 20; ++round) {
    pid_t game = fork();
    if (game == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);  // it would outlive a test that is broken off
      for (int i = 0;; ++i) writeFile(path, versions[i % 2]);
    }
    // The kill comes between 1 and 33.3 milliseconds after the fork, to hit different moments of a
    // write.
    usleep(static_cast<useconds_t>(1000 + round * 1700));
    kill(game, SIGKILL);
    // Waits until the child is really gone, so that nothing writes while the file is read.
    waitpid(game, nullptr, 0);
    std::string saved = readFile(path);
    EXPECT_TRUE(saved == versions[0] || saved == versions[1]) << saved.size();
  }
}

TEST(Files, ARefusedWriteNeverReplacesANewerOne) {
  NewInstall install;
  const std::string wallet = install.folder + "/wallet", pipe = wallet + ".new";
  // The first write blocks on a pipe until the second is queued, and then fails, since a pipe can't be synced.
  mkfifo(pipe.c_str(), 0600);
  // A megabyte is more than a pipe holds by default, so the writer stays blocked until the pipe is
  // read.
  writeFileSoon(wallet, std::string(1 << 20, '6'));
  // Opening blocks until the writer has opened its end, which proves that the first write has
  // begun.
  int reader = open(pipe.c_str(), O_RDONLY);
  // Frees the name, so that the second write can make an ordinary file there.
  unlink(pipe.c_str());
  writeFileSoon(wallet, "5600");
  for (char bytes[4096]; read(reader, bytes, sizeof bytes) > 0;) {
  }
  close(reader);
  EXPECT_TRUE(finishWriting());

  // Another write and a restart give the refused one every chance to come back.
  writeFileSoon(install.folder + "/garage", "any other file");
  install.restart();
  EXPECT_EQ(readFile(wallet).substr(0, 10), "5600");
}

TEST(Files, AnUnfinishedTransactionIsCompletedAtTheNextStartButNeverUndoesLaterWrites) {
  // The plus turns each lambda into a plain function pointer, which gives both the same type for
  // the list.
  for (auto write : {+[](const std::string& path) { writeFileSoon(path, "later"); },
                     +[](const std::string& path) { writeFile(path, "later"); }}) {
    NewInstall install;
    const std::string garage = install.folder + "/garage", wallet = install.folder + "/wallet";
    {
      NoRoomFor fault(wallet);
      writeTogether([&] {
        writeFileSoon(garage, "bought");
        writeFileSoon(wallet, "paid");
      });
      EXPECT_FALSE(finishWriting());
      // Written after the failed transaction but before the restart, so completing the journal
      // must bring "paid" and leave this newer content alone.
      write(garage);
    }
    install.restart();
    EXPECT_TRUE(finishWriting());
    EXPECT_EQ(readFile(garage), "later");
    EXPECT_EQ(readFile(wallet), "paid");
    EXPECT_FALSE(fileExists(install.folder + "/journal"));
  }
}

TEST(Files, ADamagedJournalIsKeptAndChangesNothing) {
  expectComplaint("journal is damaged");
  // Each entry is a length, a colon and that many characters. The first journal lacks its end, the
  // second claims 99 characters, and the third is complete but names a path outside the folder.
  // Its valid first write must not happen either, so the whole journal has to be checked before
  // anything is carried out.
  for (const char* journal :
       {"5:write6:wallet3:bad", "5:write6:wallet99:bad3:end", "5:write6:wallet3:bad6:delete4:../x0:3:end"}) {
    NewInstall install;
    writeFile(install.folder + "/wallet", "good");
    writeFile(install.folder + "/journal", journal);
    install.restart();
    EXPECT_EQ(readFile(install.folder + "/wallet"), "good");
    EXPECT_EQ(install.damagedCopies(), std::multiset<std::string>{journal});
  }
}

TEST(Files, MissingAndImpossibleFilesAreNamed) {
  NewInstall install;
  EXPECT_FALSE(fileExists(install.folder + "/none"));
  EXPECT_NO_THROW(deleteFile(install.folder + "/none"));
  for (const std::string& path : {install.folder + "/none", install.folder}) {
    try {
      readFile(path);
      // Unlike FAIL, this doesn't leave the test, so the second path is tried as well.
      ADD_FAILURE() << path;
    } catch (const Error& error) {
      EXPECT_NE(std::string(error.what()).find(path), std::string::npos) << error.what();
    }
  }
}

TEST(Files, ATypedNameCannotLeaveItsFolder) {
  // Separators are dropped rather than replaced, so "../../.bashrc" keeps its five dots in one
  // harmless name. ".." alone would mean the parent folder and becomes empty; letters of other
  // scripts stay, and the space at the end goes.
  const std::pair<const char*, const char*> cases[] = {{"Delhi-Agra_10-30", "Delhi-Agra_10-30"},
                                                       {"../../.bashrc", ".....bashrc"},
                                                       {"..", ""},
                                                       {"a/b\\c:d*?\"<>|\n", "abcd"},
                                                       {"दिल्ली ", "दिल्ली"}};
  for (auto [typed, clean] : cases) EXPECT_EQ(cleanFileName(typed), clean);
}

}  // namespace
}  // namespace platform
