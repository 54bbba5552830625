// Uploads the canvases' triangles and textures, and draws them.
#include <Ogre.h>

#include <map>
#include <optional>

#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/GpuResourcesInternal.h"
#include "platform/interface/CanvasContent.h"
#include "platform/interface/Input.h"
#include "platform/text/GlyphPages.h"

namespace platform {

namespace {

constexpr const char* vertexSource =
#include "platform/interface/shaders/widget.vert"
    ;
constexpr const char* fragmentSource =
#include "platform/interface/shaders/widget.frag"
    ;

// One batch of a canvas. World canvases add these to OGRE's render queue.
class DrawCall final : public Ogre::Renderable {
 public:
  DrawCall() {
    std::size_t offset = 0;
    auto add = [&](Ogre::VertexElementType type, Ogre::VertexElementSemantic meaning, unsigned short number = 0) {
      offset += vertexData_.vertexDeclaration->addElement(0, offset, type, meaning, number).getSize();
    };
    add(Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    add(Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    add(Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 1);
    add(Ogre::VET_FLOAT4, Ogre::VES_TEXTURE_COORDINATES, 2);
    add(Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    add(Ogre::VET_UBYTE4_NORM, Ogre::VES_SPECULAR);
    add(Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 3);
    add(Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 4);
  }

  void read(const Batch& from, const Ogre::HardwareVertexBufferSharedPtr& vertices,
            const Ogre::HardwareIndexBufferSharedPtr& indices) {
    batch = from;
    vertexData_.vertexBufferBinding->setBinding(0, vertices);
    vertexData_.vertexStart = from.firstVertex;
    vertexData_.vertexCount = from.vertices;
    corners_.indexBuffer = indices;
    corners_.indexStart = from.firstIndex;
    corners_.indexCount = from.indices;
  }

  Batch batch;
  Ogre::MaterialPtr material;
  Vector3 position;
  std::size_t order = 0;  // among its canvas's draw calls

  const Ogre::MaterialPtr& getMaterial() const override { return material; }
  void getRenderOperation(Ogre::RenderOperation& operation) override {
    operation.vertexData = &vertexData_;
    operation.indexData = &corners_;
    operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    operation.useIndexes = true;
  }
  void getWorldTransforms(Ogre::Matrix4* to) const override { *to = Ogre::Matrix4::IDENTITY; }
  Ogre::Real getSquaredViewDepth(const Ogre::Camera* eye) const override {
    // Transparent draws are sorted by depth: a canvas's later batches must count as nearer.
    return (eye->getDerivedPosition() - drawing::toOgre(position)).squaredLength() *
           (1 - 1e-4f * static_cast<float>(order));
  }
  const Ogre::LightList& getLights() const override {
    static const Ogre::LightList none;
    return none;
  }

 private:
  Ogre::VertexData vertexData_;
  Ogre::IndexData corners_;
};

// A canvas's GPU buffers.
class GpuCanvas final : public Ogre::MovableObject {
 public:
  GpuCanvas() : MovableObject("canvas " + text(++made_)) {}

  // Uploads the triangles if they changed, and returns whether they did.
  bool refresh(const CanvasContent& content) {
    if (version_ == content.version) return false;
    version_ = content.version;
    const Triangles& triangles = content.triangles;
    auto& manager = Ogre::HardwareBufferManager::getSingleton();
    constexpr auto usage = Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE;
    calls.resize(triangles.indices.empty() ? 0 : triangles.batches.size());
    if (calls.empty()) return true;
    if (!vertices_ || vertices_->getNumVertices() < triangles.vertices.size())
      vertices_ = manager.createVertexBuffer(sizeof(Vertex), triangles.vertices.size() * 3 / 2, usage);
    if (!indices_ || indices_->getNumIndexes() < triangles.indices.size())
      indices_ =
          manager.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_16BIT, triangles.indices.size() * 3 / 2, usage);
    bounds_.setNull();
    for (const Vertex& vertex : triangles.vertices) bounds_.merge(drawing::toOgre(vertex.position));
    vertices_->writeData(0, triangles.vertices.size() * sizeof(Vertex), triangles.vertices.data(), true);
    indices_->writeData(0, triangles.indices.size() * sizeof(std::uint16_t), triangles.indices.data(), true);
    for (std::size_t i = 0; i < calls.size(); ++i) {
      if (!calls[i]) calls[i] = std::make_unique<DrawCall>();
      calls[i]->order = i;
      calls[i]->read(triangles.batches[i], vertices_, indices_);
    }
    return true;
  }

  std::vector<std::unique_ptr<DrawCall>> calls;

  // For world canvases.
  void standAt(const SceneObject& object) {
    if (!isAttached()) drawing::scene().getRootSceneNode()->attachObject(this);
    setVisibilityFlags(1u << (object.layer() & 31));
    for (auto& call : calls) call->position = object.position();
  }
  ~GpuCanvas() override { detachFromParent(); }
  const Ogre::String& getMovableType() const override {
    static const Ogre::String name = "Canvas";
    return name;
  }
  const Ogre::AxisAlignedBox& getBoundingBox() const override { return Ogre::AxisAlignedBox::BOX_INFINITE; }
  Ogre::Real getBoundingRadius() const override { return 0; }
  // Culls a world canvas that is outside the frustum or only a few pixels large.
  void _notifyCurrentCamera(Ogre::Camera* eye) override {
    MovableObject::_notifyCurrentCamera(eye);
    constexpr float smallest = 0.004f;  // size divided by distance
    mBeyondFarDistance = bounds_.isNull() || !eye->isVisible(bounds_) ||
                         bounds_.getSize().length() < smallest * bounds_.distance(eye->getDerivedPosition());
  }
  void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}
  void _updateRenderQueue(Ogre::RenderQueue* queue) override {
    for (auto& call : calls) queue->addRenderable(call.get(), Ogre::RENDER_QUEUE_7);
  }

 private:
  inline static int made_ = 0;
  int version_ = -1;
  Ogre::AxisAlignedBox bounds_;
  Ogre::HardwareVertexBufferSharedPtr vertices_;
  Ogre::HardwareIndexBufferSharedPtr indices_;
};

Ogre::TexturePtr makeTexture(const std::string& name, int width, int height, Ogre::PixelFormat format) {
  return Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                                                           Ogre::uint(width), Ogre::uint(height), 0, format,
                                                           Ogre::TU_DYNAMIC_WRITE_ONLY);
}

void uploadRows(const Ogre::TexturePtr& texture, std::uint8_t* pixels, int from, int to) {
  auto width = texture->getWidth();
  Ogre::PixelFormat format = texture->getFormat();
  std::size_t row = width * Ogre::PixelUtil::getNumElemBytes(format);
  Ogre::PixelBox rows(width, Ogre::uint32(to - from), 1, format, pixels + row * static_cast<std::size_t>(from));
  texture->getBuffer()->blitFromMemory(rows, Ogre::Box(0, Ogre::uint32(from), width, Ogre::uint32(to)));
}

Ogre::MaterialPtr makeMaterial(const std::string& name, bool inWorld) {
  auto program = [&](const std::string& name, Ogre::GpuProgramType type, std::string source) {
    auto& programs = Ogre::HighLevelGpuProgramManager::getSingleton();
    auto made = programs.createProgram(name, Ogre::RGN_INTERNAL, "glsles", type);
    if (inWorld) source.insert(source.find('\n') + 1, "#define IN_WORLD\n");
    made->setSource(source);
    made->load();
    if (made->hasCompileError()) throw Error("the shader " + name + " can't be compiled");
    return made;
  };
  auto vertex = program(name + ".vert", Ogre::GPT_VERTEX_PROGRAM, vertexSource);
  if (inWorld)
    vertex->getDefaultParameters()->setNamedAutoConstant("viewProjection",
                                                         Ogre::GpuProgramParameters::ACT_VIEWPROJ_MATRIX);
  auto fragment = program(name + ".frag", Ogre::GPT_FRAGMENT_PROGRAM, fragmentSource);
  fragment->getDefaultParameters()->setNamedConstant("picture", 0);
  fragment->getDefaultParameters()->setNamedConstant("letters", 1);

  auto material = Ogre::MaterialManager::getSingleton().create(name, Ogre::RGN_INTERNAL);
  Ogre::Pass* pass = material->getTechnique(0)->getPass(0);
  pass->setVertexProgram(vertex->getName());
  pass->setFragmentProgram(fragment->getName());
  pass->setCullingMode(Ogre::CULL_NONE);
  pass->setDepthCheckEnabled(inWorld);
  pass->setDepthWriteEnabled(false);
  pass->setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
  for (auto filtering : {Ogre::TFO_TRILINEAR, Ogre::TFO_BILINEAR}) {
    Ogre::TextureUnitState* unit = pass->createTextureUnitState();
    unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
    unit->setTextureFiltering(filtering);
  }
  material->load();
  return material;
}

class InterfaceRenderer {
 public:
  InterfaceRenderer()
      : onScreen_(makeMaterial("widgets", false)), inWorld_(makeMaterial("widgets in the world", true)) {
    nothing_ = makeTexture("no picture", 1, 1, Ogre::PF_BYTE_RGBA);
    // A previous window consumed the dirty ranges, so upload everything.
    for (AtlasPage& atlasPage : atlasPages()) atlasPage.changedFrom = 0, atlasPage.changedTo = AtlasPage::size;
    for (GlyphPage& page : glyphPages()) page.changed = {0, 0, GlyphPage::width, GlyphPage::height};
  }

  void prepare() {
    auto& contents = canvasContents();
    for (auto& content : contents) content->paint();
    uploadPages();
    std::map<const Canvas*, GpuCanvas> former = std::exchange(canvases_, {});
    for (auto& content : contents) {
      auto known = former.extract(&content->canvas);
      GpuCanvas& canvas = known ? canvases_.insert(std::move(known)).position->second : canvases_[&content->canvas];
      bool changed = canvas.refresh(*content);
      if (content->canvas.outermost().place == CanvasPlace::screen) continue;
      canvas.standAt(content->canvas.object());
      if (!changed) continue;
      for (auto& call : canvas.calls) {
        if (!call->material) call->material = inWorld_->clone(inWorld_->getName() + " " + text(++clones_));
        setTextures(*call->material->getTechnique(0)->getPass(0), call->batch);
      }
    }
  }

  void draw() {
    Ogre::Pass* pass = onScreen_->getTechnique(0)->getPass(0);
    pass->getVertexProgramParameters()->setNamedConstant(
        "screenSize", Ogre::Vector4(float(screenWidth()), float(screenHeight()), 0, 0));
    for (auto& content : canvasContents()) {
      auto canvas = canvases_.find(&content->canvas);
      if (canvas == canvases_.end() || content->canvas.outermost().place != CanvasPlace::screen) continue;
      for (auto& call : canvas->second.calls) {
        setTextures(*pass, call->batch);
        Ogre::RenderOperation operation;
        call->getRenderOperation(operation);
        drawing::scene().manualRender(&operation, pass, &drawing::screen(), Ogre::Affine3::IDENTITY,
                                      Ogre::Affine3::IDENTITY, Ogre::Matrix4::IDENTITY);
      }
    }
  }

 private:
  void setTextures(Ogre::Pass& pass, const Batch& batch) {
    pass.getTextureUnitState(0)->setTexture(pictureOf(batch.texture));
    pass.getTextureUnitState(1)->setTexture(
        batch.glyphPage < 0 ? nothing_ : glyphTextures_[static_cast<std::size_t>(batch.glyphPage)]);
  }

  const Ogre::TexturePtr& pictureOf(const TextureSource& source) {
    if (source.whole) return drawing::gpu(*source.whole);
    return source.atlasPage < 0 ? nothing_ : atlasTextures_[static_cast<std::size_t>(source.atlasPage)];
  }

  void uploadPages() {
    auto& sheets = atlasPages();
    for (std::size_t i = 0; i < sheets.size(); ++i) {
      if (i == atlasTextures_.size())
        atlasTextures_.push_back(
            makeTexture("pictures " + text(int(i)), AtlasPage::size, AtlasPage::size, Ogre::PF_BYTE_RGBA));
      AtlasPage& atlasPage = sheets[i];
      if (atlasPage.changedFrom < atlasPage.changedTo)
        uploadRows(atlasTextures_[i], atlasPage.pixels.data(), atlasPage.changedFrom, atlasPage.changedTo);
      atlasPage.changedFrom = atlasPage.changedTo = 0;
    }
    auto& pages = glyphPages();
    for (std::size_t i = 0; i < pages.size(); ++i) {
      if (i == glyphTextures_.size())
        glyphTextures_.push_back(
            makeTexture("letters " + text(int(i)), GlyphPage::width, GlyphPage::height, Ogre::PF_L8));
      GlyphPage& page = pages[i];
      if (page.changed.left < page.changed.right)
        uploadRows(glyphTextures_[i], page.pixels.data(), page.changed.top, page.changed.bottom);
      page.changed = {};
    }
  }

  Ogre::MaterialPtr onScreen_, inWorld_;
  int clones_ = 0;
  Ogre::TexturePtr nothing_;
  std::vector<Ogre::TexturePtr> atlasTextures_, glyphTextures_;
  std::map<const Canvas*, GpuCanvas> canvases_;
};
std::optional<InterfaceRenderer> renderer;

constexpr int beforeCameras = 500, overEverything = 1000;
const bool registered = drawing::at(drawing::Turn::opened, overEverything, [](float) { renderer.emplace(); }) &&
                        drawing::at(drawing::Turn::beforeFrame, beforeCameras, [](float) { renderer->prepare(); }) &&
                        drawing::at(drawing::Turn::afterScene, overEverything, [](float) { renderer->draw(); }) &&
                        drawing::at(drawing::Turn::closing, 0, [](float) { renderer.reset(); });

}  // namespace
}  // namespace platform
