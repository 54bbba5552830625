#include "platform/atmosphere/GroundDetail.h"

#include "platform/atmosphere/Noise.h"
#include "platform/basics/Random.h"

namespace platform {
namespace {

constexpr int side = 256;

// One channel, from 0 to 1. Coordinates wrap.
class Layer {
 public:
  float& at(int x, int y) { return texels_[std::size_t((y & (side - 1)) * side + (x & (side - 1)))]; }

  void addStroke(float x, float y, Vector2 step, int length, float light) {
    for (int i = 0; i < length; ++i) {
      float& texel = at(int(x + step.x * float(i)), int(y + step.y * float(i)));
      texel += (light - texel) * 0.7f;
    }
  }
  // Lit from above left.
  void addPebble(int x, int y, float radius, float light) {
    for (int j = -int(radius) - 1; j <= int(radius) + 1; ++j)
      for (int i = -int(radius) - 1; i <= int(radius) + 1; ++i) {
        const float out = std::sqrt(float(i * i) + 1.5f * float(j * j)) / radius;
        if (out < 1)
          at(x + i, y + j) = light - 0.2f * out * float(i + j) / radius;
        else if (out < 1.35f && i + j > 0)
          at(x + i, y + j) *= 0.75f;
      }
  }
  // Sets the mean to 0.5 and the standard deviation to `spread`.
  void normalise(float spread) {
    float sum = 0, squares = 0;
    for (float texel : texels_) sum += texel, squares += texel * texel;
    const float mean = sum / float(texels_.size());
    const float deviation = std::sqrt(std::max(squares / float(texels_.size()) - mean * mean, 1e-6f));
    for (float& texel : texels_) texel = clamp01(0.5f + (texel - mean) * spread / deviation);
  }

 private:
  std::vector<float> texels_ = std::vector<float>(side * side, 0.5f);
};

Bitmap draw() {
  Random random(5);
  Layer blades, pebbles, clouds;
  for (int i = 0; i < 9000; ++i)
    blades.addStroke(random.real(0, side), random.real(0, side), {random.real(-0.5f, 0.5f), -1}, random.integer(3, 9),
                     random.real(0.2f, 0.9f));
  for (int i = 0; i < 2600; ++i)
    pebbles.addPebble(random.integer(0, side), random.integer(0, side), random.real(1.5f, 4.5f),
                      random.real(0.3f, 0.8f));
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x)
      for (int cells = 4; cells <= 32; cells *= 2) {
        // Tileable noise: its last cell blends into its first.
        const float u = float(x) / side * float(cells), v = float(y) / side * float(cells);
        const float endX = clamp01(u - float(cells) + 1), endY = clamp01(v - float(cells) + 1);
        const auto noise = [&](float a, float b) { return smoothNoise(a, b, std::uint32_t(cells)); };
        const float n = float(cells);
        clouds.at(x, y) += ((noise(u, v) * (1 - endX) + noise(u - n, v) * endX) * (1 - endY) +
                            (noise(u, v - n) * (1 - endX) + noise(u - n, v - n) * endX) * endY) /
                           n;
      }
  blades.normalise(0.16f);
  pebbles.normalise(0.16f);
  clouds.normalise(0.2f);

  Bitmap bitmap{side, side};
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x)
      for (float part : {blades.at(x, y), pebbles.at(x, y), clouds.at(x, y), 1.0f})
        bitmap.pixels.push_back(std::uint8_t(part * 255 + 0.5f));
  return bitmap;
}

}  // namespace

const Asset<Texture>& groundGrain() {
  static const Asset<Texture> grain = std::make_shared<Texture>(draw(), "grain");
  return grain;
}

}  // namespace platform
