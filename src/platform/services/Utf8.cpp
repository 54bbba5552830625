#include "platform/services/Utf8.h"

namespace platform {

namespace {

// The length of the first UTF-8 sequence; 0 if it is invalid.
std::size_t letterLength(std::string_view bytes) {
  auto at = [&](std::size_t i) { return i < bytes.size() ? static_cast<unsigned char>(bytes[i]) : 0u; };
  auto between = [&](std::size_t i, unsigned least, unsigned most) { return at(i) >= least && at(i) <= most; };
  auto follows = [&](std::size_t i) { return between(i, 0x80, 0xBF); };

  if (at(0) < 0x80) return 1;
  if (between(0, 0xC2, 0xDF)) return follows(1) ? 2 : 0;
  // The second byte's range excludes overlong forms, surrogates and code points above U+10FFFF.
  if (between(0, 0xE0, 0xEF))
    return between(1, at(0) == 0xE0 ? 0xA0 : 0x80, at(0) == 0xED ? 0x9F : 0xBF) && follows(2) ? 3 : 0;
  if (between(0, 0xF0, 0xF4))
    return between(1, at(0) == 0xF0 ? 0x90 : 0x80, at(0) == 0xF4 ? 0x8F : 0xBF) && follows(2) && follows(3) ? 4 : 0;
  return 0;
}

}  // namespace

bool isUtf8(std::string_view bytes) {
  while (!bytes.empty()) {
    std::size_t length = letterLength(bytes);
    if (length == 0) return false;
    bytes.remove_prefix(length);
  }
  return true;
}

}  // namespace platform
