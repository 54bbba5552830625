#include "platform/drawing/MeshRenderer.h"

#include "platform/drawing/Featured.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/batching/SkinnedBatcherInternal.h"
#include "platform/drawing/batching/SpritesInternal.h"

namespace platform {

using namespace drawing;

namespace {

// The screen size below which the view leaves it out. What a scene is about shows from as far away as at quality 3.
float cullSize(const MeshRenderer& renderer, const View& view) {
  constexpr float smallestFeatured = 0.007f;
  return renderer.object().layer() == featuredLayer ? std::min(smallestFeatured, view.cullBelow) : view.cullBelow;
}

bool isCulled(const MeshRenderer& renderer, const Box& bounds, const View& view) {
  const bool isTooSmall = view.shadows ? view.isTooSmall(bounds) : view.screenSize(bounds) < cullSize(renderer, view);
  return isTooSmall || !view.sees(bounds);
}

// The screen size from which it grows. Each kind of suitcase, flag or tool is a draw call, which the lowest quality
// spends only close to the camera. Lamps are exempt: the driver must see the signals.
float smallestSize(const MeshRenderer& renderer, const Box& bounds, const View& view) {
  constexpr float largestProp = 1, smallestProp = 0.047f;  // a diagonal in world units; a screen size
  const bool isLamp = std::ranges::any_of(renderer.materials, [](const Asset<Material>& material) {
    return material && (material->shader() == "lamp" || material->shader() == "flat");
  });
  if (isLamp) return 0;
  const bool isPlainProp = renderer.object().layer() != featuredLayer && length(bounds.size()) <= largestProp;
  return quality() == 0 && isPlainProp ? smallestProp : cullSize(renderer, view);
}

// Small things grow out of their centre as they come near, instead of appearing at once. Those in the cab are whole.
Matrix grown(const Matrix& transform, const Box& bounds, const View& view, float smallest) {
  constexpr float cabLength = 3;  // world units
  const float away = distance(view.eye, bounds.closestPoint(view.eye));
  const float growth = clamp01(std::max(1.5f * (view.screenSize(bounds) / smallest - 1), cabLength + 1 - away));
  const Vector3 centre = toRenderSpace(bounds).centre();
  return Matrix{.x = {growth, 0, 0}, .y = {0, growth, 0}, .z = {0, 0, growth}, .origin = centre * (1 - growth)} *
         transform;
}

}  // namespace

DESCRIPTION(MeshRenderer, Renderer, mesh)
DESCRIPTION(SkinnedRenderer, MeshRenderer, bones, farMesh)

Box MeshRenderer::worldBounds() const {
  const std::uint32_t version = object().transformVersion();
  if (boundsMesh_ == mesh.get() && boundsVersion_ == version) return bounds_;
  boundsMesh_ = mesh.get();
  boundsVersion_ = version;
  return bounds_ = mesh ? object().world() * mesh->bounds : Box();
}

void MeshRenderer::draw(const View& view, DrawQueue& queue) {
  if (!mesh) return;
  const Box bounds = worldBounds();
  const float size = view.screenSize(bounds);
  const float smallest = smallestSize(*this, bounds, view);
  if (size <= smallest || isCulled(*this, bounds, view)) return;
  const Lod lod = std::min(view.lodFor(size), Lod::middle);
  const Matrix transform =
      view.shadows ? toRenderSpace(object()) : grown(toRenderSpace(object()), bounds, view, smallest);

  // Transparent meshes are sorted one by one, and mirrored ones need their winding reversed.
  const bool mirrored = dot(cross(transform.x, transform.y), transform.z) < 0;
  const bool transparent = std::ranges::any_of(materials, [](const Asset<Material>& material) {
    return material && material->drawOrder() >= Material::transparentOrder;
  });
  if (mirrored || transparent)
    queue.add(gpu(*mesh), materials, {transform, bounds, {Skinning::none, receivesShadow}, lod});
  else
    queue.skinned.add(*mesh, materials, {Skinning::perInstance, receivesShadow}, lod, {&transform, 1}, bounds);
}

Box SkinnedRenderer::worldBounds() const {
  if (!mesh || bones.empty()) return MeshRenderer::worldBounds();
  Box bounds;
  for (const Ref<SceneObject>& bone : bones)
    if (bone) bounds.add(bone->position());
  if (bounds.empty()) return bounds;
  // No part of a figure is farther from a bone than a sixth of its size.
  const float margin = length(mesh->bounds.size()) / 6 * length(object().world().y);
  return {bounds.min - Vector3{margin, margin, margin}, bounds.max + Vector3{margin, margin, margin}};
}

void SkinnedRenderer::draw(const View& view, DrawQueue& queue) {
  if (!mesh) return;
  // A rough test first, which spares the bones' world matrices: no clip takes a figure this far from its origin.
  const float reach = 2 * length(mesh->bounds.size()) * length(object().world().y);
  const Vector3 root = bones.empty() || !bones[0] ? object().position() : bones[0]->position();
  if (!view.sees({root - Vector3{reach, reach, reach}, root + Vector3{reach, reach, reach}})) return;
  const Box bounds = worldBounds();
  const float size = view.screenSize(bounds);
  if (isCulled(*this, bounds, view)) return;

  constexpr float smallestShadow = 0.04f;  // a person 28 units away, whose contact shadow is enough
  if (view.shadows && size < smallestShadow) return;
  if (mesh->inverseBindMatrices.size() != bones.size()) return;
  std::vector<Matrix> matrices;
  matrices.reserve(bones.size() + 1);  // a crowd adds one
  // Far away a figure and its shadow grow out of the feet instead of appearing at once.
  const float height = clamp01(4 * (size / (view.shadows ? smallestShadow : cullSize(*this, view)) - 1));
  const Matrix upright{.y = {0, height, 0}, .origin = {0, (1 - height) * toRenderSpace(root).y, 0}};
  for (int i = 0; i < bones.count(); ++i)
    matrices.push_back(upright * toRenderSpace(bones[i] ? *bones[i] : object()) * mesh->inverseBindMatrices[i]);
  if (farMesh) {
    gpu(*mesh);  // here, so that a damaged mesh throws in its own renderer
    gpu(*farMesh);
    const bool isFar = view.shadows || view.lodFor(size, 0.6f) == Lod::far;
    queue.skinned.add({mesh.get(), farMesh, &materials, receivesShadow, isFar ? 0 : size,
                       object().layer() == featuredLayer, &nearShare_, std::move(matrices), bounds});
  } else {
    queue.skinned.add(*mesh, materials, {Skinning::blended, receivesShadow}, Lod::near, matrices, bounds);
  }

  if (view.shadows) return;
  const float radius = reach * 0.035f;
  const Footprint feet{
      {bounds.centre().x, root.y + 0.005f, bounds.centre().z}, {radius, 0, 0}, {0, 0, radius}, bounds.max.y - root.y};
  queue.sprites.addContactShadow(feet, 2 * radius, 0.5f);
  queue.sprites.addCastShadow(feet, clamp01(size / smallestShadow));
}

}  // namespace platform
