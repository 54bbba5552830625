// Widgets as triangles. All kinds of them (pictures, plates, letters) are drawn by one shader from two textures, so
// that neighbours in drawing order go to the graphics card together. Only for this folder.
#pragma once

#include <cstdint>

#include "platform/interface/Graphic.h"
#include "platform/interface/PictureSheets.h"

namespace platform {

struct Vertex {
  Vector3 place;  // in the world; on a screen canvas in pixels
  Vector2 uv;
  Vector2 onPlate;             // from the middle of the widget, in its units
  std::array<float, 4> plate;  // half its width and height, the radius of its corners, the width of a blurred edge
  std::uint32_t color, edgeColor;
  std::uint8_t kind;     // see PaintKind
  std::uint8_t rim;      // in eighths of a unit
  std::uint8_t colored;  // how much it has taken the edge's colour
  std::uint8_t unused;
  std::uint8_t grey, pixelation, dissolved, shine;
};

// A letter's field is a picture for all sizes: see text/GlyphPages.h.
enum class PaintKind : std::uint8_t { plain, sheet, picture, letter, letterField };

// What is drawn with the same two textures.
struct Batch {
  PictureSource picture;
  int glyphPage = -1;  // -1: any
  std::uint32_t firstVertex = 0, vertices = 0, firstIndex = 0, indices = 0;
};

struct Triangles {
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> indices;  // from its batch's first vertex
  std::vector<Batch> batches;

  void clear();
  // Puts these behind, in the same batch where that is possible.
  void add(const Triangles& others);
  // The batch for the next triangles.
  Batch& batchFor(const PictureSource& picture, int glyphPage, std::size_t vertices);
};

// The half of the world behind a mask's edge that isn't shown.
struct ClipPlane {
  Vector3 inward;
  float distance;
  float depth(Vector3 point) const { return dot(inward, point) - distance; }
  friend bool operator==(const ClipPlane&, const ClipPlane&) = default;
};

// What a graphic draws with, in the units of its rectangle, from its pivot.
class Painter {
 public:
  Rect area;
  float pixelsPerUnit = 1;  // or anyScale, when it stands in the world
  Matrix world;
  Color color;  // multiplied with everything: the state of a control, the alpha of the groups above
  PictureEffects effects;
  const std::vector<ClipPlane>* clip = nullptr;

  struct Corner {
    Vector2 place, uv;
    Color color, edgeColor;
  };
  struct Plate {
    Vector2 middle, half;
    float radius = 0, blur = 0, rim = 0;
  };

  // A convex shape; its corners go round it. Colours are multiplied with the painter's.
  void shape(const std::vector<Corner>& corners, PaintKind kind, const Plate& plate, const PictureSource& picture = {},
             int glyphPage = -1);
  // Whether anything within this far from the area can be seen.
  bool sees(float margin) const;

  Triangles result;
};

// What of a convex shape lies on that side of a line.
std::vector<Painter::Corner> cut(const std::vector<Painter::Corner>& corners, Vector2 inward, float distance);

}  // namespace platform
