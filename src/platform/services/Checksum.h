// SHA-256 checksums, written as 64 hexadecimal digits like those of the sha256sum command.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace platform {

// For data that arrives in pieces.
class Checksum {
 public:
  Checksum();
  void add(std::string_view bytes);
  std::string finish();  // nothing can be added afterwards

 private:
  std::shared_ptr<void> state_;
};

std::string checksumOf(std::string_view bytes);

}  // namespace platform
