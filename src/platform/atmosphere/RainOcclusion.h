// The picture of shadows as rain uses it: under closed clouds it is taken from straight above, so it knows what lies
// under a roof, and how high the ground is. Internal to this folder.
#pragma once

#include "platform/atmosphere/EffectMesh.h"

namespace platform::drawing {

// How a shader reads it: compared with a place (sampler2DShadow), or the heights themselves (sampler2D).
enum class CoverUse { compare, heights };

// Makes it the pass's `cover`. Returns none while there is no such picture; compare with what the last call gave, for
// it is made anew when the quality changes.
Ogre::TexturePtr currentCover();
void bindCover(Ogre::Pass& pass, const Ogre::TexturePtr& cover, CoverUse use);

}  // namespace platform::drawing
