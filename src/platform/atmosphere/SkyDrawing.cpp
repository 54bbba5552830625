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

class SkyBox {
 public:
  SkyBox() : sheet_("sky", corners(), sides(), Ogre::RENDER_QUEUE_MAIN + 5) {
    Ogre::Pass& pass = sheet_.pass();
    setShader(pass, {"sky", skyVertex, skyFragment, {}});
    Ogre::TextureUnitState& state = *pass.createTextureUnitState();
    state.setTextureAddressingMode(Ogre::TextureUnitState::TAM_WRAP, Ogre::TextureUnitState::TAM_CLAMP,
                                   Ogre::TextureUnitState::TAM_CLAMP);
    clouds_ = Asset<Texture>::load("sky/clouds.png");
    if (clouds_) state.setTexture(onCard(*clouds_));
    pass.getFragmentProgramParameters()->setNamedConstant("clouds", 0);
    sheet_.prepare = [this] { return prepare(); };
  }

 private:
  static std::vector<Ogre::Vector4> corners() {
    std::vector<Ogre::Vector4> all;
    for (int i = 0; i < 8; ++i) all.push_back({i & 1 ? 9.f : -9.f, i & 2 ? 9.f : -9.f, i & 4 ? 9.f : -9.f, 1});
    return all;
  }
  static std::vector<std::uint16_t> sides() {
    return {0, 1, 3, 0, 3, 2, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4, 2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 3, 7, 1, 7, 5};
  }

  bool prepare() {
    const SkyLook& look = skyLook();
    if (!look.shown) return false;
    const Ogre::GpuProgramParametersSharedPtr values = sheet_.pass().getFragmentProgramParameters();
    values->setNamedConstant("zenith", colour(look.zenith, look.fog));
    values->setNamedConstant("sunAt", direction(look.sunTowards, look.sun));
    values->setNamedConstant("moonAt", direction(look.moonTowards, look.moon));
    values->setNamedConstant("cloudLight", colour(look.cloudLight, look.clouds));
    values->setNamedConstant("cloudShade", colour(look.cloudShade, look.overcast));
    values->setNamedConstant("turned", Ogre::Vector4(look.cloudsTurned / 180, look.stars, look.moonAge, 0));
    return true;
  }

  Sheet sheet_;
  Asset<Texture> clouds_;
};

std::unique_ptr<SkyBox> box;
const bool turns[] = {
    at(Turn::opened, 20, [](float) { box = std::make_unique<SkyBox>(); }),
    at(Turn::closing, 20, [](float) { box.reset(); }),
};

}  // namespace
}  // namespace platform::drawing
