// The zip file of a package. It comes from outside, so nothing that it says about itself is taken on trust. Only for
// this folder.
#pragma once

#include <zip.h>

#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

namespace platform {

class PackageArchive {
 public:
  // Reads every file once. Raises an Error when the archive is damaged or tries to do harm.
  PackageArchive(std::string bytes, std::string label);

  bool has(std::string_view path) const { return places_.contains(path); }
  // Both safe on any thread.
  std::optional<std::string> read(std::string_view path);
  void clearCache();

  [[noreturn]] void fail(const std::string& why) const;
  const std::string& label() const { return label_; }

 private:
  std::string unpack(std::size_t i);

  std::mutex mutex_;
  std::string label_, bytes_;
  std::unique_ptr<zip_t, void (*)(zip_t*)> zip_;
  std::map<std::string, std::size_t, std::less<>> places_;
  std::map<std::size_t, std::string> unpacked_;
};

}  // namespace platform
