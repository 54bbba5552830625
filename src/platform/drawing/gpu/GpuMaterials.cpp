/*
 * Builds OGRE materials on demand from a material's shader name, textures and numbers, and keeps
 * them until something that shaped them changes. A draw asks gpu() for a variant; the material's
 * GpuMaterial first compares its state with what it was built from, then returns the stored
 * variant or builds it. Building looks up the textures, narrows the variant to those that exist,
 * composes the shader's defines, and then binds textures and uniforms. setShaderFeatures() has to
 * run once a frame, since it advances the frame counter and refills the budgets that these checks
 * rely on. surfaceShaders() composes its list with the same functions, so it matches what drawing
 * asks for.
 */
#include "platform/drawing/Quality.h"
#include "platform/drawing/gpu/GpuMaterialsInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"
#include "platform/drawing/models/Ballast.h"
#include "platform/drawing/models/Foliage.h"

namespace platform::drawing {
namespace {

// The included file supplies the initialiser, so it has to consist of a string literal.
constexpr const char* surfaceVertex =
#include "platform/drawing/shaders/surface.vert"
    ;
constexpr const char* surfaceFragment =
#include "platform/drawing/shaders/surface.frag"
    ;
constexpr const char* shadowFragment =
#include "platform/drawing/shaders/shadow.frag"
    ;

// What colour shaders are built with now. Each GpuMaterial remembers the value it last adopted and
// compares it with this one.
ShaderFeatures features;
int rebuildsLeft = 0;        // in this frame
int textureUploadsLeft = 0;  // in this frame
// While true, isReadyToDraw() holds nothing back. It starts so, until setShaderFeatures() says
// otherwise.
bool waitsForTextures = true;
int generation = 0;  // see invalidateMaterials()

// What a shader's name stands for.
struct Traits {
  std::vector<std::string> defines;
  // Used where the material has no number "gloss" of its own.
  float gloss = 0;
  // Turns culling off in the pass. It is separate from the define TWO_SIDED, which "impostor",
  // "flat" and "line" go without.
  bool twoSided = false;
};

// Names that aren't listed, "lamp" among them, get the last line: no defines and the gloss of
// paint.
Traits traitsOf(const std::string& shader) {
  if (shader == "paint") return {{"CODED_ALPHA"}, 0.12f};
  if (shader == "plant") return {{"CODED_ALPHA", "SWAYS", "FOLIAGE", "TWO_SIDED"}, 0.05f, true};
  if (shader == "leaf") return {{"LEAF", "SWAYS", "FOLIAGE", "TWO_SIDED"}, 0.05f, true};
  if (shader == "impostor") return {{"IMPOSTOR"}, 0, true};
  if (shader == "skin") return {{"METAL_MASK", "CODED_ALPHA"}, 0.1f};
  if (shader == "display") return {{}, 0.1f};
  if (shader == "ground") return {{"GROUND"}, 0.02f};
  if (shader == "glass") return {{"GLASS"}, 1.0f};
  if (shader == "water") return {{"GLASS", "WATER"}, 1.2f};
  if (shader == "flat") return {{"UNLIT"}, 0, true};
  if (shader == "line") return {{"UNLIT", "RIBBON"}, 0, true};
  return {{}, 0.12f};
}

bool hasFoliage(const std::string& shader) { return std::ranges::count(traitsOf(shader).defines, "FOLIAGE") > 0; }

// Only scenery has ballast, and crowns in the distance. People and vehicles are spared the test.
bool hasBallast(const std::string& shader, Skinning skinning) {
  return shader == "paint" && (skinning == Skinning::none || skinning == Skinning::perInstance);
}

// Null if no texture of that name exists, which callers take to mean that the feature is off.
Ogre::TexturePtr sharedTexture(const char* name) {
  return Ogre::TextureManager::getSingleton().getByName(name, Ogre::RGN_INTERNAL);
}

Ogre::TexturePtr textureOf(const Material& material, const char* property) {
  const Asset<Texture> texture = material.texture(property);
  return texture ? gpu(*texture) : nullptr;
}

// The sampler gets the index of the unit that is about to be made, so the count must be read
// before the unit is created: with two units present, it is set to 2. Missing parameters are
// ignored because a shader variant may have no use for a sampler.
Ogre::TextureUnitState& bindTexture(Ogre::Pass& pass, Ogre::GpuProgramParameters& parameters, const char* sampler,
                                    const Ogre::TexturePtr& texture) {
  parameters.setIgnoreMissingParams(true);
  parameters.setNamedConstant(sampler, int(pass.getNumTextureUnitStates()));
  Ogre::TextureUnitState& unit = *pass.createTextureUnitState();
  unit.setTexture(texture);
  return unit;
}

// Ground, track and liveries are mostly seen at a grazing angle. A software renderer filters in the shader instead.
void filterAnisotropically(Ogre::TextureUnitState& unit) {
  unit.setTextureFiltering(isSoftwareRenderer() ? Ogre::TFO_TRILINEAR : Ogre::TFO_ANISOTROPIC);
  unit.setTextureAnisotropy(isSoftwareRenderer() ? 1 : 4);
}

// One way in which a surface shader is used. The variant has `textured` and `receivesShadow` only where the texture and
// the shadow map exist.
struct Use {
  std::string shader;
  ShaderVariant variant;
  bool emissionMap = false;
};

Shader withSkinning(Shader shader, Skinning skinning) {
  // Indexed by Skinning, so the order must follow that enum. Crowd and caster reuse the entries of
  // blended and perInstance, and the extra define below tells them apart: a crowd gets "BONES 4"
  // and "CROWD".
  static constexpr const char* defines[] = {"", "BONES 0", "BONES 1", "BONES 4", "SCATTERED", "BONES 4", "BONES 0"};
  if (skinning != Skinning::none) shader.defines.push_back(defines[int(skinning)]);
  if (skinning == Skinning::crowd) shader.defines.push_back("CROWD");
  if (skinning == Skinning::caster) shader.defines.push_back("CASTER");
  return shader;
}

// The parameter hides the global of the same name, so that surfaceShaders() can ask for conditions
// other than the current ones. As an example, a textured "skin" with soft shadows, lights and
// weather gets METAL_MASK, CODED_ALPHA, TEXTURED, SHADOW_TAPS 4, LIGHTS and WEATHER on a hardware
// renderer.
Shader colourShader(const Use& use, ShaderFeatures features) {
  Shader shader{"surface", surfaceVertex, surfaceFragment, traitsOf(use.shader).defines};
  const auto has = [&](const char* define) { return std::ranges::count(shader.defines, define) > 0; };
  const bool ballast = hasBallast(use.shader, use.variant.skinning);
  if (use.variant.textured) shader.defines.push_back("TEXTURED");
  if (ballast) shader.defines.push_back("BALLAST");
  // Stands in for the anisotropic filter that filterAnisotropically() withholds from a software
  // renderer. The soft shadow setting also decides how many taps this takes.
  if (((use.variant.textured && !has("IMPOSTOR")) || ballast) && isSoftwareRenderer())
    shader.defines.push_back(features.softShadows ? "FILTER_TAPS 4" : "FILTER_TAPS 2");
  if (use.variant.crossFades) shader.defines.push_back("CROSS_FADES");
  if (use.emissionMap) shader.defines.push_back("EMISSION_MAP");
  // Unlit surfaces skip all three, so their shaders are the same by day, at night and in rain.
  if (!has("UNLIT")) {
    if (use.variant.receivesShadow) shader.defines.push_back(features.softShadows ? "SHADOW_TAPS 4" : "SHADOW_TAPS 1");
    if (features.lights) shader.defines.push_back("LIGHTS");
    if (features.weather && !has("GLASS")) shader.defines.push_back("WEATHER");
  }
  return withSkinning(shader, use.variant.skinning);
}

Shader shadowShader(Skinning skinning) {
  return withSkinning({"shadow", surfaceVertex, shadowFragment, {"DEPTH_ONLY"}}, skinning);
}

// What the game's models need.
std::vector<Use> usesInTheGame() {
  using enum Skinning;
  // Feeds surfaceShaders(). A combination that is absent here can still be drawn, as gpu() builds
  // whatever it is asked for, but its shader is not in that list.
  std::vector<Use> uses;
  // The variant is taken by value, so setting its skinning for each entry leaves the caller's
  // constant alone.
  const auto add = [&](const char* shader, std::initializer_list<Skinning> skinnings, ShaderVariant variant = {}) {
    for (const Skinning skinning : skinnings) {
      variant.skinning = skinning;
      uses.push_back({shader, variant});
    }
  };
  constexpr ShaderVariant textured{.textured = true}, indoors{.receivesShadow = false};
  add("paint", {none, perInstance, rigid, blended, crowd});
  add("skin", {none, perInstance, rigid}, textured);
  add("lamp", {perInstance, rigid});
  add("glass", {none, perInstance, rigid});
  add("leaf", {none, perInstance, rigid});
  add("flat", {none, perInstance, rigid});
  add("flat", {perInstance}, textured);
  add("line", {none});
  add("water", {none});
  add("ground", {none}, textured);
  add("plant", {scattered});
  add("impostor", {scattered}, textured);
  for (const char* scenery : {"paint", "glass", "leaf", "water"}) add(scenery, {none}, {.crossFades = true});
  add("skin", {none}, {.textured = true, .crossFades = true});
  // Vehicles, signals and people.
  for (const char* moving : {"paint", "glass", "lamp", "leaf", "flat"})
    add(moving, {perInstance, rigid}, {.crossFades = true});
  add("skin", {perInstance, rigid}, {.textured = true, .crossFades = true});
  add("paint", {blended, crowd}, {.crossFades = true});
  add("paint", {perInstance}, indoors);
  add("lamp", {perInstance}, indoors);
  add("display", {none});  // a name board at night
  add("display", {none}, {.crossFades = true});
  add("display", {rigid}, textured);  // a cab's dials, dark and lit
  // In order: rigid, receives shadow, textured, and with an emission map.
  uses.push_back({"display", {rigid, true, true}, true});
  return uses;
}

// The shader must be set first, because the sampler is a parameter of its vertex program. Plain
// and scattered vertices don't take their transform from the bone texture, so they go without it.
void setSkinnedShader(Ogre::Pass& pass, const Shader& shader, Skinning skinning) {
  setShader(pass, shader);
  if (skinning == Skinning::none || skinning == Skinning::scattered) return;
  // Texels hold numbers of separate matrices, which must not be blended with their neighbours.
  bindTexture(pass, *pass.getVertexProgramParameters(), "boneTexture", sharedTexture(boneTextureName))
      .setTextureFiltering(Ogre::TFO_NONE);
}

struct Textures {
  // Members are initialised in this order, and two depend on earlier ones: emission on base,
  // foliage on ballast. Keep base before emission and ballast before foliage.
  Ogre::TexturePtr base, emission, detail, ballast, foliage, shadowMap, lampMap;

  // A null member means that the feature is left out. Emission needs a base texture as well as its
  // keyword, so an untextured variant never has an emission map.
  Textures(const Material& source, ShaderVariant variant)
      : base(variant.textured ? textureOf(source, "_MainTex") : nullptr),
        emission(base && source.keyword("_EMISSION") ? textureOf(source, "_EmissionMap") : nullptr),
        detail(textureOf(source, "_DetailTex")),
        ballast(hasBallast(source.shader(), variant.skinning) ? gpu(*ballastPattern()) : nullptr),
        foliage(ballast || hasFoliage(source.shader()) ? gpu(*foliagePattern()) : nullptr),
        shadowMap(variant.receivesShadow ? sharedTexture(shadowMapName) : nullptr),
        lampMap(features.lights ? sharedTexture(lampMapName) : nullptr) {}

  // Needs the pass to have its shader already, as the samplers are set on the fragment program's
  // parameters.
  void bindTo(Ogre::Pass& pass) const {
    Ogre::GpuProgramParameters& fragment = *pass.getFragmentProgramParameters();
    if (shadowMap) {
      Ogre::TextureUnitState& unit = bindTexture(pass, fragment, "shadowMap", shadowMap);
      unit.setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
      unit.setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
      // The sampler compares depths itself and returns how much is lit; with linear filtering,
      // that softens the edge between neighbouring texels.
      unit.setTextureCompareEnabled(true);
      unit.setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
    }
    if (lampMap) {
      Ogre::TextureUnitState& unit = bindTexture(pass, fragment, "lampMap", lampMap);
      unit.setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
      unit.setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
    }
    if (foliage) bindTexture(pass, fragment, "foliagePattern", foliage).setTextureFiltering(Ogre::TFO_TRILINEAR);
    if (ballast) filterAnisotropically(bindTexture(pass, fragment, "ballastPattern", ballast));
    if (detail) filterAnisotropically(bindTexture(pass, fragment, "detailTexture", detail));
    if (base) {
      Ogre::TextureUnitState& unit = bindTexture(pass, fragment, "baseTexture", base);
      filterAnisotropically(unit);
      // With a detail texture, the base stops at its edge texels instead of repeating, while the
      // detail keeps OGRE's default of repeating.
      if (detail) unit.setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
    }
    if (emission) bindTexture(pass, fragment, "emissionTexture", emission).setTextureFiltering(Ogre::TFO_BILINEAR);
  }
};

// Runs when a pass is built and again when the material's version changes, so it must set values
// only and leave the shader and texture units alone.
void setUniforms(Ogre::Pass& pass, const Material& source) {
  // Squaring approximates the step from display to linear colour: 0.5 becomes 0.25. Alpha is
  // coverage, not light, and stays as it is.
  const auto linear = [](Color c) { return Ogre::Vector4(c.r * c.r, c.g * c.g, c.b * c.b, c.a); };
  const auto number = [&](const char* name, float otherwise) {
    return source.has(name) ? source.number(name) : otherwise;
  };
  // Without the keyword the glow is 0, which cancels any emission colour left on the material.
  const float glow = source.keyword("_EMISSION") ? number("glow", Material::defaultGlow) : 0;
  Ogre::GpuProgramParameters& fragment = *pass.getFragmentProgramParameters();
  fragment.setIgnoreMissingParams(true);
  fragment.setNamedConstant("tint", linear(source.color()));
  fragment.setNamedConstant("emission", linear(source.color("_EmissionColor")) * glow);
  fragment.setNamedConstant("materialGloss", number("gloss", traitsOf(source.shader()).gloss));
  fragment.setNamedConstant("materialPorous", number("porous", 0));
  fragment.setNamedConstant("materialWarm", number("warm", 0));
  Ogre::GpuProgramParameters& vertex = *pass.getVertexProgramParameters();
  vertex.setIgnoreMissingParams(true);
  vertex.setNamedConstant("uvOffset", Ogre::Vector4(source.offset().x, source.offset().y, number("ringSide", 1), 0));
}

void setUpColourPass(Ogre::Pass& pass, const Material& source, ShaderVariant variant) {
  const Textures textures(source, variant);
  // From here on the variant says what exists, not what was asked for. A textured variant of a
  // material without a texture is compiled without TEXTURED, so the shader never samples an
  // unbound unit.
  variant.textured = bool(textures.base);
  variant.receivesShadow = bool(textures.shadowMap);
  setSkinnedShader(pass, colourShader({source.shader(), variant, bool(textures.emission)}, features), variant.skinning);
  textures.bindTo(pass);
  setUniforms(pass, source);
  if (traitsOf(source.shader()).twoSided) pass.setCullingMode(Ogre::CULL_NONE);
  // Opaque surfaces are done. Transparent ones blend and don't write depth, so that they can't
  // hide other transparent surfaces drawn after them.
  if (source.drawOrder() < Material::transparentOrder) return;
  pass.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
  pass.setDepthWriteEnabled(false);
}

Ogre::MaterialPtr build(const Material& source, ShaderVariant variant) {
  // OGRE rejects a second material of the same name, so the number is never reused, even after a
  // release.
  static int count = 0;
  const Ogre::MaterialPtr material =
      Ogre::MaterialManager::getSingleton().create("surface " + std::to_string(++count), Ogre::RGN_INTERNAL);
  setUpColourPass(*material->getTechnique(0)->getPass(0), source, variant);
  material->load();
  return material;
}

// The state that needs a rebuild when it changes. Colours and numbers only need new uniforms.
struct Structure {
  std::string shader;
  bool transparent = false, emissionMap = false;
  // Compared by address and never dereferenced.
  std::array<Ogre::Texture*, 2> textures{};
  // The global counter starts at 0 and rises, so a default Structure differs from any real one and
  // the first update() takes the new state.
  int generation = -1;
  bool operator==(const Structure&) const = default;
};

Structure structureOf(const Material& source) {
  const Ogre::TexturePtr emission = textureOf(source, "_EmissionMap");
  return {source.shader(),
          source.drawOrder() >= Material::transparentOrder,
          emission && source.keyword("_EMISSION"),
          {textureOf(source, "_MainTex").get(), emission.get()},
          generation};
}

class GpuMaterial final : public GpuResource {
 public:
  ~GpuMaterial() override { release(); }

  // The slot belongs to the variant as requested, before setUpColourPass() narrows it. Rigid,
  // shadowed and textured without cross-fade is 8 * 2 + 2 + 1 = 19.
  const Ogre::MaterialPtr& get(const Material& source, ShaderVariant variant) {
    // Once a frame, so that a texture's new bitmap is uploaded, too.
    if (version_ != source.version() || checkedIn_ != frame) update(source);
    Ogre::MaterialPtr& material = variants_[std::size_t(variant.index())];
    if (!material) material = build(source, variant);
    return material;
  }

  // Shared by all materials and advanced by setShaderFeatures().
  static inline long long frame = 0;

 private:
  void update(const Material& source) {
    checkedIn_ = frame;
    const Structure structure = structureOf(source);
    // A changed structure is released at once and costs no budget, since || stops there. Changed
    // features spend one rebuild; with a budget of 1, the next such material finds 0, keeps the
    // variants it has and tries again in a later frame.
    if (structure != structure_ || (features_ != features && rebuildsLeft-- > 0)) release();
    structure_ = structure;
    if (version_ == source.version()) return;
    version_ = source.version();
    // After a release these are all null, and build() sets the uniforms itself.
    for (const Ogre::MaterialPtr& material : variants_)
      if (material) setUniforms(*material->getTechnique(0)->getPass(0), source);
  }

  // Notes the current features, with which the next get() will build. The manager holds its own
  // reference to each material, so dropping ours would not free it.
  void release() override {
    features_ = features;
    for (Ogre::MaterialPtr& material : variants_) {
      if (material) Ogre::MaterialManager::getSingleton().remove(material);
      material.reset();
    }
  }

  std::array<Ogre::MaterialPtr, ShaderVariant::count> variants_;
  Structure structure_;
  ShaderFeatures features_;
  int version_ = -1;
  long long checkedIn_ = -1;
};

struct ShadowMaterials final : GpuResource {
  void release() override { bySkinning = {}; }
  // One slot for each Skinning, which relies on caster being the last of them.
  std::array<Ogre::MaterialPtr, std::size_t(Skinning::caster) + 1> bySkinning;
};

}  // namespace

// Made at the first request and then shared by all surfaces with this skinning, as depth doesn't
// depend on their paint.
const Ogre::MaterialPtr& shadowMaterial(Skinning skinning) {
  static const GpuHandle cache;
  Ogre::MaterialPtr& material = gpuResource<ShadowMaterials>(cache).bySkinning[std::size_t(skinning)];
  if (material) return material;
  material =
      Ogre::MaterialManager::getSingleton().create("shadow " + std::to_string(int(skinning)), Ogre::RGN_INTERNAL);
  Ogre::Pass& pass = *material->getTechnique(0)->getPass(0);
  pass.setColourWriteEnabled(false);
  // The constant part is 0 and the rest grows with the slope, so a surface square to the sun isn't
  // shifted at all.
  pass.setDepthBias(0, -0.5f);  // away from the sun
  pass.setCullingMode(Ogre::CULL_NONE);
  setSkinnedShader(pass, shadowShader(skinning), skinning);
  material->load();
  return material;
}

// The size is requested before get(), which fetches the texture while comparing the structure. The
// result refers to a slot that a release empties, so look it up anew for each frame.
const Ogre::MaterialPtr& gpu(const Material& material, ShaderVariant variant, TextureSize size) {
  if (const Asset<Texture> texture = material.texture()) requestTexture(*texture, size);
  return gpuResource<GpuMaterial>(material.gpu).get(material, variant);
}

bool isReadyToDraw(const Material& material, TextureSize size) {
  const Asset<Texture> texture = material.texture();
  // Nothing to wait for: waiting is off, there is no texture or no file behind it, or it is
  // already on the GPU.
  if (waitsForTextures || !texture || texture->path.empty() || (texture->gpu.copy && !texture->gpu.copy->isLost()))
    return true;
  // The order matters: an upload is taken from the budget only once the file has been prefetched,
  // so textures still being decoded don't use up the frame's turn.
  if (!prefetchTexture(*texture, size) || textureUploadsLeft-- <= 0) return false;
  requestTexture(*texture, size);
  return gpu(*texture) != nullptr;
}

void setShaderFeatures(ShaderFeatures wanted, bool immediately) {
  waitsForTextures = immediately;
  textureUploadsLeft = 1;
  features = wanted;
  // Leaves three combinations: neither, lights, or both. surfaceShaders() lists just these.
  features.lights |= features.weather;  // spares a fourth set of variants
  rebuildsLeft = immediately ? std::numeric_limits<int>::max() : 1;
  ++GpuMaterial::frame;
}

std::vector<Shader> surfaceShaders(Conditions conditions) {
  const bool soft = qualityLevel().softShadows;
  // No use in the game's list has the caster skinning, so its shadow shader is added by hand.
  std::vector<Shader> shaders{shadowShader(Skinning::caster)};
  for (Use use : usesInTheGame()) {
    // Without a shadow map, setUpColourPass() drops the shadow too, and the list has to agree with
    // it.
    use.variant.receivesShadow &= qualityLevel().shadowMapSize > 0;
    // Uses with the same skinning add the same shadow shader again, so the list contains
    // duplicates.
    shaders.push_back(shadowShader(use.variant.skinning));
    shaders.push_back(colourShader(use, {false, false, soft}));
    if (conditions == Conditions::fairDay) continue;
    shaders.push_back(colourShader(use, {true, false, soft}));
    shaders.push_back(colourShader(use, {true, true, soft}));
  }
  return shaders;
}

// Makes each stored Structure outdated. The release follows when a material is next checked,
// outside the budget for changed features; one already checked in this frame waits for the next.
void invalidateMaterials() { ++generation; }

}  // namespace platform::drawing
