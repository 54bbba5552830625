#include <algorithm>

#include "platform/drawing/Display.h"
#include "platform/drawing/TexturePixels.h"
#include "platform/drawing/gpu/GpuTexturesInternal.h"
#include "platform/scene/Frame.h"

namespace platform::drawing {
namespace {

int halvingsOf(TextureSize size) { return int(TextureSize::full) - int(size); }

class GpuTexture final : public GpuResource {
 public:
  explicit GpuTexture(const Texture& source) : owner(source) {}
  ~GpuTexture() override { release(); }

  const Texture& owner;
  long long lastUse = 0;    // counts the uses of all textures
  bool isChanging = false;  // its pixels are being decoded for another size

  // The textures that can change their size: large ones from files, on surfaces.
  static std::set<GpuTexture*>& streamed() {
    static auto& all = *new std::set<GpuTexture*>;
    return all;
  }

  // Uploads the bitmap if it has changed.
  const Ogre::TexturePtr& get() {
    static long long uses = 0;
    lastUse = ++uses;
    if (version_ != owner.version()) upload(TextureSize::full);
    return texture_;
  }

  bool isUploaded() const { return texture_ != nullptr; }
  TextureSize size() const { return size_; }
  std::size_t bytes() const { return texture_ ? bytesAt(size_) : 0; }
  std::size_t bytesAt(TextureSize size) const {
    constexpr std::size_t bytesPerTexel = 4;
    const std::size_t texels = std::size_t(owner.width() * owner.height()) >> 2 * halvingsOf(size);
    return bytesPerTexel * texels * 4 / 3;  // with mipmaps
  }

  void request(TextureSize size) { requestedIn_[std::size_t(size)] = frameCount(); }
  long long lastRequestOfItsSize() const { return requestedIn_[std::size_t(size_)]; }
  // The largest of the recent requests.
  TextureSize neededSize() const {
    constexpr long long recent = 20;  // frames
    for (const TextureSize size : {TextureSize::full, TextureSize::half})
      if (frameCount() - requestedIn_[std::size_t(size)] <= recent) return size;
    return TextureSize::quarter;
  }

  // The OGRE texture stays the same object, so the materials that sample it need no change.
  void upload(TextureSize size) {
    version_ = owner.version();
    size_ = size;
    isChanging = false;
    const Bitmap& pixels = pixelsOf(owner, halvingsOf(size));
    if (pixels.empty()) return;
    upload(pixels);
    releasePixels(owner);
  }

  // Frees the pixels although materials still refer to them, and destroys this resource. Such a material finds a new
  // texture when it is next drawn, and rebuilds itself.
  void evict() {
    if (texture_) texture_->unload();
    owner.gpu.copy.reset();
  }

 private:
  static constexpr long long never = -1'000'000;

  void upload(const Bitmap& bitmap) {
    static int count = 0;
    const auto width = Ogre::uint(bitmap.width), height = Ogre::uint(bitmap.height);
    if (!texture_) {
      texture_ = Ogre::TextureManager::getSingleton().createManual(
          "texture " + std::to_string(++count), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, width, height,
          Ogre::MIP_UNLIMITED, Ogre::PF_BYTE_RGBA, Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
    } else if (texture_->getWidth() != width || texture_->getHeight() != height) {
      texture_->freeInternalResources();
      texture_->setWidth(width);
      texture_->setHeight(height);
      texture_->setNumMipmaps(Ogre::MIP_UNLIMITED);
      texture_->createInternalResources();
    }
    texture_->getBuffer()->blitFromMemory(
        Ogre::PixelBox(width, height, 1, Ogre::PF_BYTE_RGBA, const_cast<std::uint8_t*>(bitmap.pixels.data())));
  }

  void release() override {
    streamed().erase(this);
    if (texture_) Ogre::TextureManager::getSingleton().remove(texture_);
    texture_.reset();
  }

  Ogre::TexturePtr texture_;
  TextureSize size_ = TextureSize::full;
  std::array<long long, 3> requestedIn_{never, never, never};  // frame numbers, by size
  int version_ = -1;
};

bool waitsForPixels = true;

bool canBeStreamed(const Texture& texture) {
  constexpr int smallestSide = 512;
  return texture.bitmap().empty() && std::min(texture.width(), texture.height()) >= smallestSide;
}

}  // namespace

const Ogre::TexturePtr& gpu(const Texture& texture) { return gpuResource<GpuTexture>(texture.gpu, texture).get(); }

bool prefetchTexture(const Texture& texture, TextureSize size) {
  return prefetchPixels(texture, canBeStreamed(texture) ? halvingsOf(size) : 0);
}

void requestTexture(const Texture& source, TextureSize size) {
  if (!canBeStreamed(source)) return;
  GpuTexture& texture = gpuResource<GpuTexture>(source.gpu, source);
  GpuTexture::streamed().insert(&texture);
  texture.request(size);
  if (!texture.isUploaded() || (texture.size() < size && waitsForPixels)) texture.upload(size);
}

void streamTextures(bool wait) {
  // A texture that is larger than needed shrinks only once all of them exceed this many bytes, least recently needed
  // first.
  constexpr std::size_t budget = 20'000'000;
  waitsForPixels = wait;
  std::vector<GpuTexture*> textures(GpuTexture::streamed().begin(), GpuTexture::streamed().end());
  std::ranges::sort(textures, std::greater(), &GpuTexture::lastRequestOfItsSize);
  std::size_t bytes = 0;
  for (const GpuTexture* texture : textures) bytes += texture->bytesAt(texture->neededSize());
  bool mayUpload = true;
  for (GpuTexture* texture : textures) {
    TextureSize size = texture->neededSize();
    if (size < texture->size() && (bytes += texture->bytes() - texture->bytesAt(size)) <= budget)
      size = texture->size();
    texture->isChanging |= size != texture->size();
    if (!texture->isChanging) continue;
    const bool isReady = wait || (prefetchTexture(texture->owner, size) && mayUpload);
    if (!isReady) continue;
    texture->upload(size);
    mayUpload = false;
  }
}

}  // namespace platform::drawing

void platform::prefetchForDrawing(const Texture& texture) {
  if (Display::isOpen() && !texture.gpu.copy) prefetchPixels(texture);
}

void platform::trimGpuTextures(std::string_view folder, std::size_t keptBytes) {
  using drawing::GpuTexture;
  std::vector<GpuTexture*> textures;
  for (drawing::GpuResource* resource : drawing::GpuResource::all())
    if (auto* texture = dynamic_cast<GpuTexture*>(resource); texture && !texture->isLost())
      if (texture->owner.path.find(folder) != std::string::npos) textures.push_back(texture);
  std::ranges::sort(textures, std::greater(), &GpuTexture::lastUse);
  std::size_t bytes = 0;
  for (GpuTexture* texture : textures)
    if ((bytes += texture->bytes()) > keptBytes) texture->evict();
}
