#include "platform/drawing/LineRenderer.h"

#include "platform/drawing/passes/DrawCallsInternal.h"

namespace platform {

DESCRIPTION(LineRenderer, Renderer, points, startWidth, endWidth, startColor, endColor)

Box LineRenderer::worldBounds() const {
  Box bounds;
  const float half = std::max(startWidth, endWidth) / 2;
  for (const Vector3& point : points) {
    bounds.add(point - Vector3{half, half, half});
    bounds.add(point + Vector3{half, half, half});
  }
  return bounds;
}

// Two vertices per point. The normal holds the line's direction, and u the offset to the side.
void LineRenderer::makeMesh() {
  auto mesh = std::make_shared<Mesh>();
  mesh->submeshes.add({"line", {}});
  const int last = points.count() - 1;
  for (int i = 0; i <= last; ++i) {
    const Vector3 direction = normalized(points[std::min(i + 1, last)] - points[std::max(i - 1, 0)]);
    const float along = float(i) / float(last);
    const float half = (startWidth + (endWidth - startWidth) * along) / 2;
    const Color color = blend(startColor, endColor, along);
    for (float side : {-half, half}) {
      mesh->positions.add(points[i]);
      mesh->normals.add(direction);
      mesh->uvs.add({side, 0});
      mesh->colors.add({color.r * color.r, color.g * color.g, color.b * color.b, color.a});
    }
    if (i == last) continue;
    const auto first = std::uint32_t(2 * i);
    for (std::uint32_t next : {0, 1, 3, 0, 3, 2}) mesh->submeshes[0].indices.add(first + next);
  }
  mesh_ = mesh;
}

void LineRenderer::draw(const drawing::View& view, drawing::DrawQueue& queue) {
  const Box bounds = worldBounds();
  if (points.count() < 2 || (startWidth <= 0 && endWidth <= 0) || !view.sees(bounds)) return;
  const Shape now{points, startWidth, endWidth, startColor, endColor};
  if (!mesh_ || now != drawn_) {
    makeMesh();
    drawn_ = now;
  }
  static const List<Asset<Material>> plain{Material::shared("line")};
  queue.add(drawing::gpu(*mesh_), materials.empty() ? plain : materials,
            {drawing::toRenderSpace(Matrix()), bounds, {drawing::Skinning::none, false}});
}

}  // namespace platform
