#include "platform/drawing/GpuResourcesInternal.h"

#include <numeric>
#include <set>

#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/SkinnedBatcherInternal.h"

namespace platform::drawing {
namespace {

// Never destroyed: meshes in other static places outlive it otherwise.
std::set<GpuResource*>& copies() {
  static auto& all = *new std::set<GpuResource*>;
  return all;
}

// A vertex is packed tightly, for phones read them from slow memory.
class VertexWriter {
 public:
  VertexWriter(const Mesh& mesh, Ogre::VertexDeclaration& declaration) : mesh_(mesh) {
    const auto add = [&](Ogre::VertexElementType type, Ogre::VertexElementSemantic meaning) {
      size_ += declaration.addElement(0, size_, type, meaning).getSize();
    };
    add(Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    add(Ogre::VET_BYTE4_NORM, Ogre::VES_NORMAL);
    add(Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    if (!mesh.uvs.empty()) add(Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES);
    if (mesh.skinWeights.empty()) return;
    add(Ogre::VET_UBYTE4, Ogre::VES_BLEND_INDICES);
    add(Ogre::VET_UBYTE4_NORM, Ogre::VES_BLEND_WEIGHTS);
  }

  std::size_t size() const { return size_; }

  std::vector<std::uint8_t> write() const {
    std::vector<std::uint8_t> bytes;
    bytes.reserve(size_ * mesh_.positions.size());
    const auto add = [&](const auto& value) {
      const auto* start = reinterpret_cast<const std::uint8_t*>(&value);
      bytes.insert(bytes.end(), start, start + sizeof value);
    };
    for (int at = 0; at < mesh_.positions.count(); ++at) {
      add(toOgre(mesh_.positions[at]));
      add(packed(mesh_.normals.empty() ? Vector3{0, 1, 0} : mesh_.normals[at]));
      add(packed(mesh_.colors.empty() ? Color{} : mesh_.colors[at]));
      if (!mesh_.uvs.empty()) add(mesh_.uvs[at]);
      if (mesh_.skinWeights.empty()) continue;
      add(mesh_.skinWeights[at].bones);
      add(packed(mesh_.skinWeights[at].weights));
    }
    return bytes;
  }

 private:
  static std::array<std::int8_t, 4> packed(Vector3 normal) {
    const auto part = [](float v) { return std::int8_t(std::lround(std::clamp(v, -1.0f, 1.0f) * 127)); };
    return {part(normal.x), part(normal.y), part(-normal.z), 0};
  }
  static std::uint8_t part(float v) { return std::uint8_t(std::lround(clamp01(v) * 255)); }
  // The root of a colour spends more of a byte's steps on dark ones, where the eye sees them; the shader squares it.
  static std::array<std::uint8_t, 4> packed(Color c) {
    return {part(std::sqrt(std::max(c.r, 0.0f))), part(std::sqrt(std::max(c.g, 0.0f))),
            part(std::sqrt(std::max(c.b, 0.0f))), part(c.a)};
  }
  // Rounded so that they still add up to 1.
  static std::array<std::uint8_t, 4> packed(const std::array<float, 4>& weights) {
    std::array<std::uint8_t, 4> result{};
    int left = 255;
    for (std::size_t i = 1; i < 4; ++i) left -= result[i] = part(weights[i]);
    result[0] = std::uint8_t(std::max(left, 0));
    return result;
  }

  const Mesh& mesh_;
  std::size_t size_ = 0;
};

std::unique_ptr<Ogre::IndexData> indexData(const List<std::uint32_t>& corners, bool small) {
  auto data = std::make_unique<Ogre::IndexData>();
  data->indexCount = corners.size();
  data->indexBuffer = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(
      small ? Ogre::HardwareIndexBuffer::IT_16BIT : Ogre::HardwareIndexBuffer::IT_32BIT, corners.size(),
      Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  if (small) {
    const std::vector<std::uint16_t> narrow(corners.begin(), corners.end());
    data->indexBuffer->writeData(0, narrow.size() * 2, narrow.data(), true);
  } else {
    data->indexBuffer->writeData(0, corners.size() * 4, corners.data(), true);
  }
  return data;
}

// Numbers each figure that is drawn in one call.
Ogre::HardwareVertexBufferSharedPtr figureNumbers() {
  std::array<float, SkinnedBatcher::mostInOneCall> numbers;
  std::iota(numbers.begin(), numbers.end(), 0.0f);
  const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
      sizeof(float), numbers.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  buffer->writeData(0, sizeof numbers, numbers.data(), true);
  buffer->setIsInstanceData(true);
  buffer->setInstanceDataStepRate(1);
  return buffer;
}

const bool closing = at(Turn::closing, 100, [](float) { GpuResource::releaseAll(); });

}  // namespace

GpuResource::GpuResource() { copies().insert(this); }
GpuResource::~GpuResource() { copies().erase(this); }

void GpuResource::releaseAll() {
  for (GpuResource* copy : copies()) {
    copy->release();
    copy->gone_ = true;
  }
}

GpuMesh::GpuMesh(const Mesh& mesh) {
  mesh.check();  // the card itself wouldn't complain
  if (mesh.positions.empty()) return;
  points = std::make_unique<Ogre::VertexData>();
  points->vertexCount = mesh.positions.size();
  const VertexWriter writer(mesh, *points->vertexDeclaration);
  const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
      writer.size(), mesh.positions.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  const std::vector<std::uint8_t> bytes = writer.write();
  buffer->writeData(0, bytes.size(), bytes.data(), true);
  points->vertexBufferBinding->setBinding(0, buffer);
  if (!mesh.skinWeights.empty()) {
    points->vertexDeclaration->addElement(1, 0, Ogre::VET_FLOAT1, Ogre::VES_TEXTURE_COORDINATES, 7);
    points->vertexBufferBinding->setBinding(1, figureNumbers());
  }
  for (const Mesh::Submesh& part : mesh.submeshes)
    parts.push_back(part.indices.empty() ? nullptr : indexData(part.indices, mesh.positions.size() <= 65536));
}

void GpuMesh::release() {
  points.reset();
  parts.clear();
}

GpuTexture::GpuTexture(const Texture& texture) { refresh(texture); }

void GpuTexture::release() {
  if (picture) Ogre::TextureManager::getSingleton().remove(picture);
  picture.reset();
}

void GpuTexture::refresh(const Texture& texture) {
  if (version_ == texture.version()) return;
  version_ = texture.version();
  const Bitmap& source = texture.bitmap();
  if (source.empty()) return;
  if (!picture || int(picture->getWidth()) != source.width || int(picture->getHeight()) != source.height) {
    static int number = 0;
    release();
    picture = Ogre::TextureManager::getSingleton().createManual(
        "picture " + std::to_string(++number), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, Ogre::uint(source.width),
        Ogre::uint(source.height), Ogre::MIP_UNLIMITED, Ogre::PF_BYTE_RGBA, Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
  }
  const Ogre::Box all(0, 0, Ogre::uint32(source.width), Ogre::uint32(source.height));
  picture->getBuffer()->blitFromMemory(
      Ogre::PixelBox(all, Ogre::PF_BYTE_RGBA, const_cast<std::uint8_t*>(source.pixels.data())));
}

GpuMesh& gpu(const Mesh& mesh) { return gpuResource<GpuMesh>(mesh.gpu, mesh); }

const Ogre::TexturePtr& gpu(const Texture& texture) {
  auto& copy = gpuResource<GpuTexture>(texture.gpu, texture);
  copy.refresh(texture);
  return copy.picture;
}

}  // namespace platform::drawing
