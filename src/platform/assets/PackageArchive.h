// A package's zip file. It is untrusted input, so all sizes and paths are checked. Internal to this folder.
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
  // Both read every entry once, and throw an Error if the archive is damaged, too large or has unsafe paths.
  PackageArchive(std::string bytes, std::string label);
  // Reads from the file on demand. The file may be renamed or deleted while the archive is open.
  explicit PackageArchive(const std::string& path);

  bool has(std::string_view path) const { return entries_.contains(path); }
  // Both are thread-safe.
  std::optional<std::string> read(std::string_view path);
  void clearCache();

  [[noreturn]] void fail(const std::string& why) const;
  const std::string& label() const { return label_; }

 private:
  void open(zip_source_t* source, zip_error_t& error);
  void checkEntries();
  // Without `keep` it only tests the entry and returns nothing of it.
  std::string unpack(std::size_t i, bool keep = true);

  std::mutex mutex_;
  std::string label_, bytes_;
  std::unique_ptr<zip_t, void (*)(zip_t*)> zip_;
  std::map<std::string, std::size_t, std::less<>> entries_;
  std::map<std::size_t, std::string> unpacked_;
};

}  // namespace platform
