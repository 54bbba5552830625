/*
 * Hands the active whole models and the on-stage renderers below an object to the shared regions;
 * renderers of a derived class are skipped, as the exact type is compared.
 */
#include "platform/drawing/StillScenery.h"

#include "platform/drawing/RegionsInternal.h"

namespace platform {

DESCRIPTION(StillScenery, Component, detail)

void StillScenery::take(const SceneObject& object) {
  drawing::Regions& regions = drawing::Regions::all();
  for (const Ref<WholeModel>& model : object.findAllBelow<WholeModel>())
    if (model->active()) regions.take(*model);
  for (const Ref<MeshRenderer>& renderer : object.findAllBelow<MeshRenderer>())
    if (renderer->isOnStage() && &renderer->type() == &MeshRenderer::staticType()) regions.take(*renderer);
}

}  // namespace platform
