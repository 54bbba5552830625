/*
 * Feeds OGRE's render queue for one view. OGRE calls _updateRenderQueue, which puts in the static
 * batches first, then lets the moving models and the single renderers draw themselves, and finally
 * flushes the skinned and sprite batchers that the queue was built with. The view member must be
 * set before that call, because the queue, the batchers and the culling all read it.
 */
#include "platform/basics/Log.h"
#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/batching/StaticBatcherInternal.h"
#include "platform/drawing/passes/DisplayInternal.h"
#include "platform/drawing/passes/SceneProxyInternal.h"

namespace platform::drawing {

SceneProxy::SceneProxy() {
  // The default applies to objects created from here on and keeps them out of shadow views, whose
  // mask is the caster flag alone. The proxy takes all flags, so both kinds of view ask it.
  setDefaultVisibilityFlags(~shadowCasterFlag);
  setVisibilityFlags(~0u);
  scene().getRootSceneNode()->attachObject(this);
}

const Ogre::String& SceneProxy::getMovableType() const {
  static const Ogre::String name = "SceneProxy";
  return name;
}

// What can't be drawn is disabled. A model's parts then draw themselves, so that only the damaged one is lost.
void SceneProxy::drawMoving() {
  std::vector<Component*> failed;
  const auto guarded = [&](Component& drawn, const auto& draw) {
    try {
      draw();
    } catch (const std::exception& error) {
      logError(drawn.object().path() + " can't be drawn: " + error.what());
      failed.push_back(&drawn);
    }
  };
  for (const BatchedModel::InView& seen : BatchedModel::cull(view))
    guarded(*seen.model, [&] { seen.model->draw(seen, view, queue_); });
  for (Renderer* renderer : Renderer::drawList())
    if (view.shows(*renderer)) guarded(*renderer, [&] { renderer->draw(view, queue_); });
  // Waits until both loops are done, so that disabling can't change the lists they walk.
  for (Component* drawn : failed) drawn->setEnabled(false);
}

void SceneProxy::_updateRenderQueue(Ogre::RenderQueue* queue) {
  queue_.begin(view, *queue);
  skinned_.begin(view);
  StaticBatcher::instance().draw(view, queue_);
  drawMoving();
  // Flushed last, since drawMoving can still reach both batchers through queue_.
  skinned_.flush(view, queue_);
  sprites_.flush(queue_);
}

}  // namespace platform::drawing
