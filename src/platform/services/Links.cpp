/*
 * Encodes text for URLs and passes permitted links to the desktop's opener. openLink first encodes
 * the address and then checks that encoded form, so the string that was checked is the one that
 * xdg-open receives.
 */
#include "platform/services/Links.h"

#include <algorithm>
#include <cctype>
#include <cstring>

#include "platform/services/ProgramsInternal.h"

namespace platform {

namespace {

std::string escapeUnless(std::string_view text, bool (*plain)(unsigned char)) {
  // Each half of the byte selects a digit: a space, 0x20, gives "%20".
  constexpr char digits[] = "0123456789ABCDEF";
  std::string result;
  for (unsigned char c : text)
    if (plain(c))
      result += static_cast<char>(c);
    else
      result += {'%', digits[c >> 4], digits[c & 15]};
  return result;
}

// Other URL schemes could start programs or read files.
bool mayOpen(std::string address) {
  std::transform(address.begin(), address.end(), address.begin(), [](unsigned char c) { return std::tolower(c); });
  // Some mail programs let a link attach the player's files.
  if (address.starts_with("mailto:"))
    return address.find("?attach") == address.npos && address.find("&attach") == address.npos;
  return address.starts_with("https://") || address.starts_with("http://");
}

}  // namespace

std::string percentEncode(std::string_view text) {
  // The range test comes first: it keeps isalnum to ASCII, and strchr would match a zero byte.
  return escapeUnless(
      text, [](unsigned char c) { return c > ' ' && c < 127 && (std::isalnum(c) || std::strchr("-._~", c)); });
}

std::string encodeUrl(std::string_view address) {
  // "%" stays as it is, so that existing escapes aren't encoded twice.
  return escapeUnless(address, [](unsigned char c) { return c > ' ' && c < 127 && !std::strchr("\"<>\\^`{|}", c); });
}

bool openLink(std::string address) {
  address = encodeUrl(address);
  return mayOpen(address) && startProgram({"xdg-open", address});
}

}  // namespace platform
