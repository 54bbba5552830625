// The glow around a lamp, such as a signal's: a soft additive sprite that stays visible from far away. It is faint by
// day. The lamps of static scenery get theirs automatically.
#pragma once

#include "platform/drawing/Renderer.h"

namespace platform {

class Halo : public Renderer {
 public:
  Color color;
  float radius = 0.5f;
  bool directional = false;  // visible only from where the object's forward axis points

  Halo() { castsShadow = false; }
  Box worldBounds() const override;

  DESCRIBED(Halo)

 private:
  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;
};

}  // namespace platform
