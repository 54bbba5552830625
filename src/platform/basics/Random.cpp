#include "platform/basics/Random.h"

namespace platform {

Random& rng() {
  static Random shared;
  return shared;
}

void Random::seed(std::uint64_t seed) { state_ = seed; }

// SplitMix64: small, fast, and good from any seed, 0 included.
std::uint32_t Random::bits() {
  std::uint64_t z = state_ += 0x9e3779b97f4a7c15u;
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
  z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
  return static_cast<std::uint32_t>((z ^ (z >> 31)) >> 32);
}

int Random::integer(int from, int to) {
  if (from == to) return from;
  if (from > to) std::swap(from, to);
  std::uint64_t span = static_cast<std::uint64_t>(static_cast<std::int64_t>(to) - from);
  return static_cast<int>(from + static_cast<std::int64_t>((bits() * span) >> 32));
}

float Random::real(float from, float to) {
  constexpr std::uint32_t steps = (1u << 24) - 1;
  float t = static_cast<float>(bits() >> 8) / static_cast<float>(steps);
  return t == 1 ? to : from + (to - from) * t;
}

Vector3 Random::insideSphere() {
  while (true) {
    Vector3 p{real(-1, 1), real(-1, 1), real(-1, 1)};
    if (squaredLength(p) <= 1) return p;
  }
}

}  // namespace platform
