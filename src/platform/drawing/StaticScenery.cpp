#include "platform/drawing/StaticScenery.h"

#include "platform/drawing/StaticBatcherInternal.h"

namespace platform {

DESCRIPTION(StaticScenery, Component, detail)

void StaticScenery::take(const SceneObject& object) {
  drawing::StaticBatcher& regions = drawing::StaticBatcher::all();
  for (const Ref<BatchedModel>& model : object.findAllBelow<BatchedModel>())
    if (model->active()) regions.take(*model);
  for (const Ref<MeshRenderer>& renderer : object.findAllBelow<MeshRenderer>())
    if (renderer->inDrawList() && &renderer->type() == &MeshRenderer::staticType()) regions.take(*renderer);
}

}  // namespace platform
