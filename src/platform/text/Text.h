// Text layout: from a string and a box to glyph quads, for every script that the game shows.
//
// Texts may hold tags: <b>bold</b>, <i>slanted</i>, <br>, <sub>small and lowered</sub>, <#RRGGBB>, <#RRGGBBAA> and
// <color=...> up to </color>, <size=32> and <size=80%> up to </size>. Tags may cross or miss their partner. Whatever
// else stands in angle brackets is shown as written.
//
// Positions are in the box's units from its lower left corner, x to the right and y up.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/basics/Maths.h"

namespace platform {

enum class AlignX { left, centre, right };
enum class AlignY { top, middle, bottom };
// What happens to text that doesn't fit the box.
enum class Overflow { show, ellipsis };

struct TextStyle {
  std::string font;  // a family of assets/fonts/fonts.json; empty: the game's own
  float size = 24;
  float minSize = 0;  // if above 0, the text shrinks from `size` down to this until it fits
  Color color;
  bool bold = false;
  bool capitals = false;
  bool tags = true;  // false: tags are shown as written, as in what a player types
  AlignX alignX = AlignX::left;
  AlignY alignY = AlignY::top;
  bool wrap = true;
  Overflow overflow = Overflow::show;
  float lineSpacing = 1;

  // Outline and shadow, for text over the landscape. Lengths are fractions of the font size.
  float outline = 0;
  Color outlineColor{0, 0, 0, 1};
  float shadow = 0;  // how far the shadow's edge is blurred; 0: no shadow
  Vector2 shadowOffset{0, -0.05f};
  Color shadowColor{0, 0, 0, 0.75f};

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// One glyph to draw; GlyphPages.h describes the shading.
struct GlyphQuad {
  Rect place;
  Rect texels;  // in pixels of the page, from its upper left corner
  int page;
  bool field;
  Color color;
};

struct TextLine {
  Rect place;
  float baseline;
  std::size_t begin, end;  // bytes of the text
};

// A valid caret position; never inside a syllable.
struct CaretStop {
  std::size_t byte;  // offset of the character after the caret
  int line;
  float x;
};

struct TextLayout {
  std::vector<GlyphQuad> quads;  // in drawing order: shadows, outlines, letters
  std::vector<TextLine> lines;
  std::vector<CaretStop> caretStops;
  Vector2 size;        // of all lines; may exceed the box
  float fontSize = 0;  // after shrinking to fit
  bool shortened = false;
  bool breaksWord = false;         // one was wider than the box, also at the smallest size
  std::uint32_t pagesVersion = 0;  // when glyphPagesVersion() differs, the quads are out of date

  // The caret before a byte offset: a rectangle of width 0, as high as the line.
  Rect caret(std::size_t byte) const;
  // The byte offset of the caret position nearest to a point.
  std::size_t byteAt(Vector2 point) const;
};

// A scale for text in the world, such as a name board: it uses distance-field glyphs.
inline constexpr float anyScale = INFINITY;

// `pixelsPerUnit` is the scale on the screen. Glyphs are sharpest when the box's lower left corner is on a whole pixel.
// At 0 the layout is computed without quads.
TextLayout layOut(std::string_view text, const TextStyle& style, Vector2 box, float pixelsPerUnit);

// The text's size when wrapped at this width.
Vector2 measure(std::string_view text, const TextStyle& style, float width = INFINITY);

}  // namespace platform
