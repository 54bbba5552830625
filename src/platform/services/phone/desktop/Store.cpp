/*
 * Answers for an app store on a platform without one: no review can be requested and no update is
 * found. The callbacks still run, through inNextFrame(), so a caller that waits for one goes on.
 */
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

class DesktopStore : public Store {
 public:
  void requestReview(std::function<void(bool)> answer) override {
    inNextFrame([answer] { answer(false); });
  }
  void showReview(std::function<void()> closed) override { inNextFrame(closed); }
  void checkForUpdate(std::function<void(bool)> answer) override {
    inNextFrame([answer] { answer(false); });
  }
  void startUpdate(std::function<void()> ended) override { inNextFrame(ended); }
};

}  // namespace

std::unique_ptr<Store> store() { return std::make_unique<DesktopStore>(); }

}  // namespace platform::desktop
