// Scroll views and carousels.
#pragma once

#include "platform/interface/Slider.h"

namespace platform {

// Scrolls `content` within its parent, the viewport. While disabled it ignores drags and doesn't update the bars;
// enabling it again leaves the content where it is.
class ScrollView : public Component, public DragHandler {
 public:
  Ref<Rectangle> content;
  bool horizontal = false, vertical = true;
  Ref<ScrollBar> horizontalBar, verticalBar;  // either may be missing
  Event<Vector2> moved;                       // passes the new position

  // Normalised: 0 to 1 from the left and from the bottom.
  Vector2 position() const;
  void setPosition(Vector2 position);
  void setHorizontalPosition(float share) { setPosition({share, position().y}); }
  void setVerticalPosition(float share) { setPosition({position().x, share}); }
  void stop();  // cancels the inertia
  bool isDragged() const { return dragged_; }
  bool isMoving() const { return dragged_ || velocity_ != Vector2{}; }

  DESCRIBED(ScrollView)

  bool wantsDrag(const Press& press) const override;
  void onDragBegin(const Press&) override;
  void onDrag(const Press& press) override;
  void onDragEnd(const Press&) override;

 protected:
  void onEnabled() override;
  void onDisabled() override;
  void onLateFrame() override;

 private:
  friend class Carousel;

  const Rectangle& viewport() const;
  Rect contentArea() const;   // in the viewport's space
  Vector2 range() const;      // how far the content can move
  Vector2 overshoot() const;  // how far it was pulled beyond its ends
  void moveBy(Vector2 way);
  void followWheel();
  void applyInertia();
  void syncBar(const Ref<ScrollBar>& bar, float Vector2::*axis, float seen);

  Vector2 velocity_;
  Vector2 barValue_, shownPosition_{-1, -1};
  bool dragged_ = false;
  bool stopsAtEnds_ = true;
};

ENUM(SnapMode, none, nearest)

// A row of cards that snaps the selected one to the centre. Needs a ScrollView on the same object; the cards are the
// active children of its content.
class Carousel : public Component {
 public:
  SnapMode snap = SnapMode::nearest;
  float snapTime = 0.25f;
  Event<int> changed;  // passes the newly selected index

  int selected() const { return selected_; }
  // Select a card and centre it, animated or immediately.
  void scrollTo(int index);
  void jumpTo(int index);
  bool isBeingScrolled() const;

  DESCRIBED(Carousel)

 protected:
  void onLateFrame() override;

 private:
  ScrollView& view() const;
  List<Ref<Rectangle>> cards() const;
  float offsetTo(const Rectangle& card) const;
  void select(int index);

  int selected_ = 0;
  int target_ = -1;  // the card being scrolled to, or -1
};

}  // namespace platform
