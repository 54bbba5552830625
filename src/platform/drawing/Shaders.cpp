/*
 * Builds shader programs out of a common text, a variant's defined words and its own text, and
 * keeps one set of scenery values for all of them. setShader() finds or compiles both programs of
 * a pass and remembers their parameters. After sceneryValues() has been changed,
 * spreadSceneryValues() copies the set into the remembered parameters, and without that call a
 * change arrives late.
 */
#include "platform/drawing/ShadersInternal.h"

#include "platform/drawing/DisplayInternal.h"

namespace platform::drawing {
namespace {

constexpr const char* look =
#include "platform/drawing/shaders/common.glsl"
    ;
constexpr const char* sceneryName = "scenery";

// Names of uniforms that OGRE fills in for each thing and each camera.
struct Known {
  const char* name;
  Ogre::GpuProgramParameters::AutoConstantType value;
};
constexpr Known known[] = {
    {"world", Ogre::GpuProgramParameters::ACT_WORLD_MATRIX},
    {"viewProjection", Ogre::GpuProgramParameters::ACT_VIEWPROJ_MATRIX},
    {"eye", Ogre::GpuProgramParameters::ACT_CAMERA_POSITION},
};

// OGRE hands shared values on with a frame's delay, and shadows would tremble.
std::vector<std::weak_ptr<Ogre::GpuProgramParameters>>& listeners() {
  static std::vector<std::weak_ptr<Ogre::GpuProgramParameters>> all;
  return all;
}

void declareSceneryValues() {
  const Ogre::GpuSharedParametersPtr values =
      Ogre::GpuProgramManager::getSingleton().createSharedParameters(sceneryName);
  for (const char* name : {"sunDirection", "sunColour", "skyColour", "groundColour", "hazeColour", "hazeGlow",
                           "hazeReach", "weather", "snowLine", "seconds", "shadowDistance", "lamps"})
    values->addConstantDefinition(name, Ogre::GCT_FLOAT4);
  for (const char* name : {"lampAt", "lampColour", "lampAim"}) values->addConstantDefinition(name, Ogre::GCT_FLOAT4, 8);
  // One matrix for each half of the shadow picture.
  values->addConstantDefinition("shadowOf", Ogre::GCT_MATRIX_4X4, 2);
}

// Has to run before the first setShader(), since program() attaches the set by its name.
const bool opening = at(Turn::opened, 0, [](float) { declareSceneryValues(); });

std::string programName(const Shader& shader, Ogre::GpuProgramType type) {
  std::string name = shader.name + (type == Ogre::GPT_VERTEX_PROGRAM ? ".vert" : ".frag");
  // The words are part of the name, so each combination is a program of its own: "screen.frag" and
  // "screen.frag SMOOTH". The same words in another order would count as another program.
  for (const std::string& word : shader.words) name += " " + word;
  return name;
}

std::string sourceOf(const Shader& shader, const char* text) {
  std::string source = look;
  std::string words;
  for (const std::string& word : shader.words) words += "#define " + word + "\n";
  // In GLSL nothing but comments and blanks may precede a #version line, so the words go in behind
  // the first line of the common text.
  source.insert(source.find('\n') + 1, words);
  return source + text;
}

const std::string& program(const Shader& shader, Ogre::GpuProgramType type) {
  auto& manager = Ogre::HighLevelGpuProgramManager::getSingleton();
  const std::string name = programName(shader, type);
  Ogre::HighLevelGpuProgramPtr program = manager.getByName(name, Ogre::RGN_INTERNAL);
  if (program) return program->getName();

  program = manager.createProgram(name, Ogre::RGN_INTERNAL, "glsles", type);
  program->setSource(sourceOf(shader, type == Ogre::GPT_VERTEX_PROGRAM ? shader.vertex : shader.fragment));
  program->load();
  if (program->hasCompileError()) throw std::runtime_error("The shader " + name + " can't be compiled");
  const Ogre::GpuProgramParametersSharedPtr parameters = program->getDefaultParameters();
  // The compiler drops uniforms that a program doesn't use, and OGRE raises an error for a missing
  // name, so each is looked up first.
  for (const Known& each : known)
    if (parameters->_findNamedConstantDefinition(each.name)) parameters->setNamedAutoConstant(each.name, each.value);
  // A custom constant is asked of each thing as it is drawn, here under index 0, so every skinned
  // thing can supply its own bones.
  if (parameters->_findNamedConstantDefinition("bones"))
    parameters->setNamedAutoConstant("bones", Ogre::GpuProgramParameters::ACT_CUSTOM, 0);
  parameters->addSharedParameters(sceneryName);
  return program->getName();
}

}  // namespace

void setShader(Ogre::Pass& pass, const Shader& shader) {
  pass.setVertexProgram(program(shader, Ogre::GPT_VERTEX_PROGRAM));
  pass.setFragmentProgram(program(shader, Ogre::GPT_FRAGMENT_PROGRAM));
  for (const auto& parameters : {pass.getVertexProgramParameters(), pass.getFragmentProgramParameters()}) {
    // Gives the pass the current values at once, as the next spreading may come only after it is
    // drawn.
    parameters->_copySharedParams();
    listeners().push_back(parameters);
  }
}

void spreadSceneryValues() {
  std::erase_if(listeners(), [](const auto& listener) {
    // The list doesn't keep parameters alive: an entry whose owners are gone can't be locked and
    // is erased on the way.
    const Ogre::GpuProgramParametersSharedPtr parameters = listener.lock();
    if (parameters) parameters->_copySharedParams();
    return !parameters;
  });
}

Ogre::GpuSharedParameters& sceneryValues() {
  return *Ogre::GpuProgramManager::getSingleton().getSharedParameters(sceneryName);
}

}  // namespace platform::drawing
