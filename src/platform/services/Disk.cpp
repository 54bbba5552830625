/*
 * Performs the blocking reads, writes and removals with POSIX calls, turning failures into Errors
 * with the path and the system's reason. Descriptor closes its file on every way out. Replacing a
 * file goes through a synced temporary file and a rename, so readers see either the old or the new
 * content. The rename itself is made lasting only by a later syncFolder, which lets a caller sync
 * a folder once for many files.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstring>
#include <thread>

#include "platform/services/DiskInternal.h"
#include "platform/services/Files.h"
#include "platform/services/SafeFiles.h"

namespace platform::disk {

namespace fs = std::filesystem;

namespace {

constexpr int readAttempts = 3;
constexpr std::chrono::milliseconds pauseBetweenAttempts{5};

// errno is taken as the default argument at the moment of the call, before building the message
// could change it.
[[noreturn]] void fail(const char* what, const fs::path& path, int error = errno) {
  throw Error(std::string("cannot ") + what + " " + path.string() + ": " + std::strerror(error));
}

// ENOTDIR arises when a part of the path that should be a folder is a file; then the path can't
// exist either.
bool meansMissing(int error) { return error == ENOENT || error == ENOTDIR; }

struct Descriptor {
  const int number;  // negative if the file couldn't be opened; errno says why

  // The mode 0600 matters only when O_CREAT makes a new file: its owner alone may read and write
  // it.
  Descriptor(const fs::path& path, int flags) : number(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
  Descriptor(const Descriptor&) = delete;
  ~Descriptor() {
    if (number >= 0) close(number);
  }
};

std::optional<std::string> readOnce(const fs::path& path) {
  Descriptor file(path, O_RDONLY);
  if (file.number < 0 && meansMissing(errno)) return {};
  struct stat status;
  if (file.number < 0 || fstat(file.number, &status) != 0) fail("read", path);
  // Opening a folder for reading succeeds, so it has to be recognised here.
  if (S_ISDIR(status.st_mode)) fail("read", path, EISDIR);
  std::string bytes;
  std::size_t length = 0;
  for (;;) {
    // The spare byte lets the second read report the end of the file without growing the buffer much.
    bytes.resize(std::max<std::size_t>(length + 4096, static_cast<std::size_t>(status.st_size) + 1));
    ssize_t got = ::read(file.number, bytes.data() + length, bytes.size() - length);
    // An interrupted call (EINTR) moves nothing forward, and the loop simply tries again.
    if (got < 0 && errno != EINTR) fail("read", path);
    if (got == 0) break;
    if (got > 0) length += static_cast<std::size_t>(got);
  }
  bytes.resize(length);
  return bytes;
}

void writeAndSync(const fs::path& path, std::string_view bytes) {
  Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC);
  if (file.number < 0) fail("open", path);
  while (!bytes.empty()) {
    ssize_t written = write(file.number, bytes.data(), bytes.size());
    if (written < 0 && errno != EINTR) fail("write", path);
    // write may take only part of the bytes; the rest goes in the next round.
    if (written > 0) bytes.remove_prefix(static_cast<std::size_t>(written));
  }
  // The content must reach the disk before replace renames the file. Otherwise a power cut could
  // leave the new name with incomplete content.
  if (fsync(file.number) != 0) fail("write", path);
}

}  // namespace

std::optional<std::string> read(const fs::path& path) {
  for (int attempt = 1;; ++attempt) {
    try {
      return readOnce(path);
    } catch (const Error& error) {
      // A missing file is not a failure and returns at once; only real errors use up the three
      // attempts.
      if (attempt == readAttempts) throw UnreadableFile(error.what());
    }
    std::this_thread::sleep_for(pauseBetweenAttempts);
  }
}

void replace(const fs::path& path, std::string_view bytes) {
  makeFolder(path.parent_path());
  // Lies in the same folder as the target, because a rename is atomic only within one file system.
  const fs::path temporary = path.string() + ".new";
  writeAndSync(temporary, bytes);
  if (rename(temporary.c_str(), path.c_str()) != 0) fail("write", path);
}

void remove(const fs::path& path) {
  if (unlink(path.c_str()) != 0 && !meansMissing(errno)) fail("delete", path);
}

void syncFolder(const fs::path& folder) {
  Descriptor opened(folder, O_RDONLY | O_DIRECTORY);
  // A folder that is gone has nothing left to sync.
  if (opened.number < 0 && meansMissing(errno)) return;
  // EINVAL: this file system can't sync folders.
  if (opened.number < 0 || (fsync(opened.number) != 0 && errno != EINVAL)) fail("write", folder);
}

}  // namespace platform::disk
