#include "platform/interface/DebugButtons.h"

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/scene/FrameStepsInternal.h"

namespace platform {

namespace {

class DebugItem : public Component, public ClickHandler {
 public:
  bool tapped = false;
  void onClick(const Press&) override { tapped = true; }
  DESCRIBED(DebugItem)
};
DESCRIPTION(DebugItem, Component)

struct Items {
  Ref<SceneObject> canvas;
  int shown = 0;  // used this frame; items are identified by call order
};
Items items;

DebugItem& show(Rect place, const std::string& text, bool isButton, bool enabled) {
  if (!items.canvas) {
    items.canvas = SceneObject::make("Debug buttons");
    items.canvas->surviveSceneChanges();
    Ref<Canvas> canvas = items.canvas->add<Canvas>();
    canvas->scaled = false;
    canvas->order = 1 << 20;
    canvas->fitScreen();
  }
  if (items.shown == items.canvas->childCount()) {
    Ref<SceneObject> made = SceneObject::make("item", items.canvas);
    made->add<DebugItem>();
    made->add<Image>();
    made->add<Label>()->alignX = AlignX::centre;
  }
  SceneObject& item = *items.canvas->child(items.shown++);
  item.setActive(true);
  Ref<Rectangle> rectangle = item.find<Rectangle>();
  rectangle->setAnchors({{0, 0}, {0, 0}});
  rectangle->setOffsets({place.x, place.y}, {place.x + place.width, place.y + place.height});
  Ref<Image> plate = item.find<Image>();
  plate->color = {0, 0, 0, !isButton ? 0.4f : enabled ? 0.8f : 0.25f};
  plate->touchable = isButton && enabled;
  Ref<Label> label = item.find<Label>();
  label->text = text;
  label->touchable = false;
  label->size = std::min(24.0f, place.height / 2);
  return *item.find<DebugItem>();
}

}  // namespace

void hideUnusedDebugItems() {
  if (!items.canvas) return;
  for (int i = items.shown; i < items.canvas->childCount(); ++i) items.canvas->child(i)->setActive(false);
  items.shown = 0;
}

bool debugButton(Rect place, const std::string& text, bool enabled) {
  return std::exchange(show(place, text, true, enabled).tapped, false) && enabled;
}

void debugLabel(Rect place, const std::string& text) { show(place, text, false, false); }

}  // namespace platform
