/*
 * Flattens the object tree below each separately drawn canvas into lists of widgets, groups, masks
 * and controls, then hit-tests and paints from those lists. canvasContents() rebuilds them when
 * the tree, a component's state or a canvas's order has changed; call it before using a content,
 * since the lists hold plain pointers. Outer groups and masks come before inner ones, so a single
 * forward pass passes values down. Painting redraws only widgets whose look has changed, and joins
 * all triangles anew only if something did.
 */
#include "platform/interface/CanvasContent.h"

#include "platform/interface/Control.h"
#include "platform/text/GlyphPages.h"
#include "platform/text/Text.h"

namespace platform {

namespace {

struct Canvases {
  std::vector<std::unique_ptr<CanvasContent>> contents;
  // The tree version that the lists were built from.
  std::uint32_t tree = 0;
  // Every shown canvas with its order at the time of building. The order is a plain field that
  // reports no change, so it has to be compared.
  std::vector<std::pair<const Canvas*, int>> orders;
  bool changed = true;
};
Canvases& canvases() {
  static Canvases all;
  return all;
}

// One counter serves masks and joined contents alike, so no two states share a number.
int newVersion() {
  static int last = 0;
  return ++last;
}

}  // namespace

void canvasesChanged() { canvases().changed = true; }

std::vector<std::unique_ptr<CanvasContent>>& canvasContents() {
  auto& [contents, tree, orders, changed] = canvases();
  const auto hasKeptOrder = [](const auto& known) { return known.first->order == known.second; };
  // The orders are compared last: this follows canvas pointers, which may be stale if one of the
  // first two tests fails.
  if (!changed && tree == SceneObject::treeVersion() && std::ranges::all_of(orders, hasKeptOrder)) return contents;
  changed = false;
  tree = SceneObject::treeVersion();
  orders.clear();
  std::vector<std::unique_ptr<CanvasContent>> former = std::exchange(contents, {});
  for (Canvas* canvas : Canvas::shown()) {
    // Noted for nested canvases too, as one that gets an order other than 0 must become a content
    // of its own.
    orders.emplace_back(canvas, canvas->order);
    if (canvas->isPartOfAnother()) continue;
    // Reuses the content of a canvas that is still shown, with its triangles and version. Moving
    // it out leaves a null in the former list, hence the test for content.
    auto known = std::find_if(former.begin(), former.end(),
                              [&](const auto& content) { return content && &content->canvas == canvas; });
    contents.push_back(known == former.end() ? std::make_unique<CanvasContent>(*canvas) : std::move(*known));
    contents.back()->gather();
  }
  return contents;
}

// Gathering -----------------------------------------------------------------------------------------------------------

void CanvasContent::gather() {
  groups_.clear();
  masks_.clear();
  widgets_.clear();
  controls_.clear();
  // Makes the next paint join the triangles even if no remaining widget looks different, for
  // instance after one was removed.
  gathered_ = true;
  Above above;
  if (SceneObject* parent = canvas.object().parent().get()) gatherAbove(*parent, above);
  // Groups above the canvas enclose all its widgets, so their end lies beyond any index.
  for (Group& group : groups_) group.end = INT32_MAX;
  controls_.clear();  // controls above are updated by their own canvas
  gather(canvas.object(), above);
}

// Collects the groups and masks that a nested canvas with its own order inherits.
void CanvasContent::gatherAbove(const SceneObject& object, Above& above) {
  if (SceneObject* parent = object.parent().get()) gatherAbove(*parent, above);
  gatherOwn(object, above);
}

// Each group, mask or control found becomes the innermost one in `above`, for the components after
// it and, through the caller, for the widgets and children.
void CanvasContent::gatherOwn(const SceneObject& object, Above& above) {
  auto addGroup = [&](const CanvasGroup* group, const Canvas* canvas) {
    groups_.push_back({group, canvas, above.group});
    above.group = static_cast<int>(groups_.size()) - 1;
  };
  for (Component* component : object.components()) {
    if (!component->active()) continue;
    const Type& type = component->type();
    if (&type == &CanvasGroup::staticType()) {
      addGroup(static_cast<CanvasGroup*>(component), nullptr);
    } else if (&type == &Canvas::staticType()) {
      // A canvas counts as a group because of its touchable flag. The content's own canvas is
      // added like this before its first widget, so every widget has a group to index.
      addGroup(nullptr, static_cast<Canvas*>(component));
    } else if (&type == &Mask::staticType() && rectangleOf(object)) {
      // The planes start empty and so differ from the computed ones, which makes the next
      // refreshMasks() assign a version.
      masks_.push_back({rectangleOf(object), above.mask, {}});
      above.mask = static_cast<int>(masks_.size()) - 1;
    } else if (type.isA(Control::staticType())) {
      above.control = static_cast<Control*>(component);
      controls_.push_back({static_cast<Control*>(component), above.group});
    }
  }
}

// Takes `above` by value, so that what one child adds doesn't affect its siblings. Visiting
// parents before children yields the drawing order.
void CanvasContent::gather(SceneObject& object, Above above) {
  if (!object.isActiveInScene()) return;
  for (const Component* component : object.components())
    if (&component->type() == &Canvas::staticType() && component != &canvas) {
      // A nested canvas that is disabled, or drawn separately.
      if (!component->active() || !static_cast<const Canvas*>(component)->isPartOfAnother()) return;
    }

  auto firstGroup = groups_.size();
  gatherOwn(object, above);
  auto lastGroup = groups_.size();
  if (const Rectangle* rectangle = rectangleOf(object)) {
    // Collected before the widgets, since an effect applies to all graphics on its object,
    // wherever it stands among the components.
    std::vector<const GraphicEffect*> effects;
    for (Component* component : object.components())
      if (component->active() && component->type().isA(GraphicEffect::staticType()))
        effects.push_back(static_cast<GraphicEffect*>(component));
    for (Component* component : object.components())
      if (component->active() && component->type().isA(Graphic::staticType()))
        widgets_.push_back({static_cast<Graphic*>(component), rectangle, above, effects});
  }
  for (int i = 0; i < object.childCount(); ++i) gather(*object.child(i), above);
  // Known only after the children are gathered. A group met when there are 3 widgets, with 4 on
  // and below its object, covers indices 3 to 6 and ends at 7.
  for (auto i = firstGroup; i < lastGroup; ++i) groups_[i].end = static_cast<int>(widgets_.size());
}

// Touches -------------------------------------------------------------------------------------------------------------

namespace {

// Intersects the ray with an object's plane, in local space. Returns false on a miss.
bool meet(const Ray& ray, const Matrix& world, Vector3& point, Vector2& local) {
  Vector3 normal = cross(world.x, world.y);
  float facing = dot(normal, ray.direction);
  // Compares relative to both lengths, so the limit doesn't depend on scale. A ray almost parallel
  // to the plane misses, and so does an object scaled to zero, which would otherwise cause a
  // division by zero below.
  if (std::abs(facing) < 1e-6f * length(ray.direction) * std::max(length(normal), 1e-6f)) return false;
  float distance = dot(normal, world.origin - ray.origin) / facing;
  if (distance < 0) return false;
  point = ray.origin + ray.direction * distance;
  Vector3 from = point - world.origin;
  // Dividing by the squared length removes the scale: with an x axis of (2, 0, 0), a point 10 to
  // the right gives 20 / 4 = 5 local units.
  local = {dot(from, world.x) / squaredLength(world.x), dot(from, world.y) / squaredLength(world.y)};
  return true;
}

}  // namespace

// Searches from the last widget drawn to the first, so the topmost match wins. Groups and masks
// are refreshed here as well, since they may have changed after the last paint. An empty Hit means
// that nothing was touched.
CanvasContent::Hit CanvasContent::hit(const Ray& ray) {
  refreshGroups();
  refreshMasks();
  for (auto widget = widgets_.rbegin(); widget != widgets_.rend(); ++widget) {
    if (!widget->graphic->touchable) continue;
    if (!groups_[static_cast<std::size_t>(widget->above.group)].blocksTouches) continue;
    Vector3 point;
    Vector2 local;
    if (!meet(ray, widget->graphic->object().world(), point, local)) continue;
    if (!widget->rectangle->rect().contains(local)) continue;
    // The mask planes are in the space of transformOf(), which for a world canvas isn't world
    // space.
    const Vector3 onCanvas = transformOf(widget->graphic->object()).point({local.x, local.y, 0});
    if (widget->above.mask >= 0) {
      // These include the planes of all outer masks, so checking the innermost mask is enough. A
      // point exactly on the edge is inside.
      const auto& planes = masks_[static_cast<std::size_t>(widget->above.mask)].planes;
      if (std::any_of(planes.begin(), planes.end(), [&](const ClipPlane& plane) { return plane.depth(onCanvas) < 0; }))
        continue;
    }
    return {widget->graphic, distance(point, ray.origin)};
  }
  return {};
}

// Painting ------------------------------------------------------------------------------------------------------------

void CanvasContent::refreshGroups() {
  for (Group& group : groups_) {
    // The outer group has a lower index, so its values are already those of this pass. An alpha of
    // 0.5 within another 0.5 gives 0.25.
    const Group* outer = group.outer < 0 ? nullptr : &groups_[static_cast<std::size_t>(group.outer)];
    const CanvasGroup* own = group.group;
    group.alpha = (own ? float{own->alpha} : 1) * (outer ? float{outer->alpha} : 1);
    group.interactable = (!own || own->interactable) && (!outer || outer->interactable);
    group.blocksTouches = (own ? own->blocksTouches : group.canvas->touchable) && (!outer || outer->blocksTouches);
  }
}

// For a world canvas, the result is relative to the root canvas and leaves out its own transform.
// Painting, masks and hits must all use this function, or they would compare points in different
// spaces.
Matrix CanvasContent::transformOf(const SceneObject& object) const {
  const Canvas& root = canvas.outermost();
  if (root.place == CanvasPlace::screen) return object.world();
  Matrix transform;
  for (const SceneObject* link = &object; link && link != &root.object(); link = link->parent().get())
    transform = Matrix::of(link->localPosition(), link->localRotation(), link->scale()) * transform;
  return transform;
}

void CanvasContent::refreshMasks() {
  for (Masked& mask : masks_) {
    const Matrix world = transformOf(mask.rectangle->object());
    Rect area = mask.rectangle->rect();
    Vector3 low = world.point({area.x, area.y, 0}), high = world.point({area.x + area.width, area.y + area.height, 0}),
            x = normalized(world.x), y = normalized(world.y);
    // Each plane faces inwards. An unrotated mask from x = 100 to 300 gives the offsets 100 and
    // -300; a point at 350 then has the depth -350 + 300 = -50 for the second plane and is
    // clipped.
    std::vector<ClipPlane> planes{{x, dot(x, low)}, {-x, -dot(x, high)}, {y, dot(y, low)}, {-y, -dot(y, high)}};
    if (mask.outer >= 0) {
      const auto& outer = masks_[static_cast<std::size_t>(mask.outer)].planes;
      planes.insert(planes.end(), outer.begin(), outer.end());
    }
    // The version changes only with the planes, so widgets below an unmoved mask can keep their
    // triangles.
    if (planes == mask.planes) continue;
    mask.planes = std::move(planes);
    mask.version = newVersion();
  }
}

// Skips the widgets of invisible groups, which can be whole screens.
template <class Visitor>
void CanvasContent::visitVisible(Visitor visitor) {
  for (int i = 0, count = static_cast<int>(widgets_.size()); i < count;) {
    Widget& widget = widgets_[static_cast<std::size_t>(i)];
    const Group& group = groups_[static_cast<std::size_t>(widget.above.group)];
    // The group's alpha includes the groups above it. For a group over widgets 3 to 6, the loop
    // jumps from 3 to 7. Testing the end ensures that each jump moves forward.
    if (group.alpha == 0 && group.end > i) {
      i = std::min(group.end, count);
    } else {
      visitor(widget);
      ++i;
    }
  }
}

bool CanvasContent::refresh(Widget& widget, bool complete) {
  Graphic& graphic = *widget.graphic;
  // The look is the key of the cached triangles. Whatever affects the drawing must be part of it
  // or be reported by lookChanged(), or the widget stays as it was.
  DrawnGraphic::Look look{graphic.object().transformVersion(), glyphPagesVersion(), atlasVersion(),
                          widget.rectangle->rect(), graphic.color};
  if (const Control* control = widget.above.control) {
    look.tint = control->look().tint;
    // The state's tint colors everything below the control, but its normal color only the graphics
    // on its own object.
    if (&graphic.object() == &control->object()) look.tint = look.tint * control->colors.normal;
    look.sunk = control->look().sunk;
    look.effects.grey = control->look().grey;
  }
  look.tint.a *= groups_[static_cast<std::size_t>(widget.above.group)].alpha;
  const Masked* mask = widget.above.mask < 0 ? nullptr : &masks_[static_cast<std::size_t>(widget.above.mask)];
  if (mask) look.mask = mask->version;
  for (const GraphicEffect* effect : widget.effects) effect->apply(look.effects);
  bool changed = graphic.lookChanged();
  if (graphic.drawn && !changed && look == graphic.drawn->look) return false;

  if (!graphic.drawn) graphic.drawn = std::make_shared<DrawnGraphic>();
  Painter painter;
  painter.world = transformOf(graphic.object());
  // Moves the widget down along its own y axis, in its own units: a sunk of 4 at scale 1.5 is 6
  // pixels.
  painter.world.origin += painter.world.y * -look.sunk;
  float scale = length(painter.world.x);
  painter.pixelsPerUnit = canvas.outermost().place == CanvasPlace::screen ? scale : anyScale;
  painter.area = look.area;
  painter.color = look.tint;
  painter.effects = look.effects;
  painter.clip = mask ? &mask->planes : nullptr;
  painter.complete = complete;
  // Hands the former triangles over so that their storage can be reused; they come back after
  // drawing.
  painter.result = std::move(graphic.drawn->triangles);
  painter.result.clear();
  // With no extent there is nothing to draw, but the empty result is stored with its look, so it
  // isn't tried again until the look changes.
  bool visible = scale > 0 && length(painter.world.y) > 0 && look.area.width > 0 && look.area.height > 0;
  if (visible) graphic.draw(painter);
  graphic.drawn->triangles = std::move(painter.result);
  graphic.drawn->look = look;
  return true;
}

void CanvasContent::paint(bool complete) {
  refreshGroups();
  refreshMasks();
  // Needs the groups refreshed above, and must come before the widgets, which read the control's
  // look.
  for (StateShown& state : controls_)
    state.control->changeLook(groups_[static_cast<std::size_t>(state.group)].interactable);
  bool changed = std::exchange(gathered_, false);
  // Widgets of an invisible group are skipped and can't report a change. So when a group's alpha
  // reaches 0, only this test makes the triangles be joined without them.
  for (Group& group : groups_) changed |= std::exchange(group.wasVisible, group.alpha > 0) != (group.alpha > 0);
  // Painting can flush the glyph and texture atlases, which invalidates what was painted before. Repaint then, but give
  // up if the content doesn't fit at all.
  for (int round = 0; round < 3; ++round) {
    // Both versions are part of each look. After a flush, the widgets painted before it no longer
    // match in the next round and are drawn again, while the others are kept.
    auto glyphs = glyphPagesVersion(), sheets = atlasVersion();
    visitVisible([&](Widget& widget) { changed |= refresh(widget, complete); });
    if (glyphs == glyphPagesVersion() && sheets == atlasVersion()) break;
  }
  if (changed) join();
}

void CanvasContent::join() {
  triangles.clear();
  // Relies on paint() having refreshed the same widgets with the same alphas, so that each one
  // visited has its `drawn`.
  visitVisible([&](Widget& widget) { triangles.add(widget.graphic->drawn->triangles); });
  // A new number for each join lets a user of the triangles notice that they were replaced.
  version = newVersion();
}

}  // namespace platform
