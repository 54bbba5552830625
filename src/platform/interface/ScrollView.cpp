/*
 * Moves a content rectangle within its parent's in answer to drags, the wheel, inertia and scroll
 * bars, and can centre cards from a row. A drag moves the content at once and leaves a velocity;
 * the late frame applies wheel and inertia, then reconciles the bars, then raises `moved`. The
 * position is derived from the content's rectangle on demand; shownPosition_ and barValue_ only
 * hold what was last seen, to tell which side changed. The carousel steers the same view through
 * its velocity and moveBy().
 */
#include "platform/interface/ScrollView.h"

namespace platform {

DESCRIPTION(ScrollView, Component, content, horizontal, vertical, horizontalBar, verticalBar, setHorizontalPosition,
            setVerticalPosition)
DESCRIPTION(Carousel, Component, snap, snapTime, scrollTo)

// Where the content is ------------------------------------------------------------------------------------------------

const Rectangle& ScrollView::viewport() const {
  Ref<SceneObject> parent = content->object().parent();
  const Rectangle* rectangle = parent ? rectangleOf(*parent) : nullptr;
  if (!rectangle) throw Error("the content of " + object().path() + " hangs in no rectangle");
  return *rectangle;
}

// Scales the rectangle about its pivot, then shifts it by the local position: from x = -200 at
// place 50 and scale 2, the left edge is 50 - 400 = -350. Rotation is ignored.
Rect ScrollView::contentArea() const {
  Rect area = content->rect();
  Vector3 place = content->object().localPosition(), scale = content->object().scale();
  return {place.x + area.x * scale.x, place.y + area.y * scale.y, area.width * scale.x, area.height * scale.y};
}

Vector2 ScrollView::range() const {
  Rect area = contentArea();
  Vector2 room = viewport().size();
  return {horizontal ? std::max(area.width - room.x, 0.0f) : 0, vertical ? std::max(area.height - room.y, 0.0f) : 0};
}

// Measures how far the content's lower left corner lies beyond the viewport's: 350 of a travel of
// 700 gives 0.5. The result isn't clamped, so overshoot reads as below 0 or above 1. An axis
// without travel reports left (0) or top (1).
Vector2 ScrollView::position() const {
  Rect area = contentArea(), room = viewport().rect();
  Vector2 travel = range();
  return {travel.x > 0 ? (room.x - area.x) / travel.x : 0, travel.y > 0 ? (room.y - area.y) / travel.y : 1};
}

void ScrollView::setPosition(Vector2 position) {
  Vector2 now = this->position();
  moveBy((now - position) * range());
}

// Signed by the direction of the pull, so subtracting it brings the content back: in a room from 0
// to 300, content from 20 to 1020 gives 20, and from -720 to 280 gives -20.
Vector2 ScrollView::overshoot() const {
  Rect area = contentArea(), room = viewport().rect();
  auto beyond = [](float low, float high, float roomLow, float roomHigh) {
    const float before = low - roomLow, behind = high - roomHigh;
    // Content that has become short enough to fit lies in view as a whole.
    if (high - low <= roomHigh - roomLow) return before < 0 ? before : std::max(behind, 0.0f);
    return before > 0 ? before : std::min(behind, 0.0f);
  };
  return {horizontal ? beyond(area.x, area.x + area.width, room.x, room.x + room.width) : 0,
          vertical ? beyond(area.y, area.y + area.height, room.y, room.y + room.height) : 0};
}

void ScrollView::moveBy(Vector2 delta) {
  if (delta != Vector2{}) content->setAnchoredPosition(content->anchoredPosition() + delta);
}

void ScrollView::stop() { velocity_ = {}; }

// Moving it -----------------------------------------------------------------------------------------------------------

bool ScrollView::wantsDrag(const Press& press) const {
  if (!content) return false;
  Vector2 delta = press.position - press.start;
  return std::abs(delta.x) > std::abs(delta.y) ? horizontal : vertical;
}

void ScrollView::onDragBegin(const Press&) {
  dragged_ = true;
  stop();
}

void ScrollView::onDrag(const Press& press) {
  if (!content) return;
  // Converts screen movement to the viewport's units: 10 at scale 2 become 5.
  Vector3 scale = viewport().object().worldScale();
  if (scale.x == 0 || scale.y == 0) return;
  Vector2 delta{press.movement.x / scale.x, press.movement.y / scale.y}, most = range(), pulled = overshoot();
  // Content that fits doesn't budge, except in a carousel, where even a short row must move to
  // centre its cards.
  if (most.x == 0 && stopsAtEnds_) delta.x = 0;
  if (most.y == 0 && stopsAtEnds_) delta.y = 0;
  if (!horizontal) delta.x = 0;
  if (!vertical) delta.y = 0;
  // Rubber band: beyond its ends the content follows only this fraction of the drag.
  constexpr float overscrollFactor = 0.4f;
  // Equal signs mean pulling further out; the way back follows the finger in full.
  if (stopsAtEnds_ && pulled.x * delta.x > 0) delta.x *= overscrollFactor;
  if (stopsAtEnds_ && pulled.y * delta.y > 0) delta.y *= overscrollFactor;
  moveBy(delta);
  if (realFrameTime() > 0) velocity_ = blend(velocity_, delta / realFrameTime(), 0.4f);
}

void ScrollView::onDragEnd(const Press&) { dragged_ = false; }

void ScrollView::applyInertia() {
  float seconds = realFrameTime();
  if (dragged_) {
    velocity_ *= std::exp(-8 * seconds);  // a finger that rests before it lifts leaves no inertia
    return;
  }
  constexpr float slowest = 15;
  velocity_ *= std::exp(-2.5f * seconds);
  if (length(velocity_) < slowest) stop();
  moveBy(velocity_ * seconds);
  if (!stopsAtEnds_) return;
  Vector2 pulled = overshoot();
  if (pulled == Vector2{}) return;
  velocity_ *= std::exp(-20 * seconds);
  // Springs back by a share of the overshoot: in 1/60 s, exp(-0.2) - 1 is about -0.18, so 20 units
  // shrink by 3.6. Below half a unit the rest goes at once, which ends the approach.
  moveBy(length(pulled) < 0.5f ? -pulled : pulled * (std::exp(-12 * seconds) - 1));
}

void ScrollView::followWheel() {
  constexpr float unitsPerTurn = 120;
  if (wheel() == 0) return;
  bool under = false;
  for (Ref<SceneObject> above = widgetAt(pointerPosition()); above && !under; above = above->parent())
    under = above == &object();
  if (!under) return;
  Vector2 most = range(), before = position();
  Vector2 delta = vertical ? Vector2{0, -wheel() * unitsPerTurn} : Vector2{wheel() * unitsPerTurn, 0};
  // With a range of 600, one turn of 120 units changes the position by 0.2. Clamping keeps the
  // wheel from pulling past the ends.
  setPosition({most.x > 0 ? clamp01(before.x - delta.x / most.x) : before.x,
               most.y > 0 ? clamp01(before.y - delta.y / most.y) : before.y});
}

// Bars ----------------------------------------------------------------------------------------------------------------

void ScrollView::onEnabled() {
  // Code may have changed the content and the bars independently while disabled; the content wins.
  shownPosition_ = {-1, -1};
  // Counting the bars' present values as seen keeps syncBar() from obeying them; it finds the
  // position changed instead and sets the bars.
  if (horizontalBar) barValue_.x = horizontalBar->value();
  if (verticalBar) barValue_.y = verticalBar->value();
}

void ScrollView::onDisabled() {
  dragged_ = false;
  stop();
}

// A bar whose value differs from the one last seen was moved, so the content follows it; otherwise
// the bar follows the content. If both changed, the bar wins.
void ScrollView::syncBar(const Ref<ScrollBar>& bar, float Vector2::*axis, float seen) {
  if (!bar) return;
  bar->setHandleSize(seen);
  if (bar->value() != barValue_.*axis) {
    Vector2 wanted = position();
    wanted.*axis = bar->value();
    stop();
    setPosition(wanted);
    shownPosition_.*axis = position().*axis;
  } else if (position().*axis != shownPosition_.*axis) {
    bar->setValue(position().*axis);
  }
  // Read back from the bar, which may keep another value than it was given; a mismatch would look
  // like a move of the bar in the next frame.
  barValue_.*axis = bar->value();
}

void ScrollView::onLateFrame() {
  if (!content) return;
  followWheel();
  applyInertia();
  // Copied before syncBar() alters shownPosition_, so that a move by a bar still raises `moved`.
  Vector2 before = shownPosition_, room = viewport().size();
  Rect area = contentArea();
  syncBar(horizontalBar, &Vector2::x, room.x / std::max(area.width, 1.0f));
  syncBar(verticalBar, &Vector2::y, room.y / std::max(area.height, 1.0f));
  shownPosition_ = position();
  if (shownPosition_ != before && before != Vector2{-1, -1}) moved.raise(shownPosition_);
}

// Carousel ------------------------------------------------------------------------------------------------------------

ScrollView& Carousel::view() const {
  Ref<ScrollView> view = object().find<ScrollView>();
  if (!view) throw Error("the carousel " + object().path() + " has no scroll view");
  view->stopsAtEnds_ = false;  // so that the first and last cards can be centred
  return *view;
}

// Indices count active children with a rectangle only, so deactivating a card shifts those after
// it.
List<Ref<Rectangle>> Carousel::cards() const {
  List<Ref<Rectangle>> found;
  for (const Ref<SceneObject>& child : view().content->object().children())
    if (Rectangle* card = child->isActive() ? rectangleOf(*child) : nullptr) found.add(card);
  return found;
}

// How far the content must move to centre a card in the viewport.
float Carousel::offsetTo(const Rectangle& card) const {
  const Rectangle& viewport = view().viewport();
  Rect room = viewport.rect();
  Vector3 centre = viewport.object().toLocal(card.centre());
  return view().vertical && !view().horizontal ? room.y + room.height / 2 - centre.y
                                               : room.x + room.width / 2 - centre.x;
}

void Carousel::select(int index) {
  if (index == selected_) return;
  selected_ = index;
  changed.raise(index);
}

void Carousel::scrollTo(int index) {
  List<Ref<Rectangle>> all = cards();
  if (all.empty()) return;
  view().stop();
  target_ = std::clamp(index, 0, all.count() - 1);
  select(target_);
}

void Carousel::jumpTo(int index) {
  scrollTo(index);
  if (target_ < 0) return;
  float offset = offsetTo(*cards()[target_]);
  view().moveBy(view().vertical && !view().horizontal ? Vector2{0, offset} : Vector2{offset, 0});
  target_ = -1;
}

bool Carousel::isBeingScrolled() const { return target_ >= 0 || view().isMoving(); }

void Carousel::onLateFrame() {
  ScrollView& view = this->view();
  List<Ref<Rectangle>> all = view.content ? cards() : List<Ref<Rectangle>>();
  if (all.empty()) return;
  bool vertical = view.vertical && !view.horizontal;
  float speed = vertical ? view.velocity_.y : view.velocity_.x;

  if (view.isDragged()) target_ = -1;
  if (target_ < 0) {
    // After a flick it snaps to a card further on.
    constexpr float reach = 0.1f;  // seconds of inertia to look ahead
    // The card wins whose offset is closest to the way still to come: at speed -2000 that is -200,
    // so a card at -210 beats one at 0.
    float coming = view.isDragged() ? 0 : speed * reach;
    int nearest = 0;
    for (int i = 1; i < all.count(); ++i)
      if (std::abs(offsetTo(*all[i]) - coming) < std::abs(offsetTo(*all[nearest]) - coming)) nearest = i;
    select(nearest);
    if (view.isDragged() || snap == SnapMode::none || offsetTo(*all[nearest]) == 0) return;
    target_ = nearest;
    view.stop();
  }
  // Cards may have gone since the target was set.
  if (target_ >= all.count()) target_ = all.count() - 1;
  float offset = offsetTo(*all[target_]);
  constexpr float arrived = 0.5f;
  // Covers a share of the remaining way that depends on the frame's length: with snapTime 0.25 and
  // 1/60 s, 1 - exp(-0.33) is about 28 percent. Under half a unit it takes the whole rest, so that
  // the approach ends.
  float step =
      std::abs(offset) < arrived || snapTime <= 0 ? offset : offset * (1 - std::exp(-5 * realFrameTime() / snapTime));
  view.moveBy(vertical ? Vector2{0, step} : Vector2{step, 0});
  if (step == offset) target_ = -1;
}

}  // namespace platform
