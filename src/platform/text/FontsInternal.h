// Font loading, fallback between fonts, and shaping with HarfBuzz.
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

// All lengths are in ems.
struct ShapedGlyph {
  std::uint32_t glyph;
  std::uint32_t letter;  // index of the first character of its cluster
  float advance;
  Vector2 offset;
};

// How far letters reach from their line's foot.
struct Reach {
  float up = 0, down = 0;
};

class Font {
 public:
  Font(const std::string& path, int number, float thickening);

  bool has(char32_t letter) const;
  // Appends the glyphs for a run of one script. `first` is the index of the run's first character.
  void shape(std::span<const Letter> letters, std::uint32_t first, hb_script_t script,
             std::vector<ShapedGlyph>& glyphs) const;

  Reach reachOf(std::uint32_t glyph) const;

  const int number;
  const float thickening;  // synthetic emboldening
  float below;             // descent below the baseline
  float blank;             // width of a space
  FT_Face face;

 private:
  struct Release {
    void operator()(hb_font_t* font) const { hb_font_destroy(font); }
  };
  std::unique_ptr<hb_font_t, Release> shaper_;
  float unit_;
};

// Opens its file on first use.
class LazyFont {
 public:
  LazyFont(std::string path, float thickening) : path_(std::move(path)), thickening_(thickening) {}
  const Font& operator*() const;

 private:
  std::string path_;
  float thickening_;
  mutable std::unique_ptr<Font> font_;
};

// Matching fonts for all scripts.
struct FontFamily {
  struct Script {
    hb_script_t script;
    LazyFont regular, bold;
  };

  std::string name;
  float above, below;           // ascent and descent of a line
  std::vector<Script> scripts;  // the first is the fallback for other scripts
  std::vector<LazyFont> others;

  const Font& fontFor(hb_script_t script, bool bold) const;
  // The fallback font for a character that its script's font lacks; if none has it, one that draws a placeholder.
  const Font& fontWith(char32_t letter, bool bold) const;
};

// By its name in assets/fonts/fonts.json; an empty or unknown one gives the first family.
const FontFamily& fontFamily(std::string_view name);

}  // namespace platform::typesetting
