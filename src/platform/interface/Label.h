// A text on a canvas. Tags in it make parts bold, small or coloured: see text/Text.h.
#pragma once

#include "platform/interface/Graphic.h"
#include "platform/text/Text.h"

namespace platform {

PLATFORM_ENUM_NAMES(inline, AlignX, left, centre, right)
PLATFORM_ENUM_NAMES(inline, AlignY, top, middle, bottom)
PLATFORM_ENUM_NAMES(inline, Overflow, show, ellipsis)

class Label : public Graphic, public TextStyle {
 public:
  using Graphic::color;
  std::string text;
  Label() { alignY = AlignY::middle; }
  void setText(std::string text) { this->text = std::move(text); }

  // The text's size when wrapped at this width.
  Vector2 neededSize(float width = INFINITY) const;

  // The caret's rectangle before a byte offset, and the byte offset nearest to a point, in the coordinates of rect().
  Rect caret(std::size_t byte) const;
  std::size_t byteAt(Vector2 point) const;

  DESCRIBED(Label)

  bool lookChanged() override;
  void draw(Painter& painter) override;

 private:
  void refreshLayout(Vector2 box, float pixelsPerUnit);

  // As last drawn.
  std::string drawnText_;
  TextStyle drawnStyle_;
  TextLayout layout_;
  Vector2 box_;
  float pixelsPerUnit_ = 0, lastPixelsPerUnit_ = 0;
  mutable struct {
    std::string text;
    TextStyle style;
    float width = -1;
    Vector2 size;
  } measured_;
  bool fresh_ = false;      // layout_ matches the text and style
  bool stretched_ = false;  // the glyphs were rasterised for another scale
};

}  // namespace platform
