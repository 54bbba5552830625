#include "platform/drawing/batching/InstancedMeshInternal.h"

namespace platform::drawing {
namespace {

// The mesh's vertex buffer, bound together with a buffer of instances.
class GpuInstances final : public GpuResource {
 public:
  GpuInstances(const GpuMesh& mesh, const std::vector<Ogre::VertexElementType>& fields)
      : vertices(std::make_unique<Ogre::VertexData>()) {
    Ogre::VertexDeclaration& declaration = *vertices->vertexDeclaration;
    for (const Ogre::VertexElement& element : mesh.vertices->vertexDeclaration->findElementsBySource(0))
      declaration.addElement(0, element.getOffset(), element.getType(), element.getSemantic(), element.getIndex());
    std::size_t offset = 0;
    unsigned short uv = 0;
    for (Ogre::VertexElementType field : fields)
      offset += declaration.addElement(1, offset, field, Ogre::VES_TEXTURE_COORDINATES, ++uv).getSize();
    vertices->vertexCount = mesh.vertices->vertexCount;
    vertices->vertexBufferBinding->setBinding(0, mesh.vertices->vertexBufferBinding->getBuffer(0));
  }

  void upload(std::span<const std::byte> bytes, std::size_t count) {
    if (!buffer_ || buffer_->getNumVertices() < count) {
      buffer_ = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
          bytes.size() / count, std::max<std::size_t>(64, count * 3 / 2),
          Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
      buffer_->setIsInstanceData(true);
      buffer_->setInstanceDataStepRate(1);
      vertices->vertexBufferBinding->setBinding(1, buffer_);
    }
    buffer_->writeData(0, bytes.size(), bytes.data(), true);
  }

  std::unique_ptr<Ogre::VertexData> vertices;

 private:
  void release() override {
    vertices.reset();
    buffer_.reset();
  }

  Ogre::HardwareVertexBufferSharedPtr buffer_;
};

}  // namespace

const Asset<Mesh>& InstancedMesh::quad() {
  static const Asset<Mesh> quad = [] {
    auto mesh = std::make_shared<Mesh>();
    mesh->positions = {{-1, -1, 0}, {1, -1, 0}, {1, 1, 0}, {-1, 1, 0}};
    mesh->submeshes = {{"", {0, 1, 2, 0, 2, 3}}};
    return mesh;
  }();
  return quad;
}

void InstancedMesh::draw(DrawQueue& queue, std::span<const std::byte> bytes, std::size_t count,
                         const Ogre::MaterialPtr& material, int drawOrder, float distance) {
  const GpuMesh& mesh = gpu(*mesh_);
  if (count == 0 || mesh.submeshes.empty() || !mesh.submeshes[0].full) return;
  GpuInstances& instances = gpuResource<GpuInstances>(gpu_, mesh, fields_);
  instances.upload(bytes, count);
  queue.add(*instances.vertices, *mesh.submeshes[0].full, material, drawOrder, distance).operation.numberOfInstances =
      count;
}

}  // namespace platform::drawing
