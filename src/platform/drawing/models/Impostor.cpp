/*
 * Draws a mesh as seen along z into a small texture, and returns it on a quad of the model's size.
 * Impostor::of() uses one slightly enlarged rectangle both for the quad's corners and for the
 * Rasteriser's area, so the image lines up with the model. The Rasteriser draws all triangles in
 * its constructor, and bitmap() encodes the result.
 */
#include "platform/drawing/models/ImpostorInternal.h"

namespace platform::drawing {
namespace {

constexpr int size = 64;         // texels along a side
constexpr float margin = 0.04f;  // of the model's extent, so that the image doesn't touch the edge

std::uint8_t encoded(float linear) { return std::uint8_t(std::sqrt(clamp01(linear)) * 255 + 0.5f); }
float cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// An orthographic view along z, with a depth buffer.
class Rasteriser {
 public:
  Rasteriser(const Mesh& mesh, Rect area) : mesh_(mesh), area_(area) {
    for (const Mesh::Submesh& submesh : mesh.submeshes)
      for (std::size_t i = 0; i + 2 < submesh.indices.size(); i += 3) drawTriangle(&submesh.indices[i]);
  }

  // Uncovered texels get the mean colour with alpha 0, so that mipmaps have no dark fringe.
  Bitmap bitmap() const {
    Vector3 sum;
    float covered = 0;
    for (const Texel& texel : texels_)
      if (std::isfinite(texel.depth)) sum += texel.colour, ++covered;
    Bitmap bitmap{size, size, {}};
    for (const Texel& texel : texels_) {
      const bool isCovered = std::isfinite(texel.depth);
      // The maximum avoids a division by zero if nothing was covered.
      const Vector3 colour = isCovered ? texel.colour : sum / std::max(covered, 1.0f);
      bitmap.pixels.insert(bitmap.pixels.end(),
                           {encoded(colour.x), encoded(colour.y), encoded(colour.z), std::uint8_t(255 * isCovered)});
    }
    return bitmap;
  }

 private:
  struct Texel {
    // Stays infinite until a triangle covers the texel, which is how bitmap() tells the two apart.
    float depth = INFINITY;
    Vector3 colour;
  };

  void drawTriangle(const std::uint32_t* indices) {
    Vector2 corners[3];
    Box extent;
    for (int i = 0; i < 3; ++i) {
      const Vector3 position = mesh_.positions[indices[i]];
      // Rows run downwards, so y is flipped: the area's top edge lands at 0 and its bottom edge at
      // 64.
      corners[i] = Vector2{(position.x - area_.x) / area_.width, 1 - (position.y - area_.y) / area_.height} * size;
      extent.add(Vector3{corners[i].x, corners[i].y, 0});
    }
    // Twice the triangle's area, negative for one of the two windings. The weights are divided by
    // it, so they are positive inside for both, and triangles are drawn from either side.
    const float area = cross(corners[1] - corners[0], corners[2] - corners[0]);
    if (std::abs(area) < 1e-6f) return;
    for (int y = std::max(int(extent.min.y), 0); y <= std::min(int(extent.max.y), size - 1); ++y)
      for (int x = std::max(int(extent.min.x), 0); x <= std::min(int(extent.max.x), size - 1); ++x) {
        const Vector2 centre{float(x) + 0.5f, float(y) + 0.5f};
        Texel sample{0, {}};
        bool inside = true;
        for (int i = 0; i < 3; ++i) {
          const Vector2 edge = corners[(i + 2) % 3] - corners[(i + 1) % 3];
          // The share of corner i, measured from the opposite edge. Multiplied by the area again,
          // it is the distance from that edge times the edge's length, which is why the limit
          // below contains the length.
          const float weight = cross(edge, centre - corners[(i + 1) % 3]) / area;
          // Edges are widened by a third of a texel, or thin trunks and fronds would vanish.
          inside = inside && weight * std::abs(area) > -0.33f * length(edge);
          const Color colour = mesh_.colors.empty() ? Color{} : mesh_.colors[indices[i]];
          // The colour is the plain mean of the three corners, so a triangle is flat; only the
          // depth varies across it.
          sample.colour += Vector3{colour.r, colour.g, colour.b} / 3;
          sample.depth += mesh_.positions[indices[i]].z * clamp01(weight);
        }
        Texel& texel = texels_[std::size_t(y * size + x)];
        // The view is towards positive z, so the smaller depth is in front.
        if (inside && sample.depth < texel.depth) texel = sample;
      }
  }

  const Mesh& mesh_;
  Rect area_;
  std::vector<Texel> texels_ = std::vector<Texel>(size * size);
};

}  // namespace

Impostor Impostor::of(const Mesh& model) {
  const Vector3 extent = model.bounds.size(), min = model.bounds.min - extent * margin,
                max = model.bounds.max + extent * margin;
  auto quad = std::make_shared<Mesh>();
  quad->positions = {{min.x, min.y, 0}, {max.x, min.y, 0}, {max.x, max.y, 0}, {min.x, max.y, 0}};
  // They fan out to the sides and upwards, so that light varies across the flat quad as on a
  // rounded crown.
  quad->normals = {{-0.7f, -0.3f, 0}, {0.7f, -0.3f, 0}, {0.7f, 1, 0}, {-0.7f, 1, 0}};
  // v is 0 at the top, where the Rasteriser has its first row.
  quad->uvs = {{0, 1}, {1, 1}, {1, 0}, {0, 0}};
  quad->submeshes = {{"impostor", {0, 1, 2, 0, 2, 3}}};

  auto material = std::make_shared<Material>("impostor");
  const Rasteriser image(model, {min.x, min.y, max.x - min.x, max.y - min.y});
  material->setTexture(std::make_shared<Texture>(image.bitmap()));
  return {quad, material};
}

}  // namespace platform::drawing
