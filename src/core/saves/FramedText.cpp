/*
 * Packs a text as fixed header, length, content and end tag, and unpacks it again. Writer and
 * reader both take the header from beginning(), so a change there makes existing files count as
 * damaged.
 */
#include "core/saves/FramedText.h"

#include <cstdint>

#include "platform/basics/Error.h"

namespace {

constexpr char headerTag = 0x00, textTag = 0x06, endTag = 0x0B;

// Lowest byte first: 1 becomes 01 00 00 00, and -1 becomes FF FF FF FF.
void appendNumber(std::string& bytes, std::int32_t number) {
  for (int shift = 0; shift < 32; shift += 8)
    bytes += static_cast<char>(static_cast<std::uint32_t>(number) >> shift & 0xff);
}

// The fixed header that precedes the text's length.
std::string beginning() {
  std::string bytes(1, headerTag);
  for (std::int32_t number : {1, -1, 1, 0}) appendNumber(bytes, number);  // root, header, version 1.0
  bytes += textTag;
  appendNumber(bytes, 1);
  return bytes;
}

}  // namespace

std::string toFramedText(std::string_view text) {
  std::string bytes = beginning();
  std::size_t length = text.size();
  // Seven bits per byte, lowest first; the high bit says that more follow. A length of 300 becomes
  // AC 02.
  for (; length >= 0x80; length >>= 7) bytes += static_cast<char>(length | 0x80);
  bytes += static_cast<char>(length);
  return bytes.append(text) + endTag;
}

std::string fromFramedText(std::string_view bytes, const std::string& fileName) {
  auto damaged = [&] { return platform::Error(fileName + " is damaged: it is no save file"); };
  std::string expected = beginning();
  if (!bytes.starts_with(expected)) throw damaged();
  bytes.remove_prefix(expected.size());

  std::size_t length = 0;
  for (int shift = 0;; shift += 7) {
    // Allows shifts 0 to 28, thus five length bytes.
    if (bytes.empty() || shift > 28) throw damaged();
    std::size_t byte = static_cast<unsigned char>(bytes[0]);
    bytes.remove_prefix(1);
    // For AC 02: 44, then 2 << 7 = 256, together 300.
    length |= (byte & 0x7f) << shift;
    if (byte < 0x80) break;
  }
  // The size is compared first, which keeps bytes[length] in range.
  if (bytes.size() < length + 1 || bytes[length] != endTag) throw damaged();
  return std::string(bytes.substr(0, length));
}
