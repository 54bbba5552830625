#include <future>
#include <nlohmann/json.hpp>

#include "platform/drawing/Display.h"
#include "platform/services/Checksum.h"
#include "platform/services/Cipher.h"
#include "platform/services/DiskInternal.h"
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"
#include "platform/services/SafeFiles.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

using Json = nlohmann::json;

// Beside the data that it backs up, so that losing one folder leaves the other.
std::string backupFolder() { return dataFolder() + "-backup"; }

struct StoredSnapshot {
  std::string description, content;
  TimeSpan played;
};

// Each snapshot is one file, so that content and description stay consistent. The cover image is a second file.
class DesktopCloudSaves : public CloudSaves {
 public:
  void open(const std::string& name, std::function<void(std::optional<Snapshot>)> answer) override {
    std::optional<Snapshot> snapshot;
    attempt("open the snapshot " + name, [&] {
      StoredSnapshot stored = load(name);
      snapshot = {name, stored.description, stored.played};
    });
    inNextFrame([answer, snapshot] { answer(snapshot); });
  }

  void read(const Snapshot& snapshot, std::function<void(std::optional<std::string>)> answer) override {
    std::optional<std::string> bytes;
    attempt("read the snapshot " + snapshot.name, [&] { bytes = load(snapshot.name).content; });
    inNextFrame([answer, bytes] { answer(bytes); });
  }

  void write(const Snapshot& snapshot, const std::string& bytes, const Bitmap& cover,
             std::function<void(bool)> answer) override {
    auto store = [snapshot, bytes, file = path(snapshot.name, ".json")] {
      return attempt("write the snapshot " + snapshot.name, [&] {
        Json saved = {{"description", snapshot.description},
                      {"played", snapshot.played.ticks},
                      {"checksum", checksumOf(bytes)},
                      {"content", toBase64(bytes)}};
        disk::replace(file, saved.dump(1, ' ', false, Json::error_handler_t::replace));
      });
    };
    const std::shared_future<bool> stored = std::async(std::launch::async, store);
    if (!Display::isOpen()) stored.wait();  // headless runs must not depend on the disk's speed
    if (!cover.empty()) writeCover(path(snapshot.name, ".png"), cover, stored);
    answerWhenDone(stored, std::move(answer));
  }

  void choose(const std::string&, int, std::function<void(std::optional<Snapshot>)> answer) override {
    inNextFrame([answer] { answer({}); });
  }

 private:
  static std::string path(const std::string& name, const char* ending) {
    std::string folder = preferences::getText("cloudFolder");
    return (folder.empty() ? backupFolder() : folder) + "/" + cleanFileName(name) + ending;
  }
  // Without its ending. Until version 0.1 backups were kept among the data that they back up.
  static std::string storedPath(const std::string& name) {
    const std::string file = path(name, ""), older = dataFolder() + "/snapshots/" + cleanFileName(name);
    const bool isShared = !preferences::getText("cloudFolder").empty();
    std::error_code ignored;
    return isShared || std::filesystem::exists(file + ".json", ignored) ? file : older;
  }

  // A missing snapshot is empty. The content of a damaged one is its whole file. Throws if the file can't be read.
  static StoredSnapshot load(const std::string& name) {
    const std::string file = storedPath(name) + ".json";
    std::optional<std::string> bytes = readFileIfPresent(file);
    if (!bytes) return {};
    StoredSnapshot stored;
    bool intact = attempt("understand " + file, [&] {
      Json saved = Json::parse(*bytes);
      stored = {saved.value("description", ""),
                fromBase64(saved.at("content").get<std::string>()),
                {saved.value("played", 0LL)}};
      const std::string checksum = checksumOf(stored.content);
      if (saved.value("checksum", checksum) != checksum)
        throw Error("its content has changed");  // older ones have none
    });
    return intact ? stored : StoredSnapshot{.content = *bytes};
  }

  static void answerWhenDone(std::shared_future<bool> stored, std::function<void(bool)> answer) {
    inNextFrame([stored, answer] {
      if (stored.wait_for(std::chrono::seconds(0)) == std::future_status::ready) return answer(stored.get());
      answerWhenDone(stored, answer);
    });
  }

  // Encoding a whole screen takes several frames, so it runs on a background thread.
  void writeCover(std::string file, Bitmap cover, std::shared_future<bool> stored) {
    lastCover_ = std::async(
        std::launch::async, [before = std::move(lastCover_), file, cover = std::move(cover), stored]() mutable {
          if (before.valid()) before.get();
          const Bitmap pixels = std::move(cover);  // freed when this ends, not when the next cover is written
          if (stored.get()) attempt("write " + file, [&] { savePng(pixels, file); });
        });
  }

  std::future<void> lastCover_;
};

}  // namespace

std::unique_ptr<CloudSaves> cloudSaves() { return std::make_unique<DesktopCloudSaves>(); }

}  // namespace platform::desktop
