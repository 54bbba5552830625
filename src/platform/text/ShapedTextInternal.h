// Shaped text: glyphs, and the clusters that no line break or caret may split. Lengths are in ems, so one shaping
// serves every size.
#pragma once

#include "platform/text/FontsInternal.h"

namespace platform::typesetting {

struct PlacedGlyph {
  const Font* font;
  std::uint32_t glyph, look;
  Vector2 offset;  // from the cluster's origin on the baseline
};

struct Cluster {
  enum class Kind { letters, blank, lineBreak };

  Kind kind = Kind::letters;
  bool mayBreakAfter = false;
  std::uint32_t firstLetter, firstGlyph;  // the ranges end at the next cluster's
  float width = 0;
  float above = 0, below = 0;  // ascent and descent
  float depth = 0;             // `below`, or more for scripts with deep descenders
  Reach letters;               // of its glyphs; 0 in scripts that keep to `below`
};

struct ShapedText {
  RichText text;
  std::vector<PlacedGlyph> glyphs;
  std::vector<Cluster> clusters;  // ends with an empty sentinel
  std::vector<bool> joined;       // per character: part of the preceding cluster
};

ShapedText shape(RichText text, const FontFamily& fonts);
// Scales all horizontal lengths.
void scaleAcross(ShapedText& text, float factor);

}  // namespace platform::typesetting
