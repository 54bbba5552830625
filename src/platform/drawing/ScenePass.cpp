/*
 * Draws the cameras into a texture and copies that onto the screen with one triangle. Functions
 * registered for the display's turns create the pass, draw before a frame, copy after OGRE's scene
 * and destroy the pass at closing. Within a frame the first camera also settles lighting, lamps
 * and shadows, which the later ones share. Values travel from sceneLighting() and the lights into
 * the shared shader parameters, and have to be spread to the programs before the texture is
 * updated.
 */
#include "platform/drawing/ScenePassInternal.h"

#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/Light.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/ShadersInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* screenVertex =
#include "platform/drawing/shaders/blit.vert"
    ;
constexpr const char* screenFragment =
#include "platform/drawing/shaders/blit.frag"
    ;

std::unique_ptr<ScenePass> picture;
const bool turns[] = {
    at(Turn::opened, 10, [](float) { picture = std::make_unique<ScenePass>(); }),
    at(Turn::beforeFrame, 1000, [](float seconds) { picture->draw(seconds); }),
    at(Turn::afterScene, -1000, [](float) { picture->layOntoScreen(); }),
    at(Turn::closing, 1000, [](float) { picture.reset(); }),
};

// A static inside a function exists from the first call on, so changePictures() also works while
// statics of other files are still being initialised.
std::function<Ogre::TexturePtr(const Ogre::TexturePtr&)>& pictureChange() {
  static std::function<Ogre::TexturePtr(const Ogre::TexturePtr&)> change;
  return change;
}

Ogre::Vector4 vector(Vector3 v, float w = 0) { return {v.x, v.y, v.z, w}; }
// Mirrors z, for places as well as directions: {1, 2, 3} becomes {1, 2, -3}. Colours have to go
// through vector(), which leaves z alone.
Ogre::Vector4 direction(Vector3 v, float w = 0) { return vector({v.x, v.y, -v.z}, w); }

// The air at the horizon as the screen shows it, like shown() in common.glsl.
Ogre::ColourValue horizon(const SceneLighting& light) {
  // Clearing a viewport runs no shader, so exposure, saturation, the tone curve and the root are
  // applied here by hand.
  const Vector3 c = light.haze * light.exposure;
  const float grey = dot(c, {0.2126f, 0.7152f, 0.0722f});
  const auto part = [&](float v) {
    v = std::max(grey + (v - grey) * light.saturation, 0.0f);
    // A grey of 1 gives 2.54 / 3.16 = 0.80 here, and 0.90 after the root. The value can't be
    // negative any more, so the divisor is at least 0.14.
    v = v * (2.51f * v + 0.03f) / (v * (2.43f * v + 0.59f) + 0.14f);
    return std::sqrt(clamp01(v));
  };
  return Ogre::ColourValue(part(c.x), part(c.y), part(c.z));
}

}  // namespace

ScenePass::ScenePass() {
  // Shadows are thrown by the game's renderers alone; whatever else is put into OGRE's scene only shows.
  Ogre::MovableObject::setDefaultVisibilityFlags(~(1u << 31));
  Ogre::SceneManager& scene = drawing::scene();
  stage_.setVisibilityFlags(~0u);
  scene.getRootSceneNode()->attachObject(&stage_);
  eye_ = scene.createCamera("eye");
  scene.getRootSceneNode()->createChildSceneNode()->attachObject(eye_);
  shadows_ = std::make_unique<Shadows>(scene);

  copying_ = Ogre::MaterialManager::getSingleton().create("scene onto screen", Ogre::RGN_INTERNAL);
  Ogre::Pass& pass = *copying_->getTechnique(0)->getPass(0);
  // Without depth the triangle covers the screen whatever was drawn there before, and hides
  // nothing that is drawn later.
  pass.setDepthCheckEnabled(false);
  pass.setDepthWriteEnabled(false);
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.createTextureUnitState()->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);

  // One triangle that is larger than the screen.
  const float corners[] = {-1, -1, 0, 3, -1, 0, -1, 3, 0};
  // The long side from (3, -1) to (-1, 3) passes through the screen's corner (1, 1), so the screen
  // is just covered, without a seam along a diagonal.
  whole_ = std::make_unique<Ogre::VertexData>();
  whole_->vertexCount = 3;
  whole_->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
  const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
      12, 3, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  buffer->writeData(0, sizeof corners, corners, true);
  whole_->vertexBufferBinding->setBinding(0, buffer);
}

ScenePass::~ScenePass() { stage_.detachFromParent(); }

// Runs each frame, but rebuilds the texture only if its size or number of samples has changed. A
// window of 1000 by 500 at a resolution of 0.75 gets 750 by 375 points; a window without any size
// still gets one.
void ScenePass::makePicture() {
  const QualityLevel& level = qualityLevel();
  const auto width = Ogre::uint(std::max(1.0f, float(Display::width()) * level.resolution));
  const auto height = Ogre::uint(std::max(1.0f, float(Display::height()) * level.resolution));
  if (picture_ && picture_->getWidth() == width && picture_->getHeight() == height && samples_ == level.samples) return;
  // The name is always the same, so the old texture has to leave the manager before a new one can
  // take it.
  if (picture_) Ogre::TextureManager::getSingleton().remove(picture_);
  samples_ = level.samples;
  picture_ = Ogre::TextureManager::getSingleton().createManual("scene", Ogre::RGN_INTERNAL, Ogre::TEX_TYPE_2D, width,
                                                               height, 0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET,
                                                               nullptr, false, Ogre::uint(samples_));
  Ogre::RenderTarget& target = *picture_->getBuffer()->getRenderTarget();
  // Otherwise OGRE would draw it once more with each frame; draw() updates it itself, once per
  // camera.
  target.setAutoUpdated(false);
  view_ = target.addViewport(eye_);
  view_->setOverlaysEnabled(false);
  view_->setShadowsEnabled(false);

  Ogre::Pass& pass = *copying_->getTechnique(0)->getPass(0);
  pass.getTextureUnitState(0)->setTexture(picture_);
  // Levels 0 to 2 have no samples, so their copy is compiled with SMOOTH; from level 3 on
  // multisampling does that work.
  setShader(pass,
            {"screen", screenVertex, screenFragment, samples_ > 0 ? List<std::string>() : List<std::string>{"SMOOTH"}});
  // Has to follow setShader(), as the parameters belong to the program that was just set.
  pass.getFragmentProgramParameters()->setNamedConstant("picture", 0);
}

void ScenePass::draw(float seconds) {
  seconds_ += seconds;
  makePicture();
  List<Ref<Camera>> cameras = Camera::all();
  // What a later camera wipes away need not be drawn.
  if (const int last = cameras.indexOf(Camera::main()); last > 0)
    cameras.erase(cameras.begin(), cameras.begin() + last);
  cost_ = {};
  for (const Ref<Camera>& camera : cameras) {
    // The handlers run before the camera is read, so they can still move it for this frame. They
    // may also end its life, hence the new test before each use.
    camera->drawing.raise();
    if (camera) draw(*camera, camera == cameras[0], seconds > 0);
    if (camera) camera->drawn.raise();
  }
}

// All cameras share one OGRE camera and one viewport. Each copies its settings into them and
// updates the target at once, before the next overwrites them.
void ScenePass::draw(Camera& camera, bool first, bool framesFollow) {
  const SceneObject& object = camera.object();
  eye_->getParentSceneNode()->setPosition(toOgre(object.position()));
  eye_->getParentSceneNode()->setOrientation(toOgre(object.rotation()));
  eye_->setAspectRatio(camera.aspect());
  // OGRE rejects a near distance of 0, so 0 becomes 0.01. The far one stays at least a unit
  // beyond: near 5 and far 2 give 6.
  eye_->setNearClipDistance(std::max(camera.near, 0.01f));
  eye_->setFarClipDistance(std::max(camera.far, camera.near + 1));
  if (camera.orthographic) {
    eye_->setProjectionType(Ogre::PT_ORTHOGRAPHIC);
    eye_->setOrthoWindow(camera.orthographicSize * 2 * camera.aspect(), camera.orthographicSize * 2);
  } else {
    eye_->setProjectionType(Ogre::PT_PERSPECTIVE);
    eye_->setFOVy(Ogre::Degree(std::clamp(camera.fieldOfView, 1.0f, 170.0f)));
  }
  eye_->setPolygonMode(camera.wireframe ? Ogre::PM_WIREFRAME : Ogre::PM_SOLID);

  View view;
  view.frustum = eye_;
  view.eye = object.position();
  // The part of half the screen's height that one world unit fills, in perspective at a distance
  // of 1: a field of view of 60 degrees gives 1 / tan 30° = 1.73, an orthographic size of 5 gives
  // 0.2.
  view.enlarges = camera.orthographic ? 1 / camera.orthographicSize : 1 / std::tan(camera.fieldOfView / 2 * toRadians);
  view.layers = camera.layerMask();
  // The order counts: tellScenery() writes the shared values, the shadows add their matrices and
  // reach, and only then are they spread to the programs. Spread earlier, the shadows' values
  // would come a frame late.
  if (first) {
    tellScenery(view.eye);
    if (sceneLighting().shadows)
      shadows_->draw(stage_, view, object.forward(), normalized(sceneLighting().sunDirection), framesFollow);
    cost_.shadowDrawCalls = shadows_->drawCalls;
    cost_.shadowTriangles = shadows_->triangles;
    spreadSceneryValues();
  }

  // Any other mode gives 0, and the camera then draws over what the earlier ones left, depth
  // included.
  const unsigned wiped = camera.clearMode == ClearMode::all     ? Ogre::FBT_COLOUR | Ogre::FBT_DEPTH
                         : camera.clearMode == ClearMode::depth ? Ogre::FBT_DEPTH
                                                                : 0;
  view_->setClearEveryFrame(wiped != 0, wiped);
  // A background with an alpha of 0 stands for the sky: the horizon's colour is laid beneath and,
  // if everything is wiped, skies are drawn. Any alpha above 0 gives the plain colour.
  view_->setBackgroundColour(camera.background.a > 0 ? toOgre(camera.background) : horizon(sceneLighting()));
  view_->setSkiesEnabled(camera.clearMode == ClearMode::all && camera.background.a == 0);
  // Bit 31 is kept for the shadow pictures, whose viewports show nothing else, so a camera's
  // layers mustn't select it.
  view_->setVisibilityMask(view.layers & ~(1u << 31));
  // Only now, since drawing the shadows leaves the sun's view in the stage. The update below makes
  // OGRE call the stage's _updateRenderQueue(), which reads this.
  stage_.view = view;
  Ogre::RenderTarget& target = *picture_->getBuffer()->getRenderTarget();
  target.update(true);
  // The statistics are those of one update, so they are summed over the cameras; draw(seconds)
  // starts the sum anew.
  cost_.drawCalls += int(target.getStatistics().batchCount);
  cost_.triangles += int(target.getStatistics().triangleCount);
}

void ScenePass::tellScenery(Vector3 eye) {
  SceneLighting& light = sceneLighting();
  // A directional light overrides what is stored in sceneLighting(). Of several the last one
  // counts; without any, the stored values stay.
  for (const Ref<Light>& lamp : Light::all()) {
    if (lamp->kind != LightKind::directional) continue;
    // Negated because a light's forward points away from the sun, while sunDirection points
    // towards it.
    light.sunDirection = -lamp->object().forward();
    light.sun = Vector3{lamp->color.r, lamp->color.g, lamp->color.b} * lamp->intensity;
    light.shadows = lamp->shadows != LightShadows::none;
  }
  Ogre::GpuSharedParameters& values = sceneryValues();
  values.setNamedConstant("sunDirection", direction(normalized(light.sunDirection)));
  values.setNamedConstant("sunColour", vector(light.sun));
  values.setNamedConstant("skyColour", vector(light.sky));
  values.setNamedConstant("groundColour", vector(light.ground));
  values.setNamedConstant("hazeColour", vector(light.haze));
  values.setNamedConstant("hazeGlow", vector(light.hazeGlow));
  // Depths go out as reciprocals: by default 1 / 750 here and 1 / 10 for the snow line. The lower
  // limits of 1 and 0.1 prevent a division by 0.
  values.setNamedConstant("hazeReach", Ogre::Vector4(light.hazeStart, 1 / std::max(light.hazeDepth, 1.0f),
                                                     light.hazeOpacity, light.exposure));
  values.setNamedConstant("weather", Ogre::Vector4(light.wetness, light.snow, light.wind, light.saturation));
  values.setNamedConstant("snowLine",
                          Ogre::Vector4(light.snowAltitude, light.snowScatter, 1 / std::max(light.snowBlend, 0.1f), 0));
  values.setNamedConstant("seconds", Ogre::Vector4(seconds_, 0, 0, 0));
  // Shadows::draw() fills this in later. Without the reset, a frame that draws no shadows would
  // keep the reach of an earlier one.
  values.setNamedConstant("shadowDistance", Ogre::Vector4::ZERO);
  tellLamps(eye);
}

// The lamps that matter most from here light everything; the others only glow.
void ScenePass::tellLamps(Vector3 eye) {
  List<Ref<Light>> lamps = Light::all();
  std::erase_if(lamps,
                [](const Ref<Light>& lamp) { return lamp->kind == LightKind::directional || lamp->intensity <= 0; });
  const auto matters = [&](const Ref<Light>& lamp) {
    // Intensity 2 and range 10 at a distance of 4 give 20 / 5 = 4, which beats intensity 1 and
    // range 30 at a distance of 9 with 3. The added 1 covers a lamp right at the eye.
    return lamp->intensity * lamp->range / (1 + distance(eye, lamp->object().position()));
  };
  std::sort(lamps.begin(), lamps.end(), [&](const auto& a, const auto& b) { return matters(a) > matters(b); });
  // The levels allow 2 to 8. More than 8 would overrun the arrays below and the constants that
  // declareSceneryValues() declares.
  lamps.resize(std::min(lamps.size(), std::size_t(qualityLevel().maxLights)));
  setSurroundings(!lamps.empty(), sceneLighting().wetness + sceneLighting().snow > 0);

  Ogre::Vector4 places[8], colours[8], aims[8];
  for (std::size_t i = 0; i < lamps.size(); ++i) {
    const Light& lamp = *lamps[i];
    // Squaring roughly turns a screen colour into a linear one, the reverse of the root in
    // horizon(): 0.5 becomes 0.25.
    const Vector3 colour{lamp.color.r * lamp.color.r, lamp.color.g * lamp.color.g, lamp.color.b * lamp.color.b};
    const bool beam = lamp.kind == LightKind::spot;
    places[i] = direction(lamp.object().position(), std::max(lamp.range, 0.01f));
    colours[i] = vector(colour * lamp.intensity);
    // A beam of 60 degrees gives cos 30° = 0.87. For other lamps -2 stands there, a value that no
    // cosine reaches.
    aims[i] = direction(lamp.object().forward(), beam ? std::cos(lamp.spotAngle / 2 * toRadians) : -2);
  }
  Ogre::GpuSharedParameters& values = sceneryValues();
  // The count is in floats, eight vectors of four. All eight go out each time, and the constant
  // lamps tells how many are filled.
  values.setNamedConstant("lampAt", places[0].ptr(), 8 * 4);
  values.setNamedConstant("lampColour", colours[0].ptr(), 8 * 4);
  values.setNamedConstant("lampAim", aims[0].ptr(), 8 * 4);
  values.setNamedConstant("lamps", Ogre::Vector4(float(lamps.size()), 0, 0, 0));
}

void ScenePass::layOntoScreen() {
  // Bound anew each time, as the change may return another texture than the scene's own.
  const Ogre::TexturePtr shown = pictureChange() ? pictureChange()(picture_) : picture_;
  copying_->getTechnique(0)->getPass(0)->getTextureUnitState(0)->setTexture(shown);
  Ogre::RenderOperation operation;
  operation.vertexData = whole_.get();
  operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
  operation.useIndexes = false;
  scene().manualRender(&operation, copying_->getTechnique(0)->getPass(0), &screen(), Ogre::Affine3::IDENTITY,
                       Ogre::Affine3::IDENTITY, Ogre::Matrix4::IDENTITY);
}

bool changePictures(std::function<Ogre::TexturePtr(const Ogre::TexturePtr&)> change) {
  // Replaces an earlier change; an empty function removes it, and the picture is then shown as it
  // is.
  pictureChange() = std::move(change);
  return true;
}

}  // namespace platform::drawing

namespace platform {

// Also answers while no display is open, with fresh stats.
Display::FrameStats Display::frameStats() { return drawing::picture ? drawing::picture->cost() : FrameStats{}; }

}  // namespace platform
