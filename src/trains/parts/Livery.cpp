#include "trains/parts/Livery.h"

#include "platform/drawing/MeshRenderer.h"

DESCRIPTION(Livery, Component, texture)

// All parts get the same new material, so that the model is still drawn in one call.
void Livery::onCreated() {
  Asset<Material> paint;
  for (const Ref<MeshRenderer>& part : object().findAllBelow<MeshRenderer>(Among::all))
    for (Asset<Material>& material : part->materials) {
      if (material->shader() != "skin") continue;
      if (!paint) {
        paint = std::make_shared<Material>("skin", object().name());
        paint->setTexture(texture);
      }
      material = paint;
    }
}
