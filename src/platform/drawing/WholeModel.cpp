/*
 * Draws a model made of many renderers as one mesh, in which each vertex follows the part that it
 * came from. join() builds that mesh and setFar() a simpler one; drawAll() then goes through the
 * models on stage for a view and draws each by its parts or its far version, depending on its
 * size. Parts dealt with here are stamped with the view's number. A part that no longer matches
 * the joined mesh is left unstamped by drawParts().
 */
#include "platform/drawing/WholeModel.h"

#include "platform/basics/Log.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/FiguresInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/RegionsInternal.h"

namespace platform {
namespace {

std::vector<WholeModel*>& onStage() {
  static std::vector<WholeModel*> models;
  return models;
}

}  // namespace

DESCRIPTION(WholeModel, Component, parts, meshes, near, far)

void WholeModel::enterStage() {
  if (place_ != nowhere) return;
  place_ = onStage().size();
  onStage().push_back(this);
}

void WholeModel::leaveStage() {
  if (place_ == nowhere) return;
  // The last model moves into the gap, so the order is not kept. Its place must be set before the
  // swap, as back() is this model afterwards. Of three models, when the one at 0 leaves, the one
  // at 2 gets place 0.
  onStage().back()->place_ = place_;
  std::swap(onStage()[place_], onStage().back());
  onStage().pop_back();
  place_ = nowhere;
}

void WholeModel::onEnabled() { enterStage(); }

void WholeModel::onDisabled() {
  // A model without a place may be held by the regions instead. This has to be asked before
  // leaveStage(), which clears the place.
  if (place_ == nowhere) drawing::Regions::all().release(*this);
  leaveStage();
}

void WholeModel::join(const List<Ref<MeshRenderer>>& all) {
  auto mesh = std::make_shared<Mesh>();
  mesh->name = object().name();
  parts = all;
  meshes.clear();
  for (int i = 0; i < parts.count(); ++i) {
    meshes.add(parts[i]->mesh);
    Mesh part = *meshes[i];
    // Ties the part's vertices with full weight to index i, under which drawParts() stores the
    // part's transform.
    part.grips.assign(part.positions.size(), {{std::uint8_t(i)}, {1}});
    mesh->add(part, Matrix());
  }
  near = mesh;
}

void WholeModel::setFar(Mesh mesh) {
  mesh.grips.assign(mesh.positions.size(), {});  // it hangs on the model as a whole
  far = std::make_shared<Mesh>(std::move(mesh));
}

Box WholeModel::worldBounds() const {
  Box bounds;
  for (const Ref<MeshRenderer>& part : parts)
    if (part && part->active()) bounds.add(part->worldBounds());
  return bounds;
}

bool WholeModel::takes(int index, bool shadows) {
  if (!parts[index] || !parts[index]->active()) return false;
  const MeshRenderer& part = *parts[index];
  // A part given another mesh since join() no longer matches the joined geometry.
  if (part.mesh != meshes[index] || part.object().layer() != object().layer()) return false;
  if (shadows && !part.castsShadow) return false;
  if (part.materials.size() != part.mesh->parts.size()) return false;
  // Submeshes of the same material name share one entry of materials_, found by the name's place
  // in the joined mesh.
  const auto wanted = [&](std::size_t i) -> Asset<Material>& {
    const std::string& name = part.mesh->parts[i].material;
    std::size_t place = 0;
    while (place < near->parts.size() && near->parts[place].material != name) ++place;
    return materials_[place];
  };
  // The first pass only compares, so that a refused part leaves no material behind. The first part
  // taken decides: if it sets a name to one material, a later part with another material under
  // that name is refused.
  for (std::size_t i = 0; i < part.materials.size(); ++i)
    if (wanted(i) && wanted(i) != part.materials[i]) return false;
  for (std::size_t i = 0; i < part.materials.size(); ++i) wanted(i) = part.materials[i];
  return true;
}

void WholeModel::drawAll(const drawing::View& view) {
  for (WholeModel* model : onStage()) {
    if (!(view.layers >> (model->object().layer() & 31) & 1)) continue;
    try {
      model->draw(view);
    } catch (const std::exception& error) {
      logError(model->object().path() + " can't be drawn as a whole: " + error.what());
      model->setEnabled(false);  // its parts draw themselves
      // Disabling removes the model from the list that this loop walks, so the loop can't go on.
      break;
    }
  }
}

void WholeModel::draw(const drawing::View& view) {
  const Box bounds = worldBounds();
  if (bounds.empty()) return;
  const float size = view.sizeOf(bounds);
  if (!view.sees(bounds) || size < qualityLevel().nothingBelow) {
    // Stamped although nothing is drawn, so that the parts don't draw themselves instead.
    for (const Ref<MeshRenderer>& part : parts)
      if (part) part->drawnByWhole_ = view.number;
    return;
  }
  // Clears what the previous view's parts have claimed.
  materials_.assign(near->parts.size(), nullptr);
  far&& size < qualityLevel().farVersionsBelow ? drawFar(view, bounds) : drawParts(view, bounds);
}

void WholeModel::drawParts(const drawing::View& view, const Box& bounds) {
  // A part that isn't drawn here shrinks to nothing.
  const Ogre::Affine3 nowhere(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
  // Has an entry for refused parts too, since the vertices refer to parts by index.
  std::vector<Ogre::Affine3> places(parts.size(), nowhere);
  for (int i = 0; i < parts.count(); ++i) {
    if (!takes(i, view.shadows)) continue;
    parts[i]->drawnByWhole_ = view.number;
    places[std::size_t(i)] = drawing::toOgre(parts[i]->object().world());
  }
  drawing::Figures::all().add(*near, materials_, {drawing::Bends::byOne, true}, places, bounds);
}

List<Asset<Material>> WholeModel::farMaterials() {
  materials_.assign(near->parts.size(), nullptr);
  // Called for its effect on materials_. Shadows are not asked about, so a part that casts none
  // still supplies its materials.
  for (int i = 0; i < parts.count(); ++i) takes(i, false);
  List<Asset<Material>> result;
  for (const Mesh::Part& part : far->parts) {
    // Stays null if no part taken has a material of that name.
    result.add(nullptr);
    for (std::size_t i = 0; i < near->parts.size(); ++i)
      if (near->parts[i].material == part.material) result.back() = materials_[i];
  }
  return result;
}

void WholeModel::drawFar(const drawing::View& view, const Box& bounds) {
  for (const Ref<MeshRenderer>& part : parts)
    if (part) part->drawnByWhole_ = view.number;  // single ones no longer count
  drawing::Figures::all().add(*far, farMaterials(), {drawing::Bends::byOne, true}, {drawing::toOgre(object().world())},
                              bounds);
}

}  // namespace platform
