// Breaks a shaped text into the lines of a box, at the size at which it fits.
#pragma once

#include <span>

#include "platform/text/ShapedTextInternal.h"

namespace platform::typesetting {

// Lengths in sizes of the text.
struct Line {
  std::uint32_t firstPiece, endPiece;
  float width = 0;  // without blanks at its end
  float above = 0, below = 0;
  float depth = 0;          // `below` when another line follows
  bool breaksWord = false;  // it ends inside a word that is wider than the box
  bool shortened = false;   // it ends with an ellipsis
};

struct Lines {
  std::vector<Line> lines;  // at least one
  float size;               // of the text
};

Lines breakIntoLines(const ShapedText& text, const TextStyle& style, const FontFamily& fonts, Vector2 box);

float width(std::span<const Line> lines);
// From each line's top to the next one's, or to its own bottom.
float height(const Line& line, bool last);
float height(std::span<const Line> lines, float spacing);

// Three dots that look like the line's first letter.
ShapedText ellipsisFor(const Line& line, const ShapedText& text, const FontFamily& fonts);

}  // namespace platform::typesetting
