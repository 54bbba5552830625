/*
 * Presents the game's drawables to OGRE as a single movable object. Whoever updates a viewport
 * first stores a view here; OGRE then calls _updateRenderQueue(), which numbers that view and
 * queues batches, models and single renderers for it before flushing skinned meshes and sprites.
 */
#include "platform/basics/Log.h"
#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/SceneProxyInternal.h"
#include "platform/drawing/StaticBatcherInternal.h"

namespace platform::drawing {

SceneProxy::SceneProxy() {
  setDefaultVisibilityFlags(~shadowCasterFlag);
  setVisibilityFlags(~0u);
  scene().getRootSceneNode()->attachObject(this);
}

const Ogre::String& SceneProxy::getMovableType() const {
  static const Ogre::String name = "SceneProxy";
  return name;
}

template <class Drawable>
void SceneProxy::drawAll(const std::vector<Drawable*>& drawables) {
  // Disabling a renderer takes it out of the very list that the loop walks through, so those that
  // failed are switched off afterwards. They then raise no error in the next frame.
  std::vector<Drawable*> failed;
  for (Drawable* drawable : drawables) {
    if constexpr (std::is_same_v<Drawable, Renderer>)
      if (view.shadows && !drawable->castsShadow) continue;
    if (!view.showsLayer(drawable->object().layer())) continue;
    try {
      drawable->draw(view, queue_);
    } catch (const std::exception& error) {
      logError(drawable->object().path() + " can't be drawn: " + error.what());
      failed.push_back(drawable);
    }
  }
  for (Drawable* drawable : failed) drawable->setEnabled(false);
}

void SceneProxy::_updateRenderQueue(Ogre::RenderQueue* queue) {
  static long long views = 0;
  view.number = ++views;
  queue_.begin(view, *queue);
  StaticBatcher::instance().draw(view, queue_);
  BatchedModel::limitDetail(view);
  drawAll(BatchedModel::drawList());  // before the renderers, which skip the parts that a model has drawn
  drawAll(Renderer::drawList());
  skinned_.flush(queue_);
  sprites_.flush(queue_);
}

}  // namespace platform::drawing
