// Compiles shaders, and feeds them the uniforms that the whole scene shares. For modules that draw with OGRE.
//
// Every shader's source is appended to shaders/common.glsl, so it can use what is declared there. The uniforms world,
// viewProjection, eye, bones and nearShares are bound automatically, and so are the scene uniforms listed in
// Shaders.cpp.
#pragma once

#include <Ogre.h>

#include <string>
#include <vector>

#include "platform/drawing/ShaderWarmUp.h"

namespace platform::drawing {

// The numbers of the uniforms that a draw call sets itself.
inline constexpr std::size_t bonesParameter = 0, nearSharesParameter = 1;

inline constexpr int tunnelPartLimit = 10;  // the size of the shaders' arrays

struct Shader {
  std::string name;  // shared by all its variants
  const char* vertex;
  const char* fragment;
  std::vector<std::string> defines;
};

// Each variant is compiled and linked once.
void setShader(Ogre::Pass& pass, const Shader& shader);
// OGRE itself would leave this until their first draw call.
void link(Ogre::GpuProgram& vertex, Ogre::GpuProgram& fragment);

// The variants that warmUpShaders() compiles. Any other still works, but is compiled in the frame that first needs it.
std::vector<Shader> surfaceShaders(Conditions conditions);  // GpuMaterials.cpp
std::vector<Shader> spriteShaders();                        // Sprites.cpp
std::vector<Shader> particleShaders();                      // atmosphere/ParticleEmitter.cpp
std::vector<Shader> skyShaders();                           // atmosphere/SkyDrawing.cpp
std::vector<Shader> precipitationShaders();                 // atmosphere/PrecipitationDrawing.cpp
std::vector<Shader> postShaders();                          // atmosphere/PostProcessor.cpp

// A two-sided blended material without textures or depth writes, cached by shader variant: for particles and sprites.
const Ogre::MaterialPtr& blendedMaterial(const Shader& shader, Ogre::SceneBlendType blending);

void declareSceneUniforms();  // when the window opens
Ogre::GpuSharedParameters& sceneUniforms();
// Call after setting them: OGRE itself would pass them on a frame late, which makes shadows tremble.
void publishSceneUniforms();

}  // namespace platform::drawing
