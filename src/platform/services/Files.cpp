/*
 * Decides where the game's files live and routes each file operation either to the write queue or
 * straight to the disk. Reads and existence checks ask the queue first, so a change is visible
 * here before it has reached the disk. Direct writes and deletions bypass the queue unless it
 * tracks the same path, because a queued version would otherwise replace them later.
 */
#include "platform/services/Files.h"

#include <cstdlib>
#include <cstring>
#include <fstream>
#include <utility>

#include "platform/basics/Error.h"
#include "platform/basics/Text.h"
#include "platform/services/Application.h"
#include "platform/services/FileWriterInternal.h"
#include "platform/services/WriteQueue.h"

namespace platform {

namespace fs = std::filesystem;

namespace {

std::string chosenFolder;

// An empty variable counts as unset, so `usual` applies in both cases.
std::string setting(const char* name, const std::string& usual) {
  const char* value = std::getenv(name);
  return value && *value ? value : usual;
}

std::string home() { return setting("HOME", "/tmp"); }

std::string playersFolder() { return setting("XDG_DATA_HOME", home() + "/.local/share") + "/" + applicationId(); }

}  // namespace

// Both folders follow the XDG conventions.
std::string dataFolder() { return chosenFolder.empty() ? playersFolder() : chosenFolder; }

std::string picturesFolder() {
  if (!chosenFolder.empty()) return chosenFolder + "/Pictures";
  // The folder's name is in the player's language.
  std::ifstream folders(setting("XDG_CONFIG_HOME", home() + "/.config") + "/user-dirs.dirs");
  // The opening quote is part of the prefix: in XDG_PICTURES_DIR="$HOME/Bilder" the prefix takes
  // 18 of 31 characters and the closing quote one, which leaves the 12 of $HOME/Bilder.
  const std::string name = "XDG_PICTURES_DIR=\"";
  for (std::string line; std::getline(folders, line);)
    if (line.starts_with(name) && line.ends_with('"'))
      return replaced(line.substr(name.size(), line.size() - name.size() - 1), "$HOME", home());
  // Reached if the settings file is missing or has no matching line.
  return home() + "/Pictures";
}

void useDataFolder(std::string folder) {
  // Must come first, since dataFolder() below reads it.
  chosenFolder = std::move(folder);
  // The player's own folder may be in use by a running game: only lockDataFolder touches its journal.
  fileWriter().open(dataFolder() == playersFolder() ? "" : dataFolder());
}

std::string cleanFileName(std::string_view name) {
  std::string clean;
  // Control characters are dropped before strchr runs, which would otherwise find a zero byte as
  // the list's terminator. Bytes from 128 up are kept, so UTF-8 names survive. "a/b?. " becomes
  // "ab", and ".." becomes empty.
  for (char c : name)
    if (static_cast<unsigned char>(c) >= ' ' && c != 127 && !std::strchr("/\\:*?\"<>|", c)) clean += c;
  // Names made of dots are folders, and some systems strip a trailing dot or space.
  while (!clean.empty() && (clean.back() == '.' || clean.back() == ' ')) clean.pop_back();
  return clean;
}

void writeFileSoon(const fs::path& path, std::string bytes) { fileWriter().add(path, std::move(bytes)); }
void whenWritingFails(std::function<void(const std::string&)> handler) {
  fileWriter().setFailureHandler(std::move(handler));
}
bool finishWriting() { return fileWriter().finish(); }
bool isWritingFiles() { return fileWriter().isWorking(); }

bool fileExists(const fs::path& path) {
  // A queued entry without content is a pending deletion: the file counts as gone even while the
  // disk still has it.
  if (std::optional<FileContent> queued = fileWriter().queued(path)) return queued->has_value();
  std::error_code none;
  return fs::is_regular_file(path, none);
}

std::string readFile(const fs::path& path) {
  std::optional<FileContent> queued = fileWriter().queued(path);
  FileContent content = queued ? std::move(*queued) : disk::read(path);
  if (!content) throw Error("there is no " + path.string());
  return std::move(*content);
}

void writeFile(const fs::path& path, std::string_view bytes) {
  if (!fileWriter().tracks(path)) return disk::replace(path, bytes);
  fileWriter().add(path, std::string(bytes));
  // finishWriting also returns false when some other file failed, so the error depends on whether
  // this path is still queued.
  if (!finishWriting() && fileWriter().queued(path)) throw Error("cannot write " + path.string());
}

// The queued branch returns without waiting for the disk.
void deleteFile(const fs::path& path) {
  if (fileWriter().tracks(path))
    fileWriter().add(path, {});
  else
    disk::remove(path);
}

void deleteFileSoon(const fs::path& path) {
  // fileExists also sees queued content, so a file that is still waiting to be written gets its
  // deletion queued too.
  if (fileExists(path)) fileWriter().add(path, {});
}

bool folderExists(const fs::path& path) {
  std::error_code none;
  return fs::is_directory(path, none);
}

void makeFolder(const fs::path& path) {
  std::error_code error;
  // An empty path is skipped, and a folder that already exists is not an error.
  if (!path.empty()) fs::create_directories(path, error);
  if (error) throw Error("cannot make the folder " + path.string() + ": " + error.message());
}

}  // namespace platform
