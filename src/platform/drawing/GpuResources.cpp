/*
 * Brings meshes and textures to the graphics card and keeps account of their memory. Every
 * GpuResource enters itself in one shared set, through which releaseAll() empties them all before
 * the render system goes. A mesh becomes a PackedMesh, which is plain memory and can be made on a
 * worker thread, and then a GpuMesh with OGRE's buffers; isReadyToDraw() starts this for large
 * joined meshes and uploadPackedMesh() finishes one per call. Large textures from files note which
 * size was requested in which frame, and streamTextures() later changes their sizes according to
 * these notes and a budget.
 */
#include <algorithm>
#include <cstring>
#include <list>
#include <numeric>
#include <set>

#include "platform/basics/Future.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/GpuResourcesInternal.h"
#include "platform/drawing/JoinedMesh.h"
#include "platform/drawing/TexturePixels.h"
#include "platform/scene/Frame.h"

namespace platform::drawing {
namespace {

// Never destroyed: meshes held by other statics outlive it otherwise.
std::set<GpuResource*>& resources() {
  static auto& all = *new std::set<GpuResource*>;
  return all;
}

// Vertex packing: memory bandwidth is what phones lack most -----------------------------------------------------------

std::uint8_t unorm(float value) { return std::uint8_t(clamp01(value) * 255 + 0.5f); }

std::array<std::int8_t, 4> packed(Vector3 normal) {
  const auto snorm = [](float v) { return std::int8_t(std::lround(std::clamp(v, -1.0f, 1.0f) * 127)); };
  return {snorm(normal.x), snorm(normal.y), snorm(-normal.z), 0};
}

// Gamma 2 gives dark colours more of a byte's steps; the vertex shader squares them again.
std::array<std::uint8_t, 4> packed(Color c) {
  // A value of 0.25 has the root 0.5 and is stored as 128, where 64 would stand without the root.
  // Negative values are cut first, since their root would be NaN. Alpha is stored without a root.
  const auto encoded = [](float v) { return unorm(std::sqrt(std::max(v, 0.0f))); };
  return {encoded(c.r), encoded(c.g), encoded(c.b), unorm(c.a)};
}

// Rounded so that the weights still add up to 1.
std::array<std::uint8_t, 4> packed(const std::array<float, 4>& weights) {
  std::array<std::uint8_t, 4> result{};
  // The first weight gets what the others leave. For 0.5, 0.25, 0.25 and 0 the others take 64 +
  // 64, so the first becomes 127; rounded on its own it would be 128 and the sum 256. Should the
  // others exceed 255 together, the first stays at 0.
  int left = 255;
  for (std::size_t i = 1; i < 4; ++i) left -= result[i] = unorm(weights[i]);
  result[0] = std::uint8_t(std::max(left, 0));
  return result;
}

// The order and sizes must match what the constructor of PackedMesh writes, byte for byte; a
// change in one place needs the same in the other.
void declareVertex(const PackedMesh& mesh, Ogre::VertexDeclaration& declaration) {
  std::size_t offset = 0;
  const auto add = [&](Ogre::VertexElementType type, Ogre::VertexElementSemantic semantic) {
    offset += declaration.addElement(0, offset, type, semantic).getSize();
  };
  add(Ogre::VET_FLOAT3, Ogre::VES_POSITION);
  add(Ogre::VET_BYTE4_NORM, Ogre::VES_NORMAL);
  add(Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
  if (mesh.textured) add(Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES);
  if (mesh.skinned) {
    add(Ogre::VET_UBYTE4, Ogre::VES_BLEND_INDICES);
    add(Ogre::VET_UBYTE4_NORM, Ogre::VES_BLEND_WEIGHTS);
  }
  // A second buffer gives each instance its number. It belongs to CommonBuffers, and so the mesh's
  // own vertices don't grow by it.
  declaration.addElement(1, 0, Ogre::VET_FLOAT1, Ogre::VES_TEXTURE_COORDINATES, 7);
}

// Buffers -------------------------------------------------------------------------------------------------------------

std::vector<std::weak_ptr<Ogre::HardwareBuffer>> buffers;

void forgetFreedBuffers() {
  std::erase_if(buffers, [](const auto& buffer) { return buffer.expired(); });
}

void remember(const std::shared_ptr<Ogre::HardwareBuffer>& buffer) {
  // Cleans up only when the list would have to grow, so the many calls in between stay cheap.
  if (buffers.size() == buffers.capacity()) forgetFreedBuffers();
  buffers.push_back(buffer);
}

Ogre::HardwareVertexBufferSharedPtr emptyVertexBuffer(std::size_t stride, std::size_t count) {
  const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
      stride, count, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  remember(buffer);
  return buffer;
}

Ogre::HardwareVertexBufferSharedPtr vertexBuffer(const void* data, std::size_t stride, std::size_t count) {
  const auto buffer = emptyVertexBuffer(stride, count);
  buffer->writeData(0, stride * count, data, true);
  return buffer;
}

template <class Index>
Ogre::HardwareIndexBufferSharedPtr indexBuffer(const std::vector<Index>& indices) {
  // The index type decides the buffer's format: 2 bytes make it a 16-bit one, anything else a
  // 32-bit one.
  const auto buffer = makeIndexBuffer(sizeof(Index), indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  buffer->writeData(0, indices.size() * sizeof(Index), indices.data(), true);
  return buffer;
}

// Null for an empty range.
std::unique_ptr<Ogre::IndexData> indexRange(const Ogre::HardwareIndexBufferSharedPtr& buffer, std::size_t first,
                                            std::size_t count) {
  if (count == 0) return nullptr;
  auto range = std::make_unique<Ogre::IndexData>();
  range->indexBuffer = buffer;
  range->indexStart = first;
  range->indexCount = count;
  return range;
}

// The buffers that all meshes and passes share.
class CommonBuffers final : public GpuResource {
 public:
  CommonBuffers() : fullScreenTriangle(std::make_unique<Ogre::VertexData>()) {
    // The numbers 0, 1, 2 ... up to maxInstances - 1. With a step rate of 1 the card moves on by
    // one number for each instance, not for each vertex.
    std::array<float, GpuMesh::maxInstances> numbers;
    std::iota(numbers.begin(), numbers.end(), 0.0f);
    instanceNumbers = vertexBuffer(numbers.data(), sizeof(float), numbers.size());
    instanceNumbers->setIsInstanceData(true);
    instanceNumbers->setInstanceDataStepRate(1);

    // One triangle that reaches beyond the screen: its long side runs through (1, 1), so it just
    // covers the square from -1 to 1, without the seam that two triangles would have.
    const Vector3 corners[] = {{-1, -1, 0}, {3, -1, 0}, {-1, 3, 0}};
    fullScreenTriangle->vertexCount = 3;
    fullScreenTriangle->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    fullScreenTriangle->vertexBufferBinding->setBinding(0, vertexBuffer(corners, sizeof(Vector3), 3));
  }
  static CommonBuffers& get() {
    static const GpuHandle handle;
    return gpuResource<CommonBuffers>(handle);
  }

  Ogre::HardwareVertexBufferSharedPtr instanceNumbers;
  std::unique_ptr<Ogre::VertexData> fullScreenTriangle;

 private:
  void release() override {
    instanceNumbers.reset();
    fullScreenTriangle.reset();
  }
};

// The meshes that worker threads are packing.
struct Packing final : GpuResource {
  // The order of the members matters. The future is destroyed first, and one from std::async waits
  // for its thread, so the mesh stays alive until the worker has finished reading it.
  struct Job {
    std::shared_ptr<JoinedMesh> mesh;
    std::future<PackedMesh> packed;
  };
  std::list<Job> jobs;

  static Packing& get() {
    static const GpuHandle handle;
    return gpuResource<Packing>(handle);
  }
  // This can block, since dropping a job waits for its worker.
  void release() override { jobs.clear(); }
};

// 0 for the full size and one more for each step down; the enum's values therefore have to rise by
// one with each doubling of the side.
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
    // The version starts at -1, so the first use uploads too. A texture that was already uploaded
    // in a smaller size keeps it as long as its version stays the same.
    if (version_ != owner.version()) upload(TextureSize::full);
    return texture_;
  }

  bool isUploaded() const { return texture_ != nullptr; }
  TextureSize size() const { return size_; }
  std::size_t bytes() const { return texture_ ? bytesAt(size_) : 0; }
  std::size_t bytesAt(TextureSize size) const {
    constexpr std::size_t bytesPerTexel = 4;
    // Each halving of the sides leaves a quarter of the texels. A picture of 1024 x 1024 at half
    // size has 262144 of them, which makes 1398101 bytes with mipmaps.
    const std::size_t texels = std::size_t(owner.width() * owner.height()) >> 2 * halvingsOf(size);
    return bytesPerTexel * texels * 4 / 3;  // with mipmaps
  }

  void request(TextureSize size) { requestedIn_[std::size_t(size)] = frameCount(); }
  long long lastRequestOfItsSize() const { return requestedIn_[std::size_t(size_)]; }
  // The largest of the recent requests.
  TextureSize neededSize() const {
    constexpr long long recent = 20;  // frames
    // A request holds for 20 frames: one for full size in frame 100 still counts in frame 120.
    // This keeps a texture from changing back and forth when its requests waver between two sizes.
    for (const TextureSize size : {TextureSize::full, TextureSize::half})
      if (frameCount() - requestedIn_[std::size_t(size)] <= recent) return size;
    return TextureSize::quarter;
  }

  // The OGRE texture stays the same object, so the materials that sample it need no change.
  void upload(TextureSize size) {
    // Noted before the pixels are looked at, so when there are none, get() doesn't try again until
    // the version changes.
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
    // This destroys the object itself, so nothing may touch its members afterwards.
    owner.gpu.copy.reset();
  }

 private:
  // Far enough back never to count as recent, even in frame 0, yet small enough that subtracting
  // it can't overflow.
  static constexpr long long never = -1'000'000;

  void upload(const Bitmap& bitmap) {
    static int count = 0;
    const auto width = Ogre::uint(bitmap.width), height = Ogre::uint(bitmap.height);
    if (!texture_) {
      texture_ = Ogre::TextureManager::getSingleton().createManual(
          "texture " + std::to_string(++count), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, width, height,
          Ogre::MIP_UNLIMITED, Ogre::PF_BYTE_RGBA, Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
    } else if (texture_->getWidth() != width || texture_->getHeight() != height) {
      // Size and mipmap count take effect only when the storage is created, so the old storage
      // goes first. The count is asked for anew because the old one was fitted to the old size.
      texture_->freeInternalResources();
      texture_->setWidth(width);
      texture_->setHeight(height);
      texture_->setNumMipmaps(Ogre::MIP_UNLIMITED);
      texture_->createInternalResources();
    }
    // PixelBox wants a pointer that isn't const, but the pixels are only read. The smaller mipmaps
    // are generated from this largest one.
    texture_->getBuffer()->blitFromMemory(
        Ogre::PixelBox(width, height, 1, Ogre::PF_BYTE_RGBA, const_cast<std::uint8_t*>(bitmap.pixels.data())));
  }

  void release() override {
    // Takes the pointer out of the set, so that streamTextures() never meets a destroyed or
    // emptied texture.
    streamed().erase(this);
    if (texture_) Ogre::TextureManager::getSingleton().remove(texture_);
    texture_.reset();
  }

  Ogre::TexturePtr texture_;
  TextureSize size_ = TextureSize::full;
  std::array<long long, 3> requestedIn_{never, never, never};  // frame numbers, by size
  int version_ = -1;
};

// True until streamTextures() says otherwise, so textures requested before its first call are
// uploaded at the requested size at once.
bool waitsForPixels = true;

// Only a texture that holds no bitmap of its own qualifies, since its pixels can be fetched again
// in another size. The shorter side decides: 2048 x 256 is not streamed.
bool canBeStreamed(const Texture& texture) {
  constexpr int smallestSide = 512;
  return texture.bitmap().empty() && std::min(texture.width(), texture.height()) >= smallestSide;
}

}  // namespace

GpuResource::GpuResource() { resources().insert(this); }
GpuResource::~GpuResource() { resources().erase(this); }

// The resources themselves live on, empty and marked as lost, because their handles still own
// them. The loop walks the shared set, so release() must not destroy the resource that it is
// called on.
void GpuResource::releaseAll() {
  for (GpuResource* resource : resources()) {
    resource->release();
    resource->lost_ = true;
  }
  buffers.clear();  // even a weak pointer needs the render system's code, which is about to be unloaded
}

PackedMesh::PackedMesh(const Mesh& mesh)
    : vertexCount(mesh.positions.size()), textured(!mesh.uvs.empty()), skinned(!mesh.skinWeights.empty()) {
  // A joined mesh is first written out as a plain one and packed through this same constructor;
  // its result replaces everything that the initializers have set.
  if (const auto* joined = dynamic_cast<const JoinedMesh*>(&mesh)) {
    *this = PackedMesh(joined->expanded());
    return;
  }
  mesh.check();  // the GPU would read past the buffer's end without complaint
  // 12 bytes for the position and 4 each for normal and colour make 20; places in a picture add 8,
  // and bones with their weights 8 more. A vertex with everything takes 36.
  vertices.resize(vertexCount * (20 + 8 * textured + 8 * skinned));
  auto add = [next = vertices.data()](const auto& value) mutable {
    std::memcpy(next, &value, sizeof value);
    next += sizeof value;
  };
  for (int i = 0; i < mesh.positions.count(); ++i) {
    add(toOgre(mesh.positions[i]));
    // A mesh without normals gets ones that point up, so that the layout stays the same.
    add(packed(mesh.normals.empty() ? Vector3{0, 1, 0} : mesh.normals[i]));
    add(packed(mesh.colors.empty() ? Color{} : mesh.colors[i]));
    if (textured) add(mesh.uvs[i]);
    if (!skinned) continue;
    add(mesh.skinWeights[i].bones);
    add(packed(mesh.skinWeights[i].weights));
  }
  for (const Mesh::Submesh& submesh : mesh.submeshes) {
    // The submeshes lie one after another in a single index list, and each range remembers where
    // its part begins and how many of its last indices are detail.
    ranges.push_back({indices.size(), submesh.indices.size(), submesh.detailIndices});
    indices.insert(indices.end(), submesh.indices.begin(), submesh.indices.end());
  }
}

std::unique_ptr<Ogre::VertexData> allocateVertices(const PackedMesh& mesh) {
  if (mesh.indices.empty()) return nullptr;
  auto vertices = std::make_unique<Ogre::VertexData>();
  vertices->vertexCount = mesh.vertexCount;
  declareVertex(mesh, *vertices->vertexDeclaration);
  // The stride follows from the packed bytes, so it fits whatever parts the mesh has. The early
  // return above also keeps an empty mesh from dividing by zero here.
  vertices->vertexBufferBinding->setBinding(
      0, emptyVertexBuffer(mesh.vertices.size() / mesh.vertexCount, mesh.vertexCount));
  vertices->vertexBufferBinding->setBinding(1, CommonBuffers::get().instanceNumbers);
  return vertices;
}

Ogre::HardwareIndexBufferSharedPtr makeIndexBuffer(std::size_t indexSize, std::size_t count,
                                                   Ogre::HardwareBuffer::Usage usage) {
  const auto buffer = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(
      indexSize == 2 ? Ogre::HardwareIndexBuffer::IT_16BIT : Ogre::HardwareIndexBuffer::IT_32BIT, count, usage);
  remember(buffer);
  return buffer;
}

GpuMesh::GpuMesh(const PackedMesh& mesh) : vertices(allocateVertices(mesh)), textured(mesh.textured) {
  if (!vertices) return;
  vertices->vertexBufferBinding->getBuffer(0)->writeData(0, mesh.vertices.size(), mesh.vertices.data(), true);
  // Indices of 16 bits need half the memory, so they are used wherever the mesh allows it.
  const auto indices = mesh.hasShortIndices()
                           ? indexBuffer(std::vector<std::uint16_t>(mesh.indices.begin(), mesh.indices.end()))
                           : indexBuffer(mesh.indices);
  // Each submesh gets a range with its detail and one without. As the detail stands at the end, a
  // shorter count is enough: with first 300, count 120 and detail 30, they cover 300 to 419 and
  // 300 to 389.
  for (const auto& [first, count, detail] : mesh.ranges)
    submeshes.push_back({indexRange(indices, first, count), indexRange(indices, first, count - detail)});
  whole = indexRange(indices, 0, mesh.indices.size());
  if (mesh.ranges.size() < 2) return;
  // Draws the first two submeshes in one go, which works because they are neighbours in the
  // buffer. Only the second one's detail can be left off this way; the first one's lies in the
  // middle and is drawn too.
  firstTwo = indexRange(indices, 0, mesh.ranges[1].first + mesh.ranges[1].count - mesh.ranges[1].detail);
}

void GpuMesh::release() {
  vertices.reset();
  submeshes.clear();
  whole.reset();
  firstTwo.reset();
}

GpuMesh& gpu(const Mesh& mesh) { return gpuResource<GpuMesh>(mesh.gpu, mesh); }
const Ogre::TexturePtr& gpu(const Texture& texture) { return gpuResource<GpuTexture>(texture.gpu, texture).get(); }

bool prefetchTexture(const Texture& texture, TextureSize size) {
  // A texture that can't be streamed is prefetched at full size, whatever size was asked for.
  return prefetchPixels(texture, canBeStreamed(texture) ? halvingsOf(size) : 0);
}

void requestTexture(const Texture& source, TextureSize size) {
  if (!canBeStreamed(source)) return;
  GpuTexture& texture = gpuResource<GpuTexture>(source.gpu, source);
  GpuTexture::streamed().insert(&texture);
  texture.request(size);
  // Without any upload there is nothing to draw, so that can't wait. A texture that is merely too
  // small stays in use until streamTextures() enlarges it, unless waiting is wanted.
  if (!texture.isUploaded() || (texture.size() < size && waitsForPixels)) texture.upload(size);
}

void streamTextures(bool wait) {
  // A texture that is larger than needed shrinks only once all of them exceed this many bytes, least recently needed
  // first.
  constexpr std::size_t budget = 20'000'000;
  waitsForPixels = wait;
  std::vector<GpuTexture*> textures(GpuTexture::streamed().begin(), GpuTexture::streamed().end());
  // Those whose present size was requested last come first, and so have the first claim on the
  // budget.
  std::ranges::sort(textures, std::greater(), &GpuTexture::lastRequestOfItsSize);
  std::size_t bytes = 0;
  // Starts with the sum that is needed in any case; the loop below adds what keeping the larger
  // sizes would cost.
  for (const GpuTexture* texture : textures) bytes += texture->bytesAt(texture->neededSize());
  bool mayUpload = true;
  for (GpuTexture* texture : textures) {
    TextureSize size = texture->neededSize();
    // The sum only grows, so after the first texture that goes beyond the budget, the later ones
    // shrink too. If 18 million bytes are needed, one with 1.5 million extra keeps its size at
    // 19.5, and the next with 1 million shrinks at 20.5.
    if (size < texture->size() && (bytes += texture->bytes() - texture->bytesAt(size)) <= budget)
      size = texture->size();
    // Once set, this holds until upload() clears it, even if the needed size goes back to the
    // present one in between.
    texture->isChanging |= size != texture->size();
    // Without waiting, every changing texture has its pixels prefetched, but only one is uploaded
    // per call. The order of the conditions matters: a texture whose pixels aren't ready must not
    // use up the turn.
    if (texture->isChanging && (wait || (prefetchTexture(texture->owner, size) && std::exchange(mayUpload, false))))
      texture->upload(size);
  }
}

bool isReadyToDraw(const std::shared_ptr<JoinedMesh>& mesh) {
  constexpr std::size_t packedAtOnce = 4000;  // vertices
  // Small meshes are packed on the spot when they are drawn, and those with a living copy need no
  // packing.
  if (mesh->vertexCount <= packedAtOnce || (mesh->gpu.copy && !mesh->gpu.copy->isLost())) return true;
  std::list<Packing::Job>& jobs = Packing::get().jobs;
  if (std::ranges::find(jobs, mesh, &Packing::Job::mesh) != jobs.end()) return false;
  for (const Asset<Mesh>& part : mesh->parts) part->check();  // here, so that a damaged mesh throws in its own renderer
  // The worker gets a bare pointer, and the job's shared one keeps the mesh alive. Nothing may
  // change the mesh until the packing is done, since the worker reads it without a lock.
  jobs.push_back({mesh, std::async(std::launch::async, [source = mesh.get()] { return PackedMesh(*source); })});
  return false;
}

void uploadPackedMesh() {
  std::list<Packing::Job>& jobs = Packing::get().jobs;
  const auto done = std::ranges::find_if(jobs, [](const Packing::Job& job) { return isReady(job.packed); });
  if (done == jobs.end()) return;
  // The job leaves the list before get(), which throws again whatever the worker threw; otherwise
  // a failed job would come up at every call.
  Packing::Job job = std::move(*done);
  jobs.erase(done);
  gpuResource<GpuMesh>(job.mesh->gpu, job.packed.get());
}

std::size_t gpuBytes() {
  constexpr std::size_t depthBytes = 4;
  // Has to come first: the loop locks each weak pointer and uses the result without a test.
  forgetFreedBuffers();
  std::size_t bytes = 0;
  for (const auto& buffer : buffers) bytes += buffer.lock()->getSizeInBytes();
  for (const auto& [handle, resource] : Ogre::TextureManager::getSingleton().getResourceIterator()) {
    const auto& texture = static_cast<const Ogre::Texture&>(*resource);
    const std::size_t texels = std::size_t(texture.getWidth()) * texture.getHeight();
    const std::size_t base = texels * Ogre::PixelUtil::getNumElemBytes(texture.getFormat());
    bytes += texture.getNumMipmaps() > 0 ? base * 4 / 3 : base;
    // Render targets also count their samples and a depth buffer, by estimate. For 1920 x 1080
    // with 4 bytes and 4 samples this adds 33177600 bytes for colour and as many for depth to the
    // 8294400 of the picture itself.
    if (texture.getUsage() & Ogre::TU_RENDERTARGET && !Ogre::PixelUtil::isDepth(texture.getFormat()))
      bytes += base * texture.getFSAA() + texels * depthBytes * std::max(texture.getFSAA(), 1u);
  }
  return bytes;
}

void drawFullScreen(Ogre::Pass& pass, Ogre::Viewport& viewport) {
  Ogre::RenderOperation operation;
  operation.vertexData = CommonBuffers::get().fullScreenTriangle.get();
  operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
  operation.useIndexes = false;
  // The identity matrices leave the triangle's corners as they are, already in the coordinates of
  // the screen.
  scene().manualRender(&operation, &pass, &viewport, Ogre::Affine3::IDENTITY, Ogre::Affine3::IDENTITY,
                       Ogre::Matrix4::IDENTITY);
}

}  // namespace platform::drawing

void platform::prefetchForDrawing(const Texture& texture) {
  // Without an open display nothing will be drawn, and a texture that has a copy already needs no
  // pixels now.
  if (Display::isOpen() && !texture.gpu.copy) prefetchPixels(texture);
}

void platform::trimGpuTextures(std::string_view folder, std::size_t keptBytes) {
  using drawing::GpuTexture;
  // Collected first, because evict() destroys resources and thereby changes the set that the loop
  // walks.
  std::vector<GpuTexture*> textures;
  for (drawing::GpuResource* resource : drawing::resources())
    if (auto* texture = dynamic_cast<GpuTexture*>(resource); texture && !texture->isLost())
      if (texture->owner.path.find(folder) != std::string::npos) textures.push_back(texture);
  std::ranges::sort(textures, std::greater(), &GpuTexture::lastUse);
  // The textures used last are kept. Evicted ones still count in the sum, so everything after the
  // first that doesn't fit goes too: with room for 10 and sizes of 6, 3, 2 and 1, the last two are
  // evicted.
  std::size_t bytes = 0;
  for (GpuTexture* texture : textures)
    if ((bytes += texture->bytes()) > keptBytes) texture->evict();
}
