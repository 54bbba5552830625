/*
 * Draws fixed geometry with a material of its own in a chosen render queue group. The constructor
 * fills the buffers, creates the material and attaches the mesh to the root node; from then on
 * OGRE calls _updateRenderQueue(), which asks beforeDraw and queues the mesh. beforeDraw has to be
 * set before a viewport with skies is drawn, as calling an empty std::function throws.
 */
#include "platform/atmosphere/EffectMesh.h"

#include "platform/basics/Random.h"
#include "platform/drawing/passes/DisplayInternal.h"

namespace platform::drawing {

EffectGeometry randomQuads(int count) {
  Random random(7);
  EffectGeometry made;
  for (int i = 0; i < count; ++i) {
    const float a = random.real(), b = random.real(), c = random.real();
    for (float corner : {0.f, 1.f, 2.f, 3.f}) made.vertices.push_back({a, b, c, corner});
    // Two triangles on the quad's own four vertices: quad 2 uses 8 to 11. Indices have 16 bits, so
    // at most 16384 quads can be addressed.
    for (int corner : {0, 1, 3, 0, 3, 2}) made.indices.push_back(std::uint16_t(4 * i + corner));
  }
  return made;
}

EffectMesh::EffectMesh(const std::string& name, const EffectGeometry& geometry, Ogre::uint8 group)
    : MovableObject(name),
      vertices_(std::make_unique<Ogre::VertexData>()),
      indices_(std::make_unique<Ogre::IndexData>()),
      group_(group) {
  const auto& [vertices, indices] = geometry;
  auto& buffers = Ogre::HardwareBufferManager::getSingleton();
  vertices_->vertexCount = vertices.size();
  vertices_->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT4, Ogre::VES_POSITION);
  const auto buffer =
      buffers.createVertexBuffer(sizeof vertices[0], vertices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  buffer->writeData(0, vertices.size() * sizeof vertices[0], vertices.data(), true);
  vertices_->vertexBufferBinding->setBinding(0, buffer);
  indices_->indexCount = indices.size();
  indices_->indexBuffer = buffers.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_16BIT, indices.size(),
                                                    Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  indices_->indexBuffer->writeData(0, indices.size() * 2, indices.data(), true);
  operation_.vertexData = vertices_.get();
  operation_.indexData = indices_.get();
  operation_.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;

  // The material takes the mesh's name, which must therefore be unique among the materials of this
  // group.
  material_ = Ogre::MaterialManager::getSingleton().create(name, Ogre::RGN_INTERNAL);
  pass().setCullingMode(Ogre::CULL_NONE);
  pass().setDepthWriteEnabled(false);
  scene().getRootSceneNode()->attachObject(this);
}

EffectMesh::~EffectMesh() {
  // The scene node must not keep a pointer to a dead object, and the manager would hold on to the
  // material.
  detachFromParent();
  Ogre::MaterialManager::getSingleton().remove(material_);
}

const Ogre::String& EffectMesh::getMovableType() const {
  static const Ogre::String name = "EffectMesh";
  return name;
}

const Ogre::LightList& EffectMesh::getLights() const {
  static const Ogre::LightList none;
  return none;
}

void EffectMesh::_updateRenderQueue(Ogre::RenderQueue* queue) {
  if (!scene().getCurrentViewport()->getSkiesEnabled() || !beforeDraw()) return;
  material_->load();
  queue->addRenderable(this, group_, 0);
}

}  // namespace platform::drawing
