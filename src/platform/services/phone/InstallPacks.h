#pragma once

#include <functional>
#include <memory>
#include <string>

namespace platform {

// Content packages that the store delivers beside the game. On a desktop they lie in the game's folder, assets/packs.
class InstallPacks {
 public:
  enum class Status { waitingForWifi, loading, done, failed };

  // A download in progress. Destroying it cancels the download.
  class Request {
   public:
    virtual ~Request() = default;
    virtual Status status() const = 0;
    virtual float progress() const = 0;    // from 0 to 1
    virtual std::string file() const = 0;  // the package, once it is done
    virtual std::string error() const = 0;
  };

  virtual ~InstallPacks() = default;

  virtual bool delivered(const std::string& name) const = 0;
  virtual std::unique_ptr<Request> request(const std::string& name) = 0;
  // Asks the player whether packs may come over the mobile network.
  virtual void confirmMobileData(std::function<void(bool allowed)> answer) = 0;
  virtual void remove(const std::string& name, std::function<void(bool good)> answer) = 0;
};

}  // namespace platform
