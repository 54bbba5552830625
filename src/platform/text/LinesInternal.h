// Line breaking for shaped text, including shrinking to fit.
#pragma once

#include <span>

#include "platform/text/ShapedTextInternal.h"

namespace platform::typesetting {

// Lengths in ems.
struct Line {
  std::uint32_t firstCluster, endCluster;
  float width = 0;  // without trailing spaces
  float above = 0, below = 0;
  float depth = 0;          // used instead of `below` when another line follows
  Reach letters;            // of a script with deep descenders
  bool breaksWord = false;  // it ends inside a word that is wider than the box
  bool shortened = false;   // it ends with an ellipsis
};

struct Lines {
  std::vector<Line> lines;  // at least one
  float size;               // the font size used
  int condensing;           // steps by which the letters are condensed
};

Lines breakIntoLines(const ShapedText& text, const TextStyle& style, const FontFamily& fonts, Vector2 box);

float width(std::span<const Line> lines);
// From each line's top to the next one's, or to its own bottom.
float height(const Line& line, bool last);
float height(std::span<const Line> lines, float spacing);

// An ellipsis in the style of the line's first character.
ShapedText ellipsisFor(const Line& line, const ShapedText& text, const FontFamily& fonts);

}  // namespace platform::typesetting
