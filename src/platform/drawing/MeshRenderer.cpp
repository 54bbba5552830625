#include "platform/drawing/MeshRenderer.h"

#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SkinnedBatcherInternal.h"

namespace platform {
DESCRIPTION(MeshRenderer, Renderer, mesh)
DESCRIPTION(SkinnedRenderer, MeshRenderer, bones, farMesh)

MeshRenderer::MeshRenderer() = default;
MeshRenderer::~MeshRenderer() = default;

Box MeshRenderer::worldBounds() const {
  const std::uint32_t version = object().transformVersion();
  if (measured_ == mesh.get() && measuredAt_ == version) return bounds_;
  measured_ = mesh.get();
  measuredAt_ = version;
  return bounds_ = mesh ? object().world() * mesh->bounds : Box();
}

void MeshRenderer::draw(const drawing::View& view, drawing::DrawQueue& queue) {
  if (!mesh || drawnByWhole_ == view.number) return;
  const Box bounds = worldBounds();
  if (!view.sees(bounds) || view.sizeOf(bounds) < qualityLevel().cullBelow) return;
  if (!pieces_) pieces_ = std::make_unique<drawing::MeshDrawCalls>();
  pieces_->place = drawing::toOgre(object().world());
  pieces_->draw(view, queue, *mesh, materials, bounds, {drawing::Skinning::none, receivesShadow});
}

// With bones ----------------------------------------------------------------------------------------------------------

Box SkinnedRenderer::worldBounds() const {
  if (!mesh || bones.empty()) return MeshRenderer::worldBounds();
  // Flesh around the bones: a sixth of the resting figure's height is more than any part of it is thick.
  Box bounds;
  for (const Ref<SceneObject>& bone : bones)
    if (bone) bounds.add(bone->position());
  const float thickness = length(mesh->bounds.size()) / 6 * length(object().world().y);
  const Vector3 around{thickness, thickness, thickness};
  if (bounds.empty()) return bounds;
  return {bounds.min - around, bounds.max + around};
}

void SkinnedRenderer::draw(const drawing::View& view, drawing::DrawQueue&) {
  const Box bounds = worldBounds();
  if (!mesh || !view.sees(bounds) || view.sizeOf(bounds) < qualityLevel().cullBelow) return;
  // The simpler mesh throws the same shadow.
  const bool simple = farMesh && (view.shadows || view.sizeOf(bounds) < qualityLevel().farLodBelow);
  const Mesh& shown = simple ? *farMesh : *mesh;
  if (shown.inverseBindMatrices.size() != bones.size()) return;
  std::vector<Ogre::Affine3> places;
  places.reserve(bones.size());
  for (int i = 0; i < bones.count(); ++i)
    places.push_back(drawing::toOgre((bones[i] ? bones[i]->world() : object().world()) * shown.inverseBindMatrices[i]));
  drawing::SkinnedBatcher::all().add(shown, materials, {drawing::Skinning::blended, receivesShadow}, places, bounds);
}

}  // namespace platform
