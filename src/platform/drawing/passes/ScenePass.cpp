#include "platform/drawing/ClearView.h"
#include "platform/drawing/DetailOffset.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/SceneUniformsInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/ScenePassInternal.h"
#include "platform/scene/Frame.h"

namespace platform::drawing {
namespace {

constexpr const char* blitVertex =
#include "platform/drawing/shaders/blit.vert"
    ;
constexpr const char* blitFragment =
#include "platform/drawing/shaders/blit.frag"
    ;

// The haze's colour on the screen, approximating toneMapped() in common.glsl.
Ogre::ColourValue horizonColour(const SceneLighting& lighting) {
  const Vector3 haze = lighting.haze * lighting.exposure;
  const float grey = dot(haze, {0.2126f, 0.7152f, 0.0722f});
  const auto toneMapped = [&](float v) {
    v = std::max(grey + (v - grey) * lighting.saturation, 0.0f);
    const float seen = std::sqrt(clamp01(v * (2.51f * v + 0.03f) / (v * (2.43f * v + 0.59f) + 0.14f)));
    return seen * (1 - 0.36f * (1 - seen) * (1 - seen));
  };
  return Ogre::ColourValue(toneMapped(haze.x), toneMapped(haze.y), toneMapped(haze.z));
}

unsigned clearedBuffers(ClearMode mode) {
  if (mode == ClearMode::nothing) return 0;
  return mode == ClearMode::all ? Ogre::FBT_COLOUR | Ogre::FBT_DEPTH : Ogre::FBT_DEPTH;
}

}  // namespace

std::unique_ptr<RenderModule> makeScenePass() { return std::make_unique<ScenePass>(); }

ScenePass::ScenePass()
    : camera_(scene().createCamera("scene")),
      blit_(Ogre::MaterialManager::getSingleton().create("blit", Ogre::RGN_INTERNAL)) {
  scene().getRootSceneNode()->createChildSceneNode()->attachObject(camera_);
  Ogre::Pass& pass = *blit_->getTechnique(0)->getPass(0);
  pass.setDepthCheckEnabled(false);
  pass.setDepthWriteEnabled(false);
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.createTextureUnitState()->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
}

void ScenePass::resizeTarget() {
  const QualityLevel& level = qualityLevel();
  const auto width = Ogre::uint(std::max(1.0f, float(Display::width()) * level.resolution));
  const auto height = Ogre::uint(std::max(1.0f, float(Display::height()) * level.resolution));
  if (target_ && target_->getWidth() == width && target_->getHeight() == height && samples_ == level.samples) return;
  if (target_) Ogre::TextureManager::getSingleton().remove(target_);
  samples_ = level.samples;
  target_ = Ogre::TextureManager::getSingleton().createManual("scene", Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D, width,
                                                              height, 0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET,
                                                              nullptr, false, Ogre::uint(samples_));
  Ogre::RenderTarget& target = *target_->getBuffer()->getRenderTarget();
  target.setAutoUpdated(false);
  viewport_ = target.addViewport(camera_);
  viewport_->setOverlaysEnabled(false);
  viewport_->setShadowsEnabled(false);

  Shader shader{"blit", blitVertex, blitFragment, {}};
  if (samples_ == 0) shader.defines.push_back("ANTIALIAS");
  Ogre::Pass& pass = *blit_->getTechnique(0)->getPass(0);
  setShader(pass, shader);
  pass.getFragmentProgramParameters()->setNamedConstant("source", 0);
}

void ScenePass::prepare(RenderFrame& frame) {
  seconds_ += frame.seconds;
  resizeTarget();
  streamTextures(frame.complete);
  List<Ref<Camera>> cameras = Camera::all();
  // The main camera clears everything, so those before it need not be drawn.
  cameras.erase(cameras.begin(), cameras.begin() + std::max(cameras.indexOf(Camera::main()), 0));
  bool isFirst = true;
  ++frame_;
  for (const Ref<Camera>& camera : cameras) {
    if (camera) camera->drawing.raise();
    if (!camera) continue;
    if (isFirst) setRenderOrigin(camera->object().position());
    if (isFirst) fadeStep_ = fadeStep(camera->object().position(), frame.complete);
    const View view = aim(*camera, frame);
    if (isFirst) prepareScene(view, camera->object().forward(), frame);
    isFirst = false;
    render(*camera, view, frame.stats);
    camera->drawn.raise();
  }
}

float ScenePass::fadeStep(Vector3 eye, bool complete) {
  constexpr float cutDistance = 6;  // world units; a train makes 3 in the slowest frame
  const bool isCut = distance(eye, std::exchange(lastEye_, eye)) > cutDistance;
  return isCut ? INFINITY : (complete ? screenshotFadeSeconds : realFrameTime()) / ClearView::fadeSeconds;
}

View ScenePass::aim(const Camera& camera, const RenderFrame& frame) {
  const SceneObject& object = camera.object();
  const float fieldOfView = std::clamp(camera.fieldOfView, 1.0f, 170.0f);
  camera_->getParentSceneNode()->setPosition(toOgre(toRenderSpace(object).origin));
  camera_->getParentSceneNode()->setOrientation(toOgre(object.rotation()));
  camera_->setAspectRatio(camera.aspect());
  camera_->setNearClipDistance(std::max(camera.near, 0.01f));
  camera_->setFarClipDistance(std::max(camera.far, camera.near + 1));
  camera_->setProjectionType(camera.orthographic ? Ogre::PT_ORTHOGRAPHIC : Ogre::PT_PERSPECTIVE);
  if (camera.orthographic)
    camera_->setOrthoWindow(camera.orthographicSize * 2 * camera.aspect(), camera.orthographicSize * 2);
  else
    camera_->setFOVy(Ogre::Degree(fieldOfView));
  camera_->setPolygonMode(camera.wireframe ? Ogre::PM_WIREFRAME : Ogre::PM_SOLID);

  const Ref<ClearView> clear = object.find<ClearView>();
  return {
      .frustum = camera_,
      .eye = object.position() + detailOffset,
      .projectionScale = 1 / (camera.orthographic ? camera.orthographicSize : std::tan(fieldOfView / 2 * toRadians)),
      .cullBelow = std::min(qualityLevel().cullBelow, camera.keptSize),
      .layers = camera.layerMask(),
      .complete = frame.complete,
      .frame = frame_,
      .fadeStep = fadeStep_,
      .forward = object.forward(),
      .clearAhead = clear ? clear->ahead : 0,
      .approach = clear ? clear->approach() : Vector3{}};
}

void ScenePass::prepareScene(const View& view, Vector3 forward, RenderFrame& frame) {
  const SceneLighting& lighting = sceneLighting();
  StaticBatcher::instance().update(view);
  uploadPackedMesh();
  // OGRE keeps an entry for every pass at every priority that it was ever drawn with, and walks them in each view.
  scene().getRenderQueue()->clear(true);
  setLightingUniforms(seconds_);
  const bool hasLights = setLightUniforms(view.eye) > 0 || lighting.lampGlow > 0;
  if (hasLights) lampMap_.update(view.eye, frame.complete);
  shadows_.resize();
  setShaderFeatures({hasLights, lighting.wetness + lighting.snow > 0, qualityLevel().softShadows}, frame.complete);
  if (lighting.shadows) shadows_.draw(proxy_, view, forward, normalized(lighting.sunDirection), frame.stats);
  constexpr float farthestTrain = 10;  // world units
  const float holeLength = std::min(2 * view.clearAhead, farthestTrain);
  sceneUniforms().setNamedConstant("sightLine", toOgre(forward, 1 / std::max(holeLength, 1.0f)));
  publishSceneUniforms();
}

void ScenePass::render(const Camera& camera, const View& view, Display::FrameStats& stats) {
  const unsigned cleared = clearedBuffers(camera.clearMode);
  const bool showsSky = camera.background.a == 0;
  viewport_->setClearEveryFrame(cleared != 0, cleared);
  viewport_->setBackgroundColour(showsSky ? horizonColour(sceneLighting()) : toOgre(camera.background));
  viewport_->setSkiesEnabled(showsSky && camera.clearMode == ClearMode::all);
  viewport_->setVisibilityMask(view.layers & ~SceneProxy::shadowCasterFlag);
  proxy_.view = view;

  Ogre::RenderTarget& target = *target_->getBuffer()->getRenderTarget();
  target.update(true);
  stats.drawCalls += int(target.getStatistics().batchCount);
  stats.triangles += int(target.getStatistics().triangleCount);
}

void ScenePass::present(RenderFrame&) {
  Ogre::Pass& pass = *blit_->getTechnique(0)->getPass(0);
  pass.getTextureUnitState(0)->setTexture(postProcessor_.apply(target_));
  drawFullScreen(pass, screen());
}

}  // namespace platform::drawing
