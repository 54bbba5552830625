#include "trains/parts/Livery.h"

#include <map>

#include "platform/drawing/MeshRenderer.h"

DESCRIPTION(Livery, Component, texture)

namespace {

// All vehicles in a livery share its material, so that a rake of coaches is drawn in one call.
Asset<Material> repainted(const Material& original, const Asset<Texture>& texture) {
  static std::map<std::string, std::weak_ptr<Material>> byTexture;
  std::weak_ptr<Material>& known = byTexture[texture->path];
  if (!known.expired()) return known.lock();
  const Asset<Material> paint = original.copy();
  paint->setTexture(texture);
  known = paint.shared();
  return paint;
}

}  // namespace

void Livery::onCreated() { repaint(object(), texture); }

void repaint(const SceneObject& vehicle, const Asset<Texture>& texture) {
  for (const Ref<MeshRenderer>& part : vehicle.findAllBelow<MeshRenderer>(Among::all))
    for (Asset<Material>& material : part->materials)
      if (material->shader() == "skin") material = repainted(*material, texture);
}
