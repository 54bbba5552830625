/*
 * Finds asset packs as zip files in the packs subfolder of the asset folder. Nothing is
 * downloaded: request() looks for the file once and returns a finished request, while delivered()
 * looks at the disk on every call. Both go through packFile(), so they agree on the path.
 */
#include "platform/assets/AssetFiles.h"
#include "platform/services/Files.h"
#include "platform/services/phone/LaterInternal.h"
#include "platform/services/phone/desktop/DesktopInternal.h"

namespace platform::desktop {

namespace {

std::string packFile(const std::string& name) { return assetFolder() + "/packs/" + cleanFileName(name) + ".zip"; }

// Completes immediately: on a desktop a pack is either installed or unavailable.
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
  // Found out once in the constructor, so status, progress and error can't contradict each other.
  // Must stay declared after file_, because members are initialised in this order and the check
  // reads file_.
  bool there_;
};

class DesktopInstallPacks : public InstallPacks {
 public:
  bool delivered(const std::string& name) const override { return fileExists(packFile(name)); }
  std::unique_ptr<Request> request(const std::string& name) override { return std::make_unique<PackRequest>(name); }
  void confirmMobileData(std::function<void(bool)> answer) override {
    inNextFrame([answer] { answer(true); });
  }
  // A bundled pack is never removed, because it couldn't be downloaded again.
  void remove(const std::string&, std::function<void(bool)> answer) override {
    inNextFrame([answer] { answer(false); });
  }
};

}  // namespace

std::unique_ptr<InstallPacks> installPacks() { return std::make_unique<DesktopInstallPacks>(); }

}  // namespace platform::desktop
