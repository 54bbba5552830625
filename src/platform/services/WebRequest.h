// Fetches a file from the web, or from this device ("file:///..."), while the game runs on.
//
//   WebRequest request("https://.../monsoon.zip", {.stallLimit = 10});
//   while (!request.done()) { show(request.progress()); wait a frame; }
//   if (request.error().empty()) install(request.body());
//
// What a request answers changes between frames only. Destroying it ends the transfer.
// A host under ".example" is a placeholder: the request fails in the next frame, without using the network.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace platform {

struct WebRequestOptions {
  // In seconds of real time, 0 for none: how long the whole may take, and how long no byte may come.
  double timeLimit = 0;
  double stallLimit = 0;
  bool headersOnly = false;
};

class WebRequest {
 public:
  explicit WebRequest(std::string address, WebRequestOptions options = {});
  ~WebRequest();
  WebRequest(WebRequest&&) noexcept;
  WebRequest& operator=(WebRequest&&) noexcept;

  // From 0 to 1; 1 exactly when all has arrived, also when the server never told the size.
  float progress() const;
  std::int64_t receivedBytes() const;
  bool done() const;  // with success or not

  // Empty when all went well.
  const std::string& error() const;
  const std::string& body() const;
  // The value of a response header, "" when there is none; small and capital letters are the same.
  std::string header(const std::string& name) const;

 private:
  struct Transfer;
  friend class WebWorker;
  std::shared_ptr<Transfer> transfer_;
};

// The address of a file on this device.
std::string fileAddress(const std::string& path);

}  // namespace platform
