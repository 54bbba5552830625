/*
 * Tracks what is on the GPU, so that it can be released together and measured. Constructors and
 * destructors keep the set of live resources, which releaseAll() walks. Buffers are held weakly,
 * so counting them in gpuBytes() doesn't prolong their lives.
 */
#include "platform/drawing/gpu/GpuResourceInternal.h"

namespace platform::drawing {
namespace {

// Never destroyed: meshes held by other statics outlive it otherwise.
std::set<GpuResource*>& resources() {
  static auto& all = *new std::set<GpuResource*>;
  return all;
}

std::vector<std::weak_ptr<Ogre::HardwareBuffer>> buffers;

void forgetFreedBuffers() {
  std::erase_if(buffers, [](const auto& buffer) { return buffer.expired(); });
}

}  // namespace

GpuResource::GpuResource() { resources().insert(this); }
GpuResource::~GpuResource() { resources().erase(this); }

const std::set<GpuResource*>& GpuResource::all() { return resources(); }

void GpuResource::releaseAll() {
  for (GpuResource* resource : resources()) {
    resource->release();
    // The object itself stays until its owner drops it; this flag makes gpuResource() replace it.
    resource->lost_ = true;
  }
  buffers.clear();  // even a weak pointer needs the render system's code, which is about to be unloaded
}

void countMemory(const std::shared_ptr<Ogre::HardwareBuffer>& buffer) {
  // Purging only when the vector is full spares a scan for each new buffer.
  if (buffers.size() == buffers.capacity()) forgetFreedBuffers();
  buffers.push_back(buffer);
}

std::size_t gpuBytes() {
  constexpr std::size_t depthBytes = 4;
  forgetFreedBuffers();
  std::size_t bytes = 0;
  for (const auto& buffer : buffers) bytes += buffer.lock()->getSizeInBytes();
  for (const auto& [handle, resource] : Ogre::TextureManager::getSingleton().getResourceIterator()) {
    const auto& texture = static_cast<const Ogre::Texture&>(*resource);
    const std::size_t texels = std::size_t(texture.getWidth()) * texture.getHeight();
    const std::size_t base = texels * Ogre::PixelUtil::getNumElemBytes(texture.getFormat());
    bytes += texture.getNumMipmaps() > 0 ? base * 4 / 3 : base;
    // Adds multisampled colour and a depth buffer: 1000 x 1000 texels of 4 bytes at 4 samples add
    // 16 MB for each to the base of 4 MB.
    if (texture.getUsage() & Ogre::TU_RENDERTARGET && !Ogre::PixelUtil::isDepth(texture.getFormat()))
      bytes += base * texture.getFSAA() + texels * depthBytes * std::max(texture.getFSAA(), 1u);
  }
  return bytes;
}

}  // namespace platform::drawing
