// Takes a picture of models, templates and scenery in the game's own light; see tools/take-picture.
#include <iostream>
#include <sstream>

#include "Winter.h"
#include "platform/assets/Templates.h"
#include "platform/atmosphere/Sky.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/StaticScenery.h"
#include "platform/motion/Animator.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// Takes its text by value because it turns the commas into spaces. Reading ends at the first word
// that is no number, so "1,x,3" gives just 1, and the callers have to check the count.
List<float> numbersIn(std::string text) {
  for (char& letter : text)
    if (letter == ',') letter = ' ';
  std::istringstream words(text);
  List<float> numbers;
  for (float number; words >> number;) numbers.add(number);
  return numbers;
}

Vector3 pointIn(const std::string& text) {
  const List<float> numbers = numbersIn(text);
  if (numbers.count() != 3) throw Error("\"" + text + "\" is no place: X,Y,Z");
  return {numbers[0], numbers[1], numbers[2]};
}

void stand(Vector3 eye, Vector3 target) {
  Ref<Camera> camera = SceneObject::make("camera")->add<Camera>();
  camera->fieldOfView = 45;
  camera->near = 0.05f;
  camera->far = 3000;
  camera->object().setPosition(eye);
  camera->object().lookAt(target);
}

// "19.2,7,300,1,0.4": the hour, the number of the weather, where the sun rises, 1 for snow on the land, and how the
// clouds lie.
void spreadSky(const std::string& text) {
  // Values may be left out from the end, and what is missing keeps its default: "19.2,7" sets the
  // hour and the weather and leaves the rest alone.
  const List<float> numbers = numbersIn(text);
  if (numbers.empty()) throw Error("\"" + text + "\" is no sky: HOUR,WEATHER,EAST,SNOW,CLOUDS");
  const Ref<Sky> sky = spawn("landscape/sky/sky")->find<Sky>();
  sky->hour = numbers[0];
  if (numbers.count() > 1) Weather::current()->change(truncated(numbers[1]));
  if (numbers.count() > 2) sky->east = numbers[2];
  if (numbers.count() > 4) sky->cloudLayout = numbers[4];
  // Winter is added to the main camera, so stand() must have run before.
  if (numbers.count() > 3 && numbers[3] == 1) bringWinter(*Camera::main());
  // Ends the change of weather at once, or the picture would show a state between the old and the
  // new.
  Weather::current()->finishChange();
}

void layGround() {
  constexpr float far = 1000, height = -0.475f;  // the foot of the ballast
  auto mesh = std::make_shared<Mesh>();
  mesh->positions = {{-far, height, -far}, {-far, height, far}, {far, height, far}, {far, height, -far}};
  mesh->normals = {{0, 1, 0}, {0, 1, 0}, {0, 1, 0}, {0, 1, 0}};
  // Both triangles share the diagonal from corner 0 to corner 2 and run the same way round;
  // reversing one would turn its face to the other side.
  mesh->submeshes = {{"paint", {0, 2, 1, 0, 3, 2}}};
  mesh->computeBounds();
  Ref<MeshRenderer> ground = SceneObject::make("ground")->add<MeshRenderer>();
  ground->mesh = mesh;
  ground->materials = {std::make_shared<Material>("paint")};
  ground->material()->setColor({0.66f, 0.62f, 0.42f, 1});
}

// "vehicles/wap7@0,0,12,180": a model (or the path of any template), its place, and how far it is turned.
void put(const std::string& word, const Ref<SceneObject>& parent) {
  // Without an @ the position is npos, and substr then gives the whole word as the name.
  const std::size_t at = word.find('@');
  const std::string name = word.substr(0, at);
  const std::string model = "models/" + name + ".glb";
  // A model comes first: "vehicles/wap7" is looked up as models/vehicles/wap7.glb and taken as a
  // template's path only if there is no such file.
  Ref<SceneObject> thing = spawn(readAssetBytes(model) ? model : name, parent);
  if (!thing) throw Error("There is no " + name);
  if (at == std::string::npos) return;
  const List<float> numbers = numbersIn(word.substr(at + 1));
  if (numbers.count() < 3) throw Error("\"" + word + "\" lacks a place: NAME@X,Y,Z");
  thing->setPosition({numbers[0], numbers[1], numbers[2]});
  if (numbers.count() > 3) thing->setAngles({0, numbers[3], 0});
}

}  // namespace

int main(int argc, char** argv) {
  List<std::string> words(argv + 1, argv + argc);
  // The option is taken off the list, so that the file, the two points and the things have the
  // same indices with or without it. The default sets the hour to ten and nothing else.
  const std::string sky = !words.empty() && words[0].starts_with("--sky=") ? words.takeFirst().substr(6) : "10";
  if (words.count() < 4) {
    std::cerr << "tools/take-picture [--sky=HOUR,WEATHER,EAST,SNOW,CLOUDS] FILE FROM TO THING...\n";
    return 2;
  }
  try {
    if (!Display::open({"Picture", 1280, 720})) throw Error("There is no display");
    Scene::make("picture")->makeCurrent();
    // The camera comes before the sky, which may hang snow on it.
    stand(pointIn(words[1]), pointIn(words[2]));
    setQuality(3);  // as on a phone of the middle range
    spreadSky(sky);
    const Ref<SceneObject> things = SceneObject::make("things");
    for (int i = 3; i < words.count(); ++i) put(words[i], things);
    // The plain ground would cut through a real landscape, so it is laid only if none of the
    // things brings a Terrain.
    if (!things->findBelow<Terrain>()) layGround();
    // Things with an Animator anywhere below them can move, so they are not made static.
    for (const Ref<SceneObject>& thing : things->children())
      if (!thing->findBelow<Animator>()) thing->add<StaticScenery>();  // lights its lamps at night
    // Ten frames of 0.1 seconds, one second of game time in all.
    for (int i = 0; i < 10; ++i) runFrame(0.1f);                       // lets things find their places
    // The picture and its statistics are taken while the display is still open.
    savePng(Display::capture(), words[0]);
    std::cout << words[0] << ": " << Display::frameStats().drawCalls << " draw calls, "
              << Display::frameStats().triangles << " triangles\n";
    Display::close();
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
