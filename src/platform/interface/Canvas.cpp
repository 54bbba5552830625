/*
 * Keeps the enabled canvases in a list, fits the root screen canvases to the screen, and sorts the
 * list for drawing and touches. Enabling or disabling a canvas, group, mask or graphic only calls
 * canvasesChanged(), which marks the gathered contents as outdated; they are rebuilt when next
 * asked for.
 */
#include "platform/interface/Canvas.h"

#include "platform/interface/CanvasContent.h"
#include "platform/interface/Input.h"
#include "platform/scene/FrameStepsInternal.h"

namespace platform {

DESCRIPTION(Canvas, Component, place, order, referenceSize, scaled, touchable, camera)
DESCRIPTION(CanvasGroup, Component, alpha, interactable, blocksTouches)
DESCRIPTION(Mask, Component)
DESCRIPTION(Graphic, Component, color, touchable)

namespace {

// Ordered by when each was last enabled: one that is switched off and on again moves to the end,
// and so on top of others with an equal order.
List<Canvas*>& canvasesByAge() {
  static List<Canvas*> all;
  return all;
}

}  // namespace

void fitCanvasesToScreen() {
  for (Canvas* canvas : canvasesByAge()) canvas->fitScreen();
}

float Canvas::scaleFactor() const {
  if (!scaled || place == CanvasPlace::world) return 1;
  // The smaller ratio wins, so the whole reference size fits. For 1920 x 1080 on a screen of 2400
  // x 1080 that is min(1.25, 1) = 1. The lower limit of 1 avoids a division by zero.
  return std::min(static_cast<float>(screenWidth()) / std::max(referenceSize.x, 1.0f),
                  static_cast<float>(screenHeight()) / std::max(referenceSize.y, 1.0f));
}

const Canvas& Canvas::outermost() const {
  // Goes on up to the root and overwrites the result, so the topmost canvas wins, even a disabled
  // one.
  const Canvas* outermost = this;
  for (SceneObject* above = object().parent().get(); above; above = above->parent().get())
    for (const Component* component : above->components())
      if (&component->type() == &staticType()) outermost = static_cast<const Canvas*>(component);
  return *outermost;
}

void Canvas::fitScreen() {
  if (place == CanvasPlace::world || &outermost() != this) return;
  Rectangle& rectangle = *object().find<Rectangle>();
  Vector2 screen{static_cast<float>(screenWidth()), static_cast<float>(screenHeight())};
  float scale = scaleFactor();
  Vector3 centre{screen.x / 2, screen.y / 2, 0};
  // Leaves the transform untouched if it fits already.
  if (rectangle.size() == screen / scale && object().scale().x == scale && object().position() == centre) return;
  // On a 1280 x 720 screen with the default reference size, the scale is 2/3, the size 1920 x 1080
  // units and the centre (640, 360), which puts the lower left corner at pixel (0, 0).
  object().setScale(scale);
  rectangle.setPivot({0.5f, 0.5f});
  rectangle.setSize(screen / scale);
  object().setPosition(centre);
}

List<Canvas*> Canvas::shown() {
  List<Canvas*> all = canvasesByAge();
  // The list holds enabled canvases only, but one of them can still lie below a disabled canvas,
  // which hides it too.
  std::erase_if(all, [](const Canvas* canvas) {
    for (SceneObject* above = canvas->object().parent().get(); above; above = above->parent().get())
      for (const Component* component : above->components())
        if (&component->type() == &staticType() && !component->active()) return true;
    return false;
  });
  // World canvases go first, so screen overlays cover them whatever their order. The sorts are
  // stable and keep the order of enabling among equals.
  const auto onScreen = std::stable_partition(
      all.begin(), all.end(), [](const Canvas* canvas) { return canvas->outermost().place == CanvasPlace::world; });
  std::ranges::stable_sort(all.begin(), onScreen, {}, &Canvas::order);
  std::ranges::stable_sort(onScreen, all.end(), {}, &Canvas::order);
  return all;
}

void Canvas::onCreated() {
  // fitScreen dereferences the rectangle, so it has to exist by then.
  if (!rectangleOf(object())) object().add<Rectangle>();
  fitScreen();
}
void Canvas::onEnabled() {
  canvasesByAge().add(this);
  canvasesChanged();
}
void Canvas::onDisabled() {
  canvasesByAge().remove(this);
  canvasesChanged();
}

void CanvasGroup::onEnabled() { canvasesChanged(); }
void CanvasGroup::onDisabled() { canvasesChanged(); }
void Mask::onEnabled() { canvasesChanged(); }
void Mask::onDisabled() { canvasesChanged(); }

void Graphic::onCreated() {
  if (!rectangleOf(object())) object().add<Rectangle>();
}
void Graphic::onEnabled() { canvasesChanged(); }
void Graphic::onDisabled() { canvasesChanged(); }

bool usable(const SceneObject& object) {
  // Groups that aren't active don't count.
  for (const SceneObject* above = &object; above; above = above->parent().get())
    for (const Component* component : above->components())
      if (&component->type() == &CanvasGroup::staticType() && component->active() &&
          !static_cast<const CanvasGroup*>(component)->interactable)
        return false;
  return true;
}

}  // namespace platform
