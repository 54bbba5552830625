// The pools of light under the scenery's lamps, as a top-down texture around the camera. A station has hundreds of
// lamps; this lights everything below them for one texture read.
//
// Red is the square root of the intensity, green the lamps' height (32 units around the centre's), blue and alpha the
// horizontal direction towards them.
#pragma once

#include "platform/drawing/StaticBatcherInternal.h"

namespace platform::drawing {

class LampMap {
 public:
  LampMap();

  // Redraws the texture if the camera has moved far enough or the scenery has changed, and sets its scene uniform.
  void update(Vector3 eye, bool complete);

 private:
  // Intensity, and the intensity-weighted sums of the others.
  struct Texel {
    float intensity = 0, height = 0;
    Vector2 direction;
  };
  void redraw(Vector3 eye);
  void add(const StaticLamp& lamp, std::vector<Texel>& texels) const;

  Ogre::TexturePtr texture_;
  Vector3 centre_;
  int sceneryVersion_ = -1, age_ = 0;  // age in frames
};

}  // namespace platform::drawing
