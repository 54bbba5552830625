/*
 * Makes OGRE materials out of the game's Material objects, one for each ShaderVariant that is
 * asked for. surface() leads to the GpuMaterial behind a material's handle; its get() compares
 * remembered versions with the present ones, then sets new values, throws the OGRE materials away
 * or keeps them, and makes what is missing. The counters at the top are shared by all materials:
 * renewSurfaces() and setSurroundings() only raise them, and each material reacts when it is next
 * drawn.
 */
#include "platform/drawing/GpuMaterialsInternal.h"

#include "platform/drawing/ConvertInternal.h"
#include "platform/drawing/DisplayInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ShadersInternal.h"
#include "platform/drawing/SkinnedBatcherInternal.h"

namespace platform::drawing {
namespace {

// The included file is the initializer itself, so its content has to be a C++ string literal.
constexpr const char* surfaceVertex =
#include "platform/drawing/shaders/surface.vert"
    ;
constexpr const char* surfaceFragment =
#include "platform/drawing/shaders/surface.frag"
    ;
constexpr const char* shadowFragment =
#include "platform/drawing/shaders/shadow.frag"
    ;

// Each GpuMaterial keeps the value it was built with, and a difference makes it rebuild at its
// next use.
int renewals = 0;
bool lampsShine = false, weatherLies = false;
int surroundings = 0;  // rises when one of these changes

// To compile the shaders of everything in one frame would make the game stumble at dusk and when rain begins. So the
// surfaces follow one after the other; only a picture that somebody asks for has to be complete.
int mayFollow = 0;
// A frame in which time passes lets one GpuMaterial follow; one of zero seconds lets practically
// all of them. The variable itself only serves to run the registration at the program's start.
const bool frames = at(Turn::beforeFrame, 0, [](float seconds) { mayFollow = seconds > 0 ? 1 : 1 << 30; });

// The gloss here is a default, which a material's own number "gloss" overrides.
struct Traits {
  std::vector<std::string> words;
  float gloss = 0;
  bool twoSided = false;
};

// An unlisted name gets the gloss of "paint", but not its word MAY_BE_LEAF.
Traits traitsOf(const std::string& shader) {
  if (shader == "leaf") return {{"SWAYS", "TWO_SIDED"}, 0.05f, true};
  if (shader == "skin") return {{}, 0.35f};
  if (shader == "display") return {{}, 0.1f};
  if (shader == "ground") return {{"GROUND"}, 0.02f};
  if (shader == "glass") return {{"GLASS"}, 1.0f};
  if (shader == "water") return {{"GLASS", "WATER"}, 1.2f};
  if (shader == "flat") return {{"FLAT"}, 0, true};
  if (shader == "line") return {{"FLAT", "RIBBON"}, 0, true};
  if (shader == "paint") return {{"MAY_BE_LEAF"}, 0.12f};
  return {{}, 0.12f};
}

class GpuMaterial : public GpuResource {
 public:
  ~GpuMaterial() override { release(); }
  void release() override {
    // Whatever is made from now on reads the present lamps and weather, so an emptied material
    // counts as up to date and doesn't use up a turn of mayFollow.
    surroundings_ = surroundings;
    for (Ogre::MaterialPtr& each : materials_) {
      // The manager holds a pointer of its own, so resetting ours alone would leave the material
      // alive there.
      if (each) Ogre::MaterialManager::getSingleton().remove(each);
      each.reset();
    }
  }

  const Ogre::MaterialPtr& get(const Material& source, ShaderVariant use) {
    // Both fields start at -1, so the first call always refreshes.
    if (version_ != source.version() || renewals_ != renewals) {
      refresh(source);
      version_ = source.version();
      renewals_ = renewals;
    }
    // When the turns of this frame are used up, the old look is drawn on and the next frame tries
    // again. One turn covers all variants of this material.
    if (surroundings_ != surroundings && mayFollow > 0) {
      --mayFollow;
      release();
    }
    Ogre::MaterialPtr& material = materials_[std::size_t(use.number())];
    if (!material) material = make(source, use);
    return material;
  }

 private:
  // Colours and offsets change every frame somewhere; anything else is rare, and then the material is made anew.
  void refresh(const Material& source) {
    const std::string build = buildOf(source);
    // get() stores the new renewals_ only after this method, so the comparison still sees the old
    // one.
    if (build != build_ || renewals_ != renewals) release();
    build_ = build;
    for (const Ogre::MaterialPtr& each : materials_)
      if (each) setValues(source, *each->getTechnique(0)->getPass(0));
  }

  // Describes what needs a new material when it changes. Of the colour only the step below full
  // alpha counts: fading from 0.8 to 0.5 just sets new values, while going from 1 to 0.5 rebuilds.
  static std::string buildOf(const Material& source) {
    std::string build = source.shader() + (source.color().a < 1 ? " see-through" : "");
    build += " " + std::to_string(source.drawOrder());
    for (const char* name : {"_MainTex", "_EmissionMap"})
      if (const Asset<Texture> texture = source.texture(name))
        build += " " + std::to_string(std::size_t(texture.get())) + " " + std::to_string(texture->version());
    if (source.keyword("_EMISSION")) build += " glows";
    return build;
  }

  Ogre::MaterialPtr make(const Material& source, ShaderVariant use) const {
    // OGRE refuses a second material of the same name in a group, so a running number keeps the
    // names apart.
    static int number = 0;
    const Ogre::MaterialPtr material =
        Ogre::MaterialManager::getSingleton().create("surface " + std::to_string(++number), Ogre::RGN_INTERNAL);
    const Traits traits = traitsOf(source.shader());
    // A mesh without places in a picture gets neither picture nor glow picture, whatever the
    // material holds.
    const Ogre::TexturePtr picture = use.textured ? pictureOf(source.texture()) : nullptr;
    const Ogre::TexturePtr glow =
        picture && source.keyword("_EMISSION") ? pictureOf(source.texture("_EmissionMap")) : nullptr;

    Shader shader{"surface", surfaceVertex, surfaceFragment, traits.words};
    addBones(shader, use);
    if (picture) shader.words.push_back("PICTURE");
    if (glow) shader.words.push_back("GLOW_PICTURE");
    if (use.strewn) shader.words.push_back("STREWN");
    // Whether this picture exists is built into the shader, and the texture into the pass. That is
    // why a change of it needs renewSurfaces().
    const Ogre::TexturePtr shadows = Ogre::TextureManager::getSingleton().getByName(shadowPicture, Ogre::RGN_INTERNAL);
    if (!use.receivesShadow || !shadows) shader.words.push_back("UNSHADED");
    if (lampsShine) shader.words.push_back("LAMPS");
    if (weatherLies) shader.words.push_back("WEATHERED");
    if (qualityLevel().samples > 0) shader.words.push_back("SOFT");

    Ogre::Pass& pass = *material->getTechnique(0)->getPass(0);
    if (traits.twoSided) pass.setCullingMode(Ogre::CULL_NONE);
    // Depth is still tested but no longer written, so a see-through surface doesn't cut away what
    // is drawn behind it later.
    if (source.drawOrder() >= 3000) {
      pass.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
      pass.setDepthWriteEnabled(false);
    }
    // Comes before the textures and values, because those are set as constants on the programs
    // that this attaches.
    setShader(pass, shader);
    addTextures(pass, shadows, picture, glow, pictureOf(source.texture("_DetailTex")));
    addFigures(pass, use);
    setValues(source, pass);
    addShadowTechnique(*material, use, traits);
    material->load();
    return material;
  }

  static void addBones(Shader& shader, ShaderVariant use) {
    if (use.bends != Skinning::none) shader.words.push_back(use.bends == Skinning::rigid ? "BONES 1" : "BONES 4");
  }

  static void addFigures(Ogre::Pass& pass, ShaderVariant use) {
    if (use.bends == Skinning::none) return;
    // The count before the new unit is added is that unit's index.
    const int unit = pass.getNumTextureUnitStates();
    Ogre::TextureUnitState& state = *pass.createTextureUnitState();
    state.setTexture(SkinnedBatcher::all().texture());
    // The vertex shader reads stored figures here, and filtering would mix those of neighbouring
    // texels.
    state.setTextureFiltering(Ogre::TFO_NONE);
    pass.getVertexProgramParameters()->setNamedConstant("figures", unit);
  }

  static Ogre::TexturePtr pictureOf(const Asset<Texture>& texture) { return texture ? gpu(*texture) : nullptr; }

  static void addTextures(Ogre::Pass& pass, const Ogre::TexturePtr& shadows, const Ogre::TexturePtr& picture,
                          const Ogre::TexturePtr& glow, const Ogre::TexturePtr& grain) {
    // Ties the sampler's name to the next free unit, so the numbers close up when a texture is
    // missing: with shadows, grain and picture they are 0, 1 and 2, without grain the picture gets
    // 1.
    const auto add = [&](const char* name, const Ogre::TexturePtr& texture) -> Ogre::TextureUnitState& {
      pass.getFragmentProgramParameters()->setNamedConstant(name, int(pass.getNumTextureUnitStates()));
      Ogre::TextureUnitState& state = *pass.createTextureUnitState();
      state.setTexture(texture);
      return state;
    };
    if (shadows) {
      Ogre::TextureUnitState& state = add("shadows", shadows);
      state.setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
      state.setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
      // The sampler then returns the outcome of the depth comparison instead of the depth, and
      // linear filtering mixes neighbouring outcomes into a softer edge.
      state.setTextureCompareEnabled(true);
      state.setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
    }
    if (grain) add("grain", grain).setTextureFiltering(Ogre::TFO_TRILINEAR);
    if (picture) {
      Ogre::TextureUnitState& state = add("picture", picture);
      state.setTextureFiltering(grain ? Ogre::TFO_TRILINEAR : Ogre::TFO_ANISOTROPIC);
      state.setTextureAnisotropy(grain ? 1 : 4);  // liveries are mostly seen along the train
    }
    if (glow) add("glowPicture", glow).setTextureFiltering(Ogre::TFO_BILINEAR);
  }

  static void setValues(const Material& source, Ogre::Pass& pass) {
    // Colours are squared as a cheap step from gamma to linear light, so 0.5 becomes 0.25; alpha
    // stays as it is.
    const auto squared = [](Color c) { return Ogre::Vector4(c.r * c.r, c.g * c.g, c.b * c.b, c.a); };
    const Ogre::GpuProgramParametersSharedPtr fragment = pass.getFragmentProgramParameters();
    // Not every variant's shader has all these constants, and OGRE would throw for a missing one.
    fragment->setIgnoreMissingParams(true);
    fragment->setNamedConstant("tint", squared(source.color()));
    const bool glows = source.keyword("_EMISSION");
    const float strength = source.has("glow") ? source.number("glow") : 2.5f;
    fragment->setNamedConstant("glow",
                               glows ? squared(source.color("_EmissionColor")) * strength : Ogre::Vector4::ZERO);
    const float gloss = source.has("gloss") ? source.number("gloss") : traitsOf(source.shader()).gloss;
    fragment->setNamedConstant("surface", Ogre::Vector4(gloss, 0, 0, 0));
    const Ogre::GpuProgramParametersSharedPtr vertex = pass.getVertexProgramParameters();
    vertex->setIgnoreMissingParams(true);
    vertex->setNamedConstant("pictureOffset", Ogre::Vector4(source.offset().x, source.offset().y, 0, 0));
  }

  // Uses the surface's vertex shader with the same bones, so that a shadow follows the pose of its
  // figure.
  static void addShadowTechnique(Ogre::Material& material, ShaderVariant use, const Traits& traits) {
    Ogre::Technique& technique = *material.createTechnique();
    technique.setSchemeName(shadowScheme);
    Ogre::Pass& pass = *technique.createPass();
    pass.setColourWriteEnabled(false);
    pass.setDepthBias(0, -0.5f);  // away from the sun
    if (traits.twoSided) pass.setCullingMode(Ogre::CULL_NONE);
    Shader shader{"shadow", surfaceVertex, shadowFragment, {"SHADOW"}};
    addBones(shader, use);
    setShader(pass, shader);
    addFigures(pass, use);
  }

  // One place for each ShaderVariant::number(), whose largest value is 2 + 3 + 6 + 12 = 23.
  std::array<Ogre::MaterialPtr, 24> materials_;
  std::string build_;
  int version_ = -1, renewals_ = -1, surroundings_ = -1;
};

}  // namespace

// The reference leads into the GpuMaterial's own array, where a later release() empties it;
// whoever keeps the material longer has to copy the pointer.
const Ogre::MaterialPtr& surface(const Material& material, ShaderVariant use) {
  return gpuResource<GpuMaterial>(material.gpu).get(material, use);
}

void renewSurfaces() { ++renewals; }

void setSurroundings(bool lamps, bool weather) {
  // Compares before storing, so calling this every frame with the same values costs no rebuild.
  if (lamps != lampsShine || weather != weatherLies) ++surroundings;
  lampsShine = lamps;
  weatherLies = weather;
}

}  // namespace platform::drawing
