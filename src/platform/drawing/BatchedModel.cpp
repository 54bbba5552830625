#include "platform/drawing/BatchedModel.h"

#include <ranges>

#include "platform/drawing/Featured.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/batching/SkinnedBatcherInternal.h"
#include "platform/drawing/batching/StaticBatcherInternal.h"

namespace platform {
namespace {

// For View::lodFor(). Vehicles are long and mostly seen from an end, so they look smaller than their bounding spheres.
// The lowest quality keeps their several materials only for the nearest few.
constexpr float featuredDetail = 2;
float lodDetail(const BatchedModel& model, const Box& bounds, const drawing::View& view) {
  // Nobody counts the wheels in a shadow.
  constexpr float shortestVehicle = 5;  // world units
  if (view.shadows && length(bounds.size()) > shortestVehicle) return 0.07f;
  if (model.object().layer() == featuredLayer) return featuredDetail;
  return quality() == 0 ? 0.3f : 0.6f;
}

// For all models in a view that are too close for their far mesh. A terminus full of trains would take half as many
// again.
int detailBudget() { return 16000 * (quality() + 1); }
constexpr std::size_t alwaysDetailed = 3;  // the vehicle around the camera, and its neighbours

// Signals and boards pass close to the cab. They change level where a vehicle does, not in plain view.
float smallModelSize(const drawing::View& view, const Box& bounds) {
  constexpr float vehicleRadius = 4;
  return view.shadows ? 0 : view.screenSize(vehicleRadius, distance(view.eye, bounds.centre()));
}

std::vector<BatchedModel*>& models() {
  static std::vector<BatchedModel*> all;
  return all;
}

// The radius of a sphere around the origin that holds the box.
float reachOf(const Box& box) { return box.empty() ? 0 : length(box.centre()) + length(box.size()) / 2; }

// The submesh count if there is none for that material.
std::size_t submeshOf(const Mesh& mesh, const std::string& material) {
  return std::size_t(std::ranges::find(mesh.submeshes, material, &Mesh::Submesh::material) - mesh.submeshes.begin());
}

}  // namespace

JoinedMesh::JoinedMesh(List<Asset<Mesh>> all) : parts(std::move(all)) {
  for (const Asset<Mesh>& part : parts) {
    vertexCount += part->positions.size();
    for (const Submesh& submesh : part->submeshes) {
      if (submeshOf(*this, submesh.material) == submeshes.size()) submeshes.add({submesh.material, {}});
      indexCount += submesh.indices.size();
      detailIndexCount += submesh.detailIndices;
    }
  }
  // In this order, skin and paint are one draw call in a shadow map; see GpuMesh::firstTwo.
  std::ranges::stable_sort(submeshes, {}, [](const Submesh& submesh) {
    return submesh.material == "skin" ? 0 : submesh.material == "paint" ? 1 : 2;
  });
}

std::shared_ptr<JoinedMesh> JoinedMesh::read(const std::string&, const std::string& name) {
  throw Error(name + " can't stand for a model's joined parts");
}

Mesh JoinedMesh::expanded() const {
  Mesh mesh;
  mesh.name = name;
  mesh.submeshes = submeshes;
  mesh.positions.reserve(vertexCount);
  mesh.normals.reserve(vertexCount);
  mesh.colors.reserve(vertexCount);
  mesh.skinWeights.reserve(vertexCount);
  for (int i = 0; i < parts.count(); ++i) {
    const std::size_t first = mesh.positions.size();
    mesh.add(*parts[i], Matrix());
    mesh.skinWeights.resize(first);
    mesh.skinWeights.resize(mesh.positions.size(), {{std::uint8_t(i)}, {1}});
  }
  return mesh;
}

DESCRIPTION(BatchedModel, Component, parts, meshes, near, far)

const std::vector<BatchedModel*>& BatchedModel::drawList() { return models(); }

void BatchedModel::addToDrawList() {
  if (drawListIndex_ != drawing::notListed) return;
  drawListIndex_ = models().size();
  models().push_back(this);
  adoptParts(true);
}

void BatchedModel::removeFromDrawList() {
  if (drawListIndex_ == drawing::notListed) return;
  models().back()->drawListIndex_ = drawListIndex_;
  models()[drawListIndex_] = models().back();
  models().pop_back();
  drawListIndex_ = drawing::notListed;
  adoptParts(false);
}

void BatchedModel::adoptParts(bool adopt) {
  if (!near) return;
  for (const Ref<MeshRenderer>& part : parts)
    if (part) part->setDrawnByModel(adopt);
  for (const Asset<Mesh>& mesh : meshes) largestPart_ = std::max(largestPart_, reachOf(mesh->bounds));
}

void BatchedModel::onDisabled() {
  if (drawListIndex_ == drawing::notListed) drawing::StaticBatcher::instance().release(*this);
  removeFromDrawList();
}

void BatchedModel::join(const List<Ref<MeshRenderer>>& all) {
  adoptParts(false);
  parts = all;
  meshes.clear();
  for (const Ref<MeshRenderer>& part : parts) meshes.add(part->mesh);
  near = std::make_shared<JoinedMesh>(meshes);
  near->name = object().name();
  adoptParts(drawListIndex_ != drawing::notListed);
}

Box BatchedModel::worldBounds() const {
  Box bounds;
  for (const Ref<MeshRenderer>& part : parts)
    if (part && part->active()) bounds.add(part->worldBounds());
  return bounds;
}

bool BatchedModel::canUseFarMesh() const {
  if (!far) return false;
  const auto shows = [&](int i) { return parts[i] && parts[i]->active(); };
  float largestShown = 0, largestHidden = 0;
  for (int i = 0; i < parts.count(); ++i) {
    float& largest = shows(i) ? largestShown : largestHidden;
    largest = std::max(largest, length(meshes[i]->bounds.size()));
  }
  return largestShown > largestHidden;
}

bool BatchedModel::canBatch(int index, List<Asset<Material>>& materials) const {
  if (!parts[index] || !parts[index]->active()) return false;
  const MeshRenderer& part = *parts[index];
  if (part.mesh != meshes[index] || part.object().scale().x == 0) return false;
  if (part.materials.size() != part.mesh->submeshes.size()) return false;
  const auto shared = [&](int i) -> Asset<Material>& {
    return materials[submeshOf(*near, part.mesh->submeshes[i].material)];
  };
  for (int i = 0; i < part.materials.count(); ++i)
    if (shared(i) && shared(i) != part.materials[i]) return false;
  for (int i = 0; i < part.materials.count(); ++i) shared(i) = part.materials[i];
  return true;
}

List<Asset<Material>> BatchedModel::farMaterials() const {
  List<Asset<Material>> nearMaterials(near->submeshes.size());
  for (int i = 0; i < parts.count(); ++i) canBatch(i, nearMaterials);
  return farMaterials(nearMaterials);
}

List<Asset<Material>> BatchedModel::farMaterials(const List<Asset<Material>>& nearMaterials) const {
  List<Asset<Material>> materials;
  for (const Mesh::Submesh& submesh : far->submeshes) {
    const std::size_t i = submeshOf(*near, submesh.material);
    materials.add(i < nearMaterials.size() ? nearMaterials[i] : Material::shared(submesh.material));
  }
  return materials;
}

int BatchedModel::trianglesAt(drawing::Lod lod) const {
  return int((near->indexCount - (lod == drawing::Lod::near ? 0 : near->detailIndexCount)) / 3);
}

// The parts of a model with a far mesh stay close to that mesh's bounds. Without one there is no cheap test.
bool BatchedModel::maybeInView(const drawing::View& view) const {
  if (!far) return true;
  const Matrix& world = object().world();
  const float scale = std::sqrt(std::max({squaredLength(world.x), squaredLength(world.y), squaredLength(world.z)}));
  const Vector3 reach = Vector3{1, 1, 1} * ((reachOf(far->bounds) + largestPart_) * scale);
  const Box rough{world.origin - reach, world.origin + reach};
  return !view.isTooSmall(rough) && view.sees(rough);
}

std::vector<BatchedModel::InView> BatchedModel::cull(const drawing::View& view) {
  std::vector<InView> seen;
  for (BatchedModel* model : models()) {
    if (!model->near || !model->maybeInView(view)) continue;
    const Box bounds = model->worldBounds();
    if (bounds.empty() || view.isTooSmall(bounds) || !view.sees(bounds)) continue;
    const float size = view.screenSize(bounds);
    const float lodSize = std::max(size, smallModelSize(view, bounds));
    seen.push_back({model, bounds, size, view.lodFor(lodSize, lodDetail(*model, bounds, view))});
  }
  if (!view.shadows) limitDetail(seen, view);
  for (InView& model : seen) {
    model.farShare = model.lod == drawing::Lod::far && model.model->canUseFarMesh() ? 1 : 0;
    if (view.shadows) continue;
    const auto follow = [&](drawing::LevelFade& fade, float wanted) {
      return fade.follow(wanted, view, drawing::LevelFade::fast);
    };
    model.farShare = follow(model.model->farShare_, model.farShare);
    const bool isDetailed = model.lod == drawing::Lod::near && model.farShare == 0;
    model.smallPartsShare = follow(model.model->smallPartsShare_, isDetailed ? 1 : 0);
  }
  return seen;
}

void BatchedModel::limitDetail(std::vector<InView>& models, const drawing::View& view) {
  std::ranges::stable_sort(models, std::greater(), &InView::screenSize);
  // Without its small parts the player's own engine would have no buffers, and a bent stick for a cow-catcher.
  if (quality() == 0)
    for (InView& seen : models | std::views::take(2))
      if (view.lodFor(seen.screenSize, featuredDetail) == drawing::Lod::near) seen.lod = drawing::Lod::near;
  int left = detailBudget();
  std::size_t detailed = 0;
  for (InView& seen : models) {
    if (!seen.model->far || seen.lod == drawing::Lod::far || !view.showsLayer(seen.model->object().layer())) continue;
    left -= seen.model->trianglesAt(seen.lod);
    if (++detailed > alwaysDetailed && left < 0) seen.lod = drawing::Lod::far;
  }
}

void BatchedModel::draw(const InView& seen, const drawing::View& view, drawing::DrawQueue& queue) {
  PartSet done;
  if (view.showsLayer(object().layer())) {
    if (!view.shadows) addContactShadow(queue, seen.screenSize);
    // The far mesh also stands in while the near one is on its way to the GPU.
    const bool hasNear = seen.farShare < 1 && (view.complete || drawing::isReadyToDraw(near.shared()));
    if (!hasNear && !canUseFarMesh()) return;
    if (!hasNear || seen.farShare > 0) done = drawFar(view, queue, seen.bounds, hasNear ? seen.farShare : 1);
    if (hasNear) done = drawParts(view, queue, seen, seen.farShare > 0 ? seen.farShare - 1 : 1);
  }
  for (int i = 0; i < parts.count(); ++i)
    if (!done[std::size_t(i)] && parts[i] && parts[i]->isDynamic() && view.shows(*parts[i]))
      static_cast<Renderer&>(*parts[i]).draw(view, queue);
}

// Leaves out small parts with a material of their own, such as a signal's lamps.
BatchedModel::PartSet BatchedModel::drawFar(const drawing::View& view, drawing::DrawQueue& queue, const Box& bounds,
                                            float share) {
  List<Asset<Material>> nearMaterials(near->submeshes.size());
  PartSet done;
  for (int i = 0; i < parts.count(); ++i) done[std::size_t(i)] = canBatch(i, nearMaterials) || view.shadows;
  Matrix transform = drawing::toRenderSpace(object());
  // A cow or a cart far away grows out of the ground instead of appearing at once.
  const float growth = clamp01(4 * (view.screenSize(bounds) / view.cullBelow - 1));
  if (!view.shadows) transform = transform * Matrix{.x = {growth, 0, 0}, .y = {0, growth, 0}, .z = {0, 0, growth}};
  queue.skinned.add(*far, farMaterials(nearMaterials), {drawing::Skinning::perInstance}, drawing::Lod::far,
                    {&transform, 1}, bounds, share);
  return done;
}

BatchedModel::PartSet BatchedModel::drawParts(const drawing::View& view, drawing::DrawQueue& queue, const InView& seen,
                                              float share) {
  List<Asset<Material>> materials(near->submeshes.size());
  std::vector<Matrix> bones(parts.size(), Matrix{{}, {}, {}, {}});  // a zero matrix hides the part
  PartSet done;
  for (int i = 0; i < parts.count(); ++i) {
    if (!canBatch(i, materials) || !view.shows(*parts[i])) continue;
    done.set(std::size_t(i));
    bones[std::size_t(i)] = drawing::toRenderSpace(parts[i]->object());
  }
  const auto add = [&](drawing::Lod lod, float share) {
    queue.skinned.add(*near, materials, {drawing::Skinning::rigid}, lod, bones, seen.bounds, share);
  };
  add(seen.smallPartsShare == 1 ? drawing::Lod::near : drawing::Lod::middle, share);
  if (seen.smallPartsShare > 0 && seen.smallPartsShare < 1) add(drawing::Lod::smallParts, seen.smallPartsShare);
  return done;
}

// For what stands on its origin and is broader than a mast: vehicles.
void BatchedModel::addContactShadow(drawing::DrawQueue& queue, float screenSize) const {
  constexpr float minWidth = 0.5f, fadeBelow = 0.06f;
  if (!far || far->bounds.size().x < minWidth || far->bounds.size().z < far->bounds.max.y || !canUseFarMesh()) return;
  if (std::abs(far->bounds.min.y) > 0.3f) return;
  const drawing::Footprint footprint = drawing::Footprint::of(far->bounds, 0, object().world());
  const float fade = clamp01(2 * screenSize / fadeBelow - 1);
  queue.sprites.addContactShadow(footprint, 0.45f, 0.55f * fade);
  queue.sprites.addCastShadow(footprint, fade);
}

}  // namespace platform
