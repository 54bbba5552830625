// Where rain meets the ground, a platform or a roof, little crowns spring up.
#include "platform/atmosphere/RainOcclusion.h"
#include "platform/atmosphere/SkyParameters.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/ShadersInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* splashVertex =
#include "platform/atmosphere/shaders/splash.vert"
    ;
constexpr const char* splashFragment =
#include "platform/atmosphere/shaders/splash.frag"
    ;
constexpr int mostSplashes = 1400;
constexpr float square = 13;  // metres

class Splashes {
 public:
  Splashes() : sheet_("splashes", scatteredSquares(mostSplashes), Ogre::RENDER_QUEUE_6 + 4) {
    sheet_.pass().setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    setShader(sheet_.pass(), {"splash", splashVertex, splashFragment, {}});
    sheet_.prepare = [this] { return prepare(); };
  }

 private:
  bool prepare() {
    const SkyParameters& look = skyParameters();
    const Ref<Camera> camera = Camera::main();
    const int splashes = int(float(mostSplashes) * look.rain);
    if (splashes <= 0 || !camera) return false;
    if (const Ogre::TexturePtr cover = currentCover(); cover != cover_)
      bindCover(sheet_.pass(), cover_ = cover, CoverUse::heights);
    if (!cover_) return false;
    sheet_.limit(std::size_t(splashes) * 6);

    const Vector3 ahead = camera->object().forward() * (square * 0.4f);
    const Ogre::Vector3 middle = toOgre(camera->object().position() + ahead);
    sheet_.pass().getVertexProgramParameters()->setNamedConstant("middle",
                                                                 Ogre::Vector4(middle.x, middle.y, middle.z, square));
    const Vector3 light = look.fallLight * 0.9f;
    sheet_.pass().getFragmentProgramParameters()->setNamedConstant("colour",
                                                                   Ogre::Vector4(light.x, light.y, light.z, 0.6f));
    return true;
  }

  EffectMesh sheet_;
  Ogre::TexturePtr cover_;
};

std::unique_ptr<Splashes> splashes;
const bool turns[] = {
    at(Turn::opened, 20, [](float) { splashes = std::make_unique<Splashes>(); }),
    at(Turn::closing, 20, [](float) { splashes.reset(); }),
};

}  // namespace
}  // namespace platform::drawing
