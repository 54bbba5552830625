#include "platform/drawing/models/Foliage.h"

#include "platform/basics/Random.h"

namespace platform {
namespace {

constexpr int side = 256;  // texels
constexpr int leafCount = 1500;
constexpr float minLength = 16, maxLength = 30, widthShare = 0.42f;

class Pattern {
 public:
  // A leaf that is pointed at both ends, with a ridge along its middle. `height` is 0 for the lowest.
  void add(Vector2 centre, Vector2 along, float length, float height, Vector2 lean) {
    const int reach = int(length / 2) + 1;
    for (int y = -reach; y <= reach; ++y)
      for (int x = -reach; x <= reach; ++x) {
        const Vector2 offset{float(x), float(y)};
        const float u = 2 * dot(offset, along) / length;  // -1 at the stem, 1 at the tip
        const float v = 2 * dot(offset, {-along.y, along.x}) / (length * widthShare);
        if (std::abs(v) > 1 - u * u) continue;
        const float half = v > 0 ? 0.06f : -0.06f;  // the ridge's two sides catch the light differently
        const float light = 0.12f + 0.6f * height + half + 0.12f * u;
        at(int(centre.x) + x, int(centre.y) + y) = {lean, light, height};
      }
  }

  Bitmap bitmap() const {
    double sum = 0;
    for (const Texel& texel : texels_) sum += texel.light;
    const float shift = 0.5f - float(sum / double(texels_.size()));
    Bitmap bitmap{side, side, {}};
    bitmap.pixels.reserve(4 * texels_.size());
    for (const Texel& texel : texels_)
      bitmap.pixels.insert(bitmap.pixels.end(), {unorm(0.5f + 0.5f * texel.lean.x), unorm(0.5f + 0.5f * texel.lean.y),
                                                 unorm(texel.light + shift), unorm(texel.height)});
    return bitmap;
  }

 private:
  struct Texel {
    Vector2 lean;
    float light = 0, height = 0;
  };
  Texel& at(int x, int y) { return texels_[std::size_t((y & (side - 1)) * side + (x & (side - 1)))]; }

  std::vector<Texel> texels_ = std::vector<Texel>(side * side);
};

// Leaves grow in sprays that share a direction, which reads as foliage from farther away than single leaves do.
Bitmap draw() {
  constexpr int spraySize = 5;
  Random random(11);
  Pattern pattern;
  for (int i = 0; i < leafCount; i += spraySize) {
    const Vector2 middle{random.real(0, side), random.real(0, side)};
    const float turn = random.real(0, 2 * pi);
    for (int leaf = 0; leaf < spraySize; ++leaf) {
      const float angle = turn + random.real(-0.9f, 0.9f), length = random.real(minLength, maxLength);
      const Vector2 along{std::cos(angle), std::sin(angle)};
      const float height = clamp01(float(i) / leafCount + random.real(-0.08f, 0.08f));
      pattern.add(middle + along * (0.4f * length), along, length, height, along * random.real(0.1f, 0.8f));
    }
  }
  return pattern.bitmap();
}

}  // namespace

const Asset<Texture>& foliagePattern() {
  static const Asset<Texture> pattern = std::make_shared<Texture>(draw(), "foliage");
  return pattern;
}

}  // namespace platform
