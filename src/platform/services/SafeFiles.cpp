#include "platform/services/SafeFiles.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "platform/basics/Text.h"
#include "platform/services/Calendar.h"
#include "platform/services/FileWriterInternal.h"
#include "platform/services/Files.h"

namespace platform {

namespace fs = std::filesystem;

// The lock is on the folder itself: there is no lock file that a crash could leave behind.
bool lockDataFolder() {
  std::error_code ignored;  // a folder that can't be made or locked is reported by the first save that fails
  fs::create_directories(dataFolder(), ignored);
  int folder = open(dataFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);  // stays open, to hold the lock
  if (folder >= 0 && flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    close(folder);
    return false;
  }
  fileWriter().open(dataFolder());
  return true;
}

std::optional<std::string> readFileIfPresent(const fs::path& path) {
  fileWriter().requireJournal();
  if (std::optional<FileContent> queued = fileWriter().queued(path)) return *queued;
  return disk::read(path);
}

void writeTogether(const std::function<void()>& changes) {
  struct Transaction {
    Transaction() { fileWriter().beginTransaction(); }
    ~Transaction() { fileWriter().endTransaction(); }
  } transaction;
  changes();
}

void keepDamagedCopy(const fs::path& original, std::string bytes) {
  const std::string when = replaced(replaced(text(DateTime::now()), ":", "-"), " ", " at ");
  const std::string name = (original.parent_path() / original.stem()).string() + " damaged " + when;
  const std::string extension = original.extension().string();
  std::string path = name + extension;
  for (int copy = 2; fileExists(path); ++copy) path = name + " (" + text(copy) + ")" + extension;
  writeFileSoon(path, std::move(bytes));
}

void abandonWrites() { fileWriter().abandon(); }

}  // namespace platform
