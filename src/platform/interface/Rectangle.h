// A widget's rectangle, anchored to its parent's: when the parent is resized, the widget keeps its offsets from the two
// anchors. The object's position and the anchored position stay in sync; either may be set.
//
//   "Rectangle": { "anchors": "top left", "insets": 20, "size": [200, 80] }    fixed size, 20 from both edges
//   "Rectangle": { "anchors": "fill", "insets": [20, 0, 20, 60] }              fills its parent but for these edges
//   "Rectangle": { "anchors": "centre", "position": [0, -40], "size": [200, 80] }
//
// "insets" are distances to the parent's edges: one number for all, two for x and y, or left, bottom, right and top.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

// Fractions of the parent's size, from its lower left corner. In assets: four numbers (left, bottom, right, top), or
// words. A corner, an edge or "centre" is a point ("top left", "top"); "fill" stretches over the parent, "fill top",
// "fill left" … along one edge, "fill horizontal" and "fill vertical" along a centre line.
struct Anchors {
  Vector2 lowerLeft{0.5f, 0.5f}, upperRight{0.5f, 0.5f};
  static ValueType valueType();
};

class Rectangle : public Component {
 public:
  const Anchors& anchors() const { return anchors_; }
  // Keeps the rectangle where it is on the screen.
  void setAnchors(Anchors anchors);
  // The origin for position, rotation and scale, as fractions of the size.
  Vector2 pivot() const { return pivot_; }
  void setPivot(Vector2 pivot);

  // The pivot's offset from the anchors.
  Vector2 anchoredPosition() const { return resolved().currentPosition(); }
  void setAnchoredPosition(Vector2 position);
  void setAnchoredX(float x) { setAnchoredPosition({x, anchoredPosition().y}); }
  void setAnchoredY(float y) { setAnchoredPosition({anchoredPosition().x, y}); }

  Vector2 size() const { return resolved().extent_; }
  float width() const { return size().x; }
  float height() const { return size().y; }
  void setSize(Vector2 size);
  void setWidth(float width) { setSize({width, height()}); }
  void setHeight(float height) { setSize({width(), height}); }
  // The size minus the distance between the anchors.
  Vector2 sizeDelta() const { return resolved().size_; }
  void setSizeDelta(Vector2 delta);

  // The corners' offsets from their anchors. With both zero and anchors "fill" the rectangle fills its parent.
  Vector2 lowerLeftOffset() const;
  Vector2 upperRightOffset() const;
  void setOffsets(Vector2 lowerLeft, Vector2 upperRight);

  // In local space, with the pivot at (0, 0).
  Rect rect() const;
  Vector3 centre() const;  // in the world; on a screen canvas in pixels
  // The bounds in world x and y; on a screen canvas in pixels.
  Rect worldRect() const;

  DESCRIBED(Rectangle)

 protected:
  void onCreated() override { resolve(); }
  void onParentChanged(Keep keep) override;

 private:
  friend class Canvas;

  // The anchored position, and the local position last derived from it; a difference means that code moved the object.
  struct Position {
    Vector2 value;
    Vector2 placed{NAN, NAN};
    static ValueType valueType();
  };
  // As authored; converted to position and size on first use.
  struct Insets {
    Vector2 lowerLeft{NAN, NAN}, upperRight;
    bool given() const { return !std::isnan(lowerLeft.x); }
    static ValueType valueType();
  };

  bool isResolved() const { return !std::isnan(extent_.x); }
  void resolve();                     // recomputes extent and position after a change
  const Rectangle& resolved() const;  // resolves first if needed
  void applyInsets();
  void put(Vector2 anchored);
  Vector2 currentPosition() const;           // the anchored position, allowing for moves of the object
  const Rectangle* parentRectangle() const;  // null if the parent has none
  Vector2 parentSize() const;
  Vector2 anchorPoint() const;  // in the parent's space

  Anchors anchors_;
  Vector2 pivot_{0.5f, 0.5f};
  Position position_;
  Vector2 size_{100, 100};  // see sizeDelta()
  Insets insets_;
  Vector2 extent_{NAN, NAN};  // the full size; NaN until resolved
};

// The object's Rectangle, or null.
Rectangle* rectangleOf(const SceneObject& object);

}  // namespace platform
