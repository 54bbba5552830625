// Applies the active cameras' CameraEffect components to the rendered scene.
#pragma once

#include <Ogre.h>

#include "platform/atmosphere/CameraEffect.h"

namespace platform::drawing {

class PostProcessor {
 public:
  ~PostProcessor() { releaseTargets(); }

  // Returns the processed image; the source itself if no effect is active.
  Ogre::TexturePtr apply(const Ogre::TexturePtr& source);

 private:
  Ogre::TexturePtr apply(CameraEffect& effect, Ogre::TexturePtr source);
  // A render target of this size other than `source`.
  Ogre::TexturePtr targetFor(Ogre::uint width, Ogre::uint height, const Ogre::TexturePtr& source);
  void releaseTargets();

  std::vector<Ogre::TexturePtr> targets_;
};

}  // namespace platform::drawing
