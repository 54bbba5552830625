#include "platform/drawing/BatchedModel.h"

#include "platform/drawing/JoinedMesh.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SkinnedBatcherInternal.h"
#include "platform/drawing/StaticBatcherInternal.h"

namespace platform {
namespace {

// Vehicles are long and mostly seen from an end, so they look smaller than their bounding spheres.
// The lowest quality keeps their several materials only for the nearest few.
float lodDetail() { return quality() == 0 ? 0.3f : 0.6f; }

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
}

Mesh JoinedMesh::expanded() const {
  Mesh mesh;
  mesh.name = name;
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
}

void BatchedModel::removeFromDrawList() {
  if (drawListIndex_ == drawing::notListed) return;
  models().back()->drawListIndex_ = drawListIndex_;
  models()[drawListIndex_] = models().back();
  models().pop_back();
  drawListIndex_ = drawing::notListed;
}

void BatchedModel::onDisabled() {
  if (drawListIndex_ == drawing::notListed) drawing::StaticBatcher::instance().release(*this);
  removeFromDrawList();
}

void BatchedModel::join(const List<Ref<MeshRenderer>>& all) {
  parts = all;
  meshes.clear();
  for (const Ref<MeshRenderer>& part : parts) meshes.add(part->mesh);
  near = std::shared_ptr<Mesh>(std::make_shared<JoinedMesh>(meshes));
  near->name = object().name();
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
  const auto& joined = static_cast<const JoinedMesh&>(*near);
  return int((joined.indexCount - (lod == drawing::Lod::near ? 0 : joined.detailIndexCount)) / 3);
}

void BatchedModel::limitDetail(const drawing::View& view) {
  if (view.shadows) return;
  std::vector<std::pair<float, BatchedModel*>> bySize;
  for (BatchedModel* model : models()) {
    if (!model->far || !model->near || !view.showsLayer(model->object().layer())) continue;
    const Box bounds = model->worldBounds();
    if (bounds.empty()) continue;
    const float size = view.screenSize(bounds);
    if (view.lodFor(size, lodDetail()) != drawing::Lod::far && view.sees(bounds)) bySize.emplace_back(size, model);
  }
  std::ranges::stable_sort(bySize, std::greater(), [](const auto& entry) { return entry.first; });
  int left = detailBudget();
  for (std::size_t i = 0; i < bySize.size(); ++i) {
    const auto [size, model] = bySize[i];
    left -= model->trianglesAt(view.lodFor(size, lodDetail()));
    if (left < 0 && i >= alwaysDetailed) model->limitedInView_ = view.number;
  }
}

void BatchedModel::draw(const drawing::View& view, drawing::DrawQueue& queue) {
  const Box bounds = worldBounds();
  if (bounds.empty()) return;
  const float size = view.screenSize(bounds);
  if (!view.sees(bounds) || view.isTooSmall(bounds)) {
    for (const Ref<MeshRenderer>& part : parts)
      if (part) part->handledInView_ = view.number;
    return;
  }
  if (!view.shadows) addContactShadow(queue, size);
  const drawing::Lod lod = view.lodFor(std::max(size, smallModelSize(view, bounds)), lodDetail());
  if ((lod == drawing::Lod::far || limitedInView_ == view.number) && canUseFarMesh())
    drawFar(view, queue, bounds);
  else
    drawParts(view, queue, std::min(lod, drawing::Lod::middle), bounds);
}

// Small parts with a material of their own, such as a signal's lamps, still draw themselves.
void BatchedModel::drawFar(const drawing::View& view, drawing::DrawQueue& queue, const Box& bounds) {
  List<Asset<Material>> nearMaterials(near->submeshes.size());
  for (int i = 0; i < parts.count(); ++i)
    if (parts[i] && (canBatch(i, nearMaterials) || view.shadows)) parts[i]->handledInView_ = view.number;
  const Matrix transform = drawing::toRenderSpace(object());
  queue.skinned.add(*far, farMaterials(nearMaterials), {drawing::Skinning::perInstance}, drawing::Lod::far,
                    {&transform, 1}, bounds);
}

void BatchedModel::drawParts(const drawing::View& view, drawing::DrawQueue& queue, drawing::Lod lod,
                             const Box& bounds) {
  List<Asset<Material>> materials(near->submeshes.size());
  std::vector<Matrix> bones(parts.size(), Matrix{{}, {}, {}, {}});  // a zero matrix hides the part
  for (int i = 0; i < parts.count(); ++i) {
    if (!canBatch(i, materials) || !view.showsLayer(parts[i]->object().layer())) continue;
    if (view.shadows && !parts[i]->castsShadow) continue;
    parts[i]->handledInView_ = view.number;
    bones[std::size_t(i)] = drawing::toRenderSpace(parts[i]->object());
  }
  queue.skinned.add(*near, materials, {drawing::Skinning::rigid}, lod, bones, bounds);
}

// For what stands on its origin and is broader than a mast: vehicles.
void BatchedModel::addContactShadow(drawing::DrawQueue& queue, float screenSize) const {
  constexpr float minWidth = 0.5f, fadeBelow = 0.06f;
  if (!far || far->bounds.size().x < minWidth || far->bounds.size().z < far->bounds.max.y || !canUseFarMesh()) return;
  if (std::abs(far->bounds.min.y) > 0.3f) return;
  queue.sprites.addContactShadow(drawing::Footprint::of(far->bounds, 0, object().world()), 0.45f,
                                 0.55f * clamp01(2 * screenSize / fadeBelow - 1));
}

}  // namespace platform
