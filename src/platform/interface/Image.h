// An image widget: a texture or a plain plate, with optional round corners, border and drop shadow. The shape is a
// distance field in the shader, so it is sharp at any size.
#pragma once

#include "platform/drawing/Texture.h"
#include "platform/interface/Graphic.h"

namespace platform {

// Where a partial fill starts. The radial fills start at the top.
ENUM(FillFrom, left, right, bottom, top, clockwise, counterClockwise)

struct ImageLook {
  Asset<Texture> texture;  // null: a plain plate in the image's colour
  Fraction fill = 1;       // the visible part, for progress bars and rings
  FillFrom fillFrom = FillFrom::left;
  bool keepAspect = false;  // fit inside the rectangle instead of stretching
  bool cover = false;       // fill the rectangle and crop instead of stretching
  // Nine-slice borders in texture pixels: left, bottom, right, top.
  std::array<float, 4> slices{};
  float sliceScale = 1;  // canvas units per border pixel

  float radius = 0;  // of the corners; half the height makes a pill
  Color lowerColor;  // vertical gradient: multiplies the colour at the lower edge
  float border = 0;
  bool hollow = false;  // draw only the border
  Color borderColor{1, 1, 1, 0.2f}, lowerBorderColor{1, 1, 1, 0.05f};
  float shadow = 0;  // blur radius; 0: no shadow
  Vector2 shadowOffset{0, -4};
  Color shadowColor{0, 0, 0, 0.35f};

  friend bool operator==(const ImageLook&, const ImageLook&) = default;
};

class Image : public Graphic, public ImageLook {
 public:
  // Resizes the rectangle to one unit per texture pixel.
  void sizeToTexture();

  DESCRIBED(Image)

  bool lookChanged() override;
  void draw(Painter& painter) override;

 private:
  void drawShadow(Painter& painter) const;
  // The nine-slice quads, as pairs of area and texture coordinates.
  std::vector<std::pair<Rect, Rect>> parts(Rect area, Rect uv) const;
  ImageLook drawn_;
};

}  // namespace platform
