// Takes a picture of models, templates and scenery in the game's own light; see tools/take-picture.
#include <cmath>
#include <iostream>
#include <sstream>

#include "platform/assets/Templates.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/SceneryLight.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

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
  const Vector3 way = target - eye;
  Ref<Camera> camera = SceneObject::make("camera")->add<Camera>();
  camera->fieldOfView = 45;
  camera->near = 0.05f;
  camera->background = {0.45f, 0.65f, 0.9f, 1};
  camera->object().setPosition(eye);
  const float degrees = 57.29578f;
  camera->object().setAngles(
      {-std::atan2(way.y, std::hypot(way.x, way.z)) * degrees, std::atan2(way.x, way.z) * degrees, 0});
}

void layGround() {
  constexpr float far = 1000, height = -0.95f;  // the foot of the ballast
  auto mesh = std::make_shared<Mesh>();
  mesh->positions = {{-far, height, -far}, {-far, height, far}, {far, height, far}, {far, height, -far}};
  mesh->normals = {{0, 1, 0}, {0, 1, 0}, {0, 1, 0}, {0, 1, 0}};
  mesh->parts = {{"paint", {0, 2, 1, 0, 3, 2}}};
  mesh->measure();
  Ref<MeshRenderer> ground = SceneObject::make("ground")->add<MeshRenderer>();
  ground->mesh = mesh;
  ground->materials = {std::make_shared<Material>("paint")};
  ground->material()->setColor({0.66f, 0.62f, 0.42f, 1});
}

// "vehicles/locomotive@0,0,12,180": a model (or the path of any template), its place, and how far it is turned.
void put(const std::string& word) {
  const std::size_t at = word.find('@');
  const std::string name = word.substr(0, at);
  const std::string model = "models/" + name + ".glb";
  Ref<SceneObject> thing = place(readAssetBytes(model) ? model : name);
  if (!thing) throw Error("There is no " + name);
  if (at == std::string::npos) return;
  const List<float> numbers = numbersIn(word.substr(at + 1));
  if (numbers.count() < 3) throw Error("\"" + word + "\" lacks a place: NAME@X,Y,Z");
  thing->setPosition({numbers[0], numbers[1], numbers[2]});
  if (numbers.count() > 3) thing->setAngles({0, numbers[3], 0});
}

void switchLampsOn() {
  for (Ref<MeshRenderer> renderer : findAllInScenes<MeshRenderer>()) {
    if (renderer->materials.empty() || !renderer->material() || renderer->material()->shader() != "lamp") continue;
    renderer->object().setScale({1, 1, 1});  // lit windows are hidden by day
    renderer->ownMaterial()->setKeyword("_EMISSION", true);
  }
}

void letNightFall() {
  sceneryLight().sun = {0.10f, 0.13f, 0.22f};
  sceneryLight().sky = {0.10f, 0.13f, 0.24f};
  sceneryLight().ground = {0.05f, 0.05f, 0.07f};
  sceneryLight().haze = {0.12f, 0.14f, 0.24f};
  sceneryLight().hazeGlow = {};
  Camera::main()->background = {0.14f, 0.17f, 0.32f, 1};
  switchLampsOn();
}

}  // namespace

int main(int argc, char** argv) {
  List<std::string> words(argv + 1, argv + argc);
  const bool night = words.remove("--night");
  if (words.count() < 4) {
    std::cerr << "tools/take-picture [--night] FILE FROM TO THING...\n";
    return 2;
  }
  try {
    if (!Display::open({"Picture", 1280, 720})) throw Error("There is no display");
    Scene::make("picture")->makeCurrent();
    stand(pointIn(words[1]), pointIn(words[2]));
    layGround();
    for (int i = 3; i < words.count(); ++i) put(words[i]);
    if (night) letNightFall();
    runFrame();  // lets things find their places
    savePng(Display::capture(), words[0]);
    std::cout << words[0] << ": " << Display::lastFrame().drawCalls << " draw calls, " << Display::lastFrame().triangles
              << " triangles\n";
    Display::close();
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
