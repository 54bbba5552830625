/*
 * Carries the player's settings across the change from one driving scene to the next. begin copies
 * them from the old scene into a variable of this file, which outlives both scenes, and complete
 * hands them to the new one. A second flag stays set after that, until forget ends the trip.
 */
#include "trip/RouteChange.h"

#include "network/followers/CompartmentController.h"
#include "network/followers/TrainController.h"
#include "platform/atmosphere/Weather.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/cameras/DynamicCamera.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/messages/MessageSystem.h"

using namespace stage;

namespace {

struct Kept {
  CabSettings cab;
  CameraPermitType view{};
  int vehicle = 0;  // shown by an exterior view
  // How the player has turned the view from outside: yaw from the train's heading, and pitch.
  std::optional<Vector2> turn;
  float uncountedMetres = 0;
  WeatherPreset weather;
  Season season{};
  Fog fog;
};

// Filled by begin and emptied by complete or forget, so its having a value is what marks a change
// as underway.
std::optional<Kept> kept;
bool isContinuation = false;

void keepWeather(Kept& settings) {
  const Ref<Weather> weather = Weather::current();
  if (!weather) return;
  settings.weather = weather->preset();
  settings.season = weather->season;
  settings.fog = weather->fog;
}

void restoreWeather(const Kept& settings) {
  const Ref<Weather> weather = Weather::current();
  if (!weather) return;
  weather->season = settings.season;
  weather->fog = settings.fog;
  weather->changeTo(settings.weather);
  weather->finishChange();
}

MouseOrbit& outsideView() { return *cameras().mainCamera->object().find<MouseOrbit>(); }

// In degrees. The line may run in another direction on the map of the next route.
float trainHeading() {
  // The heading comes from the positions of two followers, so there has to be one behind the
  // first.
  const Vector3 ahead = follower().object().position() - follower().behind()->object().position();
  return anglesOf(lookRotation(ahead)).y;
}

void keepView(Kept& settings) {
  settings.view = hub().dynamicCameraSystem->isRunning() ? CameraPermitType::Dynamic : cameras().currentAngleTemp;
  settings.vehicle = cameras().currentExterior;
  // The yaw is kept relative to the train. A view at 100 degrees on a train heading 90 is stored
  // as 10. If the player has not turned the view, nothing is stored and the new scene keeps its
  // own.
  if (const MouseOrbit& view = outsideView(); view.isTurned) settings.turn = {view.x - trainHeading(), view.y};
}

void restoreView(const Kept& settings) {
  if (settings.turn) {
    MouseOrbit& view = outsideView();
    // The remainder brings the sum back to between -180 and 180: a new heading of 175 and a stored
    // 10 give 185, which becomes -175.
    view.x = std::remainder(trainHeading() + settings.turn->x, 360.0f);
    view.y = settings.turn->y;
    view.isTurned = true;
  }
  cameras().currentExterior = settings.vehicle;
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, false, true);
  cameras().ChangeAngleManualRefresh(settings.view);
}

}  // namespace

void RouteChange::begin() {
  // Kept has no place for queued messages, so their points are counted before the old scene is
  // left.
  messages().CountQueuedPoints();
  Kept settings{.cab = cab().settings(), .uncountedMetres = driver().skillKiloMeterDistance};
  keepView(settings);
  keepWeather(settings);
  kept = std::move(settings);
  isContinuation = true;
}

void RouteChange::complete() {
  if (!kept) return;
  // Emptied before anything is restored, so isUnderway is already false during the calls below and
  // a second complete does nothing.
  const Kept settings = *std::exchange(kept, std::nullopt);
  cab().restore(settings.cab);
  driver().skillKiloMeterDistance = settings.uncountedMetres;
  restoreWeather(settings);
  restoreView(settings);
}

// Clears both, so a trip abandoned between begin and complete does not pass its settings on to the
// next one.
void RouteChange::forget() {
  kept.reset();
  isContinuation = false;
}

bool RouteChange::isUnderway() { return kept.has_value(); }
bool RouteChange::continuesTrip() { return isContinuation; }
