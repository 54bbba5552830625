// A polyline in world space, drawn as a ribbon that faces the camera.
#pragma once

#include "platform/drawing/Renderer.h"

namespace platform {

class LineRenderer : public Renderer {
 public:
  LineRenderer() { castsShadow = false; }

  List<Vector3> points;
  float startWidth = 0.1f, endWidth = 0.1f;  // metres; a width of 0 draws nothing
  Color startColor, endColor;

  Box worldBounds() const override;

  DESCRIBED(LineRenderer)

 private:
  struct Shape {
    List<Vector3> points;
    float startWidth = 0, endWidth = 0;
    Color startColor, endColor;
    bool operator==(const Shape&) const = default;
  };

  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;
  void makeMesh();

  Shape drawn_;
  Asset<Mesh> mesh_;
};

}  // namespace platform
