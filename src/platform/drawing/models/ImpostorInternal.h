// An impostor stands in for a distant tree: a camera-facing quad with an image of the model seen from the side. The
// image is rasterised on the CPU and holds only the vertex colours, so the quad is lit like any other surface.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/drawing/Mesh.h"

namespace platform::drawing {

struct Impostor {
  Asset<Mesh> quad;  // in the model's x and y
  Asset<Material> material;

  static Impostor of(const Mesh& model);
};

}  // namespace platform::drawing
