/*
 * Treats every kind of storage permission as already granted, so ask() shows no prompt and answers
 * through inNextFrame(). openSettings() opens nothing and reports that with false.
 */
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

class DesktopStoragePermission : public StoragePermission {
 public:
  bool has(Kind) const override { return true; }
  void ask(Kind, std::function<void(Answer)> answer) override {
    inNextFrame([answer] { answer(Answer::granted); });
  }
  bool openSettings() override { return false; }
};

}  // namespace

std::unique_ptr<StoragePermission> storagePermission() { return std::make_unique<DesktopStoragePermission>(); }

}  // namespace platform::desktop
