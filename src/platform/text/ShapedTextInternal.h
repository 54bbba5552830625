// A text as glyphs and as pieces that no line break or caret may split. Lengths are in sizes of the text, so that one
// shaping serves every size.
#pragma once

#include "platform/text/FontsInternal.h"

namespace platform::typesetting {

struct PlacedGlyph {
  const Font* font;
  std::uint32_t glyph, look;
  Vector2 offset;  // from the piece's start on the line's foot
};

struct Piece {
  enum class Kind { letters, blank, lineBreak };

  Kind kind = Kind::letters;
  bool mayBreakAfter = false;
  std::uint32_t firstLetter, firstGlyph;  // up to those of the next piece
  float width = 0;
  float above = 0, below = 0;  // the room that its line needs
  float depth = 0;             // `below`, or more where its script reaches deeper
};

struct ShapedText {
  RichText text;
  std::vector<PlacedGlyph> glyphs;
  std::vector<Piece> pieces;  // ends with an empty one behind the last letter
  std::vector<bool> joined;   // of each letter: belongs to the one before it, as signs above and below do
};

ShapedText shape(RichText text, const FontFamily& fonts);

}  // namespace platform::typesetting
