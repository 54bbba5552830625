#include <nlohmann/json.hpp>

#include "platform/basics/Log.h"
#include "platform/services/Cipher.h"
#include "platform/services/Files.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

using Json = nlohmann::json;

// Each snapshot is one file, so that content and description stay consistent. The cover image is a second file.
class DesktopCloudSaves : public CloudSaves {
 public:
  void open(const std::string& name, std::function<void(std::optional<Snapshot>)> answer) override {
    std::optional<Snapshot> snapshot;
    attempt("open", name, [&] {
      Json saved = readSnapshot(name);
      snapshot = {name, saved.value("description", ""), {saved.value("played", 0LL)}};
    });
    inNextFrame([answer, snapshot] { answer(snapshot); });
  }

  void read(const Snapshot& snapshot, std::function<void(std::optional<std::string>)> answer) override {
    std::optional<std::string> bytes;
    attempt("read", snapshot.name, [&] { bytes = fromBase64(readSnapshot(snapshot.name).value("content", "")); });
    inNextFrame([answer, bytes] { answer(bytes); });
  }

  void write(const Snapshot& snapshot, const std::string& bytes, const Bitmap& cover,
             std::function<void(bool)> answer) override {
    bool good = attempt("write", snapshot.name, [&] {
      if (!cover.empty()) {
        std::vector<std::uint8_t> png = writePng(cover, false);
        writeFile(path(snapshot.name, ".png"), {reinterpret_cast<const char*>(png.data()), png.size()});
      }
      Json saved = {
          {"description", snapshot.description}, {"played", snapshot.played.ticks}, {"content", toBase64(bytes)}};
      writeFile(path(snapshot.name, ".json"), saved.dump(1, ' ', false, Json::error_handler_t::replace));
    });
    inNextFrame([answer, good] { answer(good); });
  }

  void choose(const std::string&, int, std::function<void(std::optional<Snapshot>)> answer) override {
    inNextFrame([answer] { answer({}); });
  }

 private:
  // Turns a full disk or a damaged file into a logged failure instead of an exception.
  static bool attempt(const char* what, const std::string& name, const std::function<void()>& step) {
    try {
      step();
      return true;
    } catch (const std::exception& error) {
      logWarning("cannot " + std::string(what) + " the snapshot " + name + ": " + error.what());
      return false;
    }
  }

  static std::string path(const std::string& name, const char* ending) {
    return dataFolder() + "/snapshots/" + cleanFileName(name) + ending;
  }

  // Returns an empty object if the snapshot is missing or damaged.
  static Json readSnapshot(const std::string& name) {
    if (!fileExists(path(name, ".json"))) return Json::object();
    Json saved = Json::parse(readFile(path(name, ".json")), nullptr, false);
    return saved.is_object() ? saved : Json::object();
  }
};

}  // namespace

std::unique_ptr<CloudSaves> cloudSaves() { return std::make_unique<DesktopCloudSaves>(); }

}  // namespace platform::desktop
