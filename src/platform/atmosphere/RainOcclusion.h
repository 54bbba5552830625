// Rain reuses the shadow map: under an overcast sky that is rendered from straight above, so it tells what is under a
// roof and how high the ground is. Internal to this folder.
#pragma once

#include "platform/atmosphere/EffectMesh.h"

namespace platform::drawing {

// How a shader samples it: by comparison (sampler2DShadow), or as depth values (sampler2D).
enum class OcclusionSampler { compare, depth };

// Null while the shadow map is not vertical, or off. It is replaced when the quality changes, so bind it again whenever
// the result differs.
Ogre::TexturePtr rainOcclusionMap();
void bindRainOcclusion(Ogre::Pass& pass, const Ogre::TexturePtr& occlusion, OcclusionSampler use);

}  // namespace platform::drawing
