// UTF-8 decoding and encoding, and case conversion.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace platform {

// Returned for invalid bytes.
inline constexpr char32_t replacementCharacter = 0xFFFD;

// Decodes the code point at `position`, which must be inside the text, and advances past it.
char32_t readCodePoint(std::string_view text, std::size_t& position);
void appendCodePoint(std::string& text, char32_t letter);

std::string upperCase(std::string_view text);
std::string lowerCase(std::string_view text);
// Capitalises the first character and leaves the rest.
std::string firstUpperCase(std::string_view text);

char32_t upperCase(char32_t letter);

}  // namespace platform
