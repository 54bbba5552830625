// What the game has on the GPU: its lifetime and its memory. For modules that draw with OGRE.
#pragma once

#include <Ogre.h>

#include <set>

#include "platform/drawing/gpu/GpuHandle.h"

namespace platform::drawing {

// The display releases every resource when it closes. Its owner creates a new one when it is next drawn.
class GpuResource {
 public:
  GpuResource();
  GpuResource(const GpuResource&) = delete;
  GpuResource& operator=(const GpuResource&) = delete;
  virtual ~GpuResource();

  bool isLost() const { return lost_; }
  static void releaseAll();
  static const std::set<GpuResource*>& all();

 protected:
  virtual void release() = 0;

 private:
  bool lost_ = false;
};

// Returns the handle's resource, creating it from `source` if there is none or it was lost.
template <class Resource, class... Source>
Resource& gpuResource(const GpuHandle& handle, const Source&... source) {
  if (!handle.copy || handle.copy->isLost()) handle.copy = std::make_shared<Resource>(source...);
  return static_cast<Resource&>(*handle.copy);
}

// Has gpuBytes() count a buffer for as long as it exists.
void countMemory(const std::shared_ptr<Ogre::HardwareBuffer>& buffer);
// The memory of all meshes, textures and render targets.
std::size_t gpuBytes();

}  // namespace platform::drawing
