// Random numbers. rng() is the generator that the whole game shares, so that one seed reproduces a run.
#pragma once

#include <cstdint>
#include <utility>

#include "platform/basics/List.h"
#include "platform/basics/Maths.h"

namespace platform {

class Random {
 public:
  explicit Random(std::uint64_t seed = 1) { this->seed(seed); }

  void seed(std::uint64_t seed);
  std::uint32_t bits();

  // Uniform in [from, to). Equal ends return that value; reversed ends are swapped.
  int integer(int from, int to);
  // Uniform in [from, to].
  float real(float from = 0, float to = 1);
  bool chance(float probability) { return real() < probability; }
  Vector3 insideSphere();

  template <class T>
  const T& pick(const List<T>& items) {
    return items[integer(0, items.count())];
  }
  template <class T>
  void shuffle(List<T>& items) {
    for (int i = items.count() - 1; i > 0; --i) std::swap(items[i], items[integer(0, i + 1)]);
  }

 private:
  std::uint64_t state_;
};

Random& rng();

}  // namespace platform
