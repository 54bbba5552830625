#include "platform/drawing/DrawCallsInternal.h"

#include "platform/basics/Log.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/SkinnedBatcherInternal.h"
#include "platform/drawing/StaticBatcherInternal.h"

namespace platform {
namespace drawing {

bool View::sees(const Box& worldBounds) const { return frustum->isVisible(toOgre(worldBounds)); }

float View::sizeOf(const Box& worldBounds) const {
  const float distance = platform::distance(eye, worldBounds.closestPoint(eye));
  return length(worldBounds.size()) / 2 * enlarges / std::max(distance, 0.01f);
}

const Ogre::LightList& DrawCall::getLights() const {
  static const Ogre::LightList none;
  return none;
}

void DrawQueue::add(DrawCall& piece, const Material& material) {
  int order = material.drawOrder();
  // Near things first: what they hide then costs nothing.
  if (order < 2500) order += int(2 * std::log2(1 + std::sqrt(piece.squaredDistance)));
  const Ogre::uint8 group = order >= 2500 ? Ogre::RENDER_QUEUE_6 : Ogre::RENDER_QUEUE_MAIN;
  queue_.addRenderable(&piece, group, Ogre::ushort(order));
}

void MeshDrawCalls::draw(const View& view, DrawQueue& queue, const Mesh& mesh, const List<Asset<Material>>& materials,
                         const Box& bounds, ShaderVariant use) {
  GpuMesh& card = gpu(mesh);
  use.textured = !mesh.uvs.empty();
  const float distance = platform::distance(view.eye, bounds.centre());
  pieces_.resize(card.parts.size());
  for (std::size_t i = 0; i < pieces_.size(); ++i) {
    if (!card.parts[i] || i >= materials.size()) continue;
    const Asset<Material>& material = materials[i];
    if (!material || (view.shadows && material->drawOrder() >= 2500)) continue;
    if (!pieces_[i]) pieces_[i] = std::make_unique<DrawCall>();
    DrawCall& piece = *pieces_[i];
    piece.operation.vertexData = card.points.get();
    piece.operation.indexData = card.parts[i].get();
    piece.operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    piece.material = &surface(*material, use);
    piece.place = &place;
    piece.operation.numberOfInstances = std::size_t(figures);
    piece.setCustomParameter(0, bones);
    piece.squaredDistance = distance * distance;
    queue.add(piece, *material);
  }
}

}  // namespace drawing

const Ogre::String& SceneProxy::getMovableType() const {
  static const Ogre::String name = "Stage";
  return name;
}

void SceneProxy::_updateRenderQueue(Ogre::RenderQueue* ogreQueue) {
  static long long views = 0;
  view.number = ++views;
  drawing::DrawQueue queue(*ogreQueue);
  drawing::StaticBatcher::all().draw(view, queue);
  drawing::SkinnedBatcher::all().begin();
  BatchedModel::drawAll(view);
  for (Renderer* renderer : Renderer::drawList()) {
    if (!(view.layers >> (renderer->object().layer() & 31) & 1)) continue;
    if (view.shadows && !renderer->castsShadow) continue;
    try {
      renderer->draw(view, queue);
    } catch (const std::exception& error) {
      logError(renderer->object().path() + " can't be drawn: " + error.what());
      renderer->setEnabled(false);
      break;  // the list has changed; the others are back in the next frame
    }
  }
  drawing::SkinnedBatcher::all().draw(view, queue);
}

}  // namespace platform
