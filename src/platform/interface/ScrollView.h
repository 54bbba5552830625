// Content larger than its frame, moved by dragging, by bars, by the wheel and by code.
#pragma once

#include "platform/interface/Slider.h"

namespace platform {

// The frame is the content's parent. Switched off, it neither follows the finger nor ties the bars to the content; when
// it is switched on again the content stays where it is.
class ScrollView : public Component, public TakesDrags {
 public:
  Ref<Rectangle> content;
  bool horizontal = false, vertical = true;
  Ref<ScrollBar> horizontalBar, verticalBar;  // either may be missing
  Event<Vector2> moved;                       // with the new position

  // 0 to 1 from the left and from the lower end.
  Vector2 position() const;
  void setPosition(Vector2 position);
  void setHorizontalPosition(float share) { setPosition({share, position().y}); }
  void setVerticalPosition(float share) { setPosition({position().x, share}); }
  void stop();  // lets no momentum move it on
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

  const Rectangle& frame() const;
  Rect contentArea() const;   // as the frame sees it
  Vector2 range() const;      // how far the content can move
  Vector2 overshoot() const;  // how far it was pulled beyond its ends
  void moveBy(Vector2 way);
  void followWheel();
  void glide();
  void tieBar(const Ref<ScrollBar>& bar, float Vector2::*axis, float seen);

  Vector2 velocity_;
  Vector2 barValue_, shownPosition_{-1, -1};
  bool dragged_ = false;
  bool stopsAtEnds_ = true;
};

ENUM(SnapMode, none, nearest)

// Cards in a row of which one is selected and comes to rest in the middle. Stands on the object of a scroll view; the
// cards are the active children of its content.
class Carousel : public Component {
 public:
  SnapMode snap = SnapMode::nearest;
  float snapTime = 0.25f;
  Event<int> changed;  // another card is selected

  int selected() const { return selected_; }
  // Selects it and moves there: softly, or at once.
  void scrollTo(int index);
  void jumpTo(int index);
  bool isBeingScrolled() const;

  DESCRIBED(Carousel)

 protected:
  void onLateFrame() override;

 private:
  ScrollView& view() const;
  List<Ref<Rectangle>> cards() const;
  float wayTo(const Rectangle& card) const;
  void select(int index);

  int selected_ = 0;
  int target_ = -1;  // where it is moving by itself
};

}  // namespace platform
