/*
 * Computes a rectangle's size and place from its anchors, pivot, offsets and parent. Results are
 * worked out on demand: resolved() triggers resolve(), which needs the parent's result first and
 * passes a changed extent on to the children. Here size_ is what is added to the span of the
 * anchors, while extent_ is the full size. The setters bring pending insets and positions up to
 * date or discard them, change the stored values, and place the object again.
 */
#include "platform/interface/Rectangle.h"

#include <map>
#include <tuple>

namespace platform {

DESCRIPTION(Rectangle, Component, anchors_, pivot_, position_, size_, insets_)

// As written in assets ------------------------------------------------------------------------------------------------

namespace {

Anchors anchorsNamed(const AssetNode& node) {
  static const std::map<std::string, Anchors> names = [] {
    std::map<std::string, Anchors> all{{"fill", {{0, 0}, {1, 1}}},
                                       {"fill horizontal", {{0, 0.5f}, {1, 0.5f}}},
                                       {"fill vertical", {{0.5f, 0}, {0.5f, 1}}}};
    // The combinations give names such as "top left", "top" and "right"; the one without a word is
    // "centre".
    const std::pair<std::string, float> across[] = {{"left", 0}, {"", 0.5f}, {"right", 1}},
                                        along[] = {{"bottom", 0}, {"", 0.5f}, {"top", 1}};
    for (const auto& [side, x] : across)
      for (const auto& [edge, y] : along)
        all[side.empty() && edge.empty() ? "centre" : trimmed(edge + " " + side)] = {{x, y}, {x, y}};
    // Strips along one side: "fill left" has both anchors at x = 0 and spans the full height. The
    // middle entry is left out, as "fill horizontal" and "fill vertical" cover it.
    for (const auto& [side, x] : {across[0], across[2]}) all["fill " + side] = {{x, 0}, {x, 1}};
    for (const auto& [edge, y] : {along[0], along[2]}) all["fill " + edge] = {{0, y}, {1, y}};
    return all;
  }();
  auto known = names.find(node.text());
  if (known == names.end()) node.fail("a place like \"top left\" or \"fill\"");
  return known->second;
}

}  // namespace

ValueType Anchors::valueType() {
  return {"anchors",
          [](void* at, const AssetNode& node) {
            Anchors& anchors = *static_cast<Anchors*>(at);
            if (node.isText()) {
              anchors = anchorsNamed(node);
            } else {
              auto [left, bottom, right, top] = node.numbers<4>();
              anchors = {{left, bottom}, {right, top}};
            }
          },
          [](const void* from, AssetWriter& writer) {
            const auto& [low, high] = *static_cast<const Anchors*>(from);
            writer.numbers({low.x, low.y, high.x, high.y});
          },
          [](void* to, const void* from) { *static_cast<Anchors*>(to) = *static_cast<const Anchors*>(from); }};
}

ValueType Rectangle::Position::valueType() {
  return {"two numbers",
          [](void* at, const AssetNode& node) {
            // NAN marks a position at which the object has not been placed yet, so
            // currentPosition() takes the value as it is.
            auto [x, y] = node.numbers<2>();
            *static_cast<Position*>(at) = {{x, y}, {NAN, NAN}};
          },
          [](const void* from, AssetWriter& writer) {
            Vector2 value = static_cast<const Position*>(from)->value;
            writer.numbers({value.x, value.y});
          },
          [](void* to, const void* from) { *static_cast<Position*>(to) = *static_cast<const Position*>(from); }};
}

ValueType Rectangle::Insets::valueType() {
  return {"one, two or four numbers",
          [](void* at, const AssetNode& node) {
            float left, bottom, right, top;
            if (node.isNumber()) {
              left = bottom = right = top = node.measure();
            } else if (node.isList() && node.size() == 2) {
              // Two numbers are the horizontal and the vertical inset.
              left = right = node.numbers<2>()[0];
              bottom = top = node.numbers<2>()[1];
            } else {
              std::tie(left, bottom, right, top) = std::tuple_cat(node.numbers<4>());
            }
            *static_cast<Insets*>(at) = {{left, bottom}, {right, top}};
          },
          [](const void* from, AssetWriter& writer) {
            const Insets& insets = *static_cast<const Insets*>(from);
            // applyInsets() uses the insets up, and afterwards position and size hold their
            // effect.
            if (!insets.given()) return writer.null();
            writer.numbers({insets.lowerLeft.x, insets.lowerLeft.y, insets.upperRight.x, insets.upperRight.y});
          },
          [](void* to, const void* from) { *static_cast<Insets*>(to) = *static_cast<const Insets*>(from); }};
}

// Size and place ------------------------------------------------------------------------------------------------------

Rectangle* rectangleOf(const SceneObject& object) {
  // Compares the exact type, which makes the static cast valid; a class derived from Rectangle
  // would not be found.
  for (Component* component : object.components())
    if (&component->type() == &Rectangle::staticType()) return static_cast<Rectangle*>(component);
  return nullptr;
}

// Looks only at the direct parent. Since that is resolved first, a request at the bottom works its
// way up through the rectangles above.
const Rectangle* Rectangle::parentRectangle() const {
  SceneObject* parent = object().parent().get();
  const Rectangle* found = parent ? rectangleOf(*parent) : nullptr;
  return found ? &found->resolved() : nullptr;
}

Vector2 Rectangle::parentSize() const {
  const Rectangle* parent = parentRectangle();
  return parent ? parent->extent_ : Vector2{};
}

Vector2 Rectangle::anchorPoint() const {
  const Rectangle* parent = parentRectangle();
  if (!parent) return {};
  // The pivot picks a point between the anchors, as a share of the parent. With anchors 0 and 1,
  // pivot 0 and a parent 400 wide with pivot 0.5, x is (0 - 0.5) * 400 = -200.
  Vector2 share = anchors_.lowerLeft + (anchors_.upperRight - anchors_.lowerLeft) * pivot_;
  return (share - parent->pivot_) * parent->extent_;
}

// Even a const getter can be the first to need the result, so this may write to the rectangle and
// move its object.
const Rectangle& Rectangle::resolved() const {
  if (!isResolved()) const_cast<Rectangle*>(this)->resolve();
  return *this;
}

void Rectangle::resolve() {
  if (insets_.given()) applyInsets();
  put(currentPosition());
  // In a parent 400 wide, anchors 0.25 and 0.75 with a size_ of 20 give 200 + 20 = 220. Equal
  // anchors leave just size_.
  Vector2 extent = size_ + (anchors_.upperRight - anchors_.lowerLeft) * parentSize();
  if (!std::isfinite(extent.x + extent.y)) extent = {};  // overflow from nested huge sizes
  // Children depend on this extent and pivot but not on the position, since they move along with
  // the object.
  if (extent == extent_) return;
  // Must be stored before the loop, because the children read it through parentSize() and
  // anchorPoint().
  extent_ = extent;
  for (int i = 0; i < object().childCount(); ++i)
    if (Rectangle* child = rectangleOf(*object().child(i))) child->resolve();
}

void Rectangle::applyInsets() {
  // Emptied at once, so that the insets are applied a single time and don't undo later changes.
  Insets insets = std::exchange(insets_, {});
  float low, high;
  // Works on one axis and sets low and high, the offsets from the lower and upper anchor. Separate
  // anchors take both insets: 10 on each side gives 10 and -10, so size_ becomes -20. With a
  // single anchor the size is kept: a width of 100 at the right with inset 10 runs from -110 to
  // -10. At the centre the lower inset shifts the middle.
  auto edges = [&](float fromLow, float fromHigh, float anchorLow, float anchorHigh, float size) {
    if (anchorLow != anchorHigh) {
      low = fromLow;
      high = -fromHigh;
    } else if (anchorLow > 0.5f) {
      high = -fromHigh;
      low = high - size;
    } else {
      low = anchorLow == 0.5f ? fromLow - size / 2 : fromLow;
      high = low + size;
    }
  };
  Vector2 lowerLeft, upperRight;
  edges(insets.lowerLeft.x, insets.upperRight.x, anchors_.lowerLeft.x, anchors_.upperRight.x, size_.x);
  lowerLeft.x = low, upperRight.x = high;
  edges(insets.lowerLeft.y, insets.upperRight.y, anchors_.lowerLeft.y, anchors_.upperRight.y, size_.y);
  lowerLeft.y = low, upperRight.y = high;
  size_ = upperRight - lowerLeft;
  position_ = {lowerLeft + size_ * pivot_, {NAN, NAN}};
}

Vector2 Rectangle::currentPosition() const {
  if (std::isnan(position_.placed.x)) return position_.value;
  Vector3 now = object().localPosition();
  // Other code may have moved the object directly, as Layout::put() does, and that shift is added.
  // With value 10, placed at 210 and now at 215, the position is 15.
  return position_.value + (Vector2{now.x, now.y} - position_.placed);
}

// Remembers where the object was placed, so that currentPosition() can tell later movement apart.
// z is left alone.
void Rectangle::put(Vector2 anchored) {
  Vector2 place = anchorPoint() + anchored;
  position_ = {anchored, place};
  Vector3 now = object().localPosition();
  if (now.x != place.x || now.y != place.y) object().setLocalPosition({place.x, place.y, now.z});
}

void Rectangle::onParentChanged(Keep keep) {
  if (!isResolved()) return;  // never shown yet, so it has no position to keep
  if (keep == Keep::world) {
    // Chooses size_ so that the extent stays the same under the new parent. Then resolve() finds
    // it unchanged and leaves the children alone.
    size_ = extent_ - (anchors_.upperRight - anchors_.lowerLeft) * parentSize();
    Vector3 now = object().localPosition();
    position_ = {Vector2{now.x, now.y} - anchorPoint(), {now.x, now.y}};
  }
  resolve();
}

void Rectangle::setAnchoredPosition(Vector2 position) {
  // Pending insets must be applied first, or the next resolve() would overwrite the new position
  // with them.
  resolved();
  put(position);
}

void Rectangle::setAnchors(Anchors anchors) {
  Vector2 low = lowerLeftOffset(), high = upperRightOffset(), parentRectangle = parentSize();
  // Keeps the rectangle where it is. In a parent 400 wide, an edge 10 from anchor 0 is 10 - 200 =
  // -190 from anchor 0.5.
  low += (anchors_.lowerLeft - anchors.lowerLeft) * parentRectangle;
  high += (anchors_.upperRight - anchors.upperRight) * parentRectangle;
  anchors_ = anchors;
  setOffsets(low, high);
}

void Rectangle::setPivot(Vector2 pivot) {
  if (pivot == pivot_) return;
  // Read with the old pivot, so that setOffsets() restores the same edges with the new one.
  Vector2 low = lowerLeftOffset(), high = upperRightOffset();
  pivot_ = pivot;
  // NAN equals nothing, so resolve() can't stop early even though the size is the same.
  extent_ = {NAN, NAN};  // children are positioned relative to the pivot, so they move
  setOffsets(low, high);
}

void Rectangle::setSize(Vector2 size) {
  setSizeDelta(size - (anchors_.upperRight - anchors_.lowerLeft) * parentSize());
}

void Rectangle::setSizeDelta(Vector2 delta) {
  // Applies pending insets before size_ is replaced, as they would change it again. The rectangle
  // then grows around its pivot.
  resolved();
  size_ = delta;
  resolve();
}

// The distance from the lower left anchor to the lower left corner. The span of the anchors
// cancels out, so size_ is enough.
Vector2 Rectangle::lowerLeftOffset() const { return resolved().currentPosition() - size_ * pivot_; }
Vector2 Rectangle::upperRightOffset() const { return resolved().currentPosition() + size_ * (Vector2{1, 1} - pivot_); }

void Rectangle::setOffsets(Vector2 lowerLeft, Vector2 upperRight) {
  // The offsets say everything that insets would, so pending ones are dropped.
  insets_ = {};
  size_ = upperRight - lowerLeft;
  put(lowerLeft + size_ * pivot_);
  resolve();
}

Rect Rectangle::rect() const {
  Vector2 extent = size();
  // Relative to the pivot: a width of 200 with pivot 0.25 starts at x = -50.
  return {-pivot_.x * extent.x, -pivot_.y * extent.y, extent.x, extent.y};
}

Vector3 Rectangle::centre() const {
  Rect own = rect();
  return object().toWorld({own.x + own.width / 2, own.y + own.height / 2, 0});
}

// The upright box around all four corners, which is larger than the rectangle itself if the object
// is turned.
Rect Rectangle::worldRect() const {
  Rect own = rect();
  Box box;
  for (float x : {own.x, own.x + own.width})
    for (float y : {own.y, own.y + own.height}) box.add(object().toWorld({x, y, 0}));
  return {box.min.x, box.min.y, box.max.x - box.min.x, box.max.y - box.min.y};
}

}  // namespace platform
