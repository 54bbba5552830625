#include "platform/atmosphere/RainOcclusion.h"

#include "platform/atmosphere/SkyParameters.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/gpu/GpuMaterialsInternal.h"

namespace platform::drawing {

Ogre::TexturePtr rainOcclusionMap() {
  if (!skyParameters().lightFromAbove || !sceneLighting().shadows) return nullptr;
  return Ogre::TextureManager::getSingleton().getByName(shadowMapName, Ogre::RGN_INTERNAL);
}

void bindRainOcclusion(Ogre::Pass& pass, const Ogre::TexturePtr& occlusion, OcclusionSampler use) {
  pass.removeAllTextureUnitStates();
  if (!occlusion) return;
  Ogre::TextureUnitState& state = *pass.createTextureUnitState();
  state.setTexture(occlusion);
  state.setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
  state.setTextureFiltering(Ogre::FO_POINT, Ogre::FO_POINT, Ogre::FO_NONE);
  state.setTextureCompareEnabled(use == OcclusionSampler::compare);
  state.setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
  pass.getVertexProgramParameters()->setNamedConstant("occlusionMap", 0);
}

}  // namespace platform::drawing
