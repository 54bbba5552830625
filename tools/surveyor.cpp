// Takes pictures along a route, with all of its scenery, and tells what each costs to draw; see tools/survey-route.
#include <iostream>
#include <sstream>

#include "Winter.h"
#include "platform/atmosphere/Sky.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Quality.h"
#include "platform/motion/Spline.h"
#include "trip/loading/StationAssets.h"

namespace {

// The numbers of a list with commas, filled up with the defaults.
List<float> numbersIn(std::string text, List<float> defaults) {
  // Works on its own copy of the text. Reading stops at the first word that isn't a number, and
  // surplus numbers are ignored: "20,1" with the defaults 10, 1, 3, 0 gives 20, 1, 3, 0.
  std::ranges::replace(text, ',', ' ');
  std::istringstream words(text);
  float number = 0;
  for (int i = 0; i < defaults.count() && words >> number; ++i) defaults[i] = number;
  return defaults;
}

Ref<SceneObject> spawnRoute(const std::string& name) {
  const Ref<SceneObject> package = findTemplate("routes/packages/" + name);
  if (!package) throw Error("There is no route " + name);
  const StationAssets& assets = *package->find<StationAssets>();
  // Each city's sets are copied into the scene along with the common part, so the whole route
  // stands at once. Below quality 2 only the first level of each set is copied, otherwise all of
  // them; the quality must therefore be set before this is called.
  for (const StationDetails& city : assets._stationDetails)
    for (const TrackSetDetail& set : city.stationAssetss->find<AssetDetail>()->assets)
      for (int level = 0; level < (quality() < 2 ? 1 : set.details.count()); ++level) set.details[level]->copy();
  return assets.common->copy();
}

void spawnSky(float hour, int weather) {
  spawn("landscape/sky/sky")->find<Sky>()->hour = hour;
  Weather::current()->change(weather);
  // Ends the change at once, so that the first picture doesn't show a weather halfway between two.
  Weather::current()->finishChange();
}

void aim(Camera& camera, const Spline& line, const std::string& view) {
  // The order is along, right, up, yaw, pitch. "350" alone means 350 along the line, in its
  // middle, 1.5 up and looking straight ahead.
  const List<float> numbers = numbersIn(view, {0, 0, 1.5f, 0, 0});
  const Spline::Sample at = line.sampleAt(numbers[0]);
  // Measured from the z axis towards x: a line that runs along x has heading 90. The sideways
  // offset is turned by this heading only, so it stays level on a slope, and the yaw is added to
  // it, so 180 looks back along the line.
  const float heading = std::atan2(at.direction.x, at.direction.z) * toDegrees;
  camera.object().setPosition(at.position + rotationOf({0, heading, 0}) * Vector3{numbers[1], numbers[2], 0});
  camera.object().setAngles({numbers[4], heading + numbers[3], 0});
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 5) {
    std::cerr << "tools/survey-route ROUTE FOLDER HOUR,WEATHER,QUALITY[,1 for snow] ALONG,RIGHT,UP,YAW,PITCH...\n";
    return 2;
  }
  try {
    if (!Display::open({"Survey", 960, 540})) throw Error("There is no display");
    Scene::make("survey")->makeCurrent();
    const List<float> light = numbersIn(argv[3], {10, 1, 3, 0});
    // Before spawnRoute, which chooses the levels of detail by it.
    setQuality(rounded(light[2]));
    spawnSky(light[0], rounded(light[1]));
    const Ref<SceneObject> route = spawnRoute(argv[1]);
    const Ref<Camera> camera = SceneObject::make("camera")->add<Camera>();
    camera->fieldOfView = 50;
    camera->near = 0.2f;
    camera->far = 1500;
    if (light[3] == 1) bringWinter(*camera);
    for (int i = 4; i < argc; ++i) {
      aim(*camera, *route->child("main Splines")->child("Down line")->find<Spline>(), argv[i]);
      // The first view gets four frames of 0.1 s, later ones a single frame, since the scene has
      // settled by then and only the camera moves.
      for (int frame = 0; frame < (i == 4 ? 4 : 1); ++frame)
        runFrame(0.1f);  // until signals and boards have their places
      // The first view is argument 4, so i - 3 numbers the pictures from 01.
      savePng(Display::capture(), std::string(argv[2]) + "/" + argv[1] + "-" + padded(i - 3, 2) + ".png");
      // Read after the last frame of this view and before the next view runs one, so the numbers
      // belong to the picture just saved.
      const auto cost = Display::frameStats();
      std::cout << argv[i] << ": " << cost.drawCalls << " draw calls, " << cost.triangles << " triangles; shadows "
                << cost.shadowDrawCalls << ", " << cost.shadowTriangles << "\n";
    }
    Display::close();
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
