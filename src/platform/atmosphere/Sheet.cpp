#include "platform/atmosphere/Sheet.h"

#include "platform/drawing/DisplayInternal.h"

namespace platform::drawing {

Sheet::Sheet(const std::string& name, const std::vector<Ogre::Vector4>& vertices,
             const std::vector<std::uint16_t>& corners, Ogre::uint8 group)
    : MovableObject(name),
      vertices_(std::make_unique<Ogre::VertexData>()),
      corners_(std::make_unique<Ogre::IndexData>()),
      group_(group) {
  auto& buffers = Ogre::HardwareBufferManager::getSingleton();
  vertices_->vertexCount = vertices.size();
  vertices_->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT4, Ogre::VES_POSITION);
  const auto points =
      buffers.createVertexBuffer(sizeof vertices[0], vertices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  points->writeData(0, vertices.size() * sizeof vertices[0], vertices.data(), true);
  vertices_->vertexBufferBinding->setBinding(0, points);
  corners_->indexCount = corners.size();
  corners_->indexBuffer = buffers.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_16BIT, corners.size(),
                                                    Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  corners_->indexBuffer->writeData(0, corners.size() * 2, corners.data(), true);
  operation_.vertexData = vertices_.get();
  operation_.indexData = corners_.get();
  operation_.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;

  material_ = Ogre::MaterialManager::getSingleton().create(name, Ogre::RGN_INTERNAL);
  pass().setCullingMode(Ogre::CULL_NONE);
  pass().setDepthWriteEnabled(false);
  scene().getRootSceneNode()->attachObject(this);
}

Sheet::~Sheet() {
  detachFromParent();
  Ogre::MaterialManager::getSingleton().remove(material_);
}

const Ogre::String& Sheet::getMovableType() const {
  static const Ogre::String name = "Sheet";
  return name;
}

const Ogre::LightList& Sheet::getLights() const {
  static const Ogre::LightList none;
  return none;
}

void Sheet::_updateRenderQueue(Ogre::RenderQueue* queue) {
  if (!scene().getCurrentViewport()->getSkiesEnabled() || !prepare()) return;
  material_->load();
  queue->addRenderable(this, group_, 0);
}

}  // namespace platform::drawing
