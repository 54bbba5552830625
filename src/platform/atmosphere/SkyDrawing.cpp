// Paints the sky where nothing else was drawn.
#include "platform/atmosphere/Sheet.h"
#include "platform/atmosphere/SkyLook.h"
#include "platform/drawing/Card.h"
#include "platform/drawing/Convert.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/Shaders.h"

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
  SkyBall() : sheet_("sky", points(), corners(), Ogre::RENDER_QUEUE_MAIN + 5) {
    setNight(false);
    Ogre::TextureUnitState& state = *sheet_.pass().createTextureUnitState();
    state.setTextureAddressingMode(Ogre::TextureUnitState::TAM_WRAP, Ogre::TextureUnitState::TAM_CLAMP,
                                   Ogre::TextureUnitState::TAM_CLAMP);
    clouds_ = Asset<Texture>::load("sky/clouds.png");
    if (clouds_) state.setTexture(onCard(*clouds_));
    sheet_.prepare = [this] { return prepare(); };
  }

 private:
  static constexpr int columns = 32;
  static constexpr std::array<float, 10> heights{-90, -10, 0, 7, 14, 22, 30, 38, 46, 90};  // degrees

  static std::vector<Ogre::Vector4> points() {
    std::vector<Ogre::Vector4> all;
    for (float height : heights)
      for (int column = 0; column <= columns; ++column) {
        const float turn = float(column) / columns * 2, up = height * toRadians;
        all.push_back({std::sin(turn * pi) * std::cos(up), std::sin(up), -std::cos(turn * pi) * std::cos(up), turn});
      }
    return all;
  }
  static std::vector<std::uint16_t> corners() {
    std::vector<std::uint16_t> all;
    for (int row = 0; row + 1 < int(heights.size()); ++row)
      for (int column = 0; column < columns; ++column)
        for (int corner : {0, 1, columns + 2, 0, columns + 2, columns + 1})
          all.push_back(std::uint16_t(row * (columns + 1) + column + corner));
    return all;
  }

  void setNight(bool night) {
    night_ = night;
    Shader shader{"sky", skyVertex, skyFragment, {}};
    if (night) shader.words.push_back("NIGHT");
    setShader(sheet_.pass(), shader);
    sheet_.pass().getFragmentProgramParameters()->setNamedConstant("clouds", 0);
    sheet_.pass().getFragmentProgramParameters()->setIgnoreMissingParams(true);
  }

  bool prepare() {
    const SkyLook& look = skyLook();
    if (!look.shown) return false;
    if (const bool night = look.stars > 0 || look.moon > 0; night != night_) setNight(night);
    const Ogre::Vector4 turned(look.cloudsTurned / 180, look.stars, look.moonAge, 0);
    sheet_.pass().getVertexProgramParameters()->setNamedConstant("turned", turned);
    const Ogre::GpuProgramParametersSharedPtr values = sheet_.pass().getFragmentProgramParameters();
    values->setNamedConstant("zenith", colour(look.zenith, look.fog));
    values->setNamedConstant("sunAt", direction(look.sunTowards, look.sun));
    values->setNamedConstant("moonAt", direction(look.moonTowards, look.moon));
    values->setNamedConstant("cloudLight", colour(look.cloudLight, look.clouds));
    values->setNamedConstant("cloudShade", colour(look.cloudShade, look.overcast));
    values->setNamedConstant("turned", turned);
    return true;
  }

  Sheet sheet_;
  Asset<Texture> clouds_;
  bool night_ = false;
};

std::unique_ptr<SkyBall> ball;
const bool turns[] = {
    at(Turn::opened, 20, [](float) { ball = std::make_unique<SkyBall>(); }),
    at(Turn::closing, 20, [](float) { ball.reset(); }),
};

}  // namespace
}  // namespace platform::drawing
