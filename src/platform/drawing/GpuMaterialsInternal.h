// Materials on the graphics card. For those who draw with OGRE.
#pragma once

#include "platform/drawing/GpuResourcesInternal.h"
#include "platform/drawing/Material.h"

namespace platform::drawing {

// How many bones move a point.
enum class Skinning { none, rigid, blended };

// What a thing asks of a material besides its looks; each mixture has a shader of its own.
struct ShaderVariant {
  Skinning bends = Skinning::none;
  bool receivesShadow = true;
  bool textured = false;  // the mesh has places in a picture
  bool strewn = false;    // many at once, each with a place of its own
  int number() const { return int(bends) + 3 * receivesShadow + 6 * textured + 12 * strewn; }
};

// As the material is now. It has a technique for the scheme "shadow" too.
const Ogre::MaterialPtr& surface(const Material& material, ShaderVariant use);

// After a change of what all materials read: the shadows' picture.
void renewSurfaces();
// By day nothing reckons with lamps, and in dry weather nothing with puddles and snow.
void setSurroundings(bool lamps, bool weather);

inline constexpr const char* shadowScheme = "shadow";
// The picture that shadows are read from, while there are any.
inline constexpr const char* shadowPicture = "shadows";

}  // namespace platform::drawing
