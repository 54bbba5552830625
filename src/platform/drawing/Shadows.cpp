/*
 * Draws the depth of shadow casters, as the sun sees them, into one texture with two halves: a
 * fine one near the eye and a coarse one for the full reach. For each half, draw() aims a sun
 * camera, lends the stage a view from there and updates the viewport, which makes the stage queue
 * its drawables. The matrices and reach then go into the shared scenery values, which the caller
 * still has to spread.
 */
#include "platform/drawing/ShadowsInternal.h"

#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ShadersInternal.h"

namespace platform::drawing {
namespace {

constexpr float casterHeight = 60;  // how far above the seen part something may stand and still throw a shadow there
constexpr float fineShare = 0.14f;  // of the reach, that the fine picture covers

}  // namespace

Shadows::Shadows(Ogre::SceneManager& scene) : scene_(scene) {
  for (Ogre::Camera*& sun : suns_) {
    sun = scene.createCamera("sun " + std::to_string(&sun - suns_));
    sun->setProjectionType(Ogre::PT_ORTHOGRAPHIC);
    scene.getRootSceneNode()->createChildSceneNode()->attachObject(sun);
  }
}

void Shadows::makePicture(int size) {
  if (size == size_) return;
  size_ = size;
  if (picture_) Ogre::TextureManager::getSingleton().remove(picture_);
  picture_.reset();
  renewSurfaces();
  // The new texture is empty, so the next draw() has to fill both halves.
  distantDrawn_ = false;
  if (size == 0) return;
  // Twice as wide as high: a size of 1024 gives 2048 by 1024, a square for each half.
  picture_ = Ogre::TextureManager::getSingleton().createManual(shadowPicture, Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D,
                                                               Ogre::uint(size) * 2, Ogre::uint(size), 0,
                                                               Ogre::PF_DEPTH16, Ogre::TU_RENDERTARGET);
  Ogre::RenderTarget& target = *picture_->getBuffer()->getRenderTarget();
  target.setAutoUpdated(false);
  for (int i = 0; i < 2; ++i) {
    halves_[i] = target.addViewport(suns_[i], i, 0.5f * float(i), 0, 0.5f, 1);
    halves_[i]->setMaterialScheme(shadowScheme);
    halves_[i]->setClearEveryFrame(true, Ogre::FBT_DEPTH);
    halves_[i]->setOverlaysEnabled(false);
    halves_[i]->setSkiesEnabled(false);
    halves_[i]->setShadowsEnabled(false);
    halves_[i]->setVisibilityMask(1u << 31);
  }
}

// The picture moves in whole points, so that edges of shadows stand still while the eye moves.
Ogre::Matrix4 Shadows::aim(int which, Vector3 middle, float radius, Vector3 sunDirection) {
  const Quaternion rotation = lookRotation(-sunDirection);
  // A radius of 24.75 at a size of 1024 gives 49.5 / 1024 = 0.048 units per point. The middle is
  // rounded down to multiples of that across the sun's view; its depth needs no rounding, as it
  // moves no edge.
  const float point = 2 * radius / float(size_);
  Vector3 seen = rotation.inverse() * middle;
  seen.x = std::floor(seen.x / point) * point;
  seen.y = std::floor(seen.y / point) * point;
  middle = rotation * seen;

  Ogre::Camera& sun = *suns_[which];
  // Stands 60 units outside the ball, towards the sun, so that high casters are caught. From here
  // the ball's far side is 2 * radius + 60 away, which is the far distance below.
  sun.getParentSceneNode()->setPosition(toOgre(middle + sunDirection * (radius + casterHeight)));
  sun.getParentSceneNode()->setOrientation(toOgre(rotation));
  sun.setOrthoWindow(2 * radius, 2 * radius);
  sun.setNearClipDistance(0.1f);
  sun.setFarClipDistance(2 * radius + casterHeight);

  // Maps the sun's view from -1 to 1 onto the texture: x to 0 to 0.5 for the first half and 0.5 to
  // 1 for the second, y upside down, depth to 0 to 1.
  const float left = 0.25f + 0.5f * float(which);
  const Ogre::Matrix4 toPicture(0.25f, 0, 0, left,  //
                                0, -0.5f, 0, 0.5f,  //
                                0, 0, 0.5f, 0.5f,   //
                                0, 0, 0, 1);
  return toPicture * sun.getProjectionMatrixWithRSDepth() * Ogre::Matrix4(sun.getViewMatrix(true));
}

void Shadows::draw(SceneProxy& stage, const View& view, Vector3 forward, Vector3 sunDirection, bool framesFollow) {
  const QualityLevel& level = qualityLevel();
  makePicture(level.shadowMapSize);
  drawCalls = triangles = 0;
  if (!picture_) return;

  // While frames follow, the distant half is drawn in every other one; in between its picture and
  // its matrix both stay, so they still match. If none follow, both halves are drawn.
  distantDrawn_ = !distantDrawn_ || !framesFollow;
  const int halves = distantDrawn_ ? 2 : 1;
  // A distance of 45 gives reaches of 6.3 and 45. The far ball has its middle at 20.25 and a
  // radius of 24.75, so it spans from 4.5 behind the eye to 45 ahead.
  const float reaches[2] = {level.shadowDistance * fineShare, level.shadowDistance};
  Ogre::RenderTarget& target = *picture_->getBuffer()->getRenderTarget();
  target._beginUpdate();
  for (int i = 0; i < halves; ++i) {
    // A ball that begins a little behind the eye and ends where shadows do.
    matrices_[i] = aim(i, view.eye + forward * (reaches[i] * 0.45f), reaches[i] * 0.55f, sunDirection);
    // Starts from the caller's view in each round, so the factors for enlarges don't multiply up.
    stage.view = view;
    stage.view.frustum = suns_[i];
    stage.view.shadows = true;
    stage.view.enlarges *= i == 0 ? 0.6f : 0.3f;  // a simpler mesh throws much the same shadow
    target._updateViewport(halves_[i]);
    drawCalls += int(halves_[i]->_getNumRenderedBatches());
    triangles += int(halves_[i]->_getNumRenderedFaces());
  }
  target._endUpdate();

  // Times a reach this is the width of a point, 2 * 0.55 * reach / size as in aim(). The last two
  // values below are 0.8 of it: 0.039 units for a reach of 45 at 1024.
  const float point = 1.1f / float(size_);
  sceneryValues().setNamedConstant("shadowOf", matrices_, 2);
  sceneryValues().setNamedConstant("shadowDistance",
                                   Ogre::Vector4(level.shadowDistance, 1 / (0.2f * level.shadowDistance),
                                                 0.8f * reaches[0] * point, 0.8f * reaches[1] * point));
}

}  // namespace platform::drawing
