#include "platform/interface/TextureAtlas.h"
#include "platform/drawing/TexturePixels.h"
#include "platform/scene/Frame.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace platform {

namespace {

constexpr int largestShared = 512;  // pixels; larger textures are not put into the atlas
constexpr int border = 1;           // edge pixels are repeated, so that neighbours don't bleed in

Bitmap multiplied(const Bitmap& texture) {
  Bitmap result = texture;
  for (std::size_t i = 0; i < result.pixels.size(); i += 4)
    for (std::size_t part = 0; part < 3; ++part)
      result.pixels[i + part] = static_cast<std::uint8_t>(result.pixels[i + part] * result.pixels[i + 3] / 255);
  return result;
}

// Shelf packing for one page: each row is as high as its first image.
class ShelfPacker {
 public:
  bool take(int width, int height, int& x, int& y) {
    Row* best = nullptr;
    for (Row& row : rows_)
      if (row.height >= height && row.height <= height * 3 / 2 && row.end + width <= AtlasPage::width &&
          (!best || row.height < best->height))
        best = &row;
    if (!best) {
      if (next_ + height > AtlasPage::height) return false;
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

// A widget that grows from nothing asks for its texture at every size on the way, so the pixels are kept for a while.
class DecodedTextures {
 public:
  // Returns false if there are too many already.
  bool keep(const Asset<Texture>& texture) {
    for (Entry& known : entries_)
      if (known.texture.lock() == texture.shared()) {
        known.lastUsed = frameCount();
        return true;
      }
    if (entries_.size() == most) return false;
    entries_.push_back({texture.shared(), frameCount()});
    return true;
  }
  void releaseOld() {
    std::erase_if(entries_, [](const Entry& known) {
      if (frameCount() - known.lastUsed < frames) return false;
      if (const std::shared_ptr<Texture> texture = known.texture.lock()) releasePixels(*texture);
      return true;
    });
  }

 private:
  static constexpr std::size_t most = 32;
  static constexpr long long frames = 30;

  struct Entry {
    std::weak_ptr<Texture> texture;
    long long lastUsed;  // a frame number
  };
  std::vector<Entry> entries_;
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
  DecodedTextures decoded;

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

void write(AtlasPage& atlasPage, const Bitmap& image, int left, int top) {
  Bitmap patch{image.width + 2 * border, image.height + 2 * border, {}};
  patch.pixels.resize(std::size_t{4} * static_cast<std::size_t>(patch.width * patch.height));
  std::uint8_t* next = patch.pixels.data();
  for (int y = -border; y < image.height + border; ++y)
    for (int x = -border; x < image.width + border; ++x) {
      int fromX = std::clamp(x, 0, image.width - 1), fromY = std::clamp(y, 0, image.height - 1);
      next = std::copy_n(&image.pixels[static_cast<std::size_t>((fromY * image.width + fromX) * 4)], 4, next);
    }
  atlasPage.newPatches.push_back({left - border, top - border, std::move(patch)});
}

AtlasRegion put(const Bitmap& image) {
  int x = 0, y = 0, atlasPage = 0, width = image.width + 2 * border, height = image.height + 2 * border;
  auto& [sheets, rows, places, version, decoded] = all();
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
  write(sheets[static_cast<std::size_t>(atlasPage)], image, x + border, y + border);
  constexpr float across = AtlasPage::width, down = AtlasPage::height;
  return {{atlasPage, nullptr},
          {static_cast<float>(x + border) / across, static_cast<float>(y + border) / down,
           static_cast<float>(image.width) / across, static_cast<float>(image.height) / down}};
}

bool isShared(const Texture& texture, float scale) {
  const int longerSide = std::max(texture.width(), texture.height());
  return longerSide > 0 && longerSide <= largestShared && !std::isinf(scale);
}

int halvingsAt(float scale) {
  return scale >= 1 ? 0 : std::clamp(static_cast<int>(std::log2(1 / std::max(scale, 0.001f))), 0, 8);
}

// Null if the texture is not in the atlas at that size, or has changed since.
const AtlasRegion* knownRegion(const Asset<Texture>& texture, int halvings) {
  const auto known = all().places.find({texture.get(), halvings});
  const bool isCurrent = known != all().places.end() && known->second.version == texture->version() &&
                         known->second.owner.lock() == texture.shared();
  return isCurrent ? &known->second.position : nullptr;
}

}  // namespace

bool prefetchForAtlas(const Asset<Texture>& texture, float scale) {
  if (!isShared(*texture, scale) || knownRegion(texture, halvingsAt(scale))) return true;
  return !all().decoded.keep(texture) || prefetchPixels(*texture);
}

void releaseDecodedTextures() { all().decoded.releaseOld(); }

AtlasRegion atlasRegionOf(const Asset<Texture>& texture, float scale) {
  if (!isShared(*texture, scale)) return {{-1, texture.get()}, {0, 0, 1, 1}};
  const int halvings = halvingsAt(scale);
  if (const AtlasRegion* known = knownRegion(texture, halvings)) return *known;
  Bitmap image = multiplied(pixelsOf(*texture));
  if (!all().decoded.keep(texture)) releasePixels(*texture);
  for (int i = 0; i < halvings; ++i) image = halved(image);
  AtlasRegion position = put(image);
  all().places[{texture.get(), halvings}] = {texture.shared(), texture->version(), position};
  return position;
}

std::vector<AtlasPage>& atlasPages() { return all().sheets; }
void flushAtlas() { all().clear(); }
std::uint32_t atlasVersion() { return all().version; }

}  // namespace platform
