/*
 * Draws one mesh many times with one call per part, using a second vertex buffer that advances
 * once per instance. fill() uploads the caller's records, and draw() queues a part with as many
 * instances as were filled in last. Both go through the handle in InstancedMesh: fill() makes the
 * GpuInstances there that draw() relies on, so a draw before the first fill does nothing.
 */
#include "platform/atmosphere/InstancedMeshInternal.h"

#include "platform/drawing/GpuResourcesInternal.h"

namespace platform {
namespace {

using namespace drawing;

class GpuInstances : public GpuResource {
 public:
  GpuInstances(const Mesh& mesh, const std::vector<Ogre::VertexElementType>& fields) : mesh_(gpu(mesh)) {
    points_ = std::make_unique<Ogre::VertexData>();
    points_->vertexCount = mesh_.points->vertexCount;
    for (const Ogre::VertexElement& element : mesh_.points->vertexDeclaration->getElements())
      points_->vertexDeclaration->addElement(0, element.getOffset(), element.getType(), element.getSemantic(),
                                             element.getIndex());
    std::size_t offset = 0;
    // The fields follow each other without padding, so two four-float fields get offsets 0 and 16,
    // and the caller's record must be laid out the same way. Counting from i + 1 leaves texture
    // coordinate set 0 to the mesh.
    for (unsigned short i = 0; i < fields.size(); ++i)
      offset += points_->vertexDeclaration
                    ->addElement(1, offset, fields[i], Ogre::VES_TEXTURE_COORDINATES, (unsigned short)(i + 1))
                    .getSize();
    points_->vertexBufferBinding->setBinding(0, mesh_.points->vertexBufferBinding->getBuffer(0));
  }
  ~GpuInstances() override { release(); }
  void release() override {
    // The draw calls hold raw pointers into points_, so they go first.
    pieces_.clear();
    points_.reset();
    buffer_.reset();
  }

  void fill(const void* all, std::size_t count, std::size_t size) {
    count_ = count;
    if (count == 0) return;
    // A new buffer has room for half as many again, and at least 64: 100 records get space for
    // 150, 10 get 64. Small growth then needs no new buffer.
    if (!buffer_ || buffer_->getNumVertices() < count) {
      buffer_ = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
          size, std::max<std::size_t>(64, count * 3 / 2), Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
      buffer_->setIsInstanceData(true);
      buffer_->setInstanceDataStepRate(1);
      points_->vertexBufferBinding->setBinding(1, buffer_);
    }
    buffer_->writeData(0, count * size, all, true);
  }

  void draw(DrawQueue& queue, int part, const Ogre::MaterialPtr& surface, const Material& material,
            float squaredDistance) {
    if (count_ == 0 || !mesh_.parts.at(std::size_t(part))) return;
    static const Ogre::Affine3 here = Ogre::Affine3::IDENTITY;
    pieces_.resize(mesh_.parts.size());
    // One DrawCall is kept for each part and reused, so drawing the same part again rewrites the
    // earlier call.
    if (!pieces_[std::size_t(part)]) pieces_[std::size_t(part)] = std::make_unique<DrawCall>();
    DrawCall& piece = *pieces_[std::size_t(part)];
    piece.operation.vertexData = points_.get();
    piece.operation.indexData = mesh_.parts[std::size_t(part)].get();
    piece.operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    piece.operation.numberOfInstances = count_;
    piece.material = &surface;
    piece.place = &here;
    piece.squaredDistance = squaredDistance;
    queue.add(piece, material);
  }

 private:
  GpuMesh& mesh_;
  Ogre::HardwareVertexBufferSharedPtr buffer_;
  std::unique_ptr<Ogre::VertexData> points_;
  std::vector<std::unique_ptr<DrawCall>> pieces_;
  std::size_t count_ = 0;
};

}  // namespace

void InstancedMesh::fill(const Mesh& mesh, const void* all, std::size_t count, std::size_t size) {
  gpuResource<GpuInstances>(gpu_, mesh, fields_).fill(all, count, size);
}

void InstancedMesh::draw(DrawQueue& queue, int part, const Ogre::MaterialPtr& surface, const Material& material,
                         float squaredDistance) {
  if (gpu_.copy && !gpu_.copy->gone())
    static_cast<GpuInstances&>(*gpu_.copy).draw(queue, part, surface, material, squaredDistance);
}

}  // namespace platform
