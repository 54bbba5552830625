/*
 * Hands the shadow texture to a pass's vertex program as "cover", as long as light comes from
 * above and shadows are on.
 */
#include "platform/atmosphere/Cover.h"

#include "platform/atmosphere/SkyLook.h"
#include "platform/drawing/SceneryLight.h"
#include "platform/drawing/SurfacesInternal.h"

namespace platform::drawing {

Ogre::TexturePtr currentCover() {
  if (!skyLook().lightFromAbove || !sceneryLight().shadows) return nullptr;
  return Ogre::TextureManager::getSingleton().getByName(shadowPicture, Ogre::RGN_INTERNAL);
}

void bindCover(Ogre::Pass& pass, const Ogre::TexturePtr& cover, CoverUse use) {
  // Starting from none gives the new unit index 0, which the constant below refers to. A null
  // cover leaves the pass without textures.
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
