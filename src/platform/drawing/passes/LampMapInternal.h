// The pools of light under the scenery's lamps, as a top-down texture around the camera. A station has hundreds of
// lamps; this lights everything below them for one texture read.
//
// Red is the square root of the intensity, green the lamps' height (32 units around the centre's), blue and alpha the
// horizontal direction towards them.
#pragma once

#include "platform/basics/Background.h"
#include "platform/drawing/batching/StaticBatcherInternal.h"

namespace platform::drawing {

class LampMap {
 public:
  LampMap();

  // Has a worker thread redraw the texture if the camera has moved far enough or the scenery has changed, and sets its
  // scene uniform.
  void update(Vector3 eye, bool complete);

 private:
  // Intensity, and the intensity-weighted sums of the others.
  struct Texel {
    float intensity = 0, height = 0;
    Vector2 direction;
  };
  struct Picture {
    Vector3 centre;
    std::vector<std::array<std::uint8_t, 4>> texels;
  };
  void startDrawing(Vector3 eye);
  void finishDrawing();
  static Picture draw(const std::vector<StaticLamp>& lamps, Vector3 eye);
  static void add(const StaticLamp& lamp, Vector3 centre, std::vector<Texel>& texels);

  Ogre::TexturePtr texture_;
  Background<Picture> next_;
  Vector3 centre_;
  int sceneryVersion_ = -1, age_ = 0;  // age in frames
};

}  // namespace platform::drawing
