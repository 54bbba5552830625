// Rain and snow: drops in a wrapping box that follows the camera. They move in world space, so a fast train runs into
// them.
#include "platform/atmosphere/RainOcclusion.h"
#include "platform/atmosphere/Rainfall.h"
#include "platform/atmosphere/SkyParameters.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/DisplayInternal.h"
#include "platform/drawing/passes/RenderSpaceInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* precipitationVertex =
#include "platform/atmosphere/shaders/precipitation.vert"
    ;
constexpr const char* precipitationFragment =
#include "platform/atmosphere/shaders/precipitation.frag"
    ;
constexpr int maxDrops = 6000;
constexpr int maxShelters = 6;          // as in the fragment shader
constexpr float fractionAhead = 0.42f;  // the box's offset ahead of the camera, as a fraction of its side
constexpr float inLampLight = 0.5f;     // how much of a lamp's light a drop shows
constexpr float fastest = 120;          // metres a second; a faster camera has made a cut

struct Kind {
  const char* name;
  std::vector<std::string> defines;
  float SkyParameters::*amount;
  Vector3 speed, inWind;  // metres a second
  float box, radius;      // the box's side and a drop's radius, in metres
  float shutterTime;      // seconds; determines a streak's length
  float density, light;
};

const Kind rain{"rain", {}, &SkyParameters::rain, {0, -4.5f, 0}, {1.75f, 0, 0.5f}, 10, 0.003f, 0.055f, 0.42f, 0.75f};
const Kind snow{"snow", {"SNOW"}, &SkyParameters::snow, {0, -0.65f, 0}, {2.5f, -0.35f, 1}, 11, 0.018f, 0.004f,
                0.95f,  1.1f};

Shader shaderOf(const Kind& kind, bool sheltered) {
  Shader shader{"precipitation", precipitationVertex, precipitationFragment, kind.defines};
  if (sheltered) shader.defines.push_back("SHELTERED");
  return shader;
}

class Precipitation {
 public:
  explicit Precipitation(const Kind& kind)
      : kind_(kind), mesh_(kind.name, randomQuads(maxDrops), Ogre::RENDER_QUEUE_6 + 5) {
    mesh_.pass().setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    setOcclusion(nullptr);
    mesh_.beforeDraw = [this] { return setUniforms(); };
  }

  void move(float seconds) {
    const Ref<Camera> camera = Camera::main();
    if (!camera) return;
    centre_ = camera->object().position() + camera->object().forward() * (kind_.box * fractionAhead);
    const Vector3 eye = camera->object().position(), moved = eye - std::exchange(eye_, eye);
    if (seconds <= 0) return;
    const Vector3 ownSpeed = moved / seconds;
    const Vector3 speed = kind_.speed + kind_.inWind * sceneLighting().wind;
    fallen_ += speed * seconds;
    relativeVelocity_ = length(ownSpeed) < fastest ? speed - ownSpeed : speed;
  }

 private:
  void setOcclusion(const Ogre::TexturePtr& occlusion) {
    occlusion_ = occlusion;
    setShader(mesh_.pass(), shaderOf(kind_, bool(occlusion)));
    bindRainOcclusion(mesh_.pass(), occlusion, OcclusionSampler::compare);
  }

  bool setUniforms() {
    const SkyParameters& sky = skyParameters();
    const float amount = sky.*kind_.amount;
    const int drops = int(float(maxDrops) * amount * (0.25f + 0.15f * float(quality())));
    if (drops <= 0) return false;
    if (const Ogre::TexturePtr occlusion = rainOcclusionMap(); occlusion != occlusion_) setOcclusion(occlusion);
    mesh_.setIndexCount(std::size_t(std::min(drops, maxDrops)) * 6);

    const auto wrapped = [&](float metres) { return metres / kind_.box - std::floor(metres / kind_.box); };
    const Ogre::Vector3 through = toOgre(fallen_ - centre_), centre = toOgre(toRenderSpace(centre_));
    const Ogre::Vector3 streak = toOgre(relativeVelocity_ * kind_.shutterTime);
    const Vector3 light = sky.precipitationLight * kind_.light;
    const Ogre::GpuProgramParametersSharedPtr vertex = mesh_.pass().getVertexProgramParameters();
    vertex->setNamedConstant("centre", Ogre::Vector4(centre.x, centre.y, centre.z, kind_.box));
    vertex->setNamedConstant("offsetAndRadius",
                             Ogre::Vector4(wrapped(through.x), wrapped(through.y), wrapped(through.z), kind_.radius));
    vertex->setNamedConstant("streak", Ogre::Vector4(streak.x, streak.y, streak.z, kind_.density));
    vertex->setNamedConstant("colour", Ogre::Vector4(light.x, light.y, light.z, inLampLight));
    vertex->setNamedConstant("nearest", Rainfall::nearestNow());
    setShelters();
    return true;
  }

  void setShelters() {
    std::array<Ogre::Vector4, 2 * maxShelters> boxes;
    boxes.fill(Ogre::Vector4::ZERO);
    const List<const RainShelter*> near = RainShelter::around(eye_, kind_.box);
    for (int i = 0; i < std::min(near.count(), maxShelters); ++i) {
      const Matrix& world = near[i]->object().world();
      const Vector3 half = near[i]->size / 2, right = world.x * half.x, ahead = world.z * half.z;
      const Ogre::Vector3 centre = toOgre(toRenderSpace(world.point(near[i]->centre)));
      const Ogre::Vector3 x = toOgre(right / squaredLength(right)), z = toOgre(ahead / squaredLength(ahead));
      boxes[2 * i] = {centre.x, centre.y, centre.z, length(world.y) * half.y};
      boxes[2 * i + 1] = {x.x, x.z, z.x, z.z};
    }
    mesh_.pass().getFragmentProgramParameters()->setNamedConstant("shelters", boxes[0].ptr(), boxes.size());
  }

  const Kind& kind_;
  EffectMesh mesh_;
  Ogre::TexturePtr occlusion_;
  Vector3 eye_, centre_, fallen_;
  Vector3 relativeVelocity_ = kind_.speed;  // to the camera
};

class PrecipitationRenderer final : public RenderModule {
  void prepare(RenderFrame& frame) override {
    rain_.move(frame.seconds);
    snow_.move(frame.seconds);
  }
  Precipitation rain_{rain}, snow_{snow};
};

}  // namespace

std::vector<Shader> precipitationShaders() {
  return {shaderOf(rain, false), shaderOf(rain, true), shaderOf(snow, false), shaderOf(snow, true)};
}

std::unique_ptr<RenderModule> makePrecipitationRenderer() { return std::make_unique<PrecipitationRenderer>(); }

}  // namespace platform::drawing
