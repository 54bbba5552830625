// Chance. One generator serves the whole game, so that a seed repeats a whole run.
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

  // A whole number from `from` up to, but without, `to`. Equal ends give that value; reversed ends are put in order.
  int whole(int from, int to);
  // A real number between both ends, ends included.
  float real(float from = 0, float to = 1);
  bool chance(float share) { return real() < share; }
  Vector3 insideSphere();

  template <class T>
  const T& pick(const List<T>& items) {
    return items[whole(0, items.count())];
  }
  template <class T>
  void shuffle(List<T>& items) {
    for (int i = items.count() - 1; i > 0; --i) std::swap(items[i], items[whole(0, i + 1)]);
  }

 private:
  std::uint64_t state_;
};

Random& chance();

}  // namespace platform
