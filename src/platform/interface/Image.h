// A picture, or a plain plate with round corners, a rim and a soft shadow. Plates are drawn by formula, so that they
// are sharp at any size; pictures may have round corners, too.
#pragma once

#include "platform/drawing/Texture.h"
#include "platform/interface/Graphic.h"

namespace platform {

// The side at which a partly filled image begins; the last two go round it from the top.
ENUM(FillFrom, left, right, bottom, top, clockwise, counterClockwise)

struct ImageLook {
  Asset<Texture> picture;  // none: a plate in the image's colour
  Share fill = 1;          // how much of it is there: progress bars, rings
  FillFrom fillFrom = FillFrom::left;
  bool keepAspect = false;  // as large as fits into the rectangle; otherwise stretched
  bool cover = false;       // fills the rectangle without being stretched: what juts out is cut off
  // Edges of the picture that keep their size while the middle is stretched: left, bottom, right and top, in its
  // pixels.
  std::array<float, 4> slices{};
  float sliceScale = 1;  // units for a pixel of those edges

  float radius = 0;  // of the corners; half the height makes a pill
  Color lowerColor;  // multiplied with the colour towards the lower edge
  float rim = 0;
  bool hollow = false;  // only the rim is there: a ring, a frame
  Color rimColor{1, 1, 1, 0.2f}, lowerRimColor{1, 1, 1, 0.05f};
  float shadow = 0;  // how far it is blurred; 0: none
  Vector2 shadowOffset{0, -4};
  Color shadowColor{0, 0, 0, 0.35f};

  friend bool operator==(const ImageLook&, const ImageLook&) = default;
};

class Image : public Graphic, public ImageLook {
 public:
  // Takes the size of its picture, a unit for a pixel.
  void takePictureSize();

  DESCRIBED(Image)

  bool lookChanged() override;
  void draw(Painter& painter) override;

 private:
  void drawShadow(Painter& painter) const;
  // Where each part of the picture goes.
  std::vector<std::pair<Rect, Rect>> parts(Rect area, Rect uv) const;
  ImageLook drawn_;
};

}  // namespace platform
