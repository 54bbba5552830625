// Shader programs that share one look. For those who draw with OGRE: a program's text begins where
// shaders/common.glsl ends, so it can use hazed() and shown() and all that is declared there. Uniforms with these names
// are filled in by themselves: world, viewProjection, eye, bones, and whatever common.glsl and surface.frag take from
// the scenery.
#pragma once

#include <Ogre.h>

#include <string>
#include <vector>

namespace platform::drawing {

struct Shader {
  std::string name;  // of all its versions together
  const char* vertex;
  const char* fragment;
  std::vector<std::string> words;  // defined while it is compiled
};

// Gives a pass this shader. Each version is compiled once.
void setShader(Ogre::Pass& pass, const Shader& shader);

// What the scenery tells all shaders: set by name, then spread.
Ogre::GpuSharedParameters& sceneryValues();
void spreadSceneryValues();

}  // namespace platform::drawing
