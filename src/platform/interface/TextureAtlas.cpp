#include "platform/interface/TextureAtlas.h"
#include "platform/drawing/TexturePixels.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace platform {

namespace {

constexpr int largestShared = 512;  // pixels; larger textures are not put into the atlas
constexpr int border = 1;           // edge pixels are repeated, so that neighbours don't bleed in

struct Pixels {
  int width, height;
  std::vector<std::uint8_t> bytes;  // premultiplied alpha
};

Pixels multiplied(const Bitmap& texture) {
  Pixels result{texture.width, texture.height, texture.pixels};
  for (std::size_t i = 0; i < result.bytes.size(); i += 4)
    for (std::size_t part = 0; part < 3; ++part)
      result.bytes[i + part] = static_cast<std::uint8_t>(result.bytes[i + part] * result.bytes[i + 3] / 255);
  return result;
}

Pixels halved(const Pixels& from) {
  Pixels result{std::max(from.width / 2, 1), std::max(from.height / 2, 1), {}};
  result.bytes.reserve(std::size_t{4} * static_cast<std::size_t>(result.width * result.height));
  auto at = [&](int x, int y, int part) {
    x = std::min(x, from.width - 1), y = std::min(y, from.height - 1);
    return int{from.bytes[static_cast<std::size_t>((y * from.width + x) * 4 + part)]};
  };
  for (int y = 0; y < result.height; ++y)
    for (int x = 0; x < result.width; ++x)
      for (int part = 0; part < 4; ++part)
        result.bytes.push_back(
            static_cast<std::uint8_t>((at(2 * x, 2 * y, part) + at(2 * x + 1, 2 * y, part) +
                                       at(2 * x, 2 * y + 1, part) + at(2 * x + 1, 2 * y + 1, part) + 2) /
                                      4));
  return result;
}

// Shelf packing for one page: each row is as high as its first image.
class ShelfPacker {
 public:
  bool take(int width, int height, int& x, int& y) {
    Row* best = nullptr;
    for (Row& row : rows_)
      if (row.height >= height && row.height <= height * 3 / 2 && row.end + width <= AtlasPage::size &&
          (!best || row.height < best->height))
        best = &row;
    if (!best) {
      if (next_ + height > AtlasPage::size) return false;
      rows_.push_back({next_, height, 0});
      next_ += height;
      best = &rows_.back();
    }
    x = best->end;
    y = best->top;
    best->end += width;
    return true;
  }

 private:
  struct Row {
    int top, height, end;
  };
  std::vector<Row> rows_;
  int next_ = 0;
};

struct Shared {
  std::weak_ptr<Texture> owner;
  int version;
  AtlasRegion position;
};

struct Sheets {
  std::vector<AtlasPage> sheets;
  std::vector<ShelfPacker> rows;
  std::map<std::pair<const Texture*, int>, Shared> places;  // by texture and mip level
  std::uint32_t version = 0;

  void clear() {
    sheets.clear();
    rows.clear();
    places.clear();
    ++version;
  }
};
Sheets& all() {
  static Sheets sheets;
  return sheets;
}

void write(AtlasPage& atlasPage, const Pixels& pixels, int left, int top) {
  for (int y = -border; y < pixels.height + border; ++y)
    for (int x = -border; x < pixels.width + border; ++x) {
      int fromX = std::clamp(x, 0, pixels.width - 1), fromY = std::clamp(y, 0, pixels.height - 1);
      std::copy_n(&pixels.bytes[static_cast<std::size_t>((fromY * pixels.width + fromX) * 4)], 4,
                  &atlasPage.pixels[static_cast<std::size_t>(((top + y) * AtlasPage::size + left + x) * 4)]);
    }
  if (atlasPage.changedFrom == atlasPage.changedTo) atlasPage.changedFrom = top - border;
  atlasPage.changedFrom = std::min(atlasPage.changedFrom, top - border);
  atlasPage.changedTo = std::max(atlasPage.changedTo, top + pixels.height + border);
}

AtlasRegion put(const Pixels& pixels) {
  int x = 0, y = 0, atlasPage = 0, width = pixels.width + 2 * border, height = pixels.height + 2 * border;
  auto& [sheets, rows, places, version] = all();
  while (atlasPage < static_cast<int>(sheets.size()) &&
         !rows[static_cast<std::size_t>(atlasPage)].take(width, height, x, y))
    ++atlasPage;
  if (atlasPage == static_cast<int>(sheets.size())) {
    bool unused =
        std::any_of(places.begin(), places.end(), [](const auto& position) { return position.second.owner.expired(); });
    if (unused) {
      all().clear();
      atlasPage = 0;
    }
    sheets.emplace_back();
    rows.emplace_back().take(width, height, x, y);
  }
  write(sheets[static_cast<std::size_t>(atlasPage)], pixels, x + border, y + border);
  constexpr float size = AtlasPage::size;
  return {{atlasPage, nullptr},
          {static_cast<float>(x + border) / size, static_cast<float>(y + border) / size,
           static_cast<float>(pixels.width) / size, static_cast<float>(pixels.height) / size}};
}

}  // namespace

AtlasRegion atlasRegionOf(const Asset<Texture>& texture, float scale) {
  const int longerSide = std::max(texture->width(), texture->height());
  if (longerSide > largestShared || longerSide == 0 || std::isinf(scale)) return {{-1, texture.get()}, {0, 0, 1, 1}};
  int halvings = scale >= 1 ? 0 : std::clamp(static_cast<int>(std::log2(1 / std::max(scale, 0.001f))), 0, 8);
  auto known = all().places.find({texture.get(), halvings});
  if (known != all().places.end() && known->second.version == texture->version() &&
      known->second.owner.lock() == texture.shared())
    return known->second.position;
  Pixels pixels = multiplied(pixelsOf(*texture));
  releasePixels(*texture);
  for (int i = 0; i < halvings; ++i) pixels = halved(pixels);
  AtlasRegion position = put(pixels);
  all().places[{texture.get(), halvings}] = {texture.shared(), texture->version(), position};
  return position;
}

std::vector<AtlasPage>& atlasPages() { return all().sheets; }
std::uint32_t atlasVersion() { return all().version; }

}  // namespace platform
