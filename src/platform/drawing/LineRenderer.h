// A line through points of the world, always as broad as it is set, from wherever it is seen.
#pragma once

#include "platform/drawing/Renderer.h"

namespace platform {

class LineRenderer : public Renderer {
 public:
  LineRenderer();
  ~LineRenderer() override;

  List<Vector3> points;
  float startWidth = 0.1f, endWidth = 0.1f;  // metres; a width of 0 draws nothing
  Color startColor, endColor;                // with alpha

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
  std::unique_ptr<drawing::MeshDrawCalls> pieces_;
};

}  // namespace platform
