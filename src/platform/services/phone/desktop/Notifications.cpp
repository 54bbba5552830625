#include <algorithm>
#include <future>
#include <set>

#include "platform/assets/AssetFiles.h"
#include "platform/basics/Text.h"
#include "platform/scene/Frame.h"
#include "platform/services/Application.h"
#include "platform/services/ProgramsInternal.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

// Reminders are systemd user timers, so that they fire while the game is closed.
class DesktopNotifications : public Notifications {
 public:
  void askPermission(std::function<void(bool)> answer) override {
    bool possible = mayStartPrograms() && hasProgram("systemd-run") && hasProgram("busctl");
    inNextFrame([this, answer, possible] { answer(allowed_ = possible); });
  }
  bool allowed() const override { return allowed_; }

  bool hasChannel(const std::string& id) const override { return channels_.contains(id); }
  void addChannel(const std::string& id, const std::string&, const std::string&) override { channels_.insert(id); }

  void schedule(const std::string&, const std::string& title, const std::string& body, DateTime localTime,
                const NotificationLook& look) override {
    std::string icon =
        look.largeIcon.empty() ? applicationId() : assetFolder() + "/notifications/" + look.largeIcon + ".png";
    std::string unit = timerName(text(localTime.ticks) + "-" + text(static_cast<int>(due_.size())));
    runAfterTheOthers({"systemd-run", "--user", "--collect", "--unit=" + unit, "--on-calendar=" + text(localTime),
                       // The rest of the command calls the desktop's notification service over D-Bus.
                       "busctl", "--user", "--", "call", "org.freedesktop.Notifications",
                       "/org/freedesktop/Notifications", "org.freedesktop.Notifications", "Notify", "susssasa{sv}i",
                       applicationName(), "0", plain(icon), plain(title), plain(body), "0", "0", "-1"});
    if (due_.empty()) watchClock();
    due_.push_back(localTime);
  }

  void cancelAll() override {
    runAfterTheOthers({"systemctl", "--user", "stop", timerName("*") + ".timer"});
    due_.clear();
  }

 private:
  static std::string timerName(const std::string& which) { return applicationId() + "-reminder-" + which; }

  // Escapes "$", which systemd would expand as a variable.
  static std::string plain(const std::string& words) { return replaced(words, "$", "$$"); }

  // Runs commands in order on a background thread, so that a cancellation can't overtake the reminder that replaces it.
  void runAfterTheOthers(std::vector<std::string> command) {
    if (!mayStartPrograms()) return;
    last_ = std::async(std::launch::async, [before = std::move(last_), command]() mutable {
      if (before.valid()) before.wait();
      runProgram(command);
    });
  }

  // Raises `received` for reminders that fall due while the game runs.
  void watchClock() {
    inNextFrame([this] {
      bool shown = std::erase_if(due_, [now = DateTime::now()](DateTime time) { return time <= now; }) > 0;
      if (!due_.empty()) watchClock();
      if (shown) received.raise();
    });
  }

  bool allowed_ = false;
  std::set<std::string> channels_;
  std::vector<DateTime> due_;
  std::future<void> last_;
};

}  // namespace

std::unique_ptr<Notifications> notifications() { return std::make_unique<DesktopNotifications>(); }

}  // namespace platform::desktop
