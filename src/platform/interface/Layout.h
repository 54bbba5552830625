// Rows, columns and grids that arrange the active children of their object, in the order of the tree. They do it every
// frame before it is drawn; switched off they leave the children where they are.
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
  // Where the children stand when there is more room than they need.
  Across across = Across::left;
  Along along = Along::top;

  // The room that the children need, padding included.
  virtual Vector2 neededSize() const = 0;
  // Gives the children the sizes that depend on this object's own.
  virtual void sizeChildren() {}
  virtual void placeChildren() = 0;

  DESCRIBED(Layout)

 protected:
  void onEnabled() override;
  void onDisabled() override;
  List<Rectangle*> children() const;
  // Puts a child's lower left corner at a place, counted from that of this object.
  void put(Rectangle& child, Vector2 lowerLeft) const;
  // The lower left corner of a block of this size, by `across` and `along`.
  Vector2 startOf(Vector2 block) const;
  Vector2 room() const;  // within the padding
};

// The common part of rows and columns.
class LineLayout : public Layout {
 public:
  float spacing = 0;
  bool stretch = false;  // children take the whole room across the line
  bool share = false;    // and share the room along it

  virtual bool isUpright() const = 0;

  DESCRIBED(LineLayout)
  Vector2 neededSize() const override;
  void sizeChildren() override;
  void placeChildren() override;
};

class HorizontalLayout : public LineLayout {
 public:
  bool isUpright() const override { return false; }
  DESCRIBED(HorizontalLayout)
};

class VerticalLayout : public LineLayout {
 public:
  bool isUpright() const override { return true; }
  DESCRIBED(VerticalLayout)
};

class GridLayout : public Layout {
 public:
  Vector2 cellSize{100, 100}, spacing;
  int count = 0;              // in a row, or in a column; 0: as many as there is room for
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
  float mostWidth = 0;  // above 0: labels break their lines here

  DESCRIBED(ContentSize)
  void fit();

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

// Everything is in its place when this returns, not only before the next drawing.
void layOutNow();

}  // namespace platform
