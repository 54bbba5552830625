/*
 * Passes the models and renderers below an object to the shared static batcher, looks up the
 * settings that apply to an object, and steers the batcher during loading and for a second place.
 */
#include "platform/drawing/StaticScenery.h"

#include "platform/drawing/Display.h"
#include "platform/drawing/batching/StaticBatcherInternal.h"
#include "platform/scene/Frame.h"

namespace platform {

DESCRIPTION(StaticScenery, Component, detail, castsShadow)

void StaticScenery::take(const SceneObject& object) {
  drawing::StaticBatcher& batcher = drawing::StaticBatcher::instance();
  for (const Ref<BatchedModel>& model : object.findAllBelow<BatchedModel>())
    if (model->active()) batcher.take(*model);
  // The exact type is compared, so renderers of a derived class are not handed over.
  for (const Ref<MeshRenderer>& renderer : object.findAllBelow<MeshRenderer>())
    if (renderer->isDynamic() && &renderer->type() == &MeshRenderer::staticType()) batcher.take(*renderer);
}

StaticScenery::Settings StaticScenery::settingsAt(const SceneObject& object) {
  const Ref<StaticScenery> scenery = object.findAbove<StaticScenery>();
  return scenery ? Settings{scenery->detail, scenery->castsShadow} : Settings{};
}

Sequence mergeVisibleScenery() {
  constexpr double longest = 10;
  if (!Display::isDrawing()) co_return;
  drawing::StaticBatcher& batcher = drawing::StaticBatcher::instance();
  const double begun = realTime();
  batcher.isHidden = true;
  // At least one frame passes before isComplete() is first asked, and isHidden stays set
  // throughout. The wait also ends once drawing stops.
  do co_await nextFrame;
  while (!batcher.isComplete() && Display::isDrawing() && realTime() < begun + longest);
  batcher.isHidden = false;
}

void keepSceneryReadyAt(std::optional<Vector3> place) { drawing::StaticBatcher::instance().secondPlace = place; }

}  // namespace platform
