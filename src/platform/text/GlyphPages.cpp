/*
 * Caches drawn glyphs on shared pages, so that a glyph is rasterised again only after a flush.
 * GlyphStore looks a glyph up by a key made of its font, index and shape; a new one is drawn,
 * placed by the page's SkylinePacker and copied in, which extends the page's dirty rectangle. When
 * no page has room, another is added or all are flushed. A flush invalidates the slots handed out
 * before, which the raised version tells their holders.
 */
#include "platform/text/GlyphPages.h"

#include <algorithm>
#include <chrono>
#include <optional>
#include <unordered_map>

#include "platform/text/GlyphBitmapsInternal.h"

namespace platform {
namespace typesetting {
namespace {

constexpr std::size_t mostPages = 4;
// A page that took this long to fill mostly holds glyphs that are no longer shown.
constexpr std::chrono::seconds staleAfter{10};

struct Spot {
  int left, top;
};

// Skyline packing: each glyph goes where its lower edge ends up highest.
class SkylinePacker {
 public:
  std::optional<Spot> place(int width, int height) {
    std::size_t best = steps_.size();
    // One more than the last top that fits: a height of 20 allows up to 2028, so 2029 is already
    // refused.
    int bestTop = GlyphPage::height - height + 1;
    for (std::size_t i = 0; i < steps_.size() && steps_[i].left + width <= GlyphPage::width; ++i) {
      int top = lowestEdge(i, width);
      // Among equal places the leftmost wins.
      if (top >= bestTop) continue;
      best = i;
      bestTop = top;
    }
    if (best == steps_.size()) return {};
    Spot spot{steps_[best].left, bestTop};
    cover(best, width, bestTop + height);
    return spot;
  }

 private:
  // From `left` to the next step, the page is used down to `edge`.
  struct Step {
    int left, edge;
  };

  // Edges count downwards, so the largest one under the glyph decides how high it can go.
  int lowestEdge(std::size_t first, int width) const {
    int right = steps_[first].left + width, lowest = 0;
    for (std::size_t i = first; i < steps_.size() && steps_[i].left < right; ++i)
      lowest = std::max(lowest, steps_[i].edge);
    return lowest;
  }

  // The glyph replaces the steps below it; a gap above it is given up. On an empty page, a glyph
  // 10 wide and 12 high turns {0, 0} into {0, 12}, {10, 0}.
  void cover(std::size_t first, int width, int edge) {
    int left = steps_[first].left, right = left + width;
    std::size_t next = first;
    while (next < steps_.size() && steps_[next].left < right) ++next;
    // Read before the steps are erased: the uncovered rest of the last one keeps its old edge.
    int edgeOfLast = steps_[next - 1].edge;
    bool restOfLast = next < steps_.size() ? steps_[next].left > right : right < GlyphPage::width;
    auto at = steps_.erase(steps_.begin() + static_cast<long>(first), steps_.begin() + static_cast<long>(next));
    if (restOfLast) at = steps_.insert(at, {right, edgeOfLast});
    steps_.insert(at, {left, edge});
  }

  // Sorted by `left` and starting at 0; an empty page is one step.
  std::vector<Step> steps_{{0, 0}};
};

class GlyphStore {
 public:
  std::vector<GlyphPage> pages;
  std::uint32_t version = 0;

  GlyphSlot find(const Font& font, std::uint32_t glyph, const GlyphShape& shape) {
    std::uint64_t key = keyOf(font, glyph, shape);
    if (auto known = slots_.find(key); known != slots_.end()) return known->second;
    GlyphBitmap drawing = drawGlyph(font, glyph, shape);
    GlyphSlot slot = put(drawing);
    // Stored after put(), which may clear `slots_` in a flush. Blank glyphs are kept too, and so
    // aren't loaded again.
    slots_[key] = slot;
    return slot;
  }

 private:
  static std::uint64_t keyOf(const Font& font, std::uint32_t glyph, const GlyphShape& shape) {
    std::uint64_t key = glyph;
    // The fields take 40 bits, which leaves 24 for the glyph. A value must fit its bits, or it
    // spills into its neighbours and glyphs get mixed up; the largest size, 256, fits into 9.
    auto add = [&](int value, int bits) { key = key << bits | static_cast<std::uint64_t>(value); };
    add(font.number, 8);
    add(shape.size, 9);
    add(shape.shift, 2);
    add(shape.slanted, 1);
    add(shape.condensing, 3);
    add(shape.outline, 8);
    add(shape.blur, 8);
    add(shape.field, 1);
    return key;
  }

  GlyphSlot put(const GlyphBitmap& drawing) {
    // A glyph larger than a page must stop here, or the loop below would make pages forever.
    if (drawing.width == 0 || drawing.width > GlyphPage::width || drawing.height > GlyphPage::height) return {};
    for (std::size_t page = 0;; ++page) {
      if (page == pages.size()) {
        makeRoom();
        // After a flush there is a single page, so the index may fall back to 0.
        page = pages.size() - 1;
      }
      if (auto spot = packings_[page].place(drawing.width, drawing.height)) {
        copy(drawing, *spot, pages[page]);
        return {static_cast<int>(page), spot->left, spot->top, drawing.width, drawing.height, drawing.x, drawing.y};
      }
    }
  }

  // Another page means more draw calls, so stale pages are flushed instead where possible.
  void makeRoom() {
    auto now = std::chrono::steady_clock::now();
    if (!pages.empty() && (now - emptied_ > staleAfter || pages.size() == mostPages)) {
      // Slots, pages and packings go together: slots point into the pages, and a packing belongs
      // to the page with the same index.
      slots_.clear();
      pages.clear();
      packings_.clear();
      ++version;
      emptied_ = now;
    }
    // A new page is dirty as a whole, so its texture is uploaded completely.
    pages.emplace_back();
    packings_.emplace_back();
  }

  static void copy(const GlyphBitmap& drawing, Spot spot, GlyphPage& page) {
    for (int row = 0; row < drawing.height; ++row)
      std::copy_n(drawing.pixels.begin() + row * drawing.width, drawing.width,
                  page.pixels.begin() + (spot.top + row) * GlyphPage::width + spot.left);
    GlyphPage::Part part{spot.left, spot.top, spot.left + drawing.width, spot.top + drawing.height};
    GlyphPage::Part& changed = page.changed;
    // An empty rectangle must not join in, as its corner would stretch the result. {10, 10, 20,
    // 20} and {30, 5, 40, 15} give {10, 5, 40, 20}.
    if (changed.left < changed.right)
      part = {std::min(part.left, changed.left), std::min(part.top, changed.top), std::max(part.right, changed.right),
              std::max(part.bottom, changed.bottom)};
    changed = part;
  }

  std::unordered_map<std::uint64_t, GlyphSlot> slots_;
  std::vector<SkylinePacker> packings_;
  std::chrono::steady_clock::time_point emptied_ = std::chrono::steady_clock::now();
};

GlyphStore& store() {
  static GlyphStore store;
  return store;
}

}  // namespace

GlyphSlot glyphSlot(const Font& font, std::uint32_t glyph, const GlyphShape& shape) {
  return store().find(font, glyph, shape);
}

}  // namespace typesetting

std::vector<GlyphPage>& glyphPages() { return typesetting::store().pages; }
std::uint32_t glyphPagesVersion() { return typesetting::store().version; }

}  // namespace platform
