/*
 * Gives the instrument panel a material of its own, if both its renderer and its texture are set.
 */
#include "trains/parts/InteriorData.h"

DESCRIPTION(InteriorData, Component, interior, interior_low, Instrumesh, InstruTexture)

void InteriorData::onStart() {
  if (!Instrumesh || !InstruTexture) return;
  InstruLight = Material::shared("InstrumentLight")->copy();  // every class of engine has its own panel
  InstruLight->setTexture(InstruTexture);
  InstruLight->setTexture("_EmissionMap", InstruTexture);
  // Black emission leaves the panel unlit until this colour is changed.
  InstruLight->setColor("_EmissionColor", {0, 0, 0, 1});
  Instrumesh->setMaterial(InstruLight);
}
