/*
 * Sets each material's shader to the name it already has, which binds it anew; without a given
 * list it takes the materials of all renderers below the object.
 */
#include "trains/parts/ChangingStandard.h"

DESCRIPTION(ChangingStandard, Component, textMeshMat, RefershMat)

void ChangingStandard::RefershMat() {
  List<Asset<Material>> materials = textMeshMat;
  if (materials.empty()) {
    standard = object().findAllBelow<Renderer>();
    for (const Ref<Renderer>& renderer : standard) materials.addAll(renderer->materials);
  }
  for (const Asset<Material>& material : materials)
    if (material) material->setShader(std::string(material->shader()));
}
