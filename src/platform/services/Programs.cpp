/*
 * Starts helper programs directly from a word list and either waits for their result or reaps them
 * on a detached thread. Both ways go through spawn(), which refuses while no window is open unless
 * startProgramsWithoutWindow has overridden that.
 */
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <thread>

#include "platform/basics/Text.h"
#include "platform/drawing/Display.h"
#include "platform/services/ProgramsInternal.h"

namespace platform {

namespace {

bool withoutWindow = false;

// Returns the process id, or 0 on failure.
pid_t spawn(const std::vector<std::string>& words) {
  if (!mayStartPrograms()) return 0;
  // The pointers refer to the strings in `words`, which must outlive the call. The list has to end
  // with a null pointer.
  std::vector<char*> arguments;
  for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
  arguments.push_back(nullptr);

  // The child inherits no open files or sockets, and its output is discarded.
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  // The actions run in this order in the child: input 0 is opened first, since 1 and 2 become
  // copies of it, and everything from 3 up is closed last.
  posix_spawn_file_actions_addopen(&files, 0, "/dev/null", O_RDWR, 0);
  for (int output : {1, 2}) posix_spawn_file_actions_adddup2(&files, 0, output);
  posix_spawn_file_actions_addclosefrom_np(&files, 3);
  pid_t program = 0;
  bool started = posix_spawnp(&program, arguments[0], &files, nullptr, arguments.data(), environ) == 0;
  posix_spawn_file_actions_destroy(&files);
  return started ? program : 0;
}

bool succeeds(pid_t program) {
  int result = -1;
  // The test for 0 comes first, as waitpid(0) would wait for any child of the process group. A
  // status of 0 means a normal exit with code 0; exit code 1 gives 256.
  return program && waitpid(program, &result, 0) == program && result == 0;
}

}  // namespace

bool mayStartPrograms() { return withoutWindow || Display::isOpen(); }
void startProgramsWithoutWindow(bool on) { withoutWindow = on; }

bool startProgram(const std::vector<std::string>& words) {
  pid_t program = spawn(words);
  if (program) std::thread(succeeds, program).detach();  // reap the child, so that it doesn't become a zombie
  return program;
}

bool runProgram(const std::vector<std::string>& words) { return succeeds(spawn(words)); }

bool hasProgram(const std::string& name) {
  const char* path = std::getenv("PATH");
  // This just searches the folders, so it can return true when mayStartPrograms() is false.
  for (const std::string& folder : split(path ? path : "/usr/bin:/bin", ':'))
    if (access((folder + "/" + name).c_str(), X_OK) == 0) return true;
  return false;
}

}  // namespace platform
