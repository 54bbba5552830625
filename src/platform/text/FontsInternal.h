// The game's fonts: which one draws a letter, and how letters join.
#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/text/RichTextInternal.h"

namespace platform::typesetting {

// All lengths are in sizes of the text.
struct ShapedGlyph {
  std::uint32_t glyph;
  std::uint32_t letter;  // the first of the letters that it stands for
  float advance;
  Vector2 offset;
};

class Font {
 public:
  Font(const std::string& path, int number, float thickening);

  bool has(char32_t letter) const;
  // Adds the glyphs of letters of one script in the order of writing. `first` is the number of the first letter.
  void shape(std::span<const Letter> letters, std::uint32_t first, hb_script_t script,
             std::vector<ShapedGlyph>& glyphs) const;

  const int number;
  const float thickening;  // added to its letters
  float below;             // how far its letters reach below the line's foot
  float blank;             // the room between words
  FT_Face face;

 private:
  struct Release {
    void operator()(hb_font_t* font) const { hb_font_destroy(font); }
  };
  std::unique_ptr<hb_font_t, Release> shaper_;
  float unit_;
};

// Opens its file when a letter first needs it.
class LazyFont {
 public:
  LazyFont(std::string path, float thickening) : path_(std::move(path)), thickening_(thickening) {}
  const Font& operator*() const;

 private:
  std::string path_;
  float thickening_;
  mutable std::unique_ptr<Font> font_;
};

// Fonts that make one look across all scripts.
struct FontFamily {
  struct Script {
    hb_script_t script;
    LazyFont regular, bold;
  };

  std::string name;
  float above, below;           // the room of a line
  std::vector<Script> scripts;  // the first one stands in for scripts that have none
  std::vector<LazyFont> others;

  const Font& fontFor(hb_script_t script, bool bold) const;
  // The font for a letter that its script's font lacks; when none has it, one that shows a sign in its place.
  const Font& fontWith(char32_t letter, bool bold) const;
};

// By its name in assets/fonts/fonts.json; an empty or unknown one gives the first family.
const FontFamily& fontFamily(std::string_view name);

}  // namespace platform::typesetting
