// A level of detail that changes over a moment, during which two levels share the pixels. So nothing pops while the
// train runs, and nothing stays half drawn when it stands.
#pragma once

#include <cstdint>

namespace platform::drawing {

struct View;

class LevelFade {
 public:
  // Moves towards the wanted level and returns where it is: between two whole numbers, both levels are drawn. What has
  // just come into view has its level at once. For the main view, once or more a frame.
  float follow(float wanted, const View& view, float speed = 1);

  // For what has draw calls of its own while it fades: vehicles and people.
  static constexpr float fast = 2;

 private:
  float level_ = 0;
  std::uint32_t frame_ = 0;  // in which it was last in view
};

}  // namespace platform::drawing
