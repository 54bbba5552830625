// What the game opens outside itself, in the player's browser or mail program.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// Opens a web page or a mail that is ready to send. False when the address is of another kind, or when nothing on this
// device opens links.
bool openLink(std::string address);

// An address as programs expect it: blanks and letters beyond ASCII, common in those made by hand, become codes.
std::string codedAddress(std::string_view address);
// Text as a part of an address: all but letters, digits and "-._~" becomes "%" and two digits.
std::string escapeForAddress(std::string_view text);

}  // namespace platform
