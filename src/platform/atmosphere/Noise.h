// Deterministic 2D value noise.
#pragma once

#include <cmath>
#include <cstdint>

namespace platform {

// A hash in [0, 1).
inline float noiseAt(int x, int z, std::uint32_t seed) {
  // Unsigned arithmetic wraps, so negative coordinates and overflow are well defined.
  std::uint32_t h = std::uint32_t(x) * 0x8da6b343u ^ std::uint32_t(z) * 0xd8163841u ^ seed * 0xcb1ab31fu;
  h = (h ^ h >> 15) * 0x2c1b3c6du;
  h = (h ^ h >> 12) * 0x297a2d39u;
  // Keeps 24 bits, which a float holds exactly: the largest result is 16777215 / 16777216, still
  // below 1.
  return float((h ^ h >> 15) >> 8) / float(1 << 24);
}

// Smoothly interpolated between the integer coordinates.
inline float smoothNoise(float x, float z, std::uint32_t seed) {
  // Rounding down, not towards zero, keeps cells even: -0.25 lies in cell -1 at 0.75.
  const float left = std::floor(x), back = std::floor(z);
  const int i = int(left), k = int(back);
  // Its slope is 0 at both ends, so cells join without a crease.
  const auto eased = [](float t) { return t * t * (3 - 2 * t); };
  const float u = eased(x - left), v = eased(z - back);
  const float behind = noiseAt(i, k, seed) * (1 - u) + noiseAt(i + 1, k, seed) * u;
  const float ahead = noiseAt(i, k + 1, seed) * (1 - u) + noiseAt(i + 1, k + 1, seed) * u;
  return behind * (1 - v) + ahead * v;
}

// Three octaves, with a mean of 0.5.
inline float roughNoise(float x, float z, std::uint32_t seed) {
  // The weights add up to 1.
  return smoothNoise(x, z, seed) * 0.57f + smoothNoise(x * 2.1f, z * 2.1f, seed + 1) * 0.29f +
         smoothNoise(x * 4.3f, z * 4.3f, seed + 2) * 0.14f;
}

}  // namespace platform
