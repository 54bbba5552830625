/*
 * Repeats a mesh by hardware instancing: source 0 holds the mesh's vertices, source 1 one record
 * per copy. Manifold::fill() obtains the ManifoldOnCard and passes it the records;
 * Manifold::draw() then queues one part at a time, and all parts share the same records and count.
 * Without an earlier fill, or once the copy is gone, drawing is skipped.
 */
#include "platform/atmosphere/ManifoldInternal.h"

#include "platform/drawing/CardInternal.h"

namespace platform {
namespace {

using namespace drawing;

class ManifoldOnCard : public CardCopy {
 public:
  ManifoldOnCard(const Mesh& mesh, const std::vector<Ogre::VertexElementType>& fields) : mesh_(onCard(mesh)) {
    // The vertex data is separate from the mesh's because the declaration gets a second source,
    // but the mesh's own buffer is bound, not duplicated.
    points_ = std::make_unique<Ogre::VertexData>();
    points_->vertexCount = mesh_.points->vertexCount;
    for (const Ogre::VertexElement& element : mesh_.points->vertexDeclaration->getElements())
      points_->vertexDeclaration->addElement(0, element.getOffset(), element.getType(), element.getSemantic(),
                                             element.getIndex());
    std::size_t offset = 0;
    for (unsigned short i = 0; i < fields.size(); ++i)
      offset += points_->vertexDeclaration
                    ->addElement(1, offset, fields[i], Ogre::VES_TEXTURE_COORDINATES, (unsigned short)(i + 1))
                    .getSize();
    points_->vertexBufferBinding->setBinding(0, mesh_.points->vertexBufferBinding->getBuffer(0));
  }
  ~ManifoldOnCard() override { letGo(); }
  void letGo() override {
    pieces_.clear();
    points_.reset();
    buffer_.reset();
  }

  void fill(const void* all, std::size_t count, std::size_t size) {
    // An empty fill leaves the buffer in place for later; the count of zero is what keeps draw()
    // from using its old contents.
    count_ = count;
    if (count == 0) return;
    if (!buffer_ || buffer_->getNumVertices() < count) {
      buffer_ = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
          size, std::max<std::size_t>(64, count * 3 / 2), Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
      buffer_->setIsInstanceData(true);
      buffer_->setInstanceDataStepRate(1);
      points_->vertexBufferBinding->setBinding(1, buffer_);
    }
    // The last argument discards the old contents, so the driver need not wait for draws that
    // still read them.
    buffer_->writeData(0, count * size, all, true);
  }

  void draw(Queue& queue, int part, const Ogre::MaterialPtr& surface, const Material& material, float squaredDistance) {
    // A part number out of range throws, whereas a part without index data is passed over.
    if (count_ == 0 || !mesh_.parts.at(std::size_t(part))) return;
    // The piece keeps this address, so the matrix must outlive the call. It is the identity
    // because placing each copy is left to its record.
    static const Ogre::Affine3 here = Ogre::Affine3::IDENTITY;
    pieces_.resize(mesh_.parts.size());
    if (!pieces_[std::size_t(part)]) pieces_[std::size_t(part)] = std::make_unique<Piece>();
    Piece& piece = *pieces_[std::size_t(part)];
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
  MeshOnCard& mesh_;
  Ogre::HardwareVertexBufferSharedPtr buffer_;
  std::unique_ptr<Ogre::VertexData> points_;
  std::vector<std::unique_ptr<Piece>> pieces_;
  std::size_t count_ = 0;
};

}  // namespace

void Manifold::fill(const Mesh& mesh, const void* all, std::size_t count, std::size_t size) {
  copyOnCard<ManifoldOnCard>(onCard_, mesh, fields_).fill(all, count, size);
}

void Manifold::draw(Queue& queue, int part, const Ogre::MaterialPtr& surface, const Material& material,
                    float squaredDistance) {
  if (onCard_.copy && !onCard_.copy->gone())
    static_cast<ManifoldOnCard&>(*onCard_.copy).draw(queue, part, surface, material, squaredDistance);
}

}  // namespace platform
