// The letters of UTF-8 texts: reading them one by one, and capital and small ones.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace platform {

// Stands for bytes that form no letter.
inline constexpr char32_t replacementLetter = 0xFFFD;

// The letter that begins at a position (below the text's length); moves the position behind it.
char32_t readLetter(std::string_view text, std::size_t& position);
void appendLetter(std::string& text, char32_t letter);

std::string upperCase(std::string_view text);
std::string lowerCase(std::string_view text);
// The first letter as a capital, the others as they are.
std::string firstUpperCase(std::string_view text);

char32_t upperCase(char32_t letter);

}  // namespace platform
