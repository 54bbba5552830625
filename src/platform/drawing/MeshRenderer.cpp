#include "platform/drawing/MeshRenderer.h"

#include "platform/drawing/Convert.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/Stage.h"

namespace platform {
DESCRIPTION(MeshRenderer, Renderer, mesh, still, distanceVersion)
DESCRIPTION(DistanceVersion, Renderer, mesh, replaces)
DESCRIPTION(SkinnedRenderer, MeshRenderer, bones, distanceMesh)

MeshRenderer::MeshRenderer() = default;
MeshRenderer::~MeshRenderer() = default;

Box MeshRenderer::worldBounds() const {
  const std::uint32_t version = object().placeVersion();
  if (measured_ == mesh.get() && measuredAt_ == version) return bounds_;
  measured_ = mesh.get();
  measuredAt_ = version;
  return bounds_ = mesh ? object().world() * mesh->bounds : Box();
}

void MeshRenderer::draw(const drawing::View& view, drawing::Queue& queue) {
  if (!mesh || (distanceVersion && distanceVersion->isUsedIn(view))) return;
  const Box bounds = worldBounds();
  if (!view.sees(bounds) || view.sizeOf(bounds) < qualityLevel().nothingBelow) return;
  if (!pieces_) pieces_ = std::make_unique<drawing::Pieces>();
  pieces_->places.assign(1, drawing::toOgre(object().world()));
  pieces_->draw(view, queue, *mesh, *this, bounds);
}

// Far away ------------------------------------------------------------------------------------------------------------

DistanceVersion::DistanceVersion() = default;
DistanceVersion::~DistanceVersion() = default;

Box DistanceVersion::worldBounds() const { return mesh ? object().world() * mesh->bounds : Box(); }

bool DistanceVersion::isUsedIn(const drawing::View& view) const {
  return active() && mesh && view.sizeOf(worldBounds()) < qualityLevel().farVersionsBelow;
}

void DistanceVersion::draw(const drawing::View& view, drawing::Queue& queue) {
  if (!isUsedIn(view)) return;
  const Box bounds = worldBounds();
  if (!view.sees(bounds) || view.sizeOf(bounds) < qualityLevel().nothingBelow) return;
  borrowMaterials();
  if (!pieces_) pieces_ = std::make_unique<drawing::Pieces>();
  pieces_->places.assign(1, drawing::toOgre(object().world()));
  pieces_->draw(view, queue, *mesh, *this, bounds);
}

// A model that got another livery has it from afar too, and what was switched off is not seen from afar either.
void DistanceVersion::borrowMaterials() {
  materials.assign(mesh->parts.size(), nullptr);
  for (const Ref<MeshRenderer>& near : replaces) {
    if (!near || !near->active() || !near->mesh) continue;
    for (std::size_t i = 0; i < near->mesh->parts.size() && i < near->materials.size(); ++i)
      for (std::size_t j = 0; j < materials.size(); ++j)
        if (!materials[(long long)j] && mesh->parts[(long long)j].material == near->mesh->parts[(long long)i].material)
          materials[(long long)j] = near->materials[(long long)i];
  }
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

void SkinnedRenderer::draw(const drawing::View& view, drawing::Queue& queue) {
  const Box bounds = worldBounds();
  if (!mesh || !view.sees(bounds) || view.sizeOf(bounds) < qualityLevel().nothingBelow) return;
  const bool isFar = distanceMesh && view.sizeOf(bounds) < qualityLevel().farVersionsBelow;
  const Mesh& shown = isFar ? *distanceMesh : *mesh;
  if (shown.toBones.size() != bones.size()) return;
  if (!pieces_) pieces_ = std::make_unique<drawing::Pieces>();
  pieces_->places.clear();
  for (std::size_t i = 0; i < bones.size(); ++i) {
    const Ref<SceneObject>& bone = bones[(long long)i];
    const Matrix& place = bone ? bone->world() : object().world();
    pieces_->places.push_back(drawing::toOgre(place * shown.toBones[(long long)i]));
  }
  pieces_->draw(view, queue, shown, *this, bounds);
}

}  // namespace platform
