#include "platform/atmosphere/RainOcclusion.h"

#include "platform/atmosphere/SkyParameters.h"
#include "platform/drawing/GpuMaterialsInternal.h"
#include "platform/drawing/SceneLighting.h"

namespace platform::drawing {

Ogre::TexturePtr currentCover() {
  if (!skyParameters().lightFromAbove || !sceneLighting().shadows) return nullptr;
  return Ogre::TextureManager::getSingleton().getByName(shadowPicture, Ogre::RGN_INTERNAL);
}

void bindCover(Ogre::Pass& pass, const Ogre::TexturePtr& cover, CoverUse use) {
  pass.removeAllTextureUnitStates();
  if (!cover) return;
  Ogre::TextureUnitState& state = *pass.createTextureUnitState();
  state.setTexture(cover);
  state.setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
  state.setTextureFiltering(Ogre::FO_POINT, Ogre::FO_POINT, Ogre::FO_NONE);
  state.setTextureCompareEnabled(use == CoverUse::compare);
  state.setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
  pass.getVertexProgramParameters()->setNamedConstant("cover", 0);
}

}  // namespace platform::drawing
