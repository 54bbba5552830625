#include "trip/RouteChange.h"

#include "platform/atmosphere/Weather.h"
#include "presentation/cameras/CameraController.h"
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
  float uncountedMetres = 0;
  WeatherPreset weather;
  Season season{};
  Fog fog;
};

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

void restoreView(const Kept& settings) {
  cameras().currentExterior = settings.vehicle;
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, false, true);
  cameras().ChangeAngleManualRefresh(settings.view);
}

}  // namespace

void RouteChange::begin() {
  messages().CountQueuedPoints();
  Kept settings{.cab = cab().settings(),
                .view = hub().dynamicCameraSystem->isRunning() ? CameraPermitType::Dynamic : cameras().currentAngleTemp,
                .vehicle = cameras().currentExterior,
                .uncountedMetres = driver().skillKiloMeterDistance};
  keepWeather(settings);
  kept = std::move(settings);
  isContinuation = true;
}

void RouteChange::complete() {
  if (!kept) return;
  const Kept settings = *std::exchange(kept, std::nullopt);
  cab().restore(settings.cab);
  driver().skillKiloMeterDistance = settings.uncountedMetres;
  restoreWeather(settings);
  restoreView(settings);
}

void RouteChange::forget() {
  kept.reset();
  isContinuation = false;
}

bool RouteChange::isUnderway() { return kept.has_value(); }
bool RouteChange::continuesTrip() { return isContinuation; }
