/*
 * Draws all the things of a Strewn by instancing: the mesh's own vertices come from one buffer,
 * and the place, size and ground colour of each thing from a second. Strewn::draw() first refills
 * the second buffer from the list, then queues one piece for each part of the mesh that has a
 * material. The copy on the card is made on first use and grows with the list.
 */
#include "platform/atmosphere/Strewn.h"

#include "platform/drawing/CardInternal.h"

namespace platform {
namespace {

using namespace drawing;

// What the card needs of one thing. OGRE's z points backwards.
struct Placed {
  float x, y, z, size;
  // The 20 bytes of this struct must match the elements that makeRoom() declares for buffer 1:
  // four floats, then four bytes at offset 16.
  std::array<std::uint8_t, 4> ground;
};

class StrewnOnCard : public CardCopy {
 public:
  explicit StrewnOnCard(const Mesh& mesh) : mesh_(&mesh) {}
  // Pieces point to points_, which binds buffer_, so they go in this order. A room of 0 makes the
  // next fill() build everything again.
  void letGo() override {
    pieces_.clear();
    points_.reset();
    buffer_.reset();
    room_ = 0;
  }

  // Needs at least one thing; Strewn::draw() returns early for an empty list.
  void fill(const std::vector<Strewn::One>& all) {
    if (all.size() > room_) makeRoom(all.size());
    // Discarding spares a wait for the card if it still reads the old contents, but leaves them
    // undefined, so the whole list is written each time.
    auto* to = static_cast<Placed*>(buffer_->lock(0, all.size() * sizeof(Placed), Ogre::HardwareBuffer::HBL_DISCARD));
    for (const Strewn::One& one : all) *to++ = {one.place.x, one.place.y, -one.place.z, one.size, one.ground};
    buffer_->unlock();
    count_ = all.size();
  }

  void draw(Queue& queue, const List<Asset<Material>>& materials, bool textured) {
    const MeshOnCard& card = onCard(*mesh_);
    // The places are already in the world. Pieces keep a pointer to this, so it must outlive the
    // call.
    static const Ogre::Affine3 here = Ogre::Affine3::IDENTITY;
    pieces_.resize(card.parts.size());
    for (std::size_t i = 0; i < pieces_.size() && i < materials.size(); ++i) {
      const Asset<Material>& material = materials[(long long)i];
      if (!card.parts[i] || !material) continue;
      if (!pieces_[i]) pieces_[i] = std::make_unique<Piece>();
      Piece& piece = *pieces_[i];
      // Set anew on each draw, because makeRoom() replaces points_.
      piece.operation.vertexData = points_.get();
      piece.operation.indexData = card.parts[i].get();
      piece.operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
      piece.operation.numberOfInstances = count_;
      piece.material = &surface(*material, {Bends::no, true, textured, true});
      piece.place = &here;
      queue.add(piece, *material);
    }
  }

 private:
  void makeRoom(std::size_t count) {
    // Half as much again as needed, so that a slowly growing list does not reallocate each time:
    // 300 things get room for 450, and 100 get the minimum of 256.
    room_ = std::max<std::size_t>(256, count * 3 / 2);
    buffer_ = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
        sizeof(Placed), room_, Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
    buffer_->setIsInstanceData(true);
    // Advances by one entry for each instance instead of each vertex.
    buffer_->setInstanceDataStepRate(1);

    const Ogre::VertexData& mesh = *onCard(*mesh_).points;
    points_ = std::make_unique<Ogre::VertexData>();
    points_->vertexCount = mesh.vertexCount;
    // Everything of the mesh is read from buffer 0, which is shared with it and not copied.
    // Texture coordinates 1 and 2 are taken by the instances below.
    for (const Ogre::VertexElement& element : mesh.vertexDeclaration->getElements())
      points_->vertexDeclaration->addElement(0, element.getOffset(), element.getType(), element.getSemantic(),
                                             element.getIndex());
    points_->vertexDeclaration->addElement(1, 0, Ogre::VET_FLOAT4, Ogre::VES_TEXTURE_COORDINATES, 1);
    points_->vertexDeclaration->addElement(1, 16, Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 2);
    points_->vertexBufferBinding->setBinding(0, mesh.vertexBufferBinding->getBuffer(0));
    points_->vertexBufferBinding->setBinding(1, buffer_);
  }

  const Mesh* mesh_;
  Ogre::HardwareVertexBufferSharedPtr buffer_;
  std::unique_ptr<Ogre::VertexData> points_;
  std::vector<std::unique_ptr<Piece>> pieces_;
  std::size_t room_ = 0, count_ = 0;
};

}  // namespace

void Strewn::draw(Queue& queue, const Mesh& mesh, const List<Asset<Material>>& materials) {
  if (all.empty()) return;
  auto& card = copyOnCard<StrewnOnCard>(onCard_, mesh);
  card.fill(all);
  card.draw(queue, materials, !mesh.uvs.empty());
}

}  // namespace platform
