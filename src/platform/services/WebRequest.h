// Fetches a file from the web, or from this device ("file:///..."), while the game runs on.
//
//   WebRequest request("https://.../monsoon.zip", {.stallLimit = 10});
//   while (!request.done()) { show(request.progress()); wait a frame; }
//   if (request.error().empty()) install(request.body());
//
// A request's state changes only between frames. Destroying it cancels the transfer. A host under ".example" is a
// placeholder: the request fails in the next frame, without using the network.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace platform {

struct WebRequestOptions {
  // Timeouts in real seconds, 0 for none: for the whole transfer, and for a period without data.
  double timeLimit = 0;
  double stallLimit = 0;
  // With a stall limit, a server that only drips has stalled too: one that sends fewer bytes a second than leastRate,
  // on average over ratePeriod seconds.
  double leastRate = 1000, ratePeriod = 30;
  bool headersOnly = false;
  std::int64_t largestBody = 512 << 20;  // bytes; a server that sends more is cut off
  // Streams the body into this file instead of memory. The file is deleted with the request: rename it to keep it.
  std::string file;
};

class WebRequest {
 public:
  explicit WebRequest(std::string address, WebRequestOptions options = {});
  ~WebRequest();
  WebRequest(WebRequest&&) noexcept;
  WebRequest& operator=(WebRequest&&) noexcept;

  // From 0 to 1. Exactly 1 only when complete, even if the server sent no size.
  float progress() const;
  std::int64_t receivedBytes() const;
  bool done() const;  // with success or not

  // Empty on success.
  const std::string& error() const;
  bool stalled() const;    // whether the stall limit caused the error
  bool hasNoRoom() const;  // whether a full disk caused the error
  const std::string& body() const;
  // For a request with a file: its path, and the SHA-256 of its content once it is complete and on the disk.
  const std::string& file() const;
  const std::string& checksum() const;
  // A response header by case-insensitive name; "" if it is missing.
  std::string header(const std::string& name) const;

 private:
  struct Transfer;
  friend class WebWorker;
  friend void publishWebRequests();
  std::shared_ptr<Transfer> transfer_;
};

// The file:// URL of a local path.
std::string fileUrl(const std::string& path);

}  // namespace platform
