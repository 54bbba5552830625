/*
 * Appends reported events to a log file in the data folder, one line each, and answers every start
 * with success. Reporting doesn't depend on a service having been started.
 */
#include <cstdio>
#include <filesystem>
#include <set>

#include "platform/basics/Log.h"
#include "platform/services/Calendar.h"
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

constexpr std::uintmax_t largestLog = 1'000'000;

class DesktopAnalytics : public Analytics {
 public:
  void askTrackingPermission(std::function<void()> answered) override { inNextFrame(answered); }

  void start(const std::string& service, std::function<void(bool)> answer) override {
    // The service is recorded before the answer runs, so started() is already true inside the
    // callback.
    inNextFrame([this, service, answer] {
      started_.insert(service);
      answer(true);
    });
  }

  bool started(const std::string& service) const override { return started_.contains(service); }

  void report(const std::string& service, const std::string& event, const EventValues& values) override {
    // The player's switch, in preferences.json.
    if (!preferences::has("keepEventLog")) preferences::set("keepEventLog", 1);
    // The line above stores the default, which puts the switch into the preferences for the player
    // to find; 0 turns the log off.
    if (preferences::getInt("keepEventLog") == 0) return;
    // Event "win" with the value score 12, sent to "gameplay", ends the line with "gameplay: win,
    // score 12".
    std::string line = text(DateTime::now()) + " " + service + ": " + event;
    for (const auto& [name, value] : values) line += ", " + name + " " + value;
    append(line + "\n");
  }

 private:
  static void append(const std::string& line) {
    std::string path = dataFolder() + "/events.log";
    std::error_code none;
    // The size is checked before writing, so a log may pass the limit by its last line. The full
    // log then replaces the previous .old file, which keeps at most two.
    if (fileExists(path) && std::filesystem::file_size(path, none) > largestLog)
      std::filesystem::rename(path, path + ".old", none);
    makeFolder(dataFolder());
    std::FILE* log = std::fopen(path.c_str(), "ae");
    if (!log) return logWarning("cannot write " + path);
    std::fwrite(line.data(), 1, line.size(), log);
    std::fclose(log);
  }

  std::set<std::string> started_;
};

}  // namespace

std::unique_ptr<Analytics> analytics() { return std::make_unique<DesktopAnalytics>(); }

}  // namespace platform::desktop
