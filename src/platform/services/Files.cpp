#include "platform/services/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

#include "platform/basics/Error.h"
#include "platform/basics/Text.h"
#include "platform/services/Application.h"

namespace platform {

namespace fs = std::filesystem;

namespace {

std::string chosenFolder;

std::string setting(const char* name, const std::string& usual) {
  const char* value = std::getenv(name);
  return value && *value ? value : usual;
}

std::string home() { return setting("HOME", "/tmp"); }

Error missing(const fs::path& path) { return Error("there is no " + path.string()); }

[[noreturn]] void fail(const char* what, const fs::path& path, int error = errno) {
  throw Error(std::string("cannot ") + what + " " + path.string() + ": " + std::strerror(error));
}

class OpenFile {
 public:
  OpenFile(const fs::path& path, int flags) : path_(path), handle_(open(path.c_str(), flags | O_CLOEXEC, 0600)) {
    if (handle_ < 0) fail("open", path_);
  }
  ~OpenFile() { close(handle_); }
  OpenFile(const OpenFile&) = delete;

  void write(std::string_view bytes) {
    while (!bytes.empty()) {
      ssize_t written = ::write(handle_, bytes.data(), bytes.size());
      if (written < 0 && errno != EINTR) fail("write", path_);
      if (written > 0) bytes.remove_prefix(static_cast<std::size_t>(written));
    }
  }
  std::string read() {
    struct stat facts;
    if (fstat(handle_, &facts) != 0) fail("read", path_);
    if (S_ISDIR(facts.st_mode)) fail("read", path_, EISDIR);
    std::string bytes;
    std::size_t length = 0;
    for (;;) {
      // One byte more than the size tells the end of the file in the second turn.
      bytes.resize(std::max<std::size_t>(length + 4096, static_cast<std::size_t>(facts.st_size) + 1));
      ssize_t got = ::read(handle_, bytes.data() + length, bytes.size() - length);
      if (got < 0 && errno != EINTR) fail("read", path_);
      if (got == 0) break;
      if (got > 0) length += static_cast<std::size_t>(got);
    }
    bytes.resize(length);
    return bytes;
  }
  void settle() {
    if (fsync(handle_) != 0) fail("write", path_);
  }

 private:
  fs::path path_;
  int handle_;
};

void replaceFile(const fs::path& path, std::string_view bytes) {
  makeFolder(path.parent_path());
  fs::path beside = path;
  beside += ".new";
  {
    OpenFile file(beside, O_WRONLY | O_CREAT | O_TRUNC);
    file.write(bytes);
    file.settle();
  }
  if (rename(beside.c_str(), path.c_str()) != 0) fail("write", path);
}

void removeFile(const fs::path& path) {
  if (unlink(path.c_str()) != 0 && errno != ENOENT && errno != ENOTDIR) fail("delete", path);
}

using Content = std::optional<std::string>;

// Writes files while the game goes on. Its thread lives only as long as there is something to write.
class Writer {
 public:
  ~Writer() { finish(); }

  // Without bytes: the file is deleted.
  void add(const fs::path& path, Content bytes) {
    std::lock_guard lock(mutex_);
    waiting_[path] = std::move(bytes);
    waiting_.merge(std::exchange(refused_, {}));  // there may be room by now
    if (working_) return;
    if (thread_.joinable()) thread_.join();
    working_ = true;
    thread_ = std::thread([this] { work(); });
  }
  // What a file will hold; none when it is not this writer's business.
  std::optional<Content> content(const fs::path& path) {
    std::lock_guard lock(mutex_);
    for (const Files* files : {&waiting_, &underway_, &refused_})
      if (auto found = files->find(path); found != files->end()) return found->second;
    return {};
  }
  bool finish() {
    if (thread_.joinable()) thread_.join();
    return refused_.empty();
  }
  void forgetRefused() {
    finish();
    refused_.clear();
  }
  void forget(const fs::path& path) {
    if (!content(path)) return;
    finish();
    refused_.erase(path);
  }
  void setFailureHandler(std::function<void(const std::string&)> handler) {
    std::lock_guard lock(mutex_);
    whenFailing_ = std::move(handler);
  }

 private:
  using Files = std::map<fs::path, Content>;

  void work() {
    while (takeWaiting())
      for (const auto& [path, bytes] : underway_) {
        try {
          bytes ? replaceFile(path, *bytes) : removeFile(path);
        } catch (const Error& error) {
          std::lock_guard lock(mutex_);
          refused_[path] = bytes;
          if (whenFailing_) whenFailing_(error.what());
        }
      }
  }
  bool takeWaiting() {
    std::lock_guard lock(mutex_);
    underway_ = std::exchange(waiting_, {});
    return working_ = !underway_.empty();
  }

  std::mutex mutex_;
  Files waiting_, underway_, refused_;
  std::function<void(const std::string&)> whenFailing_;
  bool working_ = false;
  std::thread thread_;
};

Writer& writer() {
  static Writer writer;
  return writer;
}

}  // namespace

// Both folders as the desktop's conventions have them.
std::string dataFolder() {
  if (!chosenFolder.empty()) return chosenFolder;
  return setting("XDG_DATA_HOME", home() + "/.local/share") + "/" + applicationId();
}

std::string picturesFolder() {
  if (!chosenFolder.empty()) return chosenFolder + "/Pictures";
  // The folder's name is in the player's language.
  std::ifstream folders(setting("XDG_CONFIG_HOME", home() + "/.config") + "/user-dirs.dirs");
  const std::string name = "XDG_PICTURES_DIR=\"";
  for (std::string line; std::getline(folders, line);)
    if (line.starts_with(name) && line.ends_with('"'))
      return replaced(line.substr(name.size(), line.size() - name.size() - 1), "$HOME", home());
  return home() + "/Pictures";
}

void useDataFolder(std::string folder) {
  writer().forgetRefused();
  chosenFolder = std::move(folder);
}

std::string cleanFileName(std::string_view name) {
  std::string clean;
  for (char c : name)
    if (static_cast<unsigned char>(c) >= ' ' && c != 127 && !std::strchr("/\\:*?\"<>|", c)) clean += c;
  // Names of dots alone are folders, and a dot or a blank at the end is lost on some systems.
  while (!clean.empty() && (clean.back() == '.' || clean.back() == ' ')) clean.pop_back();
  return clean;
}

void writeFileSoon(const fs::path& path, std::string bytes) { writer().add(path, std::move(bytes)); }
void whenWritingFails(std::function<void(const std::string&)> handler) {
  writer().setFailureHandler(std::move(handler));
}
bool finishWriting() { return writer().finish(); }

bool fileExists(const fs::path& path) {
  if (std::optional<Content> soon = writer().content(path)) return soon->has_value();
  std::error_code none;
  return fs::is_regular_file(path, none);
}

std::string readFile(const fs::path& path) {
  if (std::optional<Content> soon = writer().content(path)) return *soon ? **soon : throw missing(path);
  return OpenFile(path, O_RDONLY).read();
}

void writeFile(const fs::path& path, std::string_view bytes) {
  writer().forget(path);
  replaceFile(path, bytes);
}

void deleteFile(const fs::path& path) {
  if (writer().content(path))
    writer().add(path, {});
  else
    removeFile(path);
}

void deleteFileSoon(const fs::path& path) {
  if (fileExists(path)) writer().add(path, {});
}

bool folderExists(const fs::path& path) {
  std::error_code none;
  return fs::is_directory(path, none);
}

void makeFolder(const fs::path& path) {
  std::error_code error;
  if (!path.empty()) fs::create_directories(path, error);
  if (error) fail("make the folder", path, error.value());
}

}  // namespace platform
