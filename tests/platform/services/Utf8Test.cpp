/*
 * Checks isUtf8 on both sides of the borders that UTF-8 draws.
 */
#include "platform/services/Utf8.h"

#include <gtest/gtest.h>

namespace platform {
namespace {

TEST(Utf8, TellsTextFromOtherBytes) {
  // U+D7FF and U+E000 are the neighbours of the surrogates, and U+10FFFF is the last code point.
  for (const char* text : {"", "Agra", "दिल्ली", "\x7f", "\xed\x9f\xbf", "\xee\x80\x80", "🚂", "\xf4\x8f\xbf\xbf"})
    EXPECT_TRUE(isUtf8(text)) << text;
  // Among these are a lone continuation byte, sequences cut short, overlong forms, the surrogate
  // U+D800 and a value just above U+10FFFF.
  for (const char* bytes : {"\x80", "a\xe0\xa4", "\xc0\xaf", "\xe0\x9f\xbf", "\xed\xa0\x80", "\xf0\x8f\xbf\xbf",
                            "\xf4\x90\x80\x80", "\xff", "\xf0\x9f\x9a"})
    EXPECT_FALSE(isUtf8(bytes)) << testing::PrintToString(std::string(bytes));
}

}  // namespace
}  // namespace platform
