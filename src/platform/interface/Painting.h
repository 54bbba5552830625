// Turns widgets into triangles. One shader draws images, plates and glyphs from two textures, so that consecutive
// widgets share a draw call. Internal to this folder.
#pragma once

#include <cstdint>

#include "platform/interface/Graphic.h"
#include "platform/interface/TextureAtlas.h"

namespace platform {

struct Vertex {
  Vector3 position;  // screen pixels, or a world canvas's own space
  Vector2 uv;
  Vector2 onPlate;             // offset from the widget's centre, in its units
  std::array<float, 4> plate;  // half width, half height, corner radius, blur width
  std::uint32_t color, edgeColor;
  std::uint8_t kind;     // see PaintKind
  std::uint8_t border;   // in eighths of a unit
  std::uint8_t colored;  // blend towards edgeColor
  std::uint8_t unused;
  std::uint8_t grey, pixelation, dissolved, shine;
};

// distanceField is a glyph for all sizes: see text/GlyphPages.h.
enum class PaintKind : std::uint8_t { plain, atlasPage, texture, letter, distanceField };

// A range of triangles that use the same two textures: one draw call.
struct Batch {
  TextureSource texture;
  int glyphPage = -1;  // -1: any
  std::uint32_t firstVertex = 0, vertices = 0, firstIndex = 0, indices = 0;
};

struct Triangles {
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> indices;  // relative to the batch's first vertex
  std::vector<Batch> batches;

  void clear();
  // Appends triangles, extending the last batch where possible.
  void add(const Triangles& others);
  // Returns the last batch if it is compatible and has room, otherwise a new one.
  Batch& batchFor(const TextureSource& texture, int glyphPage, std::size_t vertices);
};

// One edge of a mask. Points with negative depth are clipped.
struct ClipPlane {
  Vector3 inward;
  float distance;
  float depth(Vector3 point) const { return dot(inward, point) - distance; }
  friend bool operator==(const ClipPlane&, const ClipPlane&) = default;
};

// The drawing interface for a Graphic. Coordinates are in its rectangle's units, relative to the pivot.
class Painter {
 public:
  Rect area;
  float pixelsPerUnit = 1;  // anyScale on a world canvas
  Matrix world;
  Color color;  // the control's tint times the groups' alpha
  EffectParameters effects;
  const std::vector<ClipPlane>* clip = nullptr;
  bool complete = true;  // see CanvasContent::paint

  struct Corner {
    Vector2 position, uv;
    Color color, edgeColor;
  };
  struct Plate {
    Vector2 middle, half;
    float radius = 0, blur = 0, border = 0;
  };

  // Adds a convex polygon. Its colours are multiplied by `color`.
  void shape(const std::vector<Corner>& corners, PaintKind kind, const Plate& plate, const TextureSource& texture = {},
             int glyphPage = -1);
  // Whether the area, grown by `margin`, is at least partly inside the clip planes.
  bool sees(float margin) const;

  Triangles result;
};

// Clips a convex polygon to a half plane.
std::vector<Painter::Corner> cut(const std::vector<Painter::Corner>& corners, Vector2 inward, float distance);

}  // namespace platform
