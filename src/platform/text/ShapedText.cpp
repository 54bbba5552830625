/*
 * Shapes parsed characters into glyphs and groups these into clusters with widths and heights.
 * Shaper first marks the characters that belong to the preceding one, then cuts each line into
 * runs of one script, font and shape, and appends each run's glyphs and clusters in text order.
 * Depths and break marks follow at the end, since they depend on all runs and on neighbouring
 * clusters. Clusters hold only the start of their ranges, so a sentinel closes the last one.
 */
#include "platform/text/ShapedTextInternal.h"

#include <algorithm>
#include <cctype>

namespace platform::typesetting {
namespace {

constexpr char32_t joiner = 0x200D, nonJoiner = 0x200C, zeroWidthSpace = 0x200B;

hb_script_t scriptOf(char32_t letter) { return hb_unicode_script(hb_unicode_funcs_get_default(), letter); }

bool ofNoScript(hb_script_t script) {
  return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
}

// Whether the character attaches to the one before it: a combining mark, a joiner or a non-joiner.
// Nothing below 0x300 does, which spares Latin text the lookup.
bool isSign(char32_t letter) {
  if (letter < 0x300) return false;
  if (letter == joiner || letter == nonJoiner) return true;
  hb_unicode_general_category_t category = hb_unicode_general_category(hb_unicode_funcs_get_default(), letter);
  return category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
         category == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK || category == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
}

// Whether this is a virama that joins its consonant to the next one. In Tamil it ends the cluster instead.
bool joinsNext(char32_t letter) {
  return letter >= 0x900 && scriptOf(letter) != HB_SCRIPT_TAMIL &&
         hb_unicode_combining_class(hb_unicode_funcs_get_default(), letter) == HB_UNICODE_COMBINING_CLASS_VIRAMA;
}

// Spaces at which a line may break. The figure space 0x2007 is left out because it is
// non-breaking, as is 0xA0.
bool isBlank(char32_t letter) {
  return letter == ' ' || letter == zeroWidthSpace || letter == 0x3000 ||
         (letter >= 0x2000 && letter <= 0x200A && letter != 0x2007);
}

// Everything beyond ASCII counts, spaces included, which is why mayBreakBetween also tests for
// blanks. The first comparison keeps isalpha within its valid range.
bool isWordLetter(char32_t letter) { return letter > 0x7F || std::isalpha(static_cast<int>(letter)); }

// "Delhi-Agra" may break behind the dash, "WAP-7" and "- 5" may not.
bool mayBreakBetween(char32_t before, char32_t dash, char32_t after) {
  bool isDash = dash == '-' || dash == '/' || dash == 0x2010 || dash == 0x2013 || dash == 0x2014;
  return isDash && isWordLetter(before) && isWordLetter(after) && !isBlank(after);
}

class Shaper {
 public:
  Shaper(RichText text, const FontFamily& fonts)
      : fonts_(fonts), blank_(fonts.fontFor(fonts.scripts.front().script, false).blank) {
    result_.text = std::move(text);
  }

  ShapedText run() {
    // Must come before the runs are cut: runFrom relies on the joined marks and on the looks that
    // are evened out here.
    joinSigns();
    std::uint32_t count = static_cast<std::uint32_t>(letters().size());
    for (std::uint32_t at = 0; at < count;) {
      if (letters()[at].code == '\n') {
        addCluster(Cluster::Kind::lineBreak, at++);
        continue;
      }
      Run run = runFrom(at);
      addRun(run);
      at = run.end;
    }
    // Waits for all runs, because any of them may raise deepest_.
    levelLines();
    // The sentinel starts behind the last character and the last glyph. markBreaks needs it to
    // look at the cluster after the last real one.
    addCluster(Cluster::Kind::letters, count);
    markBreaks();
    return std::move(result_);
  }

 private:
  // A run of characters that are shaped together.
  struct Run {
    std::uint32_t begin, end;
    hb_script_t script;
    const Font* font;
    const Font* scriptFont;  // determines the line height
  };

  std::vector<Letter>& letters() { return result_.text.letters; }
  const Look& lookOf(std::uint32_t letter) { return result_.text.looks[letters()[letter].look]; }

  void joinSigns() {
    result_.joined.resize(letters().size());
    bool open = false;  // the next character joins this cluster
    for (std::size_t i = 0; i < letters().size(); ++i) {
      char32_t code = letters()[i].code;
      bool sign = isSign(code);
      // In consonant, virama, consonant, the virama joins as a sign and opens the cluster, and the
      // second consonant joins because it has a script. A space or digit after the virama would
      // start its own cluster.
      bool joined = i > 0 && letters()[i - 1].code != '\n' && (sign || (open && !ofNoScript(scriptOf(code))));
      result_.joined[i] = joined;
      if (joined) letters()[i].look = letters()[i - 1].look;  // a tag can't split a cluster
      // A joiner behind a virama keeps the cluster open; any other character that is no virama
      // closes it.
      open = joinsNext(code) || (open && code == joiner);
    }
  }

  // Extends the run until the shape, script or font changes, or the line ends. It holds at least
  // one character, so run() advances.
  Run runFrom(std::uint32_t begin) {
    const Look& look = lookOf(begin);
    hb_script_t script = nextScript(begin);
    const Font* scriptFont = &fonts_.fontFor(script, look.bold);
    auto fontOf = [&](std::uint32_t i) {
      char32_t code = letters()[i].code;
      // A character that the script's font lacks comes from another font and gets its own run,
      // while scriptFont still sets the line's depth.
      return scriptFont->has(code) ? scriptFont : &fonts_.fontWith(code, look.bold);
    };
    const Font* font = fontOf(begin);
    std::uint32_t end = begin + 1;
    for (; end < letters().size() && letters()[end].code != '\n'; ++end) {
      // A joined character stays in the run even if its font or script differs, since a cluster
      // can't span two runs.
      if (result_.joined[end]) continue;
      if (!lookOf(end).sameShape(look)) break;
      hb_script_t own = scriptOf(letters()[end].code);
      if (!ofNoScript(own) && own != script) break;
      if (fontOf(end) != font) break;
    }
    return {begin, end, script, font, scriptFont};
  }

  // Digits and punctuation take the script of the preceding letters, or of the first letters at the start of the text.
  hb_script_t nextScript(std::uint32_t at) {
    // With no script known yet, this looks ahead: "12 km" is Latin from its first digit. Later, a
    // digit stops the search at once and keeps lastScript_. Runs must therefore be taken in text
    // order.
    for (std::uint32_t i = at; i < letters().size(); ++i) {
      hb_script_t script = scriptOf(letters()[i].code);
      if (!ofNoScript(script)) return lastScript_ = script;
      if (lastScript_ != HB_SCRIPT_INVALID) break;
    }
    return lastScript_ == HB_SCRIPT_INVALID ? HB_SCRIPT_LATIN : lastScript_;
  }

  void addRun(const Run& run) {
    shaped_.clear();
    run.font->shape(std::span(letters()).subspan(run.begin, run.end - run.begin), run.begin, run.script, shaped_);
    const Look& look = lookOf(run.begin);
    for (std::size_t i = 0; i < shaped_.size(); ++i) {
      const ShapedGlyph& shaped = shaped_[i];
      // One character may give several glyphs, and joined characters add theirs to the cluster of
      // their base.
      bool sameCluster = i > 0 && (shaped.letter == shaped_[i - 1].letter || result_.joined[shaped.letter]);
      if (!sameCluster) beginCluster(run, shaped.letter);
      Cluster& cluster = result_.clusters.back();
      // Places the glyph behind what the cluster already holds. The y axis points up, so lowering
      // is negative.
      Vector2 offset = shaped.offset * look.size + Vector2{cluster.width, -look.lowered};
      result_.glyphs.push_back({run.font, shaped.glyph, letters()[cluster.firstLetter].look, offset});
      // Only scripts deeper than the family's normal descent are measured; for the others the
      // reach stays 0, which the layout takes as nothing to correct.
      if (run.scriptFont->below > fonts_.below) {
        const Reach glyph = run.font->reachOf(shaped.glyph);
        cluster.letters.up = std::max(cluster.letters.up, glyph.up * look.size + offset.y);
        cluster.letters.down = std::max(cluster.letters.down, glyph.down * look.size - offset.y);
      }
      // Spaces have the same width in every script.
      float advance = letters()[shaped.letter].code == ' ' ? blank_ : shaped.advance;
      cluster.width += advance * look.size;
    }
  }

  void beginCluster(const Run& run, std::uint32_t firstLetter) {
    const Look& look = lookOf(firstLetter);
    bool blank = isBlank(letters()[firstLetter].code);
    addCluster(blank ? Cluster::Kind::blank : Cluster::Kind::letters, firstLetter);
    Cluster& cluster = result_.clusters.back();
    // Starting from the thickening moves the cluster's first glyph right by that amount, as
    // offsets include the width so far.
    cluster.width = blank ? 0 : run.font->thickening * look.size;
    // Lowering takes from the ascent what it adds to the descent: with an ascent of 1, size 0.6
    // and a drop of 0.08, 0.52 remains above the baseline.
    cluster.above = fonts_.above * look.size - look.lowered;
    cluster.below = fonts_.below * look.size + look.lowered;
    deepest_ = std::max(deepest_, run.scriptFont->below);
  }

  // All lines are as deep as the deepest script needs, so that two columns stay level though one has Latin lines.
  void levelLines() {
    for (Cluster& cluster : result_.clusters) {
      const Look& look = lookOf(cluster.firstLetter);
      cluster.depth = deepest_ * look.size + look.lowered;
    }
  }

  // Call this before adding the cluster's glyphs, because the current glyph count becomes the
  // start of its range.
  void addCluster(Cluster::Kind kind, std::uint32_t firstLetter) {
    Cluster cluster;
    cluster.kind = kind;
    cluster.firstLetter = firstLetter;
    cluster.firstGlyph = static_cast<std::uint32_t>(result_.glyphs.size());
    result_.clusters.push_back(cluster);
  }

  void markBreaks() {
    // Leaves out the sentinel, which has no successor.
    for (std::size_t i = 0; i + 1 < result_.clusters.size(); ++i) {
      Cluster& cluster = result_.clusters[i];
      std::uint32_t next = result_.clusters[i + 1].firstLetter;
      // For a dash, the characters on both sides decide, so one at the very start or end of the
      // text gives no break.
      cluster.mayBreakAfter = cluster.kind == Cluster::Kind::blank ||
                              (cluster.firstLetter > 0 && next < letters().size() &&
                               mayBreakBetween(letters()[cluster.firstLetter - 1].code,
                                               letters()[cluster.firstLetter].code, letters()[next].code));
    }
  }

  const FontFamily& fonts_;
  float blank_;
  // Starts at the family's own descent, so that lines are at least that deep. It is initialized
  // from fonts_, which must be declared earlier.
  float deepest_ = fonts_.below;
  ShapedText result_;
  hb_script_t lastScript_ = HB_SCRIPT_INVALID;
  std::vector<ShapedGlyph> shaped_;
};

}  // namespace

ShapedText shape(RichText text, const FontFamily& fonts) { return Shaper(std::move(text), fonts).run(); }

// Offsets and widths must shrink by the same factor, or glyphs would drift from their clusters.
// Heights stay as they are.
void scaleAcross(ShapedText& text, float factor) {
  for (PlacedGlyph& glyph : text.glyphs) glyph.offset.x *= factor;
  for (Cluster& cluster : text.clusters) cluster.width *= factor;
}

}  // namespace platform::typesetting
