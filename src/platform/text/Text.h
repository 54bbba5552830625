// From a text and a box to placed pictures of its letters, for every script that the game shows.
//
// Texts may hold tags: <b>bold</b>, <i>slanted</i>, <br>, <sub>small and lowered</sub>, <#RRGGBB>, <#RRGGBBAA> and
// <color=...> up to </color>, <size=32> and <size=80%> up to </size>. Tags may cross or miss their partner. Whatever
// else stands in angle brackets is shown as written.
//
// Places are measured in the box's units from its lower left corner, x to the right and y up.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/basics/Maths.h"

namespace platform {

enum class Across { left, centre, right };
enum class Along { top, middle, bottom };
// What becomes of letters that the box has no room for.
enum class Overflow { show, ellipsis };

struct TextStyle {
  std::string font;  // a family of assets/fonts/fonts.json; empty: the game's own
  float size = 24;
  float smallestSize = 0;  // above 0: the text takes the largest size from here up to `size` that fits into the box
  Color color;
  bool bold = false;
  bool capitals = false;
  bool tags = true;  // false: tags are shown as written, as in what a player types
  Across across = Across::left;
  Along along = Along::top;
  bool wrap = true;
  Overflow overflow = Overflow::show;
  float lineSpacing = 1;

  // For texts over the landscape. Widths are shares of the text's size.
  float outline = 0;
  Color outlineColor{0, 0, 0, 1};
  float shadow = 0;  // how far the shadow's edge is blurred; 0: no shadow
  Vector2 shadowOffset{0, -0.05f};
  Color shadowColor{0, 0, 0, 0.75f};

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// One picture from a glyph page, to be drawn in its colour; GlyphPages.h says how.
struct GlyphQuad {
  Rect place;
  Rect picture;  // in pixels of the page, from its upper left corner
  int page;
  bool field;
  Color color;
};

struct TextLine {
  Rect place;
  float baseline;
  std::size_t begin, end;  // bytes of the text
};

// A place where a caret can stand: never inside a syllable.
struct CaretStop {
  std::size_t byte;  // the letter behind the caret begins here
  int line;
  float x;
};

struct TextLayout {
  std::vector<GlyphQuad> quads;  // in drawing order: shadows, outlines, letters
  std::vector<TextLine> lines;
  std::vector<CaretStop> caretStops;
  Vector2 size;        // of the lines together; it may exceed the box
  float fontSize = 0;  // the size that the text took
  bool shortened = false;
  std::uint32_t pagesVersion = 0;  // when glyphPagesVersion() differs, the quads are out of date

  // Where the caret stands before the letter at a byte: a rectangle of width 0, as high as the line.
  Rect caret(std::size_t byte) const;
  // The byte of the caret place that is nearest to a point.
  std::size_t byteAt(Vector2 point) const;
};

// For texts that are seen from near and far, as on a name board.
inline constexpr float anyScale = INFINITY;

// `pixelsPerUnit` says how large a unit is on the screen. Letters are sharpest when the box's lower left corner lies on
// a whole pixel. At 0 there are no quads, and all else is the same.
TextLayout layOut(std::string_view text, const TextStyle& style, Vector2 box, float pixelsPerUnit);

// The room that a text takes, for boxes that fit their text; lines break at the width given.
Vector2 measure(std::string_view text, const TextStyle& style, float width = INFINITY);

}  // namespace platform
