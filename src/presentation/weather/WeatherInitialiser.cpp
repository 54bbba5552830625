/*
 * Turns the trip record into season, weather, shadows and hour. Start waits for the sky and
 * weather objects, draws a season, subscribes to weather changes and applies the record through
 * WeatherCalled; later changes arrive in WeatherChanged, which applies the record again a limited
 * number of times. Season chapter 1 has its own presets, and SkyBoxUpdate adds its backdrop,
 * colours and snow cover. WeatherCalled and the setters use sky and weather unchecked, so Start
 * must have found them first.
 */
#include "presentation/weather/WeatherInitialiser.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/SeasonInfo.h"
#include "core/records/OptionsData.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/InputController.h"

using namespace stage;

DESCRIPTION(WeatherInitialiser, Component, _kashmirSeason, kashmirProfile, kashmirPreset, SetSeason, SetTimeProgress)
DESCRIPTION(SkyboxApplying, Component)

namespace {

// The order counts: WeatherCalled draws a replacement code from clear up to rain.
enum WeatherCode { clear, cloudy, rain, storm, snow, foggy };  // GameData::weather

constexpr int kashmirChapter = 1;
constexpr int kashmirFairPreset = 3, kashmirSnowPreset = 4;
constexpr int mostReapplications = 3;
constexpr int shadowQuality = 3;  // the lowest level with shadows and snowfall

bool isKashmir() { return inSeason() && MainController::seasonCareerData->chapterSelection == kashmirChapter; }
bool isSnowDay() { return day()->snowCoverEnable; }
int graphicsOption(int row) { return MainController::optionData->graphicsData[row].graphicsLevel; }
// Gives null outside a trip, so that the waits below can test it on every round without reaching
// for the hub.
Ref<CameraController> tripCameras() { return inTrip() ? hub().cameraController : nullptr; }

// The index into the sky's presets. Snow belongs to Kashmir; elsewhere its code gives a clear sky.
int presetOf(int weatherCode) {
  // The upper bound of a draw is left out: cloudy gives 1 to 4 and rain 6 or 7, which keeps 5 for
  // fog and 8 for storm. Each call draws anew, so applying the same code again can give another
  // preset.
  switch (weatherCode) {
    case cloudy:
      return rng().integer(1, 5);
    case rain:
      return rng().integer(6, 8);
    case storm:
      return 8;
    case foggy:
      return 5;
    default:
      return 0;
  }
}

}  // namespace

Sequence WeatherInitialiser::Start() {
  co_await until([] { return Sky::current() && Weather::current(); });
  sky_ = Sky::current();
  weather_ = Weather::current();
  weather_->volume = effectsSlider();
  // One draw serves twice: 2.75 gives season 2, which is autumn, and a cloud layout of 0.75.
  const float drawn = rng().real(0, 4);
  SetSeason(truncated(drawn));
  sky_->cloudLayout = drawn - std::floor(drawn);
  // Subscribed before WeatherCalled, so that a change made there can already be heard.
  weather_->changed.add(this, &WeatherInitialiser::WeatherChanged);
  setShadows();
  SetTimeProgress(0);  // the trip's clock moves the sun, through timeInit
  start(SkyBoxUpdate());
  WeatherCalled();

  co_await until(IsPlayerAvailable);
  // The event tells of later changes only, so the present camera is handed over by hand.
  CameraChangingRuntime(tripCameras()->mainCamera);
  tripCameras()->_cameraChangedRuntime.add(this, &WeatherInitialiser::CameraChangingRuntime);
}

void WeatherInitialiser::setShadows() {
  const float hour = plan().timer;
  const bool wanted = graphicsOption(0) >= shadowQuality && graphicsOption(1) == 1;
  // The hour is read once, at the start of the trip. Both 6 and 20 still count as day.
  sky_->sun->shadows = wanted && hour >= 6 && hour <= 20 ? LightShadows::soft : LightShadows::none;
}

void WeatherInitialiser::WeatherCalled() {
  const bool murky = plan().weather == storm || plan().weather == foggy;
  weather_->fog.on = false;
  if (isKashmir()) {
    if (isSnowDay()) weather_->season = Season::winter;
    weather_->startPreset = isSnowDay() ? kashmirSnowPreset : kashmirFairPreset;
    weather_->change(weather_->startPreset);
  } else if (!inSeason()) {
    if (murky) FogSetting();
    weather_->change(presetOf(plan().weather));
  } else if (murky) {
    // In other season chapters a storm or foggy code is overwritten in the trip record itself, so
    // later readers of the record see the new code.
    plan().weather = rng().integer(clear, rain + 1);
  }
  // Passed as manual, because timeInit would otherwise leave the hour of season chapter 1 alone.
  timeInit(TimeSpan::ofHours(plan().timer), true);
}

void WeatherInitialiser::FogSetting() {
  const int code = plan().weather;
  // A foggy code passes every time, rain and storm in about half of the calls; the others leave
  // here.
  if (code != foggy && !((code == rain || code == storm) && rng().integer(0, 100) < 50)) return;
  weather_->fog.on = false;
  if (inSeason()) return;
  weather_->fog.start = 0;
  weather_->fog.end = static_cast<float>(rng().integer(150, 300));
}

void WeatherInitialiser::WeatherChanged(WeatherPreset /*weatherType*/) {
  if (count >= mostReapplications) return;
  // Counted before the weather is applied, since WeatherCalled can change it and lead back here.
  // The limit ends that circle after three rounds.
  ++count;
  WeatherCalled();
  FogSetting();
}

void WeatherInitialiser::timeInit(TimeSpan myTimeSpan, bool isManual) {
  if (!sky_ || (!isManual && isKashmir())) return;
  // Whole days are dropped: 26 hours become 2 o'clock of the present day.
  const TimeSpan ofDay{myTimeSpan.ticks % TimeSpan::ofDays(1).ticks};
  sky_->setTime(DateTime::now().midnight() + ofDay);
}

void WeatherInitialiser::SetSeason(int id) {
  if (id >= 0 && id <= static_cast<int>(Season::winter)) weather_->season = static_cast<Season>(id);
}

void WeatherInitialiser::SetTimeProgress(int id) {
  if (id >= 0 && id <= static_cast<int>(TimeFlow::clock)) sky_->timeFlow = static_cast<TimeFlow>(id);
}

Sequence WeatherInitialiser::SkyBoxUpdate() {
  sky_->backdrop = {};
  if (!isKashmir()) co_return;
  if (MainController::seasonInfo->seasonChapters[kashmirChapter]->seasonDetails._seasontype == Seasontype::MapView)
    co_return;
  sky_->colors = kashmirProfile[isSnowDay() ? 1 : 0];
  sky_->backdrop = _kashmirSeason;

  // Backdrop and colours are set without delay; only the snow cover has to wait, because it hangs
  // on the camera's eye controller.
  co_await until([] { return tripCameras() && tripCameras()->cameraEyeController; });
  SnowCover& cover = *tripCameras()->cameraEyeController->snowCover;
  cover.snowfall = graphicsOption(0) >= shadowQuality;
  cover.setEnabled(isSnowDay());
}

bool WeatherInitialiser::IsPlayerAvailable() { return engine() && tripCameras() && tripCameras()->mainCamera; }

void WeatherInitialiser::CameraChangingRuntime(Ref<Camera> mainCamera) {
  // A null camera leaves the last viewer in place.
  if (mainCamera) viewer = mainCamera;
}

void SkyboxApplying::onFrame() {
  constexpr float height = 95;
  // Searched for only while mycam is empty. After that x and z follow the camera, and the height
  // stays fixed.
  if (!mycam && tripCameras() && tripCameras()->mainCamera) mycam = tripCameras()->mainCamera->object();
  if (mycam) object().setPosition({mycam->position().x, height, mycam->position().z});
}
