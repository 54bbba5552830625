// Paints the sky where nothing else was drawn.
#include "platform/atmosphere/EffectMesh.h"
#include "platform/atmosphere/SkyParameters.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/GpuResourcesInternal.h"
#include "platform/drawing/ShadersInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* skyVertex =
#include "platform/atmosphere/shaders/sky.vert"
    ;
constexpr const char* skyFragment =
#include "platform/atmosphere/shaders/sky.frag"
    ;

Ogre::Vector4 colour(Vector3 c, float last) { return {c.x, c.y, c.z, last}; }
Ogre::Vector4 direction(Vector3 d, float last) { return {d.x, d.y, -d.z, last}; }

class SkyBall {
 public:
  SkyBall() : sheet_("sky", around(), Ogre::RENDER_QUEUE_MAIN + 5) {
    clouds_ = Asset<Texture>::load("landscape/sky/clouds.png");
    choose({});
    sheet_.prepare = [this] { return prepare(); };
  }

 private:
  static constexpr int columns = 32;
  static constexpr std::array<float, 10> heights{-90, -10, 0, 7, 14, 22, 30, 38, 46, 90};  // degrees

  static Triangles around() {
    Triangles made;
    for (float height : heights)
      for (int column = 0; column <= columns; ++column) {
        const float turn = float(column) / columns * 2, up = height * toRadians;
        made.points.push_back(
            {std::sin(turn * pi) * std::cos(up), std::sin(up), -std::cos(turn * pi) * std::cos(up), turn});
      }
    for (int row = 0; row + 1 < int(heights.size()); ++row)
      for (int column = 0; column < columns; ++column)
        for (int corner : {0, 1, columns + 2, 0, columns + 2, columns + 1})
          made.corners.push_back(std::uint16_t(row * (columns + 1) + column + corner));
    return made;
  }

  // What the shader can do; by day it has no stars to reckon with.
  struct Version {
    bool night = false;
    Asset<Texture> backdrop;
    bool operator==(const Version&) const = default;
  };

  void choose(const Version& version) {
    version_ = version;
    Shader shader{"sky", skyVertex, skyFragment, {}};
    if (version.night) shader.words.push_back("NIGHT");
    if (version.backdrop) shader.words.push_back("BACKDROP");
    setShader(sheet_.pass(), shader);
    sheet_.pass().getFragmentProgramParameters()->setIgnoreMissingParams(true);
    sheet_.pass().removeAllTextureUnitStates();
    if (clouds_) addPicture("clouds", *clouds_);
    if (version.backdrop) addPicture("backdrop", *version.backdrop);
  }

  void addPicture(const char* name, const Texture& picture) {
    sheet_.pass().getFragmentProgramParameters()->setNamedConstant(name, int(sheet_.pass().getNumTextureUnitStates()));
    Ogre::TextureUnitState& state = *sheet_.pass().createTextureUnitState();
    state.setTextureAddressingMode(Ogre::TextureUnitState::TAM_WRAP, Ogre::TextureUnitState::TAM_CLAMP,
                                   Ogre::TextureUnitState::TAM_CLAMP);
    state.setTexture(gpu(picture));
  }

  bool prepare() {
    const SkyParameters& look = skyParameters();
    if (!look.shown) return false;
    const Version version{look.stars > 0 || look.moon > 0, look.backdrop ? look.backdrop->texture() : nullptr};
    if (version != version_) choose(version);
    const Ogre::Vector4 turned(look.cloudsTurned / 180, look.stars, look.moonAge, 0);
    sheet_.pass().getVertexProgramParameters()->setNamedConstant("turned", turned);
    const Ogre::GpuProgramParametersSharedPtr values = sheet_.pass().getFragmentProgramParameters();
    values->setNamedConstant("zenith", colour(look.zenith, look.fog));
    values->setNamedConstant("sunAt", direction(look.sunDirection, look.sun));
    values->setNamedConstant("moonAt", direction(look.moonDirection, look.moon));
    values->setNamedConstant("cloudLight", colour(look.cloudLight, look.clouds));
    values->setNamedConstant("cloudShade", colour(look.cloudShade, look.overcast));
    values->setNamedConstant("turned", turned);
    if (!look.backdrop) return true;
    const Color tint = look.backdrop->color();
    values->setNamedConstant("tint", Ogre::Vector4(tint.r * tint.r, tint.g * tint.g, tint.b * tint.b, 1));
    return true;
  }

  EffectMesh sheet_;
  Asset<Texture> clouds_;
  Version version_;
};

std::unique_ptr<SkyBall> ball;
const bool turns[] = {
    at(Turn::opened, 20, [](float) { ball = std::make_unique<SkyBall>(); }),
    at(Turn::closing, 20, [](float) { ball.reset(); }),
};

}  // namespace
}  // namespace platform::drawing
