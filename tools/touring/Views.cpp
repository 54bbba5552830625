// Every kind of view, every weather by day and by night, a fair, and photo mode.
#include "Tour.h"
#include "platform/atmosphere/Sky.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/Light.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/DynamicCamera.h"
#include "presentation/photo/Screenshot.h"
#include "presentation/scenery/AnimatedScenery.h"
#include "presentation/weather/BoundsController.h"
#include "presentation/weather/LightingController.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

using enum CameraPermitType;

// Looked up at each call, because startTrip ends the running game: a controller kept from an
// earlier trip would not be the one in use.
CameraController& cameras() { return *RunningTrip::hub().cameraController; }

void leaveStation(Tour& tour, float seconds) {
  tour.driver.startEngine();
  // Time alone ends this drive, since the condition never holds.
  tour.driver.driveUntil([] { return false; }, seconds);
}

// The views on offer that have not been seen yet.
void showOffered(Tour& tour, List<CameraPermitType>& seen) {
  for (const Ref<AngleClass>& view : CameraController::Angles(cameras().permitId)) {
    // The caller passes the same list each time, so a view gets its picture only where it is first
    // offered. Later calls add just what the new situation brings.
    if (seen.contains(view->angle)) continue;
    seen.add(view->angle);
    cameras().ChangeAngleManualRefresh(view->angle);
    tour.driver.wait(0.5f);
    tour.picture(nameOf(view->angle));
  }
}

// Takes the camera off the train, and puts it at an offset from an object.
void lookAt(const SceneObject& subject, Vector3 from, Vector3 to) {
  cameras().anglesDriver[0]->onOpen();
  SceneObject& camera = cameras().mainCamera->object();
  // Without a parent the camera stays where it is put, instead of moving along with the train.
  camera.setParent(nullptr);
  // Both offsets are turned by the subject's rotation, so they count along its own axes, however
  // it stands in the world.
  camera.setPosition(subject.position() + subject.rotation() * from);
  camera.lookAt(subject.position() + subject.rotation() * to);
}

const Stretch views("views", [](Tour& tour) {
  List<CameraPermitType> seen;
  tour.startTrip({.coaches = 8});
  tour.driver.wait(3);
  showOffered(tour, seen);
  leaveStation(tour, 50);
  showOffered(tour, seen);
  cameras().CouplingTime();
  showOffered(tour, seen);
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, true, true);

  tour.view(Dynamic);
  const DynamicCamera& cinematic = *tour.trip.hub().dynamicCameraSystem;
  tour.driver.driveUntil([&] { return cinematic.trackAnglePoint->isActive(); });
  tour.driver.wait(1);
  tour.picture("Dynamic");
  tour.driver.tap(cameras().dropdown->object());
  tour.driver.wait(0.5f);
  tour.picture("list");

  tour.startTrip({.coach = TrainCoach::ICF_Blue});
  leaveStation(tour, 50);
  // These go through view() and not showOffered, so they are pictured even if `seen` holds them
  // already. The prefix tells them from the pictures of the first train.
  for (const CameraPermitType view : {Seated, Standing, Washroom}) {
    tour.view(view);
    tour.picture("ICF-" + nameOf(view));
  }

  tour.startTrip({.engine = TrainEngine::WAG9, .coach = TrainCoach::Gondola});
  leaveStation(tour, 50);
  // `seen` still holds the views of the first train, so only those that it did not offer are
  // pictured here.
  showOffered(tour, seen);
});

const Stretch weather("weather", [](Tour& tour) {
  // The presets are numbered from 0 to 8; heavyRain and storm are two of these numbers.
  constexpr int presets = 9, heavyRain = 7, storm = 8;
  for (const float hour : {11.0f, 22.0f}) {
    const std::string when = hour < 20 ? "day-" : "night-";
    tour.startTrip({.hour = hour});
    leaveStation(tour, 55);
    tour.view(Pantograph);
    for (int preset = 0; preset < presets; ++preset) {
      Weather::current()->change(preset);
      tour.driver.wait(0.2f);
      tour.picture(when + replaced(Weather::current()->preset().name, " ", "-"));
    }
    // The loop ended with preset 8, the storm, which is therefore still on while the tour waits
    // for a flash. The picture follows without a wait, since the light may go out again soon.
    const Light& flash = *findInScenes<Lightning>()->object().find<Light>();
    tour.driver.driveUntil([&] { return flash.enabled(); });
    tour.picture(when + "lightning");
  }
  for (const float hour : {11.0f, 22.0f}) {
    tour.startTrip({.via = {StationName::Asansol, StationName::Kharagpur}, .hour = hour});
    leaveStation(tour, 25);
    // By day, at 11, it is the heavy rain, and by night, at 22, the storm. The pictures have the
    // same names in both rounds, and the number in front keeps the files apart.
    Weather::current()->change(hour < 20 ? heavyRain : storm);
    tour.view(Dashboard);
    tour.picture("rain-from-the-cab");
    for (const boundState kind : {boundState::station, boundState::tunnel}) {
      const auto zones = findAllInScenes<Bound>();
      const auto zone = std::ranges::find(zones, kind, &Bound::boundState);
      // The camera stands one unit to the side of the zone's origin, at a height of 1.3, and looks
      // level along the zone's own axis to a point at -9.
      lookAt((*zone)->object(), {1, 1.3f, 0}, {0, 1.3f, -9});
      tour.driver.wait(0.2f);
      tour.picture("dry-in-" + nameOf(kind));
    }
  }
});

const Stretch fair("fair", [](Tour& tour) {
  tour.startTrip({.via = {StationName::Kota, StationName::Jaipur}});
  leaveStation(tour, 20);
  const Ref<SceneObject> ground = findInScenes<PaperLanternFestivalEvent>()->object().parent();
  for (const float hour : {10.0f, 17.0f, 21.0f}) {
    lookAt(*ground, {-14, 4, 44}, {0, 13, 0});
    tour.driver.wait(9);
    // Set after the long wait and a tenth of a second before the picture, so that no time spent
    // waiting can shift the hour.
    Sky::current()->hour = hour;
    tour.driver.wait(0.1f);
    tour.picture("at-" + text(rounded(hour)));
  }
});

const Stretch photo("photo", [](Tour& tour) {
  tour.startTrip({});
  leaveStation(tour, 45);
  tour.view(ThreeQuarter);
  // The pause comes first, because the photo button that is tapped below belongs to the pause
  // menu.
  tour.driver.pause();
  tour.picture("pause");
  PauseMenuManager& pause = *tour.trip.hub().pauseMenuManager;
  Screenshot& panel = *pause.shot;
  tour.driver.tap(pause.photo_btn->object());
  panel.FOV->setValue(48);
  tour.picture("framing");
  tour.driver.tap(panel.capture->object());
  tour.picture("taken");
  // From here on the tour calls the panel's methods itself instead of tapping, to bring up one
  // message after the other.
  panel.PermissionNeed();
  tour.driver.wait(0.2f);
  tour.picture("permission");
  panel.PermissionScreenStatus();
  panel.SaveImageSucessFull("/home/you/Pictures/Tarvalo/" + panel._tex->name +
                            ".png");  // the tour leaves the real gallery alone
  tour.driver.wait(0.2f);
  tour.picture("saved");
});

}  // namespace
