#include "platform/assets/AssetFiles.h"
#include "platform/services/Files.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

std::string packFile(const std::string& name) { return assetFolder() + "/packs/" + cleanFileName(name) + ".zip"; }

// There is nothing to wait for: the pack is there or it never comes.
class PackRequest : public InstallPacks::Request {
 public:
  explicit PackRequest(const std::string& name) : file_(packFile(name)), there_(fileExists(file_)) {}

  InstallPacks::Status status() const override {
    return there_ ? InstallPacks::Status::done : InstallPacks::Status::failed;
  }
  float progress() const override { return there_ ? 1 : 0; }
  std::string file() const override { return file_; }
  std::string error() const override { return there_ ? "" : "this game came without " + file_; }

 private:
  std::string file_;
  bool there_;
};

class DesktopInstallPacks : public InstallPacks {
 public:
  bool delivered(const std::string& name) const override { return fileExists(packFile(name)); }
  std::unique_ptr<Request> request(const std::string& name) override { return std::make_unique<PackRequest>(name); }
  void confirmMobileData(std::function<void(bool)> answer) override {
    inNextFrame([answer] { answer(true); });
  }
  // Nothing could bring a pack back that came with the game.
  void remove(const std::string&, std::function<void(bool)> answer) override {
    inNextFrame([answer] { answer(false); });
  }
};

}  // namespace

std::unique_ptr<InstallPacks> installPacks() { return std::make_unique<DesktopInstallPacks>(); }

}  // namespace platform::desktop
