#include "platform/drawing/Quality.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/DrawCallsInternal.h"

namespace platform::drawing {
namespace {

constexpr int lastOpaqueOrder = 2499;

}  // namespace

bool castsShadow(const Asset<Material>& material) {
  if (!material || material->drawOrder() > lastOpaqueOrder) return false;
  // Lenses and displays lie on other surfaces.
  return material->shader() != "lamp" && material->shader() != "display";
}

bool View::sees(const Box& worldBounds) const { return frustum->isVisible(toOgre(toRenderSpace(worldBounds))); }

bool View::shows(const Renderer& renderer) const {
  return (!shadows || renderer.castsShadow) && showsLayer(renderer.object().layer());
}

float View::screenSize(const Box& worldBounds) const {
  return screenSize(length(worldBounds.size()) / 2, distance(eye, worldBounds.closestPoint(eye)));
}

bool View::isTooSmall(const Box& worldBounds) const {
  return length(worldBounds.size()) / 2 < smallestRadiusAt(distance(eye, worldBounds.closestPoint(eye)));
}

float View::smallestRadiusAt(float distance) const {
  if (shadows) return smallestCaster;
  return cullBelow * distance / projectionScale;
}

Lod View::lodFor(float screenSize, float detail) const {
  if (cascade > 0 || screenSize * detail < qualityLevel().farLodBelow) return Lod::far;
  return shadows || screenSize * std::sqrt(detail) < qualityLevel().middleLodBelow ? Lod::middle : Lod::near;
}

bool View::getsHole(const Box& worldBounds) {
  constexpr float largestToVanish = 11;  // a tree, a mast, the stores of a track gang; a road bridge is longer
  return std::max(worldBounds.size().x, worldBounds.size().z) > largestToVanish;
}

bool View::isInTheWay(const Box& worldBounds) const {
  constexpr float around = 1.5f;  // world units from the line of sight
  constexpr float flat = 0.12f;   // height to length of a track, a platform or a road bridge
  constexpr float thin = 0.05f;   // and of the wires, which hide nothing
  const float longest = std::max(worldBounds.size().x, worldBounds.size().z), way = length(approach);
  const bool isLarge = getsHole(worldBounds);
  // Of the large things only a road hides the train: one sees through a truss, and may be inside a hill's bounds.
  if (clearAhead <= 0 || isLarge != (worldBounds.size().y < flat * longest)) return false;
  if (worldBounds.size().y < thin * longest) return false;
  if (distance(eye, worldBounds.closestPoint(eye)) > clearAhead + way + around) return false;
  // What ends this far above the line of sight, or below it, is ground to stand on: a track, a platform.
  const float standingHeight = isLarge ? 1 : -0.4f;
  const int steps = truncated(way / around) + 1, depths = std::max(truncated(clearAhead / (2 * around)) + 1, 2);
  for (int step = 0; step <= steps; ++step)
    for (int depth = 0; depth <= depths; ++depth) {
      const Vector3 point =
          eye + forward * (clearAhead * float(depth) / float(depths)) + approach * (float(step) / float(steps));
      if (worldBounds.max.y > point.y + standingHeight && distance(point, worldBounds.closestPoint(point)) < around)
        return true;
    }
  return false;
}

void DrawCall::_updateCustomGpuParameter(const Ogre::GpuProgramParameters::AutoConstantEntry& constant,
                                         Ogre::GpuProgramParameters* parameters) const {
  if (constant.data != nearSharesParameter) return Renderable::_updateCustomGpuParameter(constant, parameters);
  if (nearShares) parameters->_writeRawConstants(constant.physicalIndex, nearShares->data(), nearShares->size());
}

const Ogre::LightList& DrawCall::getLights() const {
  static const Ogre::LightList none;
  return none;
}

void DrawQueue::begin(const View& view, Ogre::RenderQueue& queue) {
  view_ = &view;
  queue_ = &queue;
  used_ = 0;
}

void DrawQueue::add(const GpuMesh& mesh, std::span<const Asset<Material>> materials, const MeshDraw& draw) {
  ShaderVariant variant = draw.variant;
  variant.textured = mesh.textured;
  const float away = distance(view_->eye, draw.bounds.centre());
  // In a shadow map all materials look alike.
  const bool asWhole = view_->shadows && draw.lod != Lod::middle && materials.size() == mesh.submeshes.size() &&
                       std::ranges::all_of(materials, castsShadow);
  const bool asPair = view_->shadows && draw.lod == Lod::middle && mesh.firstTwo && materials.size() >= 2 &&
                      castsShadow(materials[0]) && castsShadow(materials[1]);
  const auto indicesOf = [&](std::size_t i) -> Ogre::IndexData* {
    if (asWhole) return i == 0 ? mesh.whole.get() : nullptr;
    if (asPair && i < 2) return i == 0 ? mesh.firstTwo.get() : nullptr;
    const GpuMesh::Submesh& submesh = mesh.submeshes[i];
    if (draw.lod == Lod::smallParts) return submesh.details.get();
    return (draw.lod == Lod::middle ? submesh.coarse : submesh.full).get();
  };
  for (std::size_t i = 0; i < std::min(mesh.submeshes.size(), materials.size()); ++i) {
    Ogre::IndexData* indices = indicesOf(i);
    if (!indices || !materials[i]) continue;
    const int order = materials[i]->drawOrder();
    if (view_->shadows && !castsShadow(materials[i])) continue;
    DrawCall& call =
        add(*mesh.vertices, *indices, materialFor(*materials[i], variant, textureSizeFor(draw.lod)), order, away);
    call.transform = toOgre(draw.transform);
    call.operation.numberOfInstances = std::size_t(draw.instances);
    call.setCustomParameter(bonesParameter, {float(draw.firstBone), float(draw.bonesPerInstance), draw.share, 0});
  }
}

const Ogre::MaterialPtr& DrawQueue::materialFor(const Material& material, ShaderVariant variant,
                                                TextureSize size) const {
  return view_->shadows ? shadowMaterial(variant.skinning) : gpu(material, variant, size);
}

DrawCall& DrawQueue::add(Ogre::VertexData& vertices, Ogre::IndexData& indices, const Ogre::MaterialPtr& material,
                         int drawOrder, float distance) {
  if (used_ == pool_.size()) pool_.push_back(std::make_unique<DrawCall>());
  DrawCall& call = *pool_[used_++];
  call.operation.vertexData = &vertices;
  call.operation.indexData = &indices;
  call.operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
  call.material = &material;
  call.distance = distance;
  // Opaque surfaces go roughly front to back, so that the depth test rejects what they hide.
  const bool opaque = drawOrder <= lastOpaqueOrder;
  const int priority = drawOrder + (opaque ? int(2 * std::log2(1 + distance)) : 0);
  queue_->addRenderable(&call, opaque ? Ogre::RENDER_QUEUE_MAIN : Ogre::RENDER_QUEUE_6, Ogre::ushort(priority));
  return call;
}

}  // namespace platform::drawing
