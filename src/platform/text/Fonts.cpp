/*
 * Turns the font list among the assets into families of fonts, and runs of letters into glyphs
 * measured in ems. The first call of fontFamily() reads the list; a font file is opened later,
 * when its LazyFont is first dereferenced. Callers pick a font with fontFor(), and fontWith()
 * finds one for a letter which that font lacks. Font opens its file twice: HarfBuzz shapes and
 * measures, while FreeType's face provides the outlines for drawing.
 */
#include <hb-ot.h>

#include <algorithm>
#include <filesystem>
#include <optional>

#include "platform/assets/AssetFiles.h"
#include "platform/basics/Error.h"
#include "platform/basics/Log.h"
#include "platform/text/FontsInternal.h"

namespace platform::typesetting {
namespace {

const char* const fontList = "fonts/fonts.json";

FT_Library freeType() {
  static FT_Library library = [] {
    // Throwing in the initialiser leaves `library` unset, so the next call tries again.
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw Error("FreeType does not start");
    return made;
  }();
  return library;
}

// "font.ttf", or {"font": "font.ttf", "thicker": 0.05}. Returns nothing if the font isn't installed; its characters
// then show as placeholders.
std::optional<LazyFont> readFont(const AssetNode& font, const AssetNode& folders) {
  AssetNode file = font.isObject() ? font["font"] : font;
  float thickening = font.isObject() ? font["thicker"].measure() : 0;
  std::string path = assetFolder() + "/fonts/" + file.text();
  // The asset folder comes first, then `folders` in their order; `i` counts those already tried.
  // Just the existence is checked here, so a broken file shows up when the font is first used.
  for (std::size_t i = 0; !std::filesystem::exists(path); ++i) {
    if (i == folders.size()) {
      logWarning(file.place() + ": the font " + file.text() + " is not installed");
      return {};
    }
    path = folders.item(i).text() + "/" + file.text();
  }
  return LazyFont(path, thickening);
}

FontFamily readFamily(std::string_view name, const AssetNode& family, const AssetNode& folders) {
  FontFamily result{std::string(name), family["above"].measure(), family["below"].measure()};
  AssetNode scripts = family["scripts"], others = family["others"];
  for (std::size_t i = 0; i < scripts.size(); ++i) {
    std::optional<LazyFont> regular = readFont(scripts.item(i).item(0), folders);
    std::optional<LazyFont> bold = readFont(scripts.item(i).item(1), folders);
    // A script needs both weights, since fontFor() dereferences either one. With one missing, the
    // script falls back to the family's first.
    if (!regular || !bold) continue;
    hb_script_t script = hb_script_from_string(std::string(scripts.keyAt(i)).c_str(), -1);
    result.scripts.push_back({script, std::move(*regular), std::move(*bold)});
  }
  // fontFor() and fontWith() rely on a first script.
  if (result.scripts.empty()) scripts.failWith("none of these fonts is installed");
  for (std::size_t i = 0; i < others.size(); ++i)
    if (std::optional<LazyFont> font = readFont(others.item(i), folders)) result.others.push_back(std::move(*font));
  return result;
}

std::vector<FontFamily> readFamilies() {
  std::optional<std::string> text = readAssetBytes(fontList);
  if (!text) throw Error(std::string(fontList) + " is missing in " + assetFolder());
  std::shared_ptr<AssetFile> file = AssetFile::parse(fontList, *text);
  AssetNode families = file->content()["families"];
  std::vector<FontFamily> result;
  for (std::size_t i = 0; i < families.size(); ++i)
    result.push_back(readFamily(families.keyAt(i), families.item(i), file->content()["folders"]));
  // fontFamily() relies on a first family.
  if (result.empty()) families.fail("a family of fonts");
  return result;
}

}  // namespace

Font::Font(const std::string& path, int number, float thickening) : number(number), thickening(thickening) {
  hb_blob_t* file = hb_blob_create_from_file(path.c_str());
  hb_face_t* shapes = hb_face_create(file, 0);
  shaper_.reset(hb_font_create(shapes));
  // HarfBuzz's default scale is font units. With 1000 units per em, an advance of 500 becomes 0.5
  // em.
  unit_ = 1.0f / static_cast<float>(hb_face_get_upem(shapes));
  // The font keeps its own reference to the face, and the face to the blob, so ours can go.
  hb_face_destroy(shapes);
  hb_blob_destroy(file);
  if (FT_New_Face(freeType(), path.c_str(), 0, &face)) throw Error(path + " is not a font");

  hb_font_extents_t extents{};
  hb_font_get_h_extents(shaper_.get(), &extents);
  below = static_cast<float>(-extents.descender) * unit_;
  // Without a space in the font, this stays 0 and the glyph for missing characters is measured.
  hb_codepoint_t space = 0;
  hb_font_get_nominal_glyph(shaper_.get(), ' ', &space);
  blank = static_cast<float>(hb_font_get_glyph_h_advance(shaper_.get(), space)) * unit_;
}

bool Font::has(char32_t letter) const {
  hb_codepoint_t glyph;
  return hb_font_get_nominal_glyph(shaper_.get(), letter, &glyph);
}

void Font::shape(std::span<const Letter> letters, std::uint32_t first, hb_script_t script,
                 std::vector<ShapedGlyph>& glyphs) const {
  static hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_clear_contents(buffer);
  // A letter's index is its cluster value, which leads from a glyph back to the text even after
  // letters were merged or reordered.
  for (const Letter& letter : letters) hb_buffer_add(buffer, letter.code, first++);
  hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  hb_buffer_set_script(buffer, script);
  hb_shape(shaper_.get(), buffer, nullptr, 0);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  for (unsigned i = 0; i < count; ++i) {
    Vector2 offset{static_cast<float>(places[i].x_offset), static_cast<float>(places[i].y_offset)};
    // After shaping, `codepoint` holds a glyph index, no longer a character.
    glyphs.push_back(
        {infos[i].codepoint, infos[i].cluster, static_cast<float>(places[i].x_advance) * unit_, offset * unit_});
  }
}

// HarfBuzz gives the height as a negative number. At 1000 units per em, a bearing of 700 and a
// height of -900 make 0.7 up and 0.2 down. For a glyph wholly above the baseline, `down` is
// negative.
Reach Font::reachOf(std::uint32_t glyph) const {
  hb_glyph_extents_t extents{};
  hb_font_get_glyph_extents(shaper_.get(), glyph, &extents);
  return {static_cast<float>(extents.y_bearing) * unit_,
          static_cast<float>(-extents.y_bearing - extents.height) * unit_};
}

const Font& LazyFont::operator*() const {
  // Numbers follow the order of opening; the glyph cache tells fonts apart by them.
  static int opened = 0;
  if (!font_) font_ = std::make_unique<Font>(path_, opened++, thickening_);
  return *font_;
}

const Font& FontFamily::fontFor(hb_script_t script, bool bold) const {
  auto at = std::ranges::find(scripts, script, &Script::script);
  const Script& fonts = at == scripts.end() ? scripts.front() : *at;
  return bold ? *fonts.bold : *fonts.regular;
}

const Font& FontFamily::fontWith(char32_t letter, bool bold) const {
  const Font& standIn = fontFor(scripts.front().script, bold);
  if (standIn.has(letter)) return standIn;
  // These fonts have no bold variant. They are opened one by one until one has the letter.
  for (const LazyFont& font : others)
    if ((*font).has(letter)) return *font;
  return standIn;
}

const FontFamily& fontFamily(std::string_view name) {
  static const std::vector<FontFamily> families = readFamilies();
  auto at = std::ranges::find(families, name, &FontFamily::name);
  return at == families.end() ? families.front() : *at;
}

}  // namespace platform::typesetting
