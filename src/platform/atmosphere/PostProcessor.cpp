#include "platform/atmosphere/PostProcessorInternal.h"
#include "platform/basics/Log.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/gpu/GpuMeshesInternal.h"
#include "platform/drawing/gpu/GpuTexturesInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/DisplayInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* postVertex =
#include "platform/atmosphere/shaders/post.vert"
    ;
constexpr const char* postFragment =
#include "platform/atmosphere/shaders/post.frag"
    ;

struct Filter {
  const char* shader;
  const char* define;
  int passes = 1;
  Ogre::uint downscale = 1;  // a wide blur is two small ones at a low resolution
};
constexpr Filter filters[] = {{"Custom/ImageEffects/GrayScale", "GREY"},
                              {"post/blur", "BLUR", 2, 4},
                              {"post/pixelation", "PIXELATION"},
                              {"post/dissolve", "DISSOLVE"},
                              {"post/grading", "GRADING"}};

Shader shaderOf(const Filter& filter) { return {"post", postVertex, postFragment, {filter.define}}; }

Ogre::Pass& passOf(const Filter& filter) {
  Ogre::MaterialPtr material = Ogre::MaterialManager::getSingleton().getByName(filter.shader, Ogre::RGN_INTERNAL);
  if (material) return *material->getTechnique(0)->getPass(0);
  material = Ogre::MaterialManager::getSingleton().create(filter.shader, Ogre::RGN_INTERNAL);
  Ogre::Pass& pass = *material->getTechnique(0)->getPass(0);
  pass.setDepthCheckEnabled(false);
  pass.setDepthWriteEnabled(false);
  pass.setCullingMode(Ogre::CULL_NONE);
  setShader(pass, shaderOf(filter));
  pass.getFragmentProgramParameters()->setNamedConstant("source", 0);
  pass.createTextureUnitState()->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
  material->load();
  return pass;
}

// Sets the shader's uniforms from the material's properties of the same names.
void setInputs(Ogre::Pass& pass, const Material& material, const Ogre::TexturePtr& source) {
  const Ogre::GpuProgramParametersSharedPtr uniforms = pass.getFragmentProgramParameters();
  for (const auto& [name, constant] : uniforms->getConstantDefinitions().map) {
    if (constant.constType == Ogre::GCT_FLOAT1) uniforms->setNamedConstant(name, material.number(name));
    if (constant.constType != Ogre::GCT_FLOAT4 || !material.has(name)) continue;
    const Color color = material.color(name);
    uniforms->setNamedConstant(name, Ogre::Vector4(color.r, color.g, color.b, color.a));
  }
  uniforms->setIgnoreMissingParams(true);
  uniforms->setNamedConstant("size", Ogre::Vector2(float(source->getWidth()), float(source->getHeight())));
  pass.getTextureUnitState(0)->setTexture(source);
}

}  // namespace

std::vector<Shader> postShaders() {
  std::vector<Shader> shaders;
  for (const Filter& filter : filters) shaders.push_back(shaderOf(filter));
  return shaders;
}

Ogre::TexturePtr PostProcessor::apply(const Ogre::TexturePtr& source) {
  Ogre::TexturePtr image = source;
  const List<Ref<Camera>> cameras = Camera::all();
  for (int i = std::max(cameras.indexOf(Camera::main()), 0); i < cameras.count(); ++i)
    for (const Ref<CameraEffect>& effect : cameras[i]->object().findAll<CameraEffect>())
      if (effect->active() && !(effect->decoration && quality() < 2)) image = apply(*effect, image);
  if (image == source) releaseTargets();
  return image;
}

Ogre::TexturePtr PostProcessor::apply(CameraEffect& effect, Ogre::TexturePtr source) {
  effect.onBeforeApply();
  if (!effect.material) return source;
  const auto filter = std::ranges::find(filters, effect.material->shader(), &Filter::shader);
  if (filter == std::end(filters)) {
    logError(effect.object().path() + ": " + effect.material->shader() + " is not a post-processing shader");
    effect.setEnabled(false);
    return source;
  }
  Ogre::Pass& pass = passOf(*filter);
  const Ogre::uint width = std::max(source->getWidth() / filter->downscale, 1u);
  const Ogre::uint height = std::max(source->getHeight() / filter->downscale, 1u);
  for (int i = 0; i < filter->passes; ++i) {
    setInputs(pass, *effect.material, source);
    source = targetFor(width, height, source);
    drawFullScreen(pass, *source->getBuffer()->getRenderTarget()->getViewport(0));
  }
  return source;
}

Ogre::TexturePtr PostProcessor::targetFor(Ogre::uint width, Ogre::uint height, const Ogre::TexturePtr& source) {
  for (const Ogre::TexturePtr& target : targets_)
    if (target != source && target->getWidth() == width && target->getHeight() == height) return target;
  targets_.push_back(Ogre::TextureManager::getSingleton().createManual(
      "post " + std::to_string(targets_.size()), Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D, width, height, 0,
      Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET));
  Ogre::RenderTarget& target = *targets_.back()->getBuffer()->getRenderTarget();
  target.setAutoUpdated(false);
  target.addViewport(screen().getCamera());
  return targets_.back();
}

void PostProcessor::releaseTargets() {
  for (const Ogre::TexturePtr& target : targets_) Ogre::TextureManager::getSingleton().remove(target);
  targets_.clear();
}

}  // namespace platform::drawing
