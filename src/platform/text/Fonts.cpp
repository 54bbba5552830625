#include <hb-ot.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "platform/basics/Error.h"
#include "platform/basics/Log.h"
#include "platform/text/FontsInternal.h"

namespace platform::typesetting {
namespace {

using nlohmann::ordered_json;

const char* const fontList = "assets/fonts/fonts.json";

constexpr float addedToBold = 0.04f;

FT_Library freeType() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw Error("FreeType does not start");
    return made;
  }();
  return library;
}

class FontListReader {
 public:
  explicit FontListReader(const ordered_json& list)
      : list_(list), folders_(list.at("folders").get<std::vector<std::string>>()) {}

  std::vector<FontFamily> families() const {
    std::vector<FontFamily> result;
    for (auto& [name, family] : list_.at("families").items()) result.push_back(read(name, family));
    if (result.empty()) throw Error("it names no family");
    return result;
  }

 private:
  FontFamily read(const std::string& name, const ordered_json& family) const {
    FontFamily result{name, family.at("above"), family.at("below")};
    for (auto& [code, files] : family.at("scripts").items()) {
      std::string regular = pathOf(files.at(0)), bold = pathOf(files.at(1));
      if (regular.empty() || bold.empty()) continue;
      hb_script_t script = hb_script_from_string(code.c_str(), static_cast<int>(code.size()));
      result.scripts.push_back({script, LazyFont(regular), LazyFont(bold, bold == regular)});
    }
    if (result.scripts.empty()) throw Error("none of the fonts of \"" + name + "\" is installed");
    for (const std::string file : family.at("others"))
      if (std::string path = pathOf(file); !path.empty()) result.others.emplace_back(path);
    return result;
  }

  // Empty when the font isn't installed: letters of that script then show as signs, all others as they should.
  std::string pathOf(const std::string& file) const {
    for (const std::string& folder : folders_)
      if (std::string path = folder + "/" + file; std::filesystem::exists(path)) return path;
    logWarning(std::string(fontList) + ": font " + file + " is not installed");
    return {};
  }

  const ordered_json& list_;
  std::vector<std::string> folders_;
};

std::vector<FontFamily> readFamilies() {
  try {
    std::ifstream file(fontList);
    if (!file) throw Error("the file is missing");
    return FontListReader(ordered_json::parse(file, nullptr, true, true)).families();
  } catch (const std::exception& problem) {
    throw Error(std::string(fontList) + ": " + problem.what());
  }
}

}  // namespace

Font::Font(const std::string& path, int number, bool thickened)
    : number(number), thickening(thickened ? addedToBold : 0) {
  hb_blob_t* file = hb_blob_create_from_file(path.c_str());
  hb_face_t* shapes = hb_face_create(file, 0);
  shaper_.reset(hb_font_create(shapes));
  unit_ = 1.0f / static_cast<float>(hb_face_get_upem(shapes));
  hb_face_destroy(shapes);
  hb_blob_destroy(file);
  if (FT_New_Face(freeType(), path.c_str(), 0, &face)) throw Error(path + " is not a font");

  hb_font_extents_t extents{};
  hb_font_get_h_extents(shaper_.get(), &extents);
  below = static_cast<float>(-extents.descender) * unit_;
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
    glyphs.push_back(
        {infos[i].codepoint, infos[i].cluster, static_cast<float>(places[i].x_advance) * unit_, offset * unit_});
  }
}

const Font& LazyFont::operator*() const {
  static int opened = 0;
  if (!font_) font_ = std::make_unique<Font>(path_, opened++, thickened_);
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
