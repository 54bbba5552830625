#include "platform/text/Text.h"

#include <gtest/gtest.h>

#include "platform/text/GlyphPages.h"
#include "platform/text/Unicode.h"

namespace platform {
namespace {

constexpr Vector2 wideBox{10000, 10000};

// What a reader sees of a text without joined letters: one letter at each place of the caret.
std::string shown(std::string_view text) {
  TextLayout layout = layOut(text, {}, wideBox, 0);
  std::string result;
  for (std::size_t i = 0; i + 1 < layout.caretStops.size(); ++i) {
    std::size_t at = layout.caretStops[i].byte;
    bool lineEnds = layout.caretStops[i].line < layout.caretStops[i + 1].line;
    appendCodePoint(result, lineEnds ? '\n' : readCodePoint(text, at));
  }
  return result;
}

TEST(Text, ShowsWhatStandsBetweenTags) {
  struct {
    const char *written, *seen;
  } cases[] = {
      {"Reach <b><#FFFFFF>Agra</color></b><br>in<b> <#FF0000>2</b> minutes</color>", "Reach Agra\nin 2 minutes"},
      {"</b></color></sub>120<sub>kmph</SUB>", "120kmph"},
      {"<size=80%>a</size><size=12>b<color=red>c<color=\"#00FF00\">d", "abcd"},
      {"< b>a</ b> <b >", "< b>a</ b> <b >"},
      {"<name> <#FFFF> <size=-1> <color=sky> <>", "<name> <#FFFF> <size=-1> <color=sky> <>"},
      {"1 < 2 > 1 <", "1 < 2 > 1 <"},
      {"a\r\nb\rc\nd", "a\nb\nc\nd"},
      {"a\xff\xe0\xa4z\xe0", "a\uFFFD\uFFFDz\uFFFD"},
  };
  for (auto& [written, seen] : cases) EXPECT_EQ(shown(written), seen);
}

TEST(Text, TagsOfDifferentKindsMayCross) {
  TextStyle style;
  style.color = {1, 1, 0, 0.5f};
  TextLayout layout = layOut("a<b>a<#FF0000>a</b>a</color>a", style, wideBox, 1);
  ASSERT_EQ(layout.quads.size(), 5u);
  Color own = style.color, red{1, 0, 0, 0.5f};
  std::vector<Color> colors;
  std::vector<bool> bold;
  for (std::size_t i = 0; i < 5; ++i) {
    colors.push_back(layout.quads[i].color);
    bold.push_back(layout.caretStops[i + 1].x - layout.caretStops[i].x > layout.caretStops[1].x + 0.1f);
  }
  EXPECT_EQ(colors, (std::vector{own, own, red, red, own}));
  EXPECT_EQ(bold, (std::vector{false, true, true, false, false}));
}

// Each syllable in a line of its own: what the narrowest box may make of a word.
TEST(Text, NeverSplitsASyllable) {
  std::vector<std::string> words[] = {
      {"क्ष", "त्रि", "य"},
      {"र्‍या", "च्या"},
      {"স্ত্রী", "র"},
      {"શ્રી", "કૃ", "ષ્ણ"},
      {"ਅੰ", "ਮ੍ਰਿ", "ਤ", "ਸ", "ਰ"},
      {"ରା", "ଷ୍ଟ୍ର"},
      {"கொ", "ல்", "ல", "ம்"},
      {"క్షే", "త్రం"},
      {"ಬೆಂ", "ಗ", "ಳೂ", "ರು"},
      {"കൊ", "ല്ലം"},
      {"a\u0301", "e"},
  };
  for (const std::vector<std::string>& syllables : words) {
    std::string word;
    for (const std::string& syllable : syllables) word += syllable;
    std::vector<std::string> lines;
    for (const TextLine& line : layOut(word, {}, {1, 1}, 0).lines)
      lines.push_back(word.substr(line.begin, line.end - line.begin));
    EXPECT_EQ(lines, syllables);
  }
}

TEST(Text, BreaksLinesBetweenWords) {
  TextStyle style;
  auto linesAt = [&](std::string_view text, float width) {
    std::vector<std::string> lines;
    for (const TextLine& line : layOut(text, style, {width, 1000}, 0).lines) {
      lines.emplace_back(text.substr(line.begin, line.end - line.begin));
      EXPECT_LE(line.place.width, width * 1.001f);
    }
    return lines;
  };
  EXPECT_EQ(linesAt("A WAP-7 is ok", measure("A WAP-", style).x), (std::vector<std::string>{"A ", "WAP-7 ", "is ok"}));
  EXPECT_EQ(linesAt("Delhi-Agra", measure("Delhi-", style).x), (std::vector<std::string>{"Delhi-", "Agra"}));
  EXPECT_EQ(linesAt("  a\n\nb ", 1000), (std::vector<std::string>{"  a", "", "b "}));
}

TEST(Text, TakesTheLargestSizeThatFits) {
  TextStyle style;
  style.size = 60;
  style.minSize = 10;
  Vector2 box{200, 80};
  const char* text = "Leave the station right now";
  TextLayout layout = layOut(text, style, box, 0);
  EXPECT_LE(layout.size.x, box.x * 1.001f);
  EXPECT_LE(layout.size.y, box.y * 1.001f);
  TextStyle larger;
  larger.size = layout.fontSize + 0.5f;
  EXPECT_GT(measure(text, larger, box.x).y, box.y);
  EXPECT_EQ(layOut("Go", style, {1000, 1000}, 0).fontSize, 60);
  EXPECT_EQ(layOut(text, style, {1, 1}, 0).fontSize, 10);
}

TEST(Text, ColumnsStayLevelWhereOneHasLatinLines) {
  TextStyle style;
  style.size = 34;
  const TextLayout names = layOut("ಕೆಲಸ\nಚಕ್ರಗಳು\nಶಕ್ತಿ", style, {400, 300}, 0);
  const TextLayout values = layOut("ವಿದ್ಯುತ್\nCo-Co\n6,350 ಎಚ್‌ಪಿ", style, {400, 300}, 0);
  for (std::size_t line = 0; line < 3; ++line)
    EXPECT_FLOAT_EQ(names.lines[line].baseline, values.lines[line].baseline) << line;
}

TEST(Text, IsCondensedBeforeItGetsHardToRead) {
  TextStyle style;
  style.size = 34;
  const char* text = "BLUEPRINTS 13/14";
  const Vector2 natural = measure(text, style), tight{natural.x * 0.89f, natural.y};
  style.minSize = 20;
  const TextLayout layout = layOut(text, style, tight, 1);
  EXPECT_EQ(layout.fontSize, 34);
  EXPECT_LE(layout.size.x, tight.x * 1.001f);
  EXPECT_LE(layout.quads.back().place.x + layout.quads.back().place.width, tight.x + 2);
  EXPECT_LT(layOut(text, style, tight * 0.8f, 0).fontSize, 34);
}

TEST(Text, EndsWithDotsWhereTheBoxEnds) {
  TextStyle style;
  style.overflow = Overflow::ellipsis;
  std::string text = "Chhatrapati Shivaji Maharaj Terminus";
  Vector2 whole = measure(text, style);
  EXPECT_FALSE(layOut(text, style, whole, 0).shortened);
  for (bool wrap : {true, false}) {
    style.wrap = wrap;
    TextLayout layout = layOut(text, style, {whole.x / 2, whole.y}, 0);
    EXPECT_TRUE(layout.shortened);
    EXPECT_EQ(layout.lines.size(), 1u);
    EXPECT_LE(layout.size.x, whole.x / 2 * 1.001f);
    EXPECT_LT(layout.lines[0].end, text.size());
    EXPECT_GT(layout.lines[0].end, 10u);
  }
}

TEST(Text, CaretGoesWhereThePlayerTouches) {
  TextStyle style;
  style.tags = false;
  for (const char* text : {"office <b>", "श्रीकृष्ण ₹५", "a\nbc\n", "கோவை to ಬೆಂಗಳೂರು", ""}) {
    TextLayout layout = layOut(text, style, {120, 200}, 0);
    ASSERT_FALSE(layout.caretStops.empty());
    EXPECT_EQ(layout.caretStops.back().byte, std::string_view(text).size());
    for (const CaretStop& stop : layout.caretStops) {
      Rect caret = layout.caret(stop.byte);
      EXPECT_EQ(layout.byteAt({caret.x + 0.1f, caret.y + caret.height / 2}), stop.byte) << text;
    }
  }
}

TEST(Text, LettersChangeTheirCase) {
  struct {
    const char *text, *upper, *lower, *first;
  } cases[] = {
      {"wap 7", "WAP 7", "wap 7", "Wap 7"},
      {"épée Ω", "ÉPÉE Ω", "épée ω", "Épée Ω"},
      {"दिल्ली a", "दिल्ली A", "दिल्ली a", "दिल्ली a"},
      {"\xe0\xa4z\xff", "\xe0\xa4Z\xff", "\xe0\xa4z\xff", "\xe0\xa4z\xff"},
      {"", "", "", ""},
  };
  for (auto& [text, upper, lower, first] : cases) {
    EXPECT_EQ(upperCase(text), upper);
    EXPECT_EQ(lowerCase(text), lower);
    EXPECT_EQ(firstUpperCase(text), first);
  }
}

}  // namespace
}  // namespace platform
