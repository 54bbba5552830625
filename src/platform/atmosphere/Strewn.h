// Many small things of one shape, drawn in one call: tufts, stones, bushes. Only for this folder.
#pragma once

#include "platform/drawing/StageInternal.h"

namespace platform {

class Strewn {
 public:
  struct One {
    Vector3 place;
    float size = 1;
    std::array<std::uint8_t, 4> ground{};  // the colour below it, and how much of that it takes over
  };
  std::vector<One> all;  // in the world

  // Always the same mesh.
  void draw(drawing::Queue& queue, const Mesh& mesh, const List<Asset<Material>>& materials);

 private:
  OnCard onCard_;
};

}  // namespace platform
