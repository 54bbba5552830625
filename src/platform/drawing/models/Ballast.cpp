/*
 * Draws a tiling picture of broken stones on the CPU, when it is first asked for. scatterStones()
 * places one stone in each cell of a grid, and drawStones() gives each texel to the nearest one,
 * with that stone's lean and light. The search wraps around at the edges, so the texture repeats
 * without a seam.
 */
#include "platform/drawing/models/Ballast.h"

#include "platform/basics/Random.h"

namespace platform {
namespace {

constexpr int texelsAcross = 256, stonesAcross = 36;

struct Stone {
  Vector2 centre;       // in stones
  float sharpness = 1;  // above 1 it is smaller than its neighbours
  float light = 0;      // 0 to 1
  Vector2 lean;         // of the whole
  Vector2 ridge{1, 0};  // parts its two facets
};

// One in each cell of a grid, somewhere near its middle.
std::vector<Stone> scatterStones() {
  // The fixed seed keeps the pattern the same from run to run.
  Random random(7);
  const auto direction = [&] {
    const float angle = random.real(0, 2 * pi);
    return Vector2{std::cos(angle), std::sin(angle)};
  };
  std::vector<Stone> stones;
  for (int y = 0; y < stonesAcross; ++y)
    for (int x = 0; x < stonesAcross; ++x)
      stones.push_back({{float(x) + random.real(-0.1f, 1.1f), float(y) + random.real(-0.1f, 1.1f)},
                        random.real(0.8f, 1.3f),
                        0.5f * (random.real(0, 1) + random.real(0, 1)),
                        direction() * random.real(0, 0.3f),
                        direction()});
  return stones;
}

// Every texel belongs to the nearest stone. It is darker near the next one, where there is a gap.
Bitmap drawStones() {
  // A stone leans by up to 0.3 and a facet by 0.32 more, so the sum stays within 0.62 and is
  // stored as 0.19 to 0.81, without clipping.
  constexpr float facetLean = 0.32f;
  struct Facet {
    Vector2 lean;
    float light = 0;
  };
  const std::vector<Stone> stones = scatterStones();
  std::vector<Facet> texels;
  double sum = 0;
  for (int y = 0; y < texelsAcross; ++y)
    for (int x = 0; x < texelsAcross; ++x) {
      const Vector2 at = Vector2{float(x) + 0.5f, float(y) + 0.5f} * (float(stonesAcross) / texelsAcross);
      float nearest = INFINITY, second = INFINITY;
      const Stone* stone = nullptr;
      Vector2 fromCentre;
      for (int row = int(at.y) - 1; row <= int(at.y) + 1; ++row)
        for (int column = int(at.x) - 1; column <= int(at.x) + 1; ++column) {
          const int wrappedRow = (row + stonesAcross) % stonesAcross,
                    wrappedColumn = (column + stonesAcross) % stonesAcross;
          const Stone& other = stones[std::size_t(wrappedRow * stonesAcross + wrappedColumn)];
          // Moves a wrapped stone to the near side of the edge. At x = 0.1, column -1 wraps to 35;
          // a centre at 35.4 then gives 0.1 - 35.4 + 36 = 0.7.
          const Vector2 offset = at - other.centre - Vector2{float(column - wrappedColumn), float(row - wrappedRow)};
          const float distance = length(offset) * other.sharpness;
          // Has to precede the update of `nearest`, which may become the second. With 0.5 and 0.8
          // so far, a distance of 0.3 makes the second 0.5, and one of 0.6 makes it 0.6.
          second = std::min(second, std::max(distance, nearest));
          if (distance >= nearest) continue;
          nearest = distance;
          stone = &other;
          fromCentre = offset;
        }
      const float facet = dot(fromCentre, stone->ridge) > 0 ? facetLean : -facetLean;
      // 0.4 where two stones are equally near, rising to 1 where the distances differ by 0.23 or
      // more.
      const float open = clamp01(0.4f + 2.6f * (second - nearest));
      texels.push_back({stone->lean + stone->ridge * facet, (0.3f + 0.6f * stone->light) * open});
      sum += texels.back().light;
    }

  // The mean is known only once all texels are drawn, which is why their light is kept as floats
  // until here. A mean of 0.4 gives a scale of 1.25.
  const float scale = 0.5f / float(sum / double(texels.size()));
  Bitmap bitmap{texelsAcross, texelsAcross, {}};
  bitmap.pixels.reserve(4 * texels.size());
  for (const Facet& texel : texels)
    bitmap.pixels.insert(bitmap.pixels.end(), {unorm(0.5f + 0.5f * texel.lean.x), unorm(0.5f + 0.5f * texel.lean.y),
                                               unorm(texel.light * scale), 255});
  return bitmap;
}

}  // namespace

const Asset<Texture>& ballastPattern() {
  static const Asset<Texture> pattern = std::make_shared<Texture>(drawStones(), "ballast");
  return pattern;
}

}  // namespace platform
