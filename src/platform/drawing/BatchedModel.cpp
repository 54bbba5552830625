#include "platform/drawing/BatchedModel.h"

#include "platform/basics/Log.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SkinnedBatcherInternal.h"
#include "platform/drawing/StaticBatcherInternal.h"

namespace platform {
namespace {

std::vector<BatchedModel*>& drawList() {
  static std::vector<BatchedModel*> models;
  return models;
}

}  // namespace

DESCRIPTION(BatchedModel, Component, parts, meshes, near, far)

void BatchedModel::addToDrawList() {
  if (place_ != nowhere) return;
  place_ = drawList().size();
  drawList().push_back(this);
}

void BatchedModel::removeFromDrawList() {
  if (place_ == nowhere) return;
  drawList().back()->place_ = place_;
  std::swap(drawList()[place_], drawList().back());
  drawList().pop_back();
  place_ = nowhere;
}

void BatchedModel::onEnabled() { addToDrawList(); }

void BatchedModel::onDisabled() {
  if (place_ == nowhere) drawing::StaticBatcher::all().release(*this);
  removeFromDrawList();
}

void BatchedModel::join(const List<Ref<MeshRenderer>>& all) {
  auto mesh = std::make_shared<Mesh>();
  mesh->name = object().name();
  parts = all;
  meshes.clear();
  for (int i = 0; i < parts.count(); ++i) {
    meshes.add(parts[i]->mesh);
    Mesh part = *meshes[i];
    part.skinWeights.assign(part.positions.size(), {{std::uint8_t(i)}, {1}});
    mesh->add(part, Matrix());
  }
  near = mesh;
}

void BatchedModel::setFar(Mesh mesh) {
  mesh.skinWeights.assign(mesh.positions.size(), {});  // it hangs on the model as a whole
  far = std::make_shared<Mesh>(std::move(mesh));
}

Box BatchedModel::worldBounds() const {
  Box bounds;
  for (const Ref<MeshRenderer>& part : parts)
    if (part && part->active()) bounds.add(part->worldBounds());
  return bounds;
}

bool BatchedModel::takes(int index, bool shadows) {
  if (!parts[index] || !parts[index]->active()) return false;
  const MeshRenderer& part = *parts[index];
  if (part.mesh != meshes[index] || part.object().layer() != object().layer()) return false;
  if (shadows && !part.castsShadow) return false;
  if (part.materials.size() != part.mesh->submeshes.size()) return false;
  const auto wanted = [&](std::size_t i) -> Asset<Material>& {
    const std::string& name = part.mesh->submeshes[i].material;
    std::size_t place = 0;
    while (place < near->submeshes.size() && near->submeshes[place].material != name) ++place;
    return materials_[place];
  };
  for (std::size_t i = 0; i < part.materials.size(); ++i)
    if (wanted(i) && wanted(i) != part.materials[i]) return false;
  for (std::size_t i = 0; i < part.materials.size(); ++i) wanted(i) = part.materials[i];
  return true;
}

void BatchedModel::drawAll(const drawing::View& view) {
  for (BatchedModel* model : drawList()) {
    if (!(view.layers >> (model->object().layer() & 31) & 1)) continue;
    try {
      model->draw(view);
    } catch (const std::exception& error) {
      logError(model->object().path() + " can't be drawn as a whole: " + error.what());
      model->setEnabled(false);  // its parts draw themselves
      break;
    }
  }
}

void BatchedModel::draw(const drawing::View& view) {
  const Box bounds = worldBounds();
  if (bounds.empty()) return;
  const float size = view.sizeOf(bounds);
  if (!view.sees(bounds) || size < qualityLevel().cullBelow) {
    for (const Ref<MeshRenderer>& part : parts)
      if (part) part->drawnByWhole_ = view.number;
    return;
  }
  materials_.assign(near->submeshes.size(), nullptr);
  far&& size < qualityLevel().farLodBelow ? drawFar(view, bounds) : drawParts(view, bounds);
}

void BatchedModel::drawParts(const drawing::View& view, const Box& bounds) {
  // A part that isn't drawn here shrinks to nothing.
  const Ogre::Affine3 nowhere(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
  std::vector<Ogre::Affine3> places(parts.size(), nowhere);
  for (int i = 0; i < parts.count(); ++i) {
    if (!takes(i, view.shadows)) continue;
    parts[i]->drawnByWhole_ = view.number;
    places[std::size_t(i)] = drawing::toOgre(parts[i]->object().world());
  }
  drawing::SkinnedBatcher::all().add(*near, materials_, {drawing::Skinning::rigid, true}, places, bounds);
}

List<Asset<Material>> BatchedModel::farMaterials() {
  materials_.assign(near->submeshes.size(), nullptr);
  for (int i = 0; i < parts.count(); ++i) takes(i, false);
  List<Asset<Material>> result;
  for (const Mesh::Submesh& part : far->submeshes) {
    result.add(nullptr);
    for (std::size_t i = 0; i < near->submeshes.size(); ++i)
      if (near->submeshes[i].material == part.material) result.back() = materials_[i];
  }
  return result;
}

void BatchedModel::drawFar(const drawing::View& view, const Box& bounds) {
  for (const Ref<MeshRenderer>& part : parts)
    if (part) part->drawnByWhole_ = view.number;  // single ones no longer count
  drawing::SkinnedBatcher::all().add(*far, farMaterials(), {drawing::Skinning::rigid, true},
                                     {drawing::toOgre(object().world())}, bounds);
}

}  // namespace platform
