// Brings the canvases' triangles and textures onto the screen.
#include <Ogre.h>

#include <map>
#include <optional>

#include "platform/drawing/Card.h"
#include "platform/drawing/DisplayInternal.h"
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

// One canvas on the graphics card.
class Buffers {
 public:
  void refresh(const CanvasContent& content) {
    if (version_ == content.version) return;
    version_ = content.version;
    const Triangles& triangles = content.triangles;
    if (triangles.indices.empty()) return;
    auto& manager = Ogre::HardwareBufferManager::getSingleton();
    constexpr auto usage = Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE;
    if (!vertices_ || vertices_->getNumVertices() < triangles.vertices.size()) {
      vertices_ = manager.createVertexBuffer(sizeof(Vertex), triangles.vertices.size() * 3 / 2, usage);
      points_.vertexBufferBinding->setBinding(0, vertices_);
    }
    if (!indices_ || indices_->getNumIndexes() < triangles.indices.size())
      indices_ =
          manager.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_16BIT, triangles.indices.size() * 3 / 2, usage);
    vertices_->writeData(0, triangles.vertices.size() * sizeof(Vertex), triangles.vertices.data(), true);
    indices_->writeData(0, triangles.indices.size() * sizeof(std::uint16_t), triangles.indices.data(), true);
    corners_.indexBuffer = indices_;
  }

  Ogre::RenderOperation operationFor(const Batch& batch) {
    points_.vertexStart = batch.firstVertex;
    points_.vertexCount = batch.vertices;
    corners_.indexStart = batch.firstIndex;
    corners_.indexCount = batch.indices;
    Ogre::RenderOperation operation;
    operation.vertexData = &points_;
    operation.indexData = &corners_;
    operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    operation.useIndexes = true;
    return operation;
  }

  Buffers() {
    std::size_t offset = 0;
    auto add = [&](Ogre::VertexElementType type, Ogre::VertexElementSemantic meaning, unsigned short number = 0) {
      offset += points_.vertexDeclaration->addElement(0, offset, type, meaning, number).getSize();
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

 private:
  int version_ = -1;
  Ogre::VertexData points_;
  Ogre::IndexData corners_;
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

class Drawer {
 public:
  Drawer() {
    auto program = [](const char* name, Ogre::GpuProgramType type, const char* source) {
      auto made =
          Ogre::HighLevelGpuProgramManager::getSingleton().createProgram(name, Ogre::RGN_INTERNAL, "glsles", type);
      made->setSource(source);
      made->load();
      if (made->hasCompileError()) throw Error(std::string("the shader ") + name + " can't be compiled");
      return made;
    };
    program("widget.vert", Ogre::GPT_VERTEX_PROGRAM, vertexSource);
    auto fragment = program("widget.frag", Ogre::GPT_FRAGMENT_PROGRAM, fragmentSource);
    fragment->getDefaultParameters()->setNamedConstant("picture", 0);
    fragment->getDefaultParameters()->setNamedConstant("letters", 1);

    material_ = Ogre::MaterialManager::getSingleton().create("widgets", Ogre::RGN_INTERNAL);
    pass_ = material_->getTechnique(0)->getPass(0);
    pass_->setVertexProgram("widget.vert");
    pass_->setFragmentProgram("widget.frag");
    pass_->setCullingMode(Ogre::CULL_NONE);
    pass_->setDepthCheckEnabled(false);
    pass_->setDepthWriteEnabled(false);
    pass_->setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
    for (int i = 0; i < 2; ++i) {
      Ogre::TextureUnitState* unit = pass_->createTextureUnitState();
      unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
      unit->setTextureFiltering(i == 0 ? Ogre::TFO_TRILINEAR : Ogre::TFO_BILINEAR);
    }
    nothing_ = makeTexture("no picture", 1, 1, Ogre::PF_BYTE_RGBA);
    material_->load();
    // An earlier window took what had changed.
    for (PictureSheet& sheet : pictureSheets()) sheet.changedFrom = 0, sheet.changedTo = PictureSheet::size;
    for (GlyphPage& page : glyphPages()) page.changed = {0, 0, GlyphPage::width, GlyphPage::height};
  }

  void draw() {
    auto& contents = canvasContents();
    for (auto& content : contents) content->paint();
    uploadPages();
    pass_->getVertexProgramParameters()->setNamedConstant(
        "screenSize", Ogre::Vector4(float(screenWidth()), float(screenHeight()), 0, 0));
    std::map<const Canvas*, Buffers> former = std::exchange(buffers_, {});
    for (auto& content : contents) {
      auto known = former.extract(&content->canvas);
      Buffers& buffers = known ? buffers_.insert(std::move(known)).position->second : buffers_[&content->canvas];
      buffers.refresh(*content);
      if (content->canvas.outermost().place == CanvasPlace::screen) draw(*content, buffers);
    }
  }

 private:
  void draw(const CanvasContent& content, Buffers& buffers) {
    for (const Batch& batch : content.triangles.batches) {
      if (batch.indices == 0) continue;
      pass_->getTextureUnitState(0)->setTexture(pictureOf(batch.picture));
      pass_->getTextureUnitState(1)->setTexture(
          batch.glyphPage < 0 ? nothing_ : pages_[static_cast<std::size_t>(batch.glyphPage)]);
      Ogre::RenderOperation operation = buffers.operationFor(batch);
      drawing::scene().manualRender(&operation, pass_, &drawing::screen(), Ogre::Affine3::IDENTITY,
                                    Ogre::Affine3::IDENTITY, Ogre::Matrix4::IDENTITY);
    }
  }

  const Ogre::TexturePtr& pictureOf(const PictureSource& source) {
    if (source.whole) return drawing::onCard(*source.whole);
    return source.sheet < 0 ? nothing_ : sheets_[static_cast<std::size_t>(source.sheet)];
  }

  void uploadPages() {
    auto& sheets = pictureSheets();
    for (std::size_t i = 0; i < sheets.size(); ++i) {
      if (i == sheets_.size())
        sheets_.push_back(
            makeTexture("pictures " + text(int(i)), PictureSheet::size, PictureSheet::size, Ogre::PF_BYTE_RGBA));
      PictureSheet& sheet = sheets[i];
      if (sheet.changedFrom < sheet.changedTo)
        uploadRows(sheets_[i], sheet.pixels.data(), sheet.changedFrom, sheet.changedTo);
      sheet.changedFrom = sheet.changedTo = 0;
    }
    auto& pages = glyphPages();
    for (std::size_t i = 0; i < pages.size(); ++i) {
      if (i == pages_.size())
        pages_.push_back(makeTexture("letters " + text(int(i)), GlyphPage::width, GlyphPage::height, Ogre::PF_L8));
      GlyphPage& page = pages[i];
      if (page.changed.left < page.changed.right)
        uploadRows(pages_[i], page.pixels.data(), page.changed.top, page.changed.bottom);
      page.changed = {};
    }
  }

  Ogre::MaterialPtr material_;
  Ogre::Pass* pass_ = nullptr;
  Ogre::TexturePtr nothing_;
  std::vector<Ogre::TexturePtr> sheets_, pages_;
  std::map<const Canvas*, Buffers> buffers_;
};
std::optional<Drawer> drawer;

constexpr int overEverything = 1000;
const bool registered = drawing::at(drawing::Turn::opened, overEverything, [](float) { drawer.emplace(); }) &&
                        drawing::at(drawing::Turn::afterScene, overEverything, [](float) { drawer->draw(); }) &&
                        drawing::at(drawing::Turn::closing, 0, [](float) { drawer.reset(); });

}  // namespace
}  // namespace platform
