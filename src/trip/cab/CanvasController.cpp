#include "trip/cab/CanvasController.h"

DESCRIPTION(CanvasController, Component)

void CanvasController::onFrame() {
  if (!keyWentDown(Key::pageDown)) return;
  if (hidden_.empty()) {
    for (const Ref<Canvas>& canvas : findAllInScenes<Canvas>()) hidden_.add({canvas, canvas->enabled()});
    for (const CanVasStatus& saved : hidden_) saved.canvasItem->setEnabled(false);
    return;
  }
  for (const CanVasStatus& saved : hidden_)
    if (saved.canvasItem) saved.canvasItem->setEnabled(saved.canvasStatus);
  hidden_.clear();
}
