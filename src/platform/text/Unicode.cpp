#include "platform/text/Unicode.h"

#include <cwctype>

namespace platform {
namespace {

// The length of a UTF-8 sequence from its lead byte; 0 for an invalid one.
int lengthFrom(unsigned char first) {
  if (first < 0x80) return 1;
  if (first >= 0xC2 && first < 0xE0) return 2;
  if (first >= 0xE0 && first < 0xF0) return 3;
  if (first >= 0xF0 && first < 0xF5) return 4;
  return 0;
}

// The second byte's range excludes overlong forms, surrogates and code points above U+10FFFF.
bool fitsSecond(unsigned char first, unsigned char second) {
  unsigned char low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
  unsigned char high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
  return second >= low && second <= high;
}

// A UTF-8 locale for case mapping, independent of the device's.
locale_t everyLanguage() {
  static locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return locale;
}

char32_t lowerCase(char32_t letter) {
  if (letter < 0x80 || !everyLanguage()) return letter >= 'A' && letter <= 'Z' ? letter + 32 : letter;
  return static_cast<char32_t>(towlower_l(static_cast<wint_t>(letter), everyLanguage()));
}

// Invalid bytes are copied unchanged.
std::string changed(std::string_view text, char32_t (*change)(char32_t)) {
  std::string result;
  result.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) {
    std::size_t start = at;
    char32_t letter = readCodePoint(text, at);
    if (letter == replacementCharacter)
      result += text.substr(start, at - start);
    else
      appendCodePoint(result, change(letter));
  }
  return result;
}

}  // namespace

char32_t readCodePoint(std::string_view text, std::size_t& position) {
  auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  unsigned char first = byte(position++);
  int length = lengthFrom(first);
  if (length == 1) return first;
  if (length == 0) return replacementCharacter;
  char32_t letter = first & (0x7F >> length);
  for (int i = 1; i < length; ++i, ++position) {
    if (position == text.size() || (byte(position) & 0xC0) != 0x80) return replacementCharacter;
    if (i == 1 && !fitsSecond(first, byte(position))) return replacementCharacter;
    letter = letter << 6 | (byte(position) & 0x3F);
  }
  return letter;
}

void appendCodePoint(std::string& text, char32_t letter) {
  auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
  if (letter < 0x80) {
    add(letter);
  } else if (letter < 0x800) {
    add(0xC0 | letter >> 6);
    add(0x80 | (letter & 0x3F));
  } else if (letter < 0x10000) {
    add(0xE0 | letter >> 12);
    add(0x80 | (letter >> 6 & 0x3F));
    add(0x80 | (letter & 0x3F));
  } else {
    add(0xF0 | letter >> 18);
    add(0x80 | (letter >> 12 & 0x3F));
    add(0x80 | (letter >> 6 & 0x3F));
    add(0x80 | (letter & 0x3F));
  }
}

char32_t upperCase(char32_t letter) {
  if (letter < 0x80 || !everyLanguage()) return letter >= 'a' && letter <= 'z' ? letter - 32 : letter;
  return static_cast<char32_t>(towupper_l(static_cast<wint_t>(letter), everyLanguage()));
}

std::string upperCase(std::string_view text) { return changed(text, upperCase); }

std::string lowerCase(std::string_view text) { return changed(text, lowerCase); }

std::string firstUpperCase(std::string_view text) {
  if (text.empty()) return {};
  std::size_t end = 0;
  readCodePoint(text, end);
  return upperCase(text.substr(0, end)).append(text.substr(end));
}

}  // namespace platform
