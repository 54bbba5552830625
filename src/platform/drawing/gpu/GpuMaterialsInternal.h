// Turns the game's materials into OGRE's, with a shader variant for each way in which they are used.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/drawing/gpu/GpuMeshesInternal.h"
#include "platform/drawing/gpu/GpuTexturesInternal.h"

namespace platform::drawing {

// Where a vertex's transform comes from.
enum class Skinning {
  none,         // the draw call's world matrix
  perInstance,  // one matrix per instance, from the bone texture
  rigid,        // one bone per vertex
  blended,      // four weighted bones per vertex
  scattered,    // position, scale and yaw as instance attributes; see TerrainScatter
  crowd,        // like blended, with each instance's mesh in the bone texture too; see SkinnedBatcher
  caster,       // one matrix per instance, whose triangles are in the bone texture too; see CasterTriangles
};

struct ShaderVariant {
  Skinning skinning = Skinning::none;
  bool receivesShadow = true;
  bool textured = false;    // the mesh has texture coordinates
  bool crossFades = false;  // of a static batch while some of its models change their level of detail

  static constexpr int count = 56;
  int index() const { return 8 * int(skinning) + 4 * crossFades + 2 * receivesShadow + textured; }
};

// Reflects the material's current state.
const Ogre::MaterialPtr& gpu(const Material& material, ShaderVariant variant, TextureSize size = TextureSize::full);
// Only depth, from both sides: what all surfaces are drawn with in a shadow map.
const Ogre::MaterialPtr& shadowMaterial(Skinning skinning);
// False for the few frames in which its texture's file is decoded in the background. One is uploaded per frame.
bool isReadyToDraw(const Material& material, TextureSize size);

// The shaders "paint" and "plant" read a vertex's alpha as its kind of surface, so that a batch can draw walls, leaves
// and lamps in one call.
namespace vertexAlpha {
inline constexpr float leaf = 0, nightWindow = 0.25f, lamp = 0.5f, metal = 0.85f,
                       paint = 1;                       // night windows are hidden by day
inline constexpr float foliage = 0.08f;                 // leaves on a crown; see Foliage.h
inline constexpr float ballast = 0.92f, earth = 0.95f;  // see Ballast.h
inline constexpr float wire = 0.98f;                    // never drawn thinner than a pixel

// Whether it marks another surface within a mesh's paint.
constexpr bool isMark(float alpha) {
  return alpha == nightWindow || alpha == metal || alpha == ballast || alpha == earth || alpha == wire;
}
// Paint under floodlights: barely lit, and fully.
inline constexpr float faintlyFloodlit = 0.65f, floodlit = 0.76f;
}  // namespace vertexAlpha

// What the surface shaders are compiled with. By day they skip the lights, and in dry weather puddles and snow.
struct ShaderFeatures {
  bool lights = false, weather = false, softShadows = false;
  bool operator==(const ShaderFeatures&) const = default;
};
// Call once a frame. After a change, one material a frame is rebuilt, so that there is no long frame at dusk or
// when rain begins; all of them at once if `immediately`.
void setShaderFeatures(ShaderFeatures features, bool immediately);
// Rebuilds every material. Call when the shadow map has been replaced.
void invalidateMaterials();

// The textures that all materials sample, by their names in OGRE.
inline constexpr const char* shadowMapName = "shadow map";  // absent while shadows are off
inline constexpr const char* boneTextureName = "bones";
inline constexpr const char* lampMapName = "lamp map";

}  // namespace platform::drawing
