// Opens links in the player's browser or mail program.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// Opens a web page or a prepared mail. Returns false for other URL schemes, or if the device can't open links.
bool openLink(std::string address);

// Percent-encodes the spaces and non-ASCII characters of a URL.
std::string encodeUrl(std::string_view address);
// Percent-encodes a URL component: everything except letters, digits and "-._~".
std::string percentEncode(std::string_view text);

}  // namespace platform
