// The splashes where rain hits the ground, a platform or a roof.
#include "platform/atmosphere/RainOcclusion.h"
#include "platform/atmosphere/SkyParameters.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/DisplayInternal.h"
#include "platform/drawing/passes/RenderSpaceInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* splashVertex =
#include "platform/atmosphere/shaders/splash.vert"
    ;
constexpr const char* splashFragment =
#include "platform/atmosphere/shaders/splash.frag"
    ;
// The mesh is built once for this many; the rain decides how many of them are drawn.
constexpr int maxSplashes = 1400;
constexpr float square = 13;  // side of the area ahead of the camera, in metres

class Splashes final : public RenderModule {
 public:
  Splashes() : mesh_("splashes", randomQuads(maxSplashes), Ogre::RENDER_QUEUE_6 + 4) {
    mesh_.pass().setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    setShader(mesh_.pass(), {"splash", splashVertex, splashFragment, {}});
    mesh_.beforeDraw = [this] { return setUniforms(); };
  }

 private:
  bool setUniforms() {
    const SkyParameters& sky = skyParameters();
    const Ref<Camera> camera = Camera::main();
    // Half the full rain gives 700 splashes, or 4200 indices at six for each quad. The mesh has no
    // more than maxSplashes, so this relies on a rain of at most 1. Rain too light for one whole
    // splash draws nothing.
    const int splashes = int(float(maxSplashes) * sky.rain);
    if (splashes <= 0 || !camera) return false;
    // The map can be replaced between frames, so it is compared each time and bound only when it
    // differs. Without a map there are no splashes, as nothing would tell where the rain lands.
    if (const Ogre::TexturePtr occlusion = rainOcclusionMap(); occlusion != occlusion_)
      bindRainOcclusion(mesh_.pass(), occlusion_ = occlusion, OcclusionSampler::depth);
    if (!occlusion_) return false;
    mesh_.setIndexCount(std::size_t(splashes) * 6);

    // Moves the centre 5.2 metres along the view, which spends most of the 13-metre area on what
    // the camera sees. The offset is a direction, so it is added after the position has been
    // brought into render space.
    const Vector3 ahead = camera->object().forward() * (square * 0.4f);
    const Ogre::Vector3 centre = toOgre(toRenderSpace(camera->object().position()) + ahead);
    mesh_.pass().getVertexProgramParameters()->setNamedConstant("centre",
                                                                Ogre::Vector4(centre.x, centre.y, centre.z, square));
    // The splashes are slightly darker than the falling drops and partly transparent, with an
    // alpha of 0.6.
    const Vector3 light = sky.precipitationLight * 0.9f;
    mesh_.pass().getFragmentProgramParameters()->setNamedConstant("colour",
                                                                  Ogre::Vector4(light.x, light.y, light.z, 0.6f));
    return true;
  }

  EffectMesh mesh_;
  Ogre::TexturePtr occlusion_;
};

}  // namespace

std::unique_ptr<RenderModule> makeSplashRenderer() { return std::make_unique<Splashes>(); }

}  // namespace platform::drawing
