// Draws the sky dome behind everything else.
#include "platform/atmosphere/EffectMesh.h"
#include "platform/atmosphere/SkyParameters.h"
#include "platform/drawing/gpu/ConvertInternal.h"
#include "platform/drawing/gpu/GpuMeshesInternal.h"
#include "platform/drawing/gpu/GpuTexturesInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/passes/DisplayInternal.h"

namespace platform::drawing {
namespace {

// The included file has to hold a string literal, since its text becomes the initialiser. The
// include needs a line of its own, which is why the semicolon stands below it.
constexpr const char* skyVertex =
#include "platform/atmosphere/shaders/sky.vert"
    ;
constexpr const char* skyFragment =
#include "platform/atmosphere/shaders/sky.frag"
    ;

Ogre::Vector4 colour(Vector3 c, float last) { return {c.x, c.y, c.z, last}; }
// OGRE's z points backwards, so z changes sign here as it does for the vertices of the dome; the
// two must agree, or sun and moon stand on the wrong side. The fourth number carries how visible
// the body is.
Ogre::Vector4 direction(Vector3 d, float last) { return {d.x, d.y, -d.z, last}; }

// How the picture of the clouds lies on the sky: 1 or mirrored, -1; the inverse of its height; how far the clouds
// gather in banks, and on which side, in radians. 0 gives the picture as it is.
Ogre::Vector4 arranged(float cloudLayout) {
  if (cloudLayout == 0) return {1, 1, 0, 0};
  // Draws several unrelated values from one number by keeping the fraction of its multiples. A
  // layout of 0.3 gives 0.6, 0.1 and 0.3 for the factors 2, 7 and 31: mirrored, 0.94 and 0.6 pi.
  const auto chance = [&](float times) { return std::fmod(cloudLayout * times, 1.0f); };
  return {chance(2) < 0.5f ? 1.0f : -1.0f, blend(0.9f, 1.3f, chance(7)), 1, 2 * pi * chance(31)};
}

Shader skyShader(bool night, bool backdrop) {
  Shader shader{"sky", skyVertex, skyFragment, {}};
  if (night) shader.defines.push_back("NIGHT");
  if (backdrop) shader.defines.push_back("BACKDROP");
  return shader;
}

class SkyDome final : public RenderModule {
 public:
  SkyDome() : mesh_("sky", dome(), Ogre::RENDER_QUEUE_MAIN + 5) {
    clouds_ = Asset<Texture>::load("landscape/sky/clouds.png");
    // Sets up the plain day variant so that the pass has a shader before the first draw. The
    // clouds must be loaded by then, because choose() binds them.
    choose({});
    mesh_.beforeDraw = [this] { return setUniforms(); };
  }

 private:
  static constexpr int columns = 32;
  // Rows lie close together from the horizon up to 46 degrees; a single band closes the dome above
  // that.
  static constexpr std::array<float, 10> heights{-90, -10, 0, 7, 14, 22, 30, 38, 46, 90};  // degrees

  // Each row has 33 vertices for 32 columns: the last repeats the first one's place but has a turn
  // of 2 instead of 0, so that a picture does not run backwards across the seam. Turns count in
  // half circles from straight ahead, and 0.5 is to the right.
  static EffectGeometry dome() {
    EffectGeometry made;
    for (float height : heights)
      for (int column = 0; column <= columns; ++column) {
        const float turn = float(column) / columns * 2, up = height * toRadians;
        made.vertices.push_back(
            {std::sin(turn * pi) * std::cos(up), std::sin(up), -std::cos(turn * pi) * std::cos(up), turn});
      }
    for (int row = 0; row + 1 < int(heights.size()); ++row)
      for (int column = 0; column < columns; ++column)
        for (int corner : {0, 1, columns + 2, 0, columns + 2, columns + 1})
          made.indices.push_back(std::uint16_t(row * (columns + 1) + column + corner));
    return made;
  }

  // The shader variant; by day it skips the stars and the moon.
  struct Variant {
    bool night = false;
    Asset<Texture> backdrop;
    // Includes the backdrop's texture, so a new picture is bound even if the shader stays the
    // same.
    bool operator==(const Variant&) const = default;
  };

  void choose(const Variant& variant) {
    variant_ = variant;
    setShader(mesh_.pass(), skyShader(variant.night, bool(variant.backdrop)));
    // The variants do not all have the same uniforms, and OGRE throws on an unknown name without
    // this.
    mesh_.pass().getFragmentProgramParameters()->setIgnoreMissingParams(true);
    // Units are numbered by their count, so the former ones must go before textures are bound
    // again.
    mesh_.pass().removeAllTextureUnitStates();
    if (clouds_) bindTexture("clouds", *clouds_);
    if (variant.backdrop) bindTexture("backdrop", *variant.backdrop);
  }

  void bindTexture(const char* name, const Texture& texture) {
    // Reads the count before the new unit is created, which makes it that unit's index. The clouds
    // get 0 and the backdrop 1, or 0 if there are no clouds.
    mesh_.pass().getFragmentProgramParameters()->setNamedConstant(name, int(mesh_.pass().getNumTextureUnitStates()));
    Ogre::TextureUnitState& state = *mesh_.pass().createTextureUnitState();
    // Wraps around the horizon, but clamps in height so that the upper edge does not bleed into
    // the lower.
    state.setTextureAddressingMode(Ogre::TextureUnitState::TAM_WRAP, Ogre::TextureUnitState::TAM_CLAMP,
                                   Ogre::TextureUnitState::TAM_CLAMP);
    state.setTexture(gpu(texture));
  }

  bool setUniforms() {
    const SkyParameters& sky = skyParameters();
    if (!sky.shown) return false;
    const Variant variant{sky.stars > 0 || sky.moon > 0, sky.backdrop ? sky.backdrop->texture() : nullptr};
    // Comes before the parameters are fetched below, as choose() may put another shader in the
    // pass.
    if (variant != variant_) choose(variant);
    // Degrees become half circles, the unit of the dome's turn: 90 gives 0.5.
    const Ogre::Vector4 cloudsAndNight(sky.cloudRotation / 180, sky.stars, sky.moonAge, 0);
    const Ogre::GpuProgramParametersSharedPtr places = mesh_.pass().getVertexProgramParameters();
    places->setNamedConstant("cloudsAndNight", cloudsAndNight);
    places->setNamedConstant("cloudLayout", arranged(sky.cloudLayout));
    const Ogre::GpuProgramParametersSharedPtr values = mesh_.pass().getFragmentProgramParameters();
    values->setNamedConstant("zenith", colour(sky.zenith, sky.fog));
    values->setNamedConstant("sunAt", direction(sky.sunDirection, sky.sun));
    values->setNamedConstant("moonAt", direction(sky.moonDirection, sky.moon));
    values->setNamedConstant("cloudLight", colour(sky.cloudLight, sky.clouds));
    values->setNamedConstant("cloudShade", colour(sky.cloudShade, sky.overcast));
    values->setNamedConstant("cloudsAndNight", cloudsAndNight);
    values->setNamedConstant("cloudLayout", arranged(sky.cloudLayout));
    if (!sky.backdrop) return true;
    const Color tint = sky.backdrop->color();
    // Squares each channel, so 0.5 arrives as 0.25; the material's alpha is not used.
    values->setNamedConstant("tint", Ogre::Vector4(tint.r * tint.r, tint.g * tint.g, tint.b * tint.b, 1));
    return true;
  }

  EffectMesh mesh_;
  Asset<Texture> clouds_;
  Variant variant_;
};

}  // namespace

// Every combination that setUniforms() can choose; a new define in skyShader() needs its
// combinations here too.
std::vector<Shader> skyShaders() {
  return {skyShader(false, false), skyShader(true, false), skyShader(false, true), skyShader(true, true)};
}

std::unique_ptr<RenderModule> makeSkyRenderer() { return std::make_unique<SkyDome>(); }

}  // namespace platform::drawing
