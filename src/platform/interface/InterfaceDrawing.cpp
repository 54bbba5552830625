// Uploads the canvases' triangles and textures, and draws them.
#include <Ogre.h>

#include <map>

#include "platform/drawing/Camera.h"
#include "platform/drawing/ClearView.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/GpuMeshesInternal.h"
#include "platform/drawing/gpu/GpuTexturesInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/DisplayInternal.h"
#include "platform/drawing/passes/DrawCallsInternal.h"
#include "platform/drawing/passes/RenderSpaceInternal.h"
#include "platform/interface/CanvasContent.h"
#include "platform/interface/Input.h"
#include "platform/text/GlyphPages.h"

namespace platform {

namespace {

// The included files must each form a string literal. makeMaterial() compiles them once for the
// screen and once for the world.
constexpr const char* vertexSource =
#include "platform/interface/shaders/widget.vert"
    ;
constexpr const char* fragmentSource =
#include "platform/interface/shaders/widget.frag"
    ;

// One batch of a canvas. World canvases add these to OGRE's render queue.
class DrawCall final : public Ogre::Renderable {
 public:
  // Describes the memory layout of Vertex, whose arrays refresh() copies byte for byte, so the
  // order and sizes here must match that struct. The offset grows with each element: the position
  // is at 0, the texture coordinates at 12, 20 and 28, and the four packed values at 44, 48, 52
  // and 56, which makes 60 bytes.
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
  // The material manager holds its own reference to the clone, so letting go of the pointer alone
  // would not free it.
  ~DrawCall() override {
    if (material) Ogre::MaterialManager::getSingleton().remove(material);
  }

  // Selects one range of the buffers that all batches of the canvas share. It must be called again
  // when the buffers are replaced, because the draw call keeps pointers to them.
  void read(const Batch& from, const Ogre::HardwareVertexBufferSharedPtr& vertices,
            const Ogre::HardwareIndexBufferSharedPtr& indices) {
    batch = from;
    vertexData_.vertexBufferBinding->setBinding(0, vertices);
    vertexData_.vertexStart = from.firstVertex;
    vertexData_.vertexCount = from.vertices;
    indexData_.indexBuffer = indices;
    indexData_.indexStart = from.firstIndex;
    indexData_.indexCount = from.indices;
  }

  Batch batch;
  Ogre::MaterialPtr material;                         // its own; null on a screen canvas
  Ogre::Affine3 transform = Ogre::Affine3::IDENTITY;  // to render space
  std::size_t order = 0;                              // among its canvas's draw calls

  const Ogre::MaterialPtr& getMaterial() const override { return material; }
  void getRenderOperation(Ogre::RenderOperation& operation) override {
    operation.vertexData = &vertexData_;
    operation.indexData = &indexData_;
    operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    operation.useIndexes = true;
  }
  void getWorldTransforms(Ogre::Matrix4* to) const override { *to = transform; }
  // The batches share one origin and would otherwise tie. At a squared distance of 100, batch 0
  // reports 100, batch 1 reports 99.99 and batch 2 reports 99.98, so OGRE, which draws transparent
  // objects from far to near, keeps their order.
  Ogre::Real getSquaredViewDepth(const Ogre::Camera* eye) const override {
    // Transparent draws are sorted by depth: a canvas's later batches must count as nearer.
    return (eye->getDerivedPosition() - transform.getTrans()).squaredLength() * (1 - 1e-4f * static_cast<float>(order));
  }
  const Ogre::LightList& getLights() const override {
    static const Ogre::LightList none;
    return none;
  }

 private:
  Ogre::VertexData vertexData_;
  Ogre::IndexData indexData_;
};

// A canvas's GPU buffers.
class GpuCanvas final : public Ogre::MovableObject {
 public:
  // The counter gives each canvas a name of its own, by which OGRE tells movable objects apart.
  GpuCanvas() : MovableObject("canvas " + text(++made_)) {}

  // Uploads the triangles if they changed, and returns whether they did.
  bool refresh(const CanvasContent& content) {
    if (version_ == content.version) return false;
    version_ = content.version;
    const Triangles& triangles = content.triangles;
    auto& manager = Ogre::HardwareBufferManager::getSingleton();
    constexpr auto usage = Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE;
    // Shrinking destroys the surplus draw calls together with their materials; growing adds null
    // entries, which the loop below fills. Without indices no calls remain, and the early return
    // avoids creating buffers of size zero.
    calls.resize(triangles.indices.empty() ? 0 : triangles.batches.size());
    if (calls.empty()) return true;
    // Buffers grow with room to spare: 1000 vertices allocate space for 1500, so a text that gets
    // a little longer doesn't need a new buffer. They don't shrink.
    if (!vertices_ || vertices_->getNumVertices() < triangles.vertices.size())
      vertices_ = manager.createVertexBuffer(sizeof(Vertex), triangles.vertices.size() * 3 / 2, usage);
    if (!indices_ || indices_->getNumIndexes() < triangles.indices.size())
      indices_ =
          manager.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_16BIT, triangles.indices.size() * 3 / 2, usage);
    bounds_ = {};
    for (const Vertex& vertex : triangles.vertices) bounds_.add(vertex.position);
    // The last argument discards the old contents, so the driver need not wait for draws that
    // still read them.
    vertices_->writeData(0, triangles.vertices.size() * sizeof(Vertex), triangles.vertices.data(), true);
    indices_->writeData(0, triangles.indices.size() * sizeof(std::uint16_t), triangles.indices.data(), true);
    // Existing calls are reused and keep their materials, but their ranges and buffers are read
    // anew, since both may have changed.
    for (std::size_t i = 0; i < calls.size(); ++i) {
      if (!calls[i]) calls[i] = std::make_unique<DrawCall>();
      calls[i]->order = i;
      calls[i]->read(triangles.batches[i], vertices_, indices_);
    }
    return true;
  }

  std::vector<std::unique_ptr<DrawCall>> calls;

  // For world canvases, whose vertices are in the space of their outermost canvas.
  void attachTo(const Canvas& canvas) {
    // The root node serves all canvases, because the placement comes from each draw call's
    // transform and not from the node.
    if (!isAttached()) drawing::scene().getRootSceneNode()->attachObject(this);
    // Turns the layer into one bit for OGRE's visibility masks: layer 5 gives 32. The & 31 keeps
    // the shift within the 32 bits.
    setVisibilityFlags(1u << (canvas.object().layer() & 31));
    space_ = canvas.outermost().object();
  }
  ~GpuCanvas() override { detachFromParent(); }
  const Ogre::String& getMovableType() const override {
    static const Ogre::String name = "Canvas";
    return name;
  }
  // An infinite box passes OGRE's own frustum test, which leaves the culling to
  // _notifyCurrentCamera().
  const Ogre::AxisAlignedBox& getBoundingBox() const override { return Ogre::AxisAlignedBox::BOX_INFINITE; }
  Ogre::Real getBoundingRadius() const override { return 0; }
  // Culls a world canvas that is outside the frustum or only a few pixels large, and lettering seen from behind.
  void _notifyCurrentCamera(Ogre::Camera* eye) override {
    MovableObject::_notifyCurrentCamera(eye);
    const float smallest = 0.011f / qualityLevel().resolution;  // size divided by distance
    // OGRE's isVisible() reads this flag, so a canvas counts as hidden until the tests below clear
    // it. One without a space or vertices stays hidden through the early return.
    mBeyondFarDistance = true;
    if (!space_ || bounds_.empty()) return;
    const Matrix transform = drawing::toRenderSpace(*space_);
    const Ogre::AxisAlignedBox bounds = drawing::toOgre(transform * bounds_);
    // At a resolution of 1, a canvas with a diagonal of 1 vanishes beyond a distance of about 91;
    // at 0.5, beyond about 45. The distance is measured to the box and is 0 inside it, so a canvas
    // around the camera isn't dropped for its size.
    mBeyondFarDistance =
        !eye->isVisible(bounds) || bounds.getSize().length() < smallest * bounds.distance(eye->getDerivedPosition());
    const bool isLettered = std::ranges::any_of(calls, [](const auto& call) { return call->batch.glyphPage >= 0; });
    // Lettering is readable from the side that its z axis points away from. If the vector to the
    // eye is (0, 0, 5) and the axis is (0, 0, 1), the product is 5 and the canvas is hidden.
    const Ogre::Vector3 toEye = eye->getDerivedPosition() - drawing::toOgre(transform.origin);
    if (isLettered && toEye.dotProduct(drawing::toOgre(transform.z)) > 0) mBeyondFarDistance = true;
    if (isLettered && isOnDissolvingBoard()) mBeyondFarDistance = true;
    // Set before the queue is drawn, when OGRE asks for it through getWorldTransforms(). The
    // vertices themselves stay in canvas space, so moving a canvas needs no upload.
    for (auto& call : calls) call->transform = drawing::toOgre(transform);
  }
  void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}
  void _updateRenderQueue(Ogre::RenderQueue* queue) override {
    // This group comes after OGRE's main group, where objects go by default, so that the canvases
    // blend over what is already drawn there.
    for (auto& call : calls) queue->addRenderable(call.get(), Ogre::RENDER_QUEUE_7);
  }

 private:
  // A name board that stands before an outside camera dissolves, and its name goes with it.
  bool isOnDissolvingBoard() const {
    // Judged from the main camera, whichever camera is being rendered, and in world space rather
    // than render space. The caller has checked that space_ is set.
    const Ref<Camera> camera = Camera::main();
    const Ref<ClearView> clear = camera ? camera->object().find<ClearView>() : nullptr;
    if (!clear) return false;
    const SceneObject& eye = camera->object();
    const drawing::View view{
        .eye = eye.position(), .forward = eye.forward(), .clearAhead = clear->ahead, .approach = clear->approach()};
    return view.isInTheWay(space_->world() * bounds_);
  }

  inline static int made_ = 0;
  int version_ = -1;
  Box bounds_;
  Ref<SceneObject> space_;
  Ogre::HardwareVertexBufferSharedPtr vertices_;
  Ogre::HardwareIndexBufferSharedPtr indices_;
};

Ogre::TexturePtr makeTexture(const std::string& name, int width, int height, Ogre::PixelFormat format) {
  return Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                                                           Ogre::uint(width), Ogre::uint(height), 0, format,
                                                           Ogre::TU_DYNAMIC_WRITE_ONLY);
}

// Uploads whole rows, from the first up to but not including the last. The pixels must point to
// the start of the page: with one byte per pixel and a width of 1024, row 10 starts at byte 10240.
void uploadRows(const Ogre::TexturePtr& texture, std::uint8_t* pixels, int from, int to) {
  auto width = texture->getWidth();
  Ogre::PixelFormat format = texture->getFormat();
  std::size_t row = width * Ogre::PixelUtil::getNumElemBytes(format);
  Ogre::PixelBox rows(width, Ogre::uint32(to - from), 1, format, pixels + row * static_cast<std::size_t>(from));
  texture->getBuffer()->blitFromMemory(rows, Ogre::Box(0, Ogre::uint32(from), width, Ogre::uint32(to)));
}

// The box's right and lower edges are exclusive: a patch at 10 with a width of 20 covers columns
// 10 to 29. The bitmap's rows must follow each other without padding.
void uploadPatch(const Ogre::TexturePtr& texture, AtlasPage::Patch& patch) {
  const auto left = Ogre::uint32(patch.left), top = Ogre::uint32(patch.top);
  const auto width = Ogre::uint32(patch.bitmap.width), height = Ogre::uint32(patch.bitmap.height);
  texture->getBuffer()->blitFromMemory(Ogre::PixelBox(width, height, 1, Ogre::PF_BYTE_RGBA, patch.bitmap.pixels.data()),
                                       Ogre::Box(left, top, left + width, top + height));
}

Ogre::MaterialPtr makeMaterial(const std::string& name, bool inWorld) {
  auto program = [&](const std::string& name, Ogre::GpuProgramType type, std::string source) {
    auto& programs = Ogre::HighLevelGpuProgramManager::getSingleton();
    auto made = programs.createProgram(name, Ogre::RGN_INTERNAL, "glsles", type);
    // The define goes after the first line, because GLSL demands that a #version directive comes
    // before other code.
    if (inWorld) source.insert(source.find('\n') + 1, "#define IN_WORLD\n");
    made->setSource(source);
    made->load();
    // OGRE records a compile error instead of throwing it, so it has to be asked for.
    if (made->hasCompileError()) throw Error("the shader " + name + " can't be compiled");
    return made;
  };
  auto vertex = program(name + ".vert", Ogre::GPT_VERTEX_PROGRAM, vertexSource);
  // OGRE fills this in for each draw call from its transform and the camera. The screen variant
  // gets its screenSize from present() instead.
  if (inWorld)
    vertex->getDefaultParameters()->setNamedAutoConstant("worldViewProjection",
                                                         Ogre::GpuProgramParameters::ACT_WORLDVIEWPROJ_MATRIX);
  auto fragment = program(name + ".frag", Ogre::GPT_FRAGMENT_PROGRAM, fragmentSource);
  // These numbers are the texture units in the order in which the loop below creates them;
  // setTextures() relies on the same order.
  fragment->getDefaultParameters()->setNamedConstant("atlas", 0);
  fragment->getDefaultParameters()->setNamedConstant("letters", 1);
  drawing::link(*vertex, *fragment);

  auto material = Ogre::MaterialManager::getSingleton().create(name, Ogre::RGN_INTERNAL);
  Ogre::Pass* pass = material->getTechnique(0)->getPass(0);
  pass->setVertexProgram(vertex->getName());
  pass->setFragmentProgram(fragment->getName());
  pass->setCullingMode(Ogre::CULL_NONE);
  // World canvases can be hidden by nearer objects, while screen canvases simply cover each other
  // in drawing order. Neither writes depth, since the batches of a canvas overlap and are blended.
  pass->setDepthCheckEnabled(inWorld);
  pass->setDepthWriteEnabled(false);
  // Expects colours already multiplied by their alpha: white at half opacity must arrive as 0.5 in
  // all four channels, and over black it gives 0.5.
  pass->setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
  for (auto filtering : {Ogre::TFO_TRILINEAR, Ogre::TFO_BILINEAR}) {
    Ogre::TextureUnitState* unit = pass->createTextureUnitState();
    unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
    unit->setTextureFiltering(filtering);
  }
  material->load();
  return material;
}

// Each frame needs prepare() before present(): the first paints the canvases and brings buffers
// and page textures up to date, the second draws the screen canvases from them. World canvases are
// drawn by OGRE through the scene.
class InterfaceRenderer final : public drawing::RenderModule {
 public:
  InterfaceRenderer()
      : onScreen_(makeMaterial("widgets", false)), inWorld_(makeMaterial("widgets in the world", true)) {
    // Bound wherever a batch has no image or no letters, so that both texture units are always
    // set.
    blank_ = makeTexture("blank texture", 1, 1, Ogre::PF_BYTE_RGBA);
    // A previous window consumed the changes, so upload everything.
    flushAtlas();
    for (GlyphPage& page : glyphPages()) page.changed = {0, 0, GlyphPage::width, GlyphPage::height};
  }

  void prepare(drawing::RenderFrame& frame) override {
    auto& contents = canvasContents();
    // Remembered to notice a flush during painting. If the third canvas flushes the atlas, the
    // first two already hold old page numbers, so all are painted once more.
    const std::uint32_t version = atlasVersion();
    for (auto& content : contents) content->paint(frame.complete);
    // One canvas has flushed the atlas: those before it refer to pages that are gone.
    if (atlasVersion() != version)
      for (auto& content : contents) content->paint(frame.complete);
    releaseDecodedTextures();
    // Must follow the painting, which fills the pages, and precede setTextures(), which looks up
    // their textures by number.
    uploadPages();
    // Canvases that still exist are moved back as whole map nodes, so their buffers, materials and
    // place in the scene survive. What remains in the old map is destroyed at the end of this
    // function.
    std::map<const Canvas*, GpuCanvas> former = std::exchange(canvases_, {});
    for (auto& content : contents) {
      auto known = former.extract(&content->canvas);
      GpuCanvas& canvas = known ? canvases_.insert(std::move(known)).position->second : canvases_[&content->canvas];
      bool changed = canvas.refresh(*content);
      // Screen canvases need no scene object or materials; present() sets their textures just
      // before each draw.
      if (content->canvas.outermost().place == CanvasPlace::screen) continue;
      canvas.attachTo(content->canvas);
      if (!changed) continue;
      for (auto& call : canvas.calls) {
        // OGRE draws the queue later, so each batch needs a material that holds its own textures
        // until then. The counter keeps the clones' names unique.
        if (!call->material) call->material = inWorld_->clone(inWorld_->getName() + " " + text(++clones_));
        setTextures(*call->material->getTechnique(0)->getPass(0), call->batch);
      }
    }
  }

  void present(drawing::RenderFrame& frame) override {
    Ogre::Pass* pass = onScreen_->getTechnique(0)->getPass(0);
    pass->getVertexProgramParameters()->setNamedConstant(
        "screenSize", Ogre::Vector4(float(screenWidth()), float(screenHeight()), 0, 0));
    for (auto& content : canvasContents()) {
      auto canvas = canvases_.find(&content->canvas);
      if (canvas == canvases_.end() || content->canvas.outermost().place != CanvasPlace::screen) continue;
      for (auto& call : canvas->second.calls) {
        // One pass can serve all batches, because manualRender() draws at once, before the next
        // batch changes the textures.
        setTextures(*pass, call->batch);
        Ogre::RenderOperation operation;
        call->getRenderOperation(operation);
        ++frame.stats.interfaceDrawCalls;
        frame.stats.interfaceTriangles += int(call->batch.indices / 3);
        drawing::scene().manualRender(&operation, pass, &drawing::screen(), Ogre::Affine3::IDENTITY,
                                      Ogre::Affine3::IDENTITY, Ogre::Matrix4::IDENTITY);
      }
    }
  }

 private:
  void setTextures(Ogre::Pass& pass, const Batch& batch) {
    pass.getTextureUnitState(0)->setTexture(textureOf(batch.texture));
    pass.getTextureUnitState(1)->setTexture(
        batch.glyphPage < 0 ? blank_ : glyphTextures_[static_cast<std::size_t>(batch.glyphPage)]);
  }

  // A texture of its own takes precedence over an atlas page, and a negative page means no image.
  // The at() throws if the page has no texture yet.
  const Ogre::TexturePtr& textureOf(const TextureSource& source) {
    if (source.whole) return drawing::gpu(*source.whole);
    return source.atlasPage < 0 ? blank_ : atlasTextures_.at(static_cast<std::size_t>(source.atlasPage));
  }

  // Makes the textures match the pages. After a flush from three pages to one, two textures are
  // removed; they must also leave the manager, as their names are used again when the atlas grows.
  void uploadPages() {
    auto& atlas = atlasPages();
    // The first page is always needed again.
    for (; atlasTextures_.size() > std::max<std::size_t>(atlas.size(), 1); atlasTextures_.pop_back())
      Ogre::TextureManager::getSingleton().remove(atlasTextures_.back());
    for (std::size_t i = 0; i < atlas.size(); ++i) {
      if (i == atlasTextures_.size())
        atlasTextures_.push_back(
            makeTexture("atlas page " + text(int(i)), AtlasPage::width, AtlasPage::height, Ogre::PF_BYTE_RGBA));
      // Taking the list out of the page uploads each patch once.
      for (AtlasPage::Patch& patch : std::exchange(atlas[i].newPatches, {})) uploadPatch(atlasTextures_[i], patch);
    }
    auto& pages = glyphPages();
    for (std::size_t i = 0; i < pages.size(); ++i) {
      if (i == glyphTextures_.size())
        glyphTextures_.push_back(
            makeTexture("letters " + text(int(i)), GlyphPage::width, GlyphPage::height, Ogre::PF_L8));
      GlyphPage& page = pages[i];
      // An empty span means that nothing changed. Otherwise the changed rows are sent at full
      // width, and the span is reset for the next frame.
      if (page.changed.left < page.changed.right)
        uploadRows(glyphTextures_[i], page.pixels.data(), page.changed.top, page.changed.bottom);
      page.changed = {};
    }
  }

  Ogre::MaterialPtr onScreen_, inWorld_;
  int clones_ = 0;
  Ogre::TexturePtr blank_;
  std::vector<Ogre::TexturePtr> atlasTextures_, glyphTextures_;
  // Keyed by address, which serves only to find a canvas's buffers again in the next frame.
  std::map<const Canvas*, GpuCanvas> canvases_;
};

}  // namespace

std::unique_ptr<drawing::RenderModule> drawing::makeInterfaceRenderer() {
  return std::make_unique<InterfaceRenderer>();
}

}  // namespace platform
