#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/ShadowsInternal.h"

namespace platform::drawing {
namespace {

constexpr float casterMargin = 60;  // how far towards the sun casters are included, beyond the cascade's sphere
constexpr float nearClip = 0.1f;
constexpr float nearFraction = 0.22f;  // of the shadow distance, covered by the first cascade
constexpr float fadeFraction = 0.2f;   // of the shadow distance, over which shadows fade out

// Where the shadows end, and each cascade's sphere on the view's axis.
struct Coverage {
  float range;
  struct {
    float ahead, radius;
    // The radius of what casts a shadow. It needs a texel or two to show. As it doesn't depend on the distance, all
    // shadows fade in at the cascade's rim.
    float smallestCaster;
  } spheres[2];
};

Coverage coverage() {
  // From above: the middle of the picture, and all of it.
  if (const float focus = sceneLighting().shadowFocus; focus > 0)
    return {2.5f * focus, {{focus, 0.58f * focus, 0.25f}, {1.2f * focus, 1.36f * focus, 0.7f}}};
  // From just behind the camera to each cascade's range.
  const float range = qualityLevel().shadowDistance, nearRange = range * nearFraction;
  return {range, {{0.45f * nearRange, 0.55f * nearRange, 0.05f}, {0.45f * range, 0.55f * range, 0.5f}}};
}

}  // namespace

Shadows::Shadows() {
  for (std::size_t i = 0; i < cascades_.size(); ++i) {
    cascades_[i].camera = scene().createCamera("cascade " + std::to_string(i));
    cascades_[i].camera->setProjectionType(Ogre::PT_ORTHOGRAPHIC);
    scene().getRootSceneNode()->createChildSceneNode()->attachObject(cascades_[i].camera);
  }
}

void Shadows::resize() {
  if (size_ == qualityLevel().shadowMapSize) return;
  size_ = qualityLevel().shadowMapSize;
  if (texture_) Ogre::TextureManager::getSingleton().remove(texture_);
  texture_.reset();
  invalidateMaterials();
  if (size_ == 0) return;

  texture_ = Ogre::TextureManager::getSingleton().createManual(shadowMapName, Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D,
                                                               Ogre::uint(size_) * 2, Ogre::uint(size_), 0,
                                                               Ogre::PF_DEPTH16, Ogre::TU_RENDERTARGET);
  Ogre::RenderTarget& target = *texture_->getBuffer()->getRenderTarget();
  target.setAutoUpdated(false);
  for (int i = 0; i < 2; ++i) {
    Ogre::Viewport& viewport = *target.addViewport(cascades_[i].camera, i, 0.5f * float(i), 0, 0.5f, 1);
    viewport.setClearEveryFrame(true, Ogre::FBT_DEPTH);
    viewport.setOverlaysEnabled(false);
    viewport.setSkiesEnabled(false);
    viewport.setShadowsEnabled(false);
    viewport.setVisibilityMask(SceneProxy::shadowCasterFlag);
    cascades_[i].viewport = &viewport;
  }
}

Ogre::Matrix4 Shadows::aim(int index, Vector3 centre, float radius, Vector3 sunDirection) {
  // A cascade moves in whole texels and in steps of the map's depth, so that shadows stay put while the camera moves.
  Cascade& cascade = cascades_[index];
  const Quaternion rotation = lookRotation(-sunDirection);
  const float texel = 2 * radius / float(size_), depth = 2 * radius + casterMargin - nearClip;
  const float depthStep = 64 * depth / 65535;
  const Vector3 move = rotation.inverse() * (centre - cascade.centre);
  cascade.centre += rotation * Vector3{std::round(move.x / texel) * texel, std::round(move.y / texel) * texel,
                                       std::round(move.z / depthStep) * depthStep};
  if (!(distance(cascade.centre, centre) < radius)) cascade.centre = centre;  // recovers from NaN

  Ogre::Camera& camera = *cascade.camera;
  camera.getParentSceneNode()->setPosition(toOgre(cascade.centre + sunDirection * (radius + casterMargin)));
  camera.getParentSceneNode()->setOrientation(toOgre(rotation));
  camera.setOrthoWindow(2 * radius, 2 * radius);
  camera.setNearClipDistance(nearClip);
  camera.setFarClipDistance(2 * radius + casterMargin);
  const float u = 0.25f + 0.5f * float(index);
  const Ogre::Matrix4 toTexture(0.25f, 0, 0, u,     //
                                0, -0.5f, 0, 0.5f,  //
                                0, 0, 0.5f, 0.5f,   //
                                0, 0, 0, 1);
  return toTexture * camera.getProjectionMatrixWithRSDepth() * Ogre::Matrix4(camera.getViewMatrix(true));
}

void Shadows::draw(SceneProxy& proxy, const View& view, Vector3 forward, Vector3 sunDirection,
                   Display::FrameStats& stats) {
  if (!texture_) return;
  const Vector3 originShift = renderOrigin() - std::exchange(lastOrigin_, renderOrigin());
  const auto [range, spheres] = coverage();
  Ogre::Matrix4 matrices[2];

  Ogre::RenderTarget& target = *texture_->getBuffer()->getRenderTarget();
  target._beginUpdate();
  for (int i = 0; i < 2; ++i) {
    cascades_[i].centre -= originShift;
    matrices[i] = aim(i, toRenderSpace(view.eye) + forward * spheres[i].ahead, spheres[i].radius, sunDirection);
    proxy.view = view;
    proxy.view.frustum = cascades_[i].camera;
    proxy.view.shadows = true;
    proxy.view.cascade = i;
    proxy.view.smallestCaster = spheres[i].smallestCaster;
    target._updateViewport(cascades_[i].viewport);
    stats.shadowDrawCalls += int(cascades_[i].viewport->_getNumRenderedBatches());
    stats.shadowTriangles += int(cascades_[i].viewport->_getNumRenderedFaces());
  }
  target._endUpdate();

  const float normalOffset = 1.64f / float(size_);  // per unit of radius: a little less than a texel
  sceneUniforms().setNamedConstant("shadowMatrix", matrices, 2);
  sceneUniforms().setNamedConstant("shadowRange",
                                   Ogre::Vector4(range, 1 / (fadeFraction * range), spheres[0].radius * normalOffset,
                                                 spheres[1].radius * normalOffset));
}

}  // namespace platform::drawing
