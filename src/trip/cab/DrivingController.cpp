// Set-up, the levers' poses, reverser, emergency brake and the driving aids. Dragging is in .Touch.cpp; readouts and
// the showing and hiding of the panel are in .Panel.cpp.
#include "trip/cab/DrivingController.h"

#include "content/EngineInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/FeatureManager.h"
#include "core/utilities/Panels.h"
#include "events/help/HelpController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/motion/Tween.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/driver/TemperatureCalaculation.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

using namespace stage;

DESCRIPTION(DrivingController, Component, container, accelerationHandle, brakeHandle, accelerator, brake, accCollider,
            brakeCollider, _acceleratorCanvasGroup, _brakeCanvasGroup, controllersCanvas, levertype, braketype,
            accelatorVect, brakeVect, accLeverStartPos, accLeverEndPos, BrakeLeverStartPos, BrakeLeverEndPos,
            throttleMeter, brakeMeter, scaleThrottleMeterFrom, scaleThrottleMeterTo, blueImage, redImage, needle,
            needleStartingPos, needleEndPos, Camera_HUD, temperatureCalaculation, ResetLeversInUI,
            SetAcceleratorInteractable, SetBrakeInteractable, StopAMfdRoutine, TemperatureStatusChanging)

namespace {

constexpr int sensitivityOption = 2;
constexpr float approachSpeed = 30;  // km/h, of the automatic stop
constexpr float stopsWithin = 15;    // metres before the marker, where a train that stands need not go on
constexpr float standsShortBy = 1;   // metres before the marker

// What the full brake takes off, in km/h a second.
float fullBrake() {
  const EnginePowerCalculation& engine = *driver().powerCalculator;
  return engine.BrakingFactor() * engine.weight_factor * engine.brakingFactorBasedOnTemperature;
}

// What a stop just before the marker takes from here.
float brakingToMarker() {
  const float left = std::max(driver().toStopPoint() - standsShortBy, 0.01f), speed = PlayerTrainManager::speed;
  return PlayerTrainManager::unitsPerKmh * speed * speed / (2 * left);
}

void pose(SceneObject& lever, DrivingController::LeverType type, Vector3 value) {
  type == DrivingController::LeverType::Pos ? lever.setLocalPosition(value) : lever.setAngles(value);
}

void setInteractable(const Ref<CanvasGroup>& group, SceneObject& collider, bool status, float alpha) {
  panels::showAtOnce(group, status);
  group->alpha = alpha;
  collider.setActive(status);
}

}  // namespace

void DrivingController::Initialize() {
  isManuallyControl = false;
  container->setActive(false);
  container->setScale(0);

  const PlayerTrainManager& train = driver();
  DynamicLoad::instance->sceneReload.add(this, &DrivingController::SceneReLoad);
  pauseMenu().pauseEvent.add(this, &DrivingController::PauseEventFired);
  train.stationStopController->StationStopEvent.add(this, &DrivingController::StationStopEventFired);
  train.trainController->pathFinder->pathFoundEvent.add(this, &DrivingController::PathFoundEvent);

  ResetAllDataAfterStopped();
  previousSpeed = 0;
  preaccValue = prebrakeValue = -1;
  // A worn engine answers the levers more slowly.
  float sensitivity = MainController::optionData->gamePlayData[sensitivityOption].gamePlaySlider;
  EngineClass& engine = *trip().engineClass;
  accLeverFactor = sensitivity * engine.GetSpecPercentage(SpecType::Acceleration);
  brakingFactor = sensitivity * engine.GetSpecPercentage(SpecType::Braking);

  isReverseImage = false;
  cab().reverser->button->clicked.add(this, [this] { FwdRevBtnFunc(false, 0, false); });
  FwdRevBtnFunc(true, 1, false);
  brakeHandle->setActive(!hasAutomaticBrake());
  object().setParent(tripRoot());
  object().resetTransform();

  showThrottle(0);
  if (engineHasFault()) LeanTweenMfd_ThrottleRoutine = start(LeanTweenMfd_Throttle(true));
  shaftMovement(true);
  ProgressMeter();
  AsceptRatio();
  if (temperatureCalaculation) temperatureCalaculation->Init();
}

void DrivingController::SceneReLoad() {
  const PlayerTrainManager& train = driver();
  DynamicLoad::instance->sceneReload.remove(this, &DrivingController::SceneReLoad);
  pauseMenu().pauseEvent.remove(this, &DrivingController::PauseEventFired);
  train.stationStopController->StationStopEvent.remove(this, &DrivingController::StationStopEventFired);
  train.trainController->pathFinder->pathFoundEvent.remove(this, &DrivingController::PathFoundEvent);
}

bool DrivingController::hasAutomaticBrake() { return PlayerTrainManager::accelsimple == 1; }

float DrivingController::Remap(float value, float from1, float to1, float from2, float to2) {
  return remap(value, from1, to1, from2, to2);
}

// The levers ----------------------------------------------------------------------------------------------------------

void DrivingController::placeThrottle() {
  pose(*accelerator, levertype, accelatorVect * Remap(accCounterTranslation, 0, 1, accLeverStartPos, accLeverEndPos));
  cab().ThrottleControlFunc(accCounterTranslation);
}

void DrivingController::placeBrake() {
  pose(*brake, braketype, brakeVect * Remap(brakeCounterTranslation, 0, 1, BrakeLeverStartPos, BrakeLeverEndPos));
  cab().BrakeControlFunc(brakeCounterTranslation);
}

void DrivingController::shaftMovement(bool isInit) {
  accCounterTranslation = accCounter / fullCount;
  brakeCounterTranslation = brakeCounter / fullCount;
  if (isInit || inputFlag) placeThrottle();
  if (isInit || binputFlag) placeBrake();
}

void DrivingController::autoShaftMovement() {
  try {
    shaftMovement(true);
  } catch (const std::exception& error) {
    FeatureManager::handleException(error.what());
  }
}

void DrivingController::ResetAllDataAfterStopped() {
  accCounter = oldAccCounter = accCounterTranslation = 0;
  brakeCounter = oldBrakeCounter = brakeCounterTranslation = 0;
  inputFlag = binputFlag = false;
}

void DrivingController::ResetLeversInUI(bool resetThrottle, bool resetBrake) {
  DrivingController& levers = *hub().drivingControls;
  if (resetThrottle) levers.accCounter = levers.oldAccCounter = 0;
  if (resetBrake) levers.brakeCounter = levers.oldBrakeCounter = 0;
  levers.autoShaftMovement();
}

void DrivingController::SetAcceleratorInteractable(bool status, float alpha) {
  setInteractable(_acceleratorCanvasGroup, *accCollider, status, alpha);
  if (!status && inputFlag) endDrags(true, false);
}

void DrivingController::SetBrakeInteractable(bool status, float alpha) {
  setInteractable(_brakeCanvasGroup, *brakeCollider, status, alpha);
  if (!status && binputFlag) endDrags(false, true);
}

void DrivingController::EmergencyBrakeBtnFunc(bool isError, bool isStopped) {
  if (accCounterTranslation < 0 && !isStopped) return;
  if (PlayerTrainManager::speed <= 0 || isManuallyControl) return;
  if (isError) return rules().EmergencyMessage();

  accCounter = oldAccCounter = 0;
  if (!hasAutomaticBrake()) {
    brakeCounter = fullCount;
    oldBrakeCounter = 0;  // the next touch on the brake releases it
  }
  inputFlag = binputFlag = false;
  autoShaftMovement();
  ThrottelMessage();
}

void DrivingController::FwdRevBtnFunc(bool isDisplayOnly, int k, bool /*isClicked*/) {
  PlayerTrainManager& train = driver();
  if (train.state != PlayerState::stopping || PlayerTrainManager::speed > 0) return;
  if (!isDisplayOnly || (k != 1 && isReverseImage)) {
    train.trainController->reverseTrain();
    isReverseImage = !isReverseImage;
    HelpController& hints = *hub().helpController;
    if (hints.isPointingAt(cab().reverser->button->object())) hints.StopClickAnimation();
    train.WheelRotationDirection(train.trainController->isReverse ? -1 : 1);
  }
  ReverserData& reverser = *cab().reverser;
  reverser.icon->texture = reverser.state[isReverseImage];
  if (isReverseImage) rules().IsReverseCalled();
}

void DrivingController::TemperatureStatusChanging(bool temperatureStatus) {
  if (inSeason() && temperatureCalaculation) temperatureCalaculation->TemperatureStateChange(temperatureStatus);
}

// Driving aids --------------------------------------------------------------------------------------------------------

void DrivingController::followThrottleAid() {
  showThrottle(truncated(accCounter));
  autoShaftMovement();
}

Sequence DrivingController::AutoAcceleration(float accelerationValue, float Value, bool isScale) {
  PlayerTrainManager::accelsimple = 1;
  if (isScale) scaleTo(container, 0, 0.1f);
  float way = accCounter < accelerationValue ? 1 : -1;
  while ((accelerationValue - accCounter) * way > 0) {
    float step = way * Value * frameTime() * 30;
    oldAccCounter += step;
    accCounter += step;
    followThrottleAid();
    co_await nextFrame;
  }
  PlayerTrainManager::accelsimple = PlayerTrainManager::tempAccSimple;
}

Sequence DrivingController::SpeedReducing(bool IsStoopedBefooreMarker) {
  scaleTo(container, 0, 0.1f);
  for (bool isStopping = false;; co_await nextFrame) {
    // Past the marker, or on the way back to it, there is nothing to approach.
    const bool stopsHere = IsStoopedBefooreMarker || isReverseImage || driver().toStopPoint() <= 0;
    const float lacking = stopsHere ? 0 : brakingToMarker() - fullBrake();
    isStopping = isStopping || stopsHere || lacking >= 0;
    if (isStopping || PlayerTrainManager::speed > approachSpeed) {
      EmergencyBrakeBtnFunc(false, true);
      // Who comes so fast that the brake would run past the marker is held back beyond what it can do.
      PlayerTrainManager::speed = std::max(PlayerTrainManager::speed - std::max(lacking, 0.0f) * frameTime(), 0.0f);
    } else {
      auto topSpeed = static_cast<float>(PlayerTrainManager::maxspeed);
      oldAccCounter = accCounter = Remap(approachSpeed, 0, topSpeed, 10, fullCount);
      oldBrakeCounter = brakeCounter = 0;
    }
    followThrottleAid();
    if (PlayerTrainManager::speed == 0 && (stopsHere || driver().toStopPoint() <= stopsWithin)) co_return;
  }
}
