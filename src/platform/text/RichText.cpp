/*
 * Turns tagged text into a list of characters and the list of looks they refer to. readRichText
 * walks the bytes once; at a "<" it takes the tag's content from tagAt and hands it to Tags, which
 * tracks the open tags and computes the current look from them. Whatever Tags refuses is read as
 * ordinary characters. A character stores the index of the newest look at that moment, so looks
 * are appended and earlier ones stay unchanged.
 */
#include <algorithm>
#include <array>
#include <charconv>
#include <optional>
#include <string>

#include "platform/text/RichTextInternal.h"
#include "platform/text/Unicode.h"

namespace platform::typesetting {
namespace {

constexpr float subscriptSize = 0.6f, subscriptDrop = 0.08f;
// In bytes and including both brackets: a "<" without a ">" in this window is plain text, which
// also bounds the search at each "<".
constexpr std::size_t longestTag = 32;

struct NamedColor {
  std::string_view name;
  Color color;
};
constexpr std::array<NamedColor, 9> namedColors{{{"white", {1, 1, 1, 1}},
                                                 {"black", {0, 0, 0, 1}},
                                                 {"grey", {0.5f, 0.5f, 0.5f, 1}},
                                                 {"red", {1, 0, 0, 1}},
                                                 {"green", {0, 0.5f, 0, 1}},
                                                 {"blue", {0, 0, 1, 1}},
                                                 {"yellow", {1, 0.92f, 0.016f, 1}},
                                                 {"orange", {1, 0.5f, 0, 1}},
                                                 {"purple", {0.5f, 0, 0.5f, 1}}}};

// "#RRGGBB" or "#RRGGBBAA".
std::optional<Color> readHexColor(std::string_view text) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
  std::uint32_t value = 0;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  // Adds an opaque alpha, so that both forms have the same layout: "#FF8000" becomes 0xFF8000FF.
  if (text.size() == 7) value = value << 8 | 0xFF;
  auto part = [&](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
  return Color{part(24), part(16), part(8), part(0)};
}

std::optional<Color> readColor(std::string_view text) {
  for (const NamedColor& named : namedColors)
    if (named.name == text) return named.color;
  return readHexColor(text);
}

// "32" in the box's units, "80%" of the text's size.
std::optional<float> readSize(std::string_view text, float textSize) {
  float value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  std::string_view rest(end, static_cast<std::size_t>(text.data() + text.size() - end));
  // The negated comparison also rejects NaN, and the upper limit rejects infinity.
  if (error != std::errc() || !(value > 0) || value > 10000) return {};
  // Both forms end up relative to the text's size: with a text size of 40, "80%" and "32" both
  // give 0.8.
  if (rest == "%") return value / 100;
  if (rest.empty() && textSize > 0) return value / textSize;
  return {};
}

// Each kind of tag has its own stack or counter, so tags may cross or stay unclosed.
class Tags {
 public:
  explicit Tags(const TextStyle& style) : style_(style) {}

  // Applies a tag. Returns false if it is not a known tag, and is therefore text.
  bool apply(std::string_view tag) {
    if (tag == "b") return ++bold_, true;
    if (tag == "/b") return close(bold_);
    if (tag == "i") return ++slanted_, true;
    if (tag == "/i") return close(slanted_);
    if (tag == "sub") return ++lowered_, true;
    if (tag == "/sub") return close(lowered_);
    if (tag == "/color") return close(colors_);
    if (tag == "/size") return close(sizes_);
    if (tag.starts_with('#')) return open(colors_, readHexColor(tag));
    if (tag.starts_with("color=")) return open(colors_, readColor(withoutQuotes(tag.substr(6))));
    if (tag.starts_with("size=")) return open(sizes_, readSize(withoutQuotes(tag.substr(5)), style_.size));
    return false;
  }

  // Combines the style with the tags that are open now. For colour and size the innermost open tag
  // wins; sizes don't multiply when nested.
  Look look() const {
    Look look;
    look.bold = style_.bold || bold_ > 0;
    look.slanted = slanted_ > 0;
    look.size = sizes_.empty() ? 1 : sizes_.back();
    if (lowered_ > 0) {
      // The drop is taken from the size before it shrinks: at size 1 the result is lowered by 0.08
      // and has size 0.6. Nested "sub" tags have no further effect.
      look.lowered = look.size * subscriptDrop;
      look.size *= subscriptSize;
    }
    // The style's alpha also applies to coloured spans.
    look.color = colors_.empty() ? style_.color : colors_.back() * Color{1, 1, 1, style_.color.a};
    return look;
  }

 private:
  static std::string_view withoutQuotes(std::string_view value) {
    bool quoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
    return quoted ? value.substr(1, value.size() - 2) : value;
  }
  // A closing tag without an opening one is still swallowed as a tag. The counter stops at zero,
  // so that a stray "/b" doesn't cancel a later "b".
  static bool close(int& open) {
    open = std::max(0, open - 1);
    return true;
  }
  template <class T>
  static bool close(std::vector<T>& open) {
    if (!open.empty()) open.pop_back();
    return true;
  }
  // An unreadable value opens nothing and returns false, so "<color=foo>" appears in the text as
  // written.
  template <class T>
  static bool open(std::vector<T>& open, const std::optional<T>& value) {
    if (value) open.push_back(*value);
    return value.has_value();
  }

  const TextStyle& style_;
  int bold_ = 0, slanted_ = 0, lowered_ = 0;
  std::vector<Color> colors_;
  std::vector<float> sizes_;
};

// The lower-cased content of the tag that starts at a "<"; empty if there is none.
std::string tagAt(std::string_view text, std::size_t at) {
  // Relative to `at`, and at least 1 because the "<" itself comes first. For "<b>" it is 2, which
  // leaves one character of content.
  std::size_t end = text.substr(at, longestTag).find('>');
  if (end == std::string_view::npos) return {};
  std::string tag(text.substr(at + 1, end - 1));
  for (char& c : tag)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + 32);
  return tag;
}

}  // namespace

RichText readRichText(std::string_view text, const TextStyle& style) {
  RichText result;
  result.letters.reserve(text.size());
  Tags tags(style);
  // There must be a look before the first character, because add() refers to the last one.
  result.looks.push_back(tags.look());

  auto add = [&](char32_t code, std::size_t byte) {
    result.letters.push_back(
        {code, static_cast<std::uint32_t>(byte), static_cast<std::uint32_t>(result.looks.size() - 1)});
  };
  for (std::size_t at = 0; at < text.size();) {
    if (style.tags && text[at] == '<') {
      std::string tag = tagAt(text, at);
      bool lineBreak = tag == "br";
      if (lineBreak || tags.apply(tag)) {
        if (lineBreak) add('\n', at);
        // Lower-casing keeps the length, so the content plus two brackets is what the tag takes up
        // in the text: 4 bytes for "<br>".
        at += tag.size() + 2;
        // Compares with the newest look only; returning to an earlier look appends it again.
        if (Look look = tags.look(); look != result.looks.back()) result.looks.push_back(look);
        continue;
      }
    }
    std::size_t start = at;
    char32_t code = readCodePoint(text, at);
    if (code == '\r') {
      // Drops the '\r' of a "\r\n" pair. The next round adds the '\n', so the pair gives one line
      // break, at the byte of the '\n'.
      if (at < text.size() && text[at] == '\n') continue;
      code = '\n';
    }
    if (code == '\t') code = ' ';
    add(style.capitals ? upperCase(code) : code, start);
  }
  return result;
}

}  // namespace platform::typesetting
