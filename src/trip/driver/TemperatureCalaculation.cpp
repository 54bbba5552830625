#include "trip/driver/TemperatureCalaculation.h"

#include "core/texts/LocalizationManager.h"
#include "core/utilities/Panels.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "presentation/sound/TrainSoundManager.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"
#include "trip/hud/TimeMarker.h"

using namespace stage;

RECORD_DESCRIPTION(EngineTemperature, miniTemperature, maxTemperature, currentTemperature, minimumAffectedPercentage,
                   temperatureIndication, temperatureIndicationValue, isTemperatureCkeck, engineoffSound,
                   engineWarningGlass, engineWarningIndication, engineTemperatureNeedle)
RECORD_DESCRIPTION(BrakeTemperature, miniTemperature, maxTemperature, currentTemperature, minimumAffectedPercentage,
                   temperatureIndication, temperatureIndicationValue, isTemperatureCkeck, brakeWarningGlass,
                   brakeWarningIndication, brakeTemperatureNeedle)
RECORD_DESCRIPTION(CommonItemTemperature, warningAudio, warningMessage, warningTemperatureValue)
DESCRIPTION(TemperatureCalaculation, Component, engineTemperature, brakeTemperature, commonItemTemperature, gauges)

namespace {

// Temperature units a second.
constexpr float engineHeating = 3, engineCooling = 4.5f;  // at full throttle; with the throttle closed
constexpr float brakeHeating = 6.9f, brakeCooling = 10.2f;

constexpr float neutralThrottle = 0.5f;
constexpr float draggingBrake = 0.01f, workingBrake = 0.1f;  // brake fractions
constexpr float lightAbove = 0.7f, panelAbove = 0.8f;        // heat ratios
constexpr float rollOutPerFrame = 0.0005f;

float engineHeatRate(float throttle) {
  if (throttle == neutralThrottle) return 0;
  if (throttle > neutralThrottle) return throttle * engineHeating;
  return -remap(throttle, neutralThrottle, 0, 0.1f, 1) * engineCooling;
}

float brakeHeatRate(float brake, float throttle, float shareOfTopSpeed) {
  const bool moving = shareOfTopSpeed > 0;
  if (!moving && throttle <= 0) return brake < draggingBrake ? -brakeCooling : 0;
  if (moving && brake > workingBrake) return (brake + shareOfTopSpeed) * brakeHeating;
  if (brake > draggingBrake) return (brake + throttle) * brakeHeating;
  return brake == 0 ? -brakeCooling : 0;
}

void heat(HeatedItem& item, float rate) {
  item.currentTemperature =
      std::clamp(item.currentTemperature + rate * frameTime(), item.miniTemperature, item.maxTemperature);
}

void showGauge(const HeatedItem& item, SceneObject& needle, float coldAngle, float hotAngle, const Ref<Image>& glass) {
  const float now = item.currentTemperature;
  needle.setAngles({0, 0, remap(now, 0, item.maxTemperature, coldAngle, hotAngle)});
  TemperatureCalaculation::ChangeColor(glass,
                                       clamp01(remap(now, item.minimumAffectedPercentage, item.maxTemperature, 0, 1)));
}

void showLoss(const HeatedItem& item, float factor, float hiddenAbove) {
  item.temperatureIndication->alpha = factor > hiddenAbove ? 0 : 1;
  if (factor <= hiddenAbove) item.temperatureIndicationValue->text = "-" + text(rounded((1 - factor) * 100)) + "%";
}

}  // namespace

void TemperatureCalaculation::Init() {
  engineTemperature.acceleratorStopping = static_cast<float>(rng().integer(95, 101));
  drivingController = hub().drivingControls;
  pathFinder().pathFoundEvent.add(this, &TemperatureCalaculation::PathFoundEvent);

  Ref<SoundSource> engineOff =
      SceneObject::make("BrakeAudioController", driver().soundManager->object())->add<SoundSource>();
  engineOff->volume = effectsSlider();
  engineOff->spatialBlend = 1;
  engineOff->minDistance = 10;
  engineOff->maxDistance = 250;
  engineTemperature.engineOffAudioSource = engineOff;
  commonItemTemperature.warningAudio->volume *= effectsSlider();

  start(warn(true));
  start(warn(false));
  start(follow(&brakeTemperature, &TemperatureCalaculation::stepBrake));
  start(follow(&engineTemperature, &TemperatureCalaculation::stepEngine));
}

void TemperatureCalaculation::TemperatureStateChange(bool engineTemperatureCheck) {
  engineTemperature.isTemperatureCkeck = brakeTemperature.isTemperatureCkeck = engineTemperatureCheck;
}

// The seasons run without a timetable.
void TemperatureCalaculation::PathFoundEvent() {
  if (!inSeason()) return;
  const TextController& hud = *hub().textController;
  for (const Ref<CanvasGroup>& group :
       {hud.slot(TextTypes::time).hiddenItem, hud.timeMarker->canvasGroup, hud.timercanvasGroup})
    panels::show(group, false);
}

// Temperatures --------------------------------------------------------------------------------------------------------

Sequence TemperatureCalaculation::follow(HeatedItem* item, void (TemperatureCalaculation::*step)()) {
  for (; hasTrain() && driver().trainSuddenStop >= 1; co_await nextFrame)
    if (item->isTemperatureCkeck) (this->*step)();
}

void TemperatureCalaculation::stepEngine() {
  heat(engineTemperature, engineHeatRate(drivingController->accCounterTranslation));
  driver().speedFactor = AcceleratorFactor();
  showGauge(engineTemperature, *engineTemperature.engineTemperatureNeedle, 88, -90,
            engineTemperature.engineWarningGlass);
  UpdateAcceleration();
  if (driver().speedFactor == 0) StopTrainMechanism();
}

void TemperatureCalaculation::stepBrake() {
  Ref<EnginePowerCalculation> power = driver().powerCalculator;
  if (!power) return;
  const float shareOfTopSpeed = PlayerTrainManager::speed / static_cast<float>(power->top_speed);
  heat(brakeTemperature, brakeHeatRate(brakeFraction(), drivingController->accCounterTranslation, shareOfTopSpeed));
  power->brakingFactorBasedOnTemperature = BrakingFactor();
  showGauge(brakeTemperature, *brakeTemperature.brakeTemperatureNeedle, 88.18301f, -88,
            brakeTemperature.brakeWarningGlass);
  UpdateBrakeFactor();
}

// The automatic brake trims a steady speed and holds a standing train, and the player cannot release it. Both count as
// released, or the brakes would never cool.
float TemperatureCalaculation::brakeFraction() const {
  const float brake = drivingController->brakeCounterTranslation;
  const bool holds = brake <= workingBrake || PlayerTrainManager::speed <= 0;
  return PlayerTrainManager::accelsimple == 1 && holds ? 0 : brake;
}

float TemperatureCalaculation::AcceleratorFactor() const {
  const float value = engineTemperature.scaleValue();
  if (value >= engineTemperature.acceleratorStopping) return 0;
  return value < 40 ? 1 : value < 65 ? 0.8f : value < 75 ? 0.7f : value < 85 ? 0.6f : 0.4f;
}

float TemperatureCalaculation::BrakingFactor() const {
  const float value = brakeTemperature.scaleValue();
  return value < 60 ? 1 : value < 75 ? 0.5f : value < 85 ? 0.2f : 0.05f;
}

void TemperatureCalaculation::UpdateAcceleration() { showLoss(engineTemperature, driver().speedFactor, 0.8f); }

void TemperatureCalaculation::UpdateBrakeFactor() {
  showLoss(brakeTemperature, driver().powerCalculator->brakingFactorBasedOnTemperature, 0.7f);
}

// Warnings ------------------------------------------------------------------------------------------------------------

void CommonItemTemperature::WarningPlaySound(bool /*isBrake*/) const {
  if (!warningAudio->isPlaying()) warningAudio->play();
}

Sequence TemperatureCalaculation::warn(bool isBrake) {
  const HeatedItem &engine = engineTemperature, &brake = brakeTemperature;
  const HeatedItem &item = isBrake ? brake : engine, &other = isBrake ? engine : brake;
  const Ref<Image> light =
      isBrake ? brakeTemperature.brakeWarningIndication : engineTemperature.engineWarningIndication;
  const CommonItemTemperature& warning = commonItemTemperature;
  for (; hasTrain(); co_await nextFrame) {
    const bool driving = !tripHasEnded();
    if (!driving || item.heatRatio() <= lightAbove) {
      if (!driving || other.heatRatio() < lightAbove) showWarning(false);
      continue;
    }
    for (bool on : {true, false}) {
      light->object().setActive(on);
      co_await seconds(0.1f);
    }
    warning.WarningPlaySound(isBrake);
    // The panel stays with the item that raised it for as long as that one is hot.
    const bool taken = warning.warningMessage->object().isActive() && other.heatRatio() > lightAbove;
    if (taken || item.heatRatio() <= panelAbove) continue;
    warning.warningTemperatureValue->text =
        LocalizationManager::TextWritten(isBrake ? "WHEEL OVERHEATING" : "ENGINE OVERHEATING");
    showWarning(true);
  }
}

void TemperatureCalaculation::showWarning(bool shown) {
  if (!shown) commonItemTemperature.WarningStopSound();
  commonItemTemperature.warningMessage->alpha = shown ? 1 : 0;
  commonItemTemperature.warningMessage->object().setActive(shown);
}

// Engine failure ------------------------------------------------------------------------------------------------------

void TemperatureCalaculation::StopTrainMechanism() {
  start(rollOut());
  engineTemperature.engineOffAudioSource->clip = engineTemperature.engineoffSound;
  engineTemperature.engineOffAudioSource->play();
  driver().soundManager->brake_sound->stop();
  drivingController->container->setActive(false);
  ending().crash(TripResult::FailureCause::overheated);
}

Sequence TemperatureCalaculation::rollOut() {
  for (; hasTrain() && driver().trainSuddenStop > 0; co_await nextFrame)
    driver().trainSuddenStop = std::max(0.0f, driver().trainSuddenStop - rollOutPerFrame);
}
