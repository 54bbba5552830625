// Parses rich text into characters and their styles.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/text/Text.h"

namespace platform::typesetting {

struct Look {
  bool bold = false, slanted = false;
  float size = 1;     // relative to the font size
  float lowered = 0;  // baseline shift, in ems
  Color color;

  bool operator==(const Look&) const = default;
  // Shaping continues across a change of colour.
  bool sameShape(const Look& other) const {
    return bold == other.bold && slanted == other.slanted && size == other.size && lowered == other.lowered;
  }
};

struct Letter {
  char32_t code;
  std::uint32_t byte;  // offset in the text
  std::uint32_t look;
};

struct RichText {
  std::vector<Letter> letters;  // line breaks are '\n'
  std::vector<Look> looks;
};

RichText readRichText(std::string_view text, const TextStyle& style);

}  // namespace platform::typesetting
