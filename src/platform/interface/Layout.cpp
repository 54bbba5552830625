/*
 * Sizes and positions the children of rows, columns and grids, and fits objects to their content.
 * Enabled layouts and content sizes register in one shared list, sorted by depth in the scene
 * tree. A pass walks the list from the outside in, so that parents hand sizes down, then from the
 * inside out, so that fitted sizes travel up and children are placed. resize() and put() set a
 * shared flag when they change something, and passes repeat until it stays clear or four have run.
 */
#include "platform/interface/Layout.h"

#include "platform/interface/TextSizeGroup.h"

namespace platform {

RECORD_DESCRIPTION(Padding, left, right, top, bottom)
DESCRIPTION(Layout, Component, padding, alignX, alignY)
DESCRIPTION(LineLayout, Layout, spacing, stretch, distribute)
DESCRIPTION(HorizontalLayout, LineLayout)
DESCRIPTION(VerticalLayout, LineLayout)
DESCRIPTION(GridLayout, Layout, cellSize, spacing, count, columnsFirst)
DESCRIPTION(ContentSize, Component, horizontal, vertical, maxWidth)

// All layouts, from the outermost inwards -----------------------------------------------------------------------------

namespace {

// One of layout and content is set, the other is null. depth means nothing until sortElements()
// has run, because add() stores 0.
struct Element {
  int depth;
  Layout* layout;
  ContentSize* content;
};
struct Elements {
  List<Element> all;
  // The tree version of the last sort, or 0 after add() to ask for a new one.
  std::uint32_t tree = 0;
  bool moved = false;  // set whenever a rectangle is moved or resized
};
Elements elements;

int depthOf(const SceneObject& object) {
  int depth = 0;
  for (SceneObject* above = object.parent().get(); above; above = above->parent().get()) ++depth;
  return depth;
}

void sortElements() {
  if (elements.tree == SceneObject::treeVersion()) return;
  elements.tree = SceneObject::treeVersion();
  for (Element& element : elements.all)
    element.depth = depthOf(element.layout ? element.layout->object() : element.content->object());
  // Sorted so that, in reverse, inner layouts come first and an object is sized before its children are positioned.
  std::stable_sort(elements.all.begin(), elements.all.end(), [](const Element& a, const Element& b) {
    return a.depth != b.depth ? a.depth < b.depth : a.layout && !b.layout;
  });
}

void add(Layout* layout, ContentSize* content) {
  elements.all.add({0, layout, content});
  elements.tree = 0;
}
// Erasing keeps the rest in order, so unlike add() this asks for no new sort.
void remove(const Component* component) {
  std::erase_if(elements.all,
                [&](const Element& element) { return element.layout == component || element.content == component; });
}

// Leaves an equal size alone, because the flag would cost arrange() another pass.
void resize(Rectangle& rectangle, Vector2 size) {
  if (rectangle.size() == size) return;
  rectangle.setSize(size);
  elements.moved = true;
}

void arrange() {
  sortElements();
  // Widths propagate down the tree and heights up; wrapped text can need another pass.
  constexpr int maxPasses = 4;
  // For example, a column narrows a label in the first half of a pass and the label grows taller
  // in the second. A parent that shares out its height sees that only in the next pass.
  for (int round = 0; round < maxPasses; ++round) {
    elements.moved = false;
    for (const Element& element : elements.all)
      if (element.layout) element.layout->sizeChildren();
    for (auto element = elements.all.rbegin(); element != elements.all.rend(); ++element)
      element->layout ? element->layout->placeChildren() : element->content->fit();
    if (!elements.moved) return;
  }
}

}  // namespace

// Text size groups are applied once, after the last pass; no further pass is run here for what
// they change.
void layOutNow() {
  arrange();
  applyTextSizeGroups();
}

// Layout --------------------------------------------------------------------------------------------------------------

void Layout::onEnabled() { add(this, nullptr); }
void Layout::onDisabled() { remove(this); }

// Skips inactive children and those without a Rectangle, so they take up neither room nor spacing.
List<Rectangle*> Layout::children() const {
  List<Rectangle*> found;
  for (int i = 0; i < object().childCount(); ++i) {
    SceneObject& child = *object().child(i);
    if (Rectangle* rectangle = child.isActive() ? rectangleOf(child) : nullptr) found.add(rectangle);
  }
  return found;
}

// Negative when the padding exceeds the size. An object without a Rectangle counts as having size
// 0.
Vector2 Layout::room() const {
  const Rectangle* own = rectangleOf(object());
  Vector2 size = own ? own->size() : Vector2{};
  return {size.x - padding.left - padding.right, size.y - padding.top - padding.bottom};
}

// With a room 200 wide, a block of 100, centre alignment and 10 of left padding, x is 10 + 50 =
// 60. If the block is larger than the room, the spare space is negative and a centred block sticks
// out equally on both sides.
Vector2 Layout::startOf(Vector2 block) const {
  Vector2 free = room() - block;
  float x = alignX == AlignX::left ? 0 : alignX == AlignX::centre ? free.x / 2 : free.x;
  float y = alignY == AlignY::bottom ? 0 : alignY == AlignY::middle ? free.y / 2 : free.y;
  return {padding.left + x, padding.bottom + y};
}

// Local positions refer to pivots, so both corners are converted. A parent 200 wide and a child 50
// wide, both with pivot 0.5, have their left edges at -100 and -25; for lowerLeft.x = 10 the child
// goes to -100 + 10 + 25 = -65.
void Layout::put(Rectangle& child, Vector2 lowerLeft) const {
  const Rectangle* own = rectangleOf(object());
  Rect around = own ? own->rect() : Rect{}, area = child.rect();
  Vector3 now = child.object().localPosition();
  Vector3 wanted{around.x + lowerLeft.x - area.x, around.y + lowerLeft.y - area.y, now.z};
  // Rounding differences below this don't count as movement, or they could keep arrange() from
  // finishing early.
  constexpr float nothing = 0.001f;
  if (std::abs(now.x - wanted.x) < nothing && std::abs(now.y - wanted.y) < nothing) return;
  child.object().setLocalPosition(wanted);
  elements.moved = true;
}

// Rows and columns ----------------------------------------------------------------------------------------------------

Vector2 LineLayout::neededSize() const {
  bool vertical = isVertical();
  float length = 0, breadth = 0;
  List<Rectangle*> all = children();
  for (const Rectangle* child : all) {
    Vector2 size = child->size();
    length += vertical ? size.y : size.x;
    breadth = std::max(breadth, vertical ? size.x : size.y);
  }
  // Spacing lies only between children: three of length 50 with spacing 10 need 170. The maximum
  // keeps an empty line from getting a negative length.
  length += spacing * static_cast<float>(std::max(all.count() - 1, 0));
  return (vertical ? Vector2{breadth, length} : Vector2{length, breadth}) +
         Vector2{padding.left + padding.right, padding.top + padding.bottom};
}

void LineLayout::sizeChildren() {
  bool vertical = isVertical();
  if (!stretch && !distribute) return;
  List<Rectangle*> all = children();
  auto count = static_cast<float>(all.count());
  Vector2 room = this->room();
  // A room of 320 with spacing 10 and three children gives (320 - 20) / 3 = 100 each. Without
  // children this divides by 0, but the loop below then never uses the result.
  float part = ((vertical ? room.y : room.x) - spacing * (count - 1)) / count;
  for (Rectangle* child : all) {
    Vector2 size = child->size();
    if (stretch) (vertical ? size.x : size.y) = vertical ? room.x : room.y;
    if (distribute) (vertical ? size.y : size.x) = part;
    resize(*child, size);
  }
}

void LineLayout::placeChildren() {
  bool vertical = isVertical();
  // The padding is taken off because startOf() adds it again.
  Vector2 block = neededSize() - Vector2{padding.left + padding.right, padding.top + padding.bottom};
  Vector2 start = startOf(block);
  // y grows upwards, so a column starts at the top of the block and works down. With heights 40
  // and 40, spacing 10 and start.y = 0, it starts at 90 and the lower edges come to 50 and 0.
  float next = vertical ? start.y + block.y : start.x;
  for (Rectangle* child : children()) {
    Vector2 size = child->size();
    if (vertical) next -= size.y;
    // Each child is aligned separately on the cross axis.
    Vector2 own = startOf(size);
    put(*child, vertical ? Vector2{own.x, next} : Vector2{next, own.y});
    next += vertical ? -spacing : size.x + spacing;
  }
}

// Grid ----------------------------------------------------------------------------------------------------------------

int GridLayout::perLine() const {
  if (count > 0) return count;
  // n cells have only n - 1 gaps, so one gap is added to the room. Cells of 100 with spacing 10
  // fit three times into 320, as 330 / 110 = 3; without the extra gap the result would be 2. A
  // room smaller than one cell still gets one.
  Vector2 room = this->room() + spacing, cell = cellSize + spacing;
  return std::max(truncated(columnsFirst ? room.y / cell.y : room.x / cell.x), 1);
}

Vector2 GridLayout::neededSize() const {
  // first counts the cells along a line and second the lines, rounded up: 7 children at 3 per line
  // need 3 lines. Fewer children than fit on a line make the block narrower, so that it is aligned
  // by its real size.
  int all = children().count(), first = std::min(perLine(), all), second = all ? (all + perLine() - 1) / perLine() : 0;
  if (columnsFirst) std::swap(first, second);
  Vector2 cells{static_cast<float>(first), static_cast<float>(second)};
  Vector2 gaps{std::max(cells.x - 1, 0.0f), std::max(cells.y - 1, 0.0f)};
  return cells * cellSize + gaps * spacing + Vector2{padding.left + padding.right, padding.top + padding.bottom};
}

void GridLayout::sizeChildren() {
  for (Rectangle* child : children()) resize(*child, cellSize);
}

void GridLayout::placeChildren() {
  Vector2 block = neededSize() - Vector2{padding.left + padding.right, padding.top + padding.bottom};
  Vector2 start = startOf(block);
  int i = 0, line = perLine();
  for (Rectangle* child : children()) {
    // With 3 per line, child 5 goes to column 2 of row 1, or with columnsFirst to column 1 of row
    // 2.
    int column = columnsFirst ? i / line : i % line, row = columnsFirst ? i % line : i / line;
    Vector2 step = cellSize + spacing;
    put(*child, {start.x + static_cast<float>(column) * step.x,
                 start.y + block.y - cellSize.y - static_cast<float>(row) * step.y});
    ++i;
  }
}

// ContentSize ---------------------------------------------------------------------------------------------------------

void ContentSize::onEnabled() { add(nullptr, this); }
void ContentSize::onDisabled() { remove(this); }

// A layout takes precedence over a label. With neither, needed stays equal to the current size and
// nothing changes.
void ContentSize::fit() {
  Rectangle* own = rectangleOf(object());
  if (!own) return;
  Vector2 size = own->size(), needed = size;
  if (Ref<Layout> layout = object().find<Layout>()) {
    needed = layout->neededSize();
  } else if (Ref<Label> label = object().find<Label>()) {
    // A fixed width is also the width at which the text wraps. Otherwise maxWidth limits it, and
    // infinity means no limit.
    needed = label->neededSize(!horizontal ? size.x : maxWidth > 0 ? maxWidth : INFINITY);
  }
  resize(*own, {horizontal ? needed.x : size.x, vertical ? needed.y : size.y});
}

}  // namespace platform
