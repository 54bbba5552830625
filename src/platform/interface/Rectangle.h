// Where a widget lies on its canvas. Two anchors hold it to its parent's rectangle: when that changes its size, the
// widget keeps its distances to them. The object's own place follows, and can be moved as well: both stay in step.
//
//   "Rectangle": { "anchors": "top left", "insets": 20, "size": [200, 80] }    fixed size, 20 from both edges
//   "Rectangle": { "anchors": "fill", "insets": [20, 0, 20, 60] }              fills its parent but for these edges
//   "Rectangle": { "anchors": "centre", "position": [0, -40], "size": [200, 80] }
//
// "insets" are distances to the parent's edges: one for all, two for across and along, or left, bottom, right and top.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

// Shares of the parent's width and height, from its lower left corner. In assets: four numbers (left, bottom, right,
// top), or words. A corner, an edge or "centre" is a point ("top left", "top"); "fill" takes everything, "fill top",
// "fill left" … one edge, "fill across" and "fill along" a middle line of the parent.
struct Anchors {
  Vector2 lowerLeft{0.5f, 0.5f}, upperRight{0.5f, 0.5f};
  static ValueType valueType();
};

class Rectangle : public Component {
 public:
  const Anchors& anchors() const { return anchors_; }
  // It stays where it is on the screen.
  void setAnchors(Anchors anchors);
  // The point of the rectangle that its position means and that it turns and grows about, in shares of its size.
  Vector2 pivot() const { return pivot_; }
  void setPivot(Vector2 pivot);

  // From the anchors to the pivot.
  Vector2 anchoredPosition() const { return use().standing(); }
  void setAnchoredPosition(Vector2 position);
  void setAnchoredX(float x) { setAnchoredPosition({x, anchoredPosition().y}); }
  void setAnchoredY(float y) { setAnchoredPosition({anchoredPosition().x, y}); }

  Vector2 size() const { return use().extent_; }
  float width() const { return size().x; }
  float height() const { return size().y; }
  void setSize(Vector2 size);
  void setWidth(float width) { setSize({width, height()}); }
  void setHeight(float height) { setSize({width(), height}); }
  // What the size has beyond the room between the anchors.
  Vector2 sizeDelta() const { return use().size_; }
  void setSizeDelta(Vector2 delta);

  // From each anchor to the corner that it holds. With both at zero and anchors "fill" it fills its parent.
  Vector2 lowerLeftOffset() const;
  Vector2 upperRightOffset() const;
  void setOffsets(Vector2 lowerLeft, Vector2 upperRight);

  // As seen from the object itself: its pivot is at (0, 0).
  Rect rect() const;
  Vector3 centre() const;  // in the world; on a screen canvas in pixels
  // What it covers of the world's x and y; on a screen canvas in pixels.
  Rect worldRect() const;

  DESCRIBED(Rectangle)

 protected:
  void onCreated() override { settle(); }
  void onParentChanged(Keep keep) override;

 private:
  friend class Canvas;

  // An anchored position, and where the object was put for it: when it stands elsewhere now, somebody has moved it.
  struct Position {
    Vector2 value;
    Vector2 placed{NAN, NAN};
    static ValueType valueType();
  };
  // For assets: turned into position and size when the rectangle is first used.
  struct Insets {
    Vector2 lowerLeft{NAN, NAN}, upperRight;
    bool given() const { return !std::isnan(lowerLeft.x); }
    static ValueType valueType();
  };

  bool settled() const { return !std::isnan(extent_.x); }
  void settle();                 // after anything but the object's place has changed
  const Rectangle& use() const;  // settled at the latest now
  void applyInsets();
  void put(Vector2 anchored);
  Vector2 standing() const;         // anchored, wherever others have moved the object
  const Rectangle* around() const;  // the parent's rectangle, or none
  Vector2 parentSize() const;
  Vector2 anchorPoint() const;  // below the parent's object

  Anchors anchors_;
  Vector2 pivot_{0.5f, 0.5f};
  Position position_;
  Vector2 size_{100, 100};  // beyond the room between the anchors
  Insets insets_;
  Vector2 extent_{NAN, NAN};  // the whole size, once settled
};

// The rectangle of an object, or none.
Rectangle* rectangleOf(const SceneObject& object);

}  // namespace platform
