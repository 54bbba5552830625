// Rain and snow: drops in a box that moves with the eye. They fall through the world and not with the camera, so a fast
// train drives into them.
#include "platform/atmosphere/RainOcclusion.h"
#include "platform/atmosphere/SkyParameters.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/ShadersInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* fallVertex =
#include "platform/atmosphere/shaders/precipitation.vert"
    ;
constexpr const char* fallFragment =
#include "platform/atmosphere/shaders/precipitation.frag"
    ;
constexpr int mostDrops = 6000;
constexpr float shareAhead = 0.42f;  // of the box: what falls behind the eye would be wasted
constexpr float fastest = 120;       // metres a second; whatever is faster is a cut to another place

struct Kind {
  const char* name;
  std::vector<std::string> words;
  float SkyParameters::*amount;
  Vector3 speed, inWind;  // metres a second
  float box, radius;      // metres
  float seenFor;          // seconds: makes the streaks
  float density, light;
};

const Kind rain{"rain", {}, &SkyParameters::rain, {0, -4.5f, 0}, {1.75f, 0, 0.5f}, 10, 0.003f, 0.055f, 0.42f, 0.75f};
const Kind snow{"snow", {"SNOW"}, &SkyParameters::snow, {0, -0.65f, 0}, {2.5f, -0.35f, 1}, 11, 0.018f, 0.004f,
                0.95f,  1.1f};

class Fall {
 public:
  explicit Fall(const Kind& kind)
      : kind_(kind), sheet_(kind.name, scatteredSquares(mostDrops), Ogre::RENDER_QUEUE_6 + 5) {
    sheet_.pass().setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    setCover(nullptr);
    sheet_.prepare = [this] { return prepare(); };
  }

  void move(float seconds) {
    const Ref<Camera> camera = Camera::main();
    if (!camera || seconds <= 0) return;
    const Vector3 eye = camera->object().position();
    const Vector3 ownSpeed = (eye - eye_) / seconds;
    eye_ = eye;
    middle_ = eye + camera->object().forward() * (kind_.box * shareAhead);
    const Vector3 speed = kind_.speed + kind_.inWind * sceneLighting().wind;
    fallen_ += speed * seconds;
    seenSpeed_ = length(ownSpeed) < fastest ? speed - ownSpeed : speed;
  }

 private:
  void setCover(const Ogre::TexturePtr& cover) {
    cover_ = cover;
    Shader shader{"fall", fallVertex, fallFragment, kind_.words};
    if (cover) shader.words.push_back("SHELTERED");
    setShader(sheet_.pass(), shader);
    bindCover(sheet_.pass(), cover, CoverUse::compare);
  }

  bool prepare() {
    const SkyParameters& look = skyParameters();
    const float amount = look.*kind_.amount;
    const int drops = int(float(mostDrops) * amount * (0.25f + 0.15f * float(quality())));
    if (drops <= 0) return false;
    if (const Ogre::TexturePtr cover = currentCover(); cover != cover_) setCover(cover);
    sheet_.limit(std::size_t(std::min(drops, mostDrops)) * 6);

    const auto share = [&](float metres) { return metres / kind_.box - std::floor(metres / kind_.box); };
    const Ogre::Vector3 through = toOgre(fallen_ - middle_), middle = toOgre(middle_);
    const Ogre::Vector3 streak = toOgre(seenSpeed_ * kind_.seenFor);
    const Vector3 light = look.fallLight * kind_.light;
    const Ogre::GpuProgramParametersSharedPtr vertex = sheet_.pass().getVertexProgramParameters();
    vertex->setNamedConstant("middle", Ogre::Vector4(middle.x, middle.y, middle.z, kind_.box));
    vertex->setNamedConstant("travelled",
                             Ogre::Vector4(share(through.x), share(through.y), share(through.z), kind_.radius));
    vertex->setNamedConstant("streak", Ogre::Vector4(streak.x, streak.y, streak.z, kind_.density));
    sheet_.pass().getFragmentProgramParameters()->setNamedConstant("colour",
                                                                   Ogre::Vector4(light.x, light.y, light.z, 1));
    return true;
  }

  const Kind& kind_;
  EffectMesh sheet_;
  Ogre::TexturePtr cover_;
  Vector3 eye_, middle_, fallen_, seenSpeed_;
};

std::unique_ptr<Fall> falls[2];
const bool turns[] = {
    at(Turn::opened, 20,
       [](float) {
         falls[0] = std::make_unique<Fall>(rain);
         falls[1] = std::make_unique<Fall>(snow);
       }),
    at(Turn::beforeFrame, 900,
       [](float seconds) {
         for (const auto& fall : falls) fall->move(seconds);
       }),
    at(Turn::closing, 20,
       [](float) {
         for (auto& fall : falls) fall.reset();
       }),
};

}  // namespace
}  // namespace platform::drawing
