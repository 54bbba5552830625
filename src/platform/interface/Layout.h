// Rows, columns and grids that arrange their object's active children in tree order, every frame before drawing. A
// disabled layout leaves the children where they are.
#pragma once

#include "platform/interface/Label.h"

namespace platform {

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;
  DESCRIBED_RECORD
};

class Layout : public Component {
 public:
  Padding padding;
  // Alignment of the children when there is spare room.
  AlignX alignX = AlignX::left;
  AlignY alignY = AlignY::top;

  // The size that the children need, including padding.
  virtual Vector2 neededSize() const = 0;
  // Sets those sizes of the children that depend on this object's size.
  virtual void sizeChildren() {}
  virtual void placeChildren() = 0;

  DESCRIBED(Layout)

 protected:
  void onEnabled() override;
  void onDisabled() override;
  List<Rectangle*> children() const;
  // Positions a child's lower left corner relative to this object's.
  void put(Rectangle& child, Vector2 lowerLeft) const;
  // The lower left corner of an aligned block of this size.
  Vector2 startOf(Vector2 block) const;
  Vector2 room() const;  // the size inside the padding
};

// The base class of rows and columns.
class LineLayout : public Layout {
 public:
  float spacing = 0;
  bool stretch = false;     // children fill the cross axis
  bool distribute = false;  // children share the main axis equally

  virtual bool isVertical() const = 0;

  DESCRIBED(LineLayout)
  Vector2 neededSize() const override;
  void sizeChildren() override;
  void placeChildren() override;
};

class HorizontalLayout : public LineLayout {
 public:
  bool isVertical() const override { return false; }
  DESCRIBED(HorizontalLayout)
};

class VerticalLayout : public LineLayout {
 public:
  bool isVertical() const override { return true; }
  DESCRIBED(VerticalLayout)
};

class GridLayout : public Layout {
 public:
  Vector2 cellSize{100, 100}, spacing;
  int count = 0;              // cells per row (or column); 0: as many as fit
  bool columnsFirst = false;  // fills one column after the other

  DESCRIBED(GridLayout)
  Vector2 neededSize() const override;
  void sizeChildren() override;
  void placeChildren() override;

 private:
  int perLine() const;
};

// Makes its object as large as its layout or its label needs.
class ContentSize : public Component {
 public:
  bool horizontal = false, vertical = true;
  float maxWidth = 0;  // if above 0, labels wrap at this width

  DESCRIBED(ContentSize)
  void fit();

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

// Runs all layouts immediately instead of before the next draw.
void layOutNow();

}  // namespace platform
