/*
 * Turns a Shader's sources and defines into named OGRE programs, attaches them to passes and keeps
 * the passes' scene-wide uniforms current. A variant's name is also its key in OGRE's program
 * manager, so setShader(), blendedMaterial() and warmUpShaders() all end up in compile() and share
 * its results. declareSceneUniforms() has to run before the first compilation, because each
 * program refers to the shared block by name. From then on, values are written to sceneUniforms(),
 * and publishSceneUniforms() copies them into the parameters that setShader() has recorded.
 */
#include <map>

#include "platform/basics/Error.h"
#include "platform/basics/Log.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/gpu/GpuResourceInternal.h"
#include "platform/drawing/gpu/ShadersInternal.h"

namespace platform::drawing {
namespace {

// The included file has to form a string literal, since it is pasted in here as the initialiser.
constexpr const char* commonSource =
#include "platform/drawing/shaders/common.glsl"
    ;
constexpr const char* sceneUniformsName = "scene";

struct AutomaticUniform {
  const char* name;
  Ogre::GpuProgramParameters::AutoConstantType value;
  std::size_t number = 0;  // of a draw call's own parameter
};
// compileProgram() skips a row whose uniform the program doesn't declare, so no shader has to use
// them all.
constexpr AutomaticUniform automaticUniforms[] = {
    {"world", Ogre::GpuProgramParameters::ACT_WORLD_MATRIX},
    {"viewProjection", Ogre::GpuProgramParameters::ACT_VIEWPROJ_MATRIX},
    {"eye", Ogre::GpuProgramParameters::ACT_CAMERA_POSITION},
    {"bones", Ogre::GpuProgramParameters::ACT_CUSTOM, bonesParameter},
    {"nearShares", Ogre::GpuProgramParameters::ACT_CUSTOM, nearSharesParameter},
};

// Weak, so that this list doesn't keep the parameters of destroyed passes alive.
std::vector<std::weak_ptr<Ogre::GpuProgramParameters>> sceneUniformUsers;

int variantsCompiled = 0;

// A shader "paint" with the defines A and B becomes "paint A B". The order counts: B before A
// would be another variant, compiled separately.
std::string variantName(const Shader& shader) {
  std::string name = shader.name;
  for (const std::string& define : shader.defines) name += " " + define;
  return name;
}

// GLSL wants #version ahead of everything else, so the defines follow the first line of
// common.glsl. They still precede the rest of it, which can therefore test them.
std::string sourceOf(const Shader& shader, Ogre::GpuProgramType type) {
  std::string source = commonSource, defines;
  for (const std::string& define : shader.defines) defines += "#define " + define + "\n";
  source.insert(source.find('\n') + 1, defines);  // after #version
  return source + (type == Ogre::GPT_VERTEX_PROGRAM ? shader.vertex : shader.fragment);
}

std::string programName(const Shader& shader, Ogre::GpuProgramType type) {
  return variantName(shader) + (type == Ogre::GPT_VERTEX_PROGRAM ? ".vert" : ".frag");
}

Ogre::HighLevelGpuProgramPtr compileProgram(const Shader& shader, Ogre::GpuProgramType type) {
  const std::string name = programName(shader, type);
  const Ogre::HighLevelGpuProgramPtr program =
      Ogre::HighLevelGpuProgramManager::getSingleton().createProgram(name, Ogre::RGN_INTERNAL, "glsles", type);
  program->setSource(sourceOf(shader, type));
  program->load();
  if (program->hasCompileError()) throw Error("The shader " + name + " can't be compiled");
  // A pass copies these defaults when it is given the program, so the automatic uniforms are bound
  // once here and not for each pass.
  const Ogre::GpuProgramParametersSharedPtr parameters = program->getDefaultParameters();
  for (const auto& [uniform, value, number] : automaticUniforms)
    if (parameters->_findNamedConstantDefinition(uniform)) parameters->setNamedAutoConstant(uniform, value, number);
  parameters->addSharedParameters(sceneUniformsName);
  return program;
}

// Returns false if the variant exists already.
bool compile(const Shader& shader) {
  auto& programs = Ogre::HighLevelGpuProgramManager::getSingleton();
  // The vertex program stands for the pair. Shaders with the same name and defines must have the
  // same sources, or the second would get the programs of the first.
  if (programs.getByName(programName(shader, Ogre::GPT_VERTEX_PROGRAM), Ogre::RGN_INTERNAL)) return false;
  // Counted before compiling, so a variant that fails is included.
  ++variantsCompiled;
  link(*compileProgram(shader, Ogre::GPT_VERTEX_PROGRAM), *compileProgram(shader, Ogre::GPT_FRAGMENT_PROGRAM));
  return true;
}

// A variant that this GPU rejects costs only what is drawn with it: the loading screen must still close.
bool compileAhead(const Shader& shader) {
  try {
    return compile(shader);
  } catch (const std::exception& error) {
    logError(error.what());
    // A failed attempt takes time too, so it counts towards the frame's share in warmUpShaders().
    return true;
  }
}

std::vector<Shader> shadersFor(Conditions conditions) {
  std::vector<Shader> all = surfaceShaders(conditions);
  const auto add = [&](const std::vector<Shader>& more) { all.insert(all.end(), more.begin(), more.end()); };
  add(spriteShaders());
  add(particleShaders());
  // On a fair day the sky, precipitation and post-processing variants are left to setShader(),
  // which compiles them if they are needed after all.
  if (conditions == Conditions::fairDay) return all;
  add(skyShaders());
  add(precipitationShaders());
  add(postShaders());
  return all;
}

struct BlendedMaterials final : GpuResource {
  void release() override { byName.clear(); }
  std::map<std::string, Ogre::MaterialPtr> byName;
};

}  // namespace

void setShader(Ogre::Pass& pass, const Shader& shader) {
  // The pass looks its programs up by name, so they have to exist first.
  compile(shader);
  pass.setVertexProgram(programName(shader, Ogre::GPT_VERTEX_PROGRAM));
  pass.setFragmentProgram(programName(shader, Ogre::GPT_FRAGMENT_PROGRAM));
  for (const auto& parameters : {pass.getVertexProgramParameters(), pass.getFragmentProgramParameters()}) {
    // Gives a pass that is made between two calls of publishSceneUniforms() the current values at
    // once.
    parameters->_copySharedParams();
    sceneUniformUsers.push_back(parameters);
  }
}

// Goes through the motions of a draw call without drawing: with both programs bound, passing the
// parameters makes OGRE link the pair. Unbinding them leaves no trace for the next real draw call.
void link(Ogre::GpuProgram& vertex, Ogre::GpuProgram& fragment) {
  Ogre::RenderSystem& system = *Ogre::Root::getSingleton().getRenderSystem();
  system.bindGpuProgram(vertex._getBindingDelegate());
  system.bindGpuProgram(fragment._getBindingDelegate());
  system.bindGpuProgramParameters(Ogre::GPT_VERTEX_PROGRAM, vertex.getDefaultParameters(), 0);
  system.unbindGpuProgram(Ogre::GPT_VERTEX_PROGRAM);
  system.unbindGpuProgram(Ogre::GPT_FRAGMENT_PROGRAM);
}

// The blending is not part of the key, so a variant must be requested with the same one each time.
// The reference stays valid while other materials are added, as a std::map doesn't move its
// entries, but not beyond release().
const Ogre::MaterialPtr& blendedMaterial(const Shader& shader, Ogre::SceneBlendType blending) {
  static const GpuHandle cache;
  const std::string name = variantName(shader);
  Ogre::MaterialPtr& material = gpuResource<BlendedMaterials>(cache).byName[name];
  if (material) return material;
  material = Ogre::MaterialManager::getSingleton().create(name, Ogre::RGN_INTERNAL);
  Ogre::Pass& pass = *material->getTechnique(0)->getPass(0);
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.setDepthWriteEnabled(false);
  pass.setSceneBlending(blending);
  setShader(pass, shader);
  material->load();
  return material;
}

// common.glsl and surface.frag say what each holds.
void declareSceneUniforms() {
  const Ogre::GpuSharedParametersPtr uniforms =
      Ogre::GpuProgramManager::getSingleton().createSharedParameters(sceneUniformsName);
  // OGRE matches these with a program's uniforms by name, so a new one must be spelt and sized as
  // in the GLSL code.
  for (const char* name :
       {"renderOrigin", "sunDirection", "sunColour",    "skyColour",    "groundColour", "hazeColour",
        "hazeGlow",     "hazeRange",    "weather",      "snowLine",     "seconds",      "leafTint",
        "lampGlow",     "lampMapArea",  "shadowRange",  "lightCount",   "hazeAloft",    "cloudShadows",
        "tunnelParts",  "shelterPlace", "shelterReach", "shelterLamps", "sightLine"})
    uniforms->addConstantDefinition(name, Ogre::GCT_FLOAT4);
  for (const char* name : {"lightPosition", "lightColour", "lightDirection"})
    uniforms->addConstantDefinition(name, Ogre::GCT_FLOAT4, QualityLevel::lightLimit);
  for (const char* name : {"tunnelPlace", "tunnelReach"})
    uniforms->addConstantDefinition(name, Ogre::GCT_FLOAT4, tunnelPartLimit);
  uniforms->addConstantDefinition("shadowMatrix", Ogre::GCT_MATRIX_4X4, 2);
}

Ogre::GpuSharedParameters& sceneUniforms() {
  return *Ogre::GpuProgramManager::getSingleton().getSharedParameters(sceneUniformsName);
}

void publishSceneUniforms() {
  // One walk does both jobs: the predicate updates the parameters that still exist and has the
  // expired entries removed. The lock keeps them alive while they are copied.
  std::erase_if(sceneUniformUsers, [](const auto& user) {
    const Ogre::GpuProgramParametersSharedPtr parameters = user.lock();
    if (parameters) parameters->_copySharedParams();
    return !parameters;
  });
}

}  // namespace platform::drawing

platform::Sequence platform::warmUpShaders(Conditions conditions) {
  constexpr int variantsPerFrame = 4;  // the loading screen keeps moving
  if (!Display::isOpen()) co_return;
  const std::vector<drawing::Shader> shaders = drawing::shadersFor(conditions);
  int count = 0;
  // The window may close during a wait, so it is checked for each shader. Variants that exist
  // already don't count: with 10 new ones, it waits after the 4th and the 8th.
  for (const drawing::Shader& shader : shaders)
    if (Display::isOpen() && drawing::compileAhead(shader) && ++count % variantsPerFrame == 0) co_await nextFrame;
}

int platform::shadersCompiled() { return drawing::variantsCompiled; }
