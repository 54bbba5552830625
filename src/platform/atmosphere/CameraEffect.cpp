#include "platform/atmosphere/CameraEffect.h"

#include "platform/basics/Log.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ShadersInternal.h"

namespace platform {

DESCRIPTION(CameraEffect, Component, material, decoration)

namespace {

constexpr const char* vertexText =
#include "platform/atmosphere/shaders/post.vert"
    ;
constexpr const char* fragmentText =
#include "platform/atmosphere/shaders/post.frag"
    ;

// A large blur is two small ones of a small picture.
struct Way {
  const char* shader;
  const char* word;
  int steps = 1, shrinks = 1;
};
constexpr Way ways[] = {{"Custom/ImageEffects/GrayScale", "GREY"},
                        {"post/blur", "BLUR", 2, 4},
                        {"post/pixelation", "PIXELATION"},
                        {"post/dissolve", "DISSOLVE"},
                        {"post/grading", "GRADING"}};

}  // namespace

class PostProcessor {
 public:
  PostProcessor() {
    const float corners[] = {-1, -1, 0, 3, -1, 0, -1, 3, 0};  // one triangle that is larger than the picture
    whole_.vertexCount = 3;
    whole_.vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
        12, 3, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    buffer->writeData(0, sizeof corners, corners, true);
    whole_.vertexBufferBinding->setBinding(0, buffer);
  }
  ~PostProcessor() { letGoOfTargets(); }

  // The changed picture; the same one where nothing changes it.
  Ogre::TexturePtr change(const Ogre::TexturePtr& picture) {
    Ogre::TexturePtr now = picture;
    const List<Ref<Camera>> cameras = Camera::all();
    for (int i = std::max(cameras.indexOf(Camera::main()), 0); i < cameras.count(); ++i)
      for (const Ref<CameraEffect>& effect : cameras[i]->object().findAll<CameraEffect>())
        if (effect->active() && !(effect->decoration && quality() < 2)) now = through(*effect, now);
    if (now == picture) letGoOfTargets();
    return now;
  }

 private:
  Ogre::TexturePtr through(CameraEffect& effect, Ogre::TexturePtr picture) {
    effect.onBeforeApply();
    if (!effect.material) return picture;
    for (const Way& way : ways) {
      if (effect.material->shader() != way.shader) continue;
      Ogre::Pass& pass = passOf(way);
      for (int step = 0; step < way.steps; ++step) {
        const Ogre::uint shrinks = step == 0 ? Ogre::uint(way.shrinks) : 1;
        const Ogre::TexturePtr to = target(picture->getWidth() / shrinks, picture->getHeight() / shrinks, picture);
        tell(pass, *effect.material, *picture);
        pass.getTextureUnitState(0)->setTexture(picture);
        draw(pass, *to);
        picture = to;
      }
      return picture;
    }
    logError(effect.object().path() + ": the shader " + effect.material->shader() + " is none for a camera's picture");
    effect.setEnabled(false);
    return picture;
  }

  static Ogre::Pass& passOf(const Way& way) {
    const std::string name = way.shader;
    Ogre::MaterialPtr material = Ogre::MaterialManager::getSingleton().getByName(name, Ogre::RGN_INTERNAL);
    if (material) return *material->getTechnique(0)->getPass(0);
    material = Ogre::MaterialManager::getSingleton().create(name, Ogre::RGN_INTERNAL);
    Ogre::Pass& pass = *material->getTechnique(0)->getPass(0);
    pass.setDepthCheckEnabled(false);
    pass.setDepthWriteEnabled(false);
    pass.setCullingMode(Ogre::CULL_NONE);
    drawing::setShader(pass, {"picture", vertexText, fragmentText, {way.word}});
    pass.getFragmentProgramParameters()->setNamedConstant("picture", 0);
    pass.createTextureUnitState()->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
    material->load();
    return pass;
  }

  static void tell(Ogre::Pass& pass, const Material& material, const Ogre::Texture& picture) {
    const Ogre::GpuProgramParametersSharedPtr values = pass.getFragmentProgramParameters();
    for (const auto& [name, constant] : values->getConstantDefinitions().map) {
      if (constant.constType == Ogre::GCT_FLOAT1) values->setNamedConstant(name, material.number(name));
      if (constant.constType != Ogre::GCT_FLOAT4 || !material.has(name)) continue;
      const Color color = material.color(name);
      values->setNamedConstant(name, Ogre::Vector4(color.r, color.g, color.b, color.a));
    }
    values->setIgnoreMissingParams(true);
    values->setNamedConstant("size", Ogre::Vector2(float(picture.getWidth()), float(picture.getHeight())));
  }

  void draw(const Ogre::Pass& pass, Ogre::Texture& to) {
    Ogre::RenderTarget& target = *to.getBuffer()->getRenderTarget();
    Ogre::RenderOperation operation;
    operation.vertexData = &whole_;
    operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    operation.useIndexes = false;
    drawing::scene().manualRender(&operation, const_cast<Ogre::Pass*>(&pass), target.getViewport(0),
                                  Ogre::Affine3::IDENTITY, Ogre::Affine3::IDENTITY, Ogre::Matrix4::IDENTITY);
  }

  // One of this size that isn't the picture being read.
  Ogre::TexturePtr target(Ogre::uint width, Ogre::uint height, const Ogre::TexturePtr& read) {
    for (const Ogre::TexturePtr& each : targets_)
      if (each != read && each->getWidth() == width && each->getHeight() == height) return each;
    static int number = 0;
    const Ogre::TexturePtr made = Ogre::TextureManager::getSingleton().createManual(
        "changed picture " + std::to_string(++number), Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D, std::max(width, 1u),
        std::max(height, 1u), 0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
    Ogre::RenderTarget& target = *made->getBuffer()->getRenderTarget();
    target.setAutoUpdated(false);
    target.addViewport(drawing::screen().getCamera());
    targets_.push_back(made);
    return made;
  }
  void letGoOfTargets() {
    for (const Ogre::TexturePtr& each : targets_) Ogre::TextureManager::getSingleton().remove(each);
    targets_.clear();
  }

  std::vector<Ogre::TexturePtr> targets_;
  Ogre::VertexData whole_;
};

namespace {

std::unique_ptr<PostProcessor> changes;
const bool turns[] = {
    drawing::at(drawing::Turn::opened, 20, [](float) { changes = std::make_unique<PostProcessor>(); }),
    drawing::at(drawing::Turn::closing, 20, [](float) { changes.reset(); }),
    drawing::changePictures([](const Ogre::TexturePtr& picture) { return changes->change(picture); }),
};

}  // namespace
}  // namespace platform
