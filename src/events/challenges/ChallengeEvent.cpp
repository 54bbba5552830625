#include "events/challenges/ChallengeEvent.h"

#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/utilities/Panels.h"
#include "events/EventSystemManager.h"
#include "events/Staging.h"
#include "platform/sound/Listener.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GamePlayTripData.h"
#include "stations/stops/StationStopController.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/driver/TemperatureCalaculation.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"
#include "ui/ScreenTools.h"

DESCRIPTION(ChallengeEvent, EventBaseClass, canvas, countDownCanVasGroup, helpDisplayObj, helpIconDisplayObj,
            continueDisplayCanVasGroup, startTrip, helpIconClick, countDownDisplayCanVasGroup, countDoWnTimerDisplay,
            countDownTimer, currentDisplay, presonalBestDisplay, currentValue, presonalBest)
DESCRIPTION(BrakeEventController, ChallengeEvent)
DESCRIPTION(TopSpeedCompetiveEvent, ChallengeEvent, course, finishLinePoint, finishShare, speedTrapSound)

using namespace stage;
using screens::translated;

namespace {

constexpr float slowMotion = 0.5f;
constexpr int runUpTopSpeed = 110;    // km/h
constexpr float runUpSpeed = 95;      // km/h
constexpr float startsByItself = 10;  // real seconds
constexpr float finishRange = 5;      // metres

std::string inMetres(float value) { return amounts::metres(std::abs(value), 1); }
std::string shown(float kmh) { return driver().speedText(kmh, 1); }

void show(std::initializer_list<Ref<CanvasGroup>> groups, bool shown) {
  for (const Ref<CanvasGroup>& panel : groups) panels::show(panel, shown);
}

void showPauseButton(bool shown) { pauseMenu().pause_btn->object().setActive(shown); }

// Locked levers take no touches, not even from the emergency brake, and make no heat.
void lockLevers(bool locked) {
  levers().isManuallyControl = locked;
  levers().accCollider->setActive(!locked);
  levers().brakeCollider->setActive(!locked);
  if (Ref<TemperatureCalaculation> heat = levers().temperatureCalaculation) heat->TemperatureStateChange(!locked);
}

// The automatic brake would stop every train in the same distance, with nothing for the player to do.
void fitBrakeLever() {
  PlayerTrainManager::accelsimple = PlayerTrainManager::tempAccSimple = 0;
  levers().brakeHandle->setActive(true);
}

void closeLevers() {
  levers().ResetAllDataAfterStopped();
  levers().autoShaftMovement();
  levers().ThrottelMessage();
}

}  // namespace

// What both share -----------------------------------------------------------------------------------------------------

Ref<ChallengeEvent> ChallengeEvent::current() {
  const Ref<EventSystemManager> director = MainController::_eventSystemManager;
  return director && director->_currentEvent ? director->_currentEvent.as<ChallengeEvent>() : nullptr;
}

std::string ChallengeEvent::resultText() const {
  return currentValue->text + " · " + translated("Personal best") + " " + presonalBest->text;
}

Sequence ChallengeEvent::setOut() {
  start(EventBaseClass::StartEvent());
  co_await until([] { return InputController::everythingInitialised && driver().instantiated; });
  startTrip->clicked.add(this, &ChallengeEvent::onStartTapped);
  helpIconClick->clicked.add(this, &ChallengeEvent::HelpStatus);
  pauseMenu().pauseEvent.add(this, &ChallengeEvent::PauseEventCalled);
  doors().isCameraChanged = true;  // moving off keeps the view
  EngineStartDoorControl();

  co_await until(hasPath);
  setSpeedLimitFactor(-1);
  showOrbitView();
  co_await seconds(0.5f);  // the change of view fades behind the loading screen
  showHud(false);
}

void ChallengeEvent::offerStart() {
  SceneObject& nextStation = hud().slot(TextTypes::upcomingStation).object();
  nextStation.setActive(false);
  nextStation.setScale(0);
  show({countDownCanVasGroup, helpDisplayObj, continueDisplayCanVasGroup}, true);
  start(DynamicLoad::instance->CloseLoadingScreen(false));
}

Sequence ChallengeEvent::StartCountdown() {
  show({helpDisplayObj, continueDisplayCanVasGroup}, false);
  show({helpIconDisplayObj, countDownDisplayCanVasGroup}, true);
  for (int count = countDownTimer; count >= 0; --count) {
    countDoWnTimerDisplay->text = "0" + text(count);
    co_await seconds(1);
  }
  show({countDownDisplayCanVasGroup}, false);
  show({currentDisplay, presonalBestDisplay}, true);
  isMeasuring = true;
}

void ChallengeEvent::hideReadOuts() {
  hud().container->setEnabled(false);
  messages().container->setEnabled(false);
  // The heat gauges belong to the speed dial, but are on the levers' canvas.
  if (Ref<TemperatureCalaculation> heat = levers().temperatureCalaculation)
    for (const Ref<SceneObject>& gauge : heat->gauges) gauge->setActive(false);
}

void ChallengeEvent::HelpStatus() {
  if (helpDisplayObj->alpha != 0 && helpDisplayObj->alpha != 1) return;
  const bool opens = helpDisplayObj->alpha == 0;
  helpTimeOut_.stop();
  show({helpDisplayObj}, opens);
  if (opens) helpTimeOut_ = after(3, this, [this] { show({helpDisplayObj}, false); });
}

void ChallengeEvent::PauseEventCalled(bool isPaused) {
  canvas->setEnabled(!isPaused);
  hideReadOuts();
}

void ChallengeEvent::finish() {
  if (tripHasEnded()) return;
  UpdatePersonalRecord(true);
  stationStop().state = TrainStoppage::LastStation;
  ending().GameEndStatus(TripResult::completed);
}

void ChallengeEvent::onTripEnded() {
  isMeasuring = levers().isManuallyControl = false;
  emergencyBrake();
  levers().container->setActive(false);
  show({countDownCanVasGroup, currentDisplay, presonalBestDisplay, helpDisplayObj, helpIconDisplayObj,
        continueDisplayCanVasGroup, countDownDisplayCanVasGroup},
       false);
  after(2, this, [] { setTimeScale(1); });  // the report does not run in slow motion
}

// Braking distance ----------------------------------------------------------------------------------------------------

Sequence BrakeEventController::StartEvent() {
  Listener::volume = 0;
  const float best = preferences::getFloat(bestKey);
  currentValue->text = amounts::metres(0);
  presonalBest->text = best > 0 ? inMetres(best) : currentValue->text;
  co_await setOut();
  co_await runUp();
  Listener::volume = 1;

  offerStart();
  after(startsByItself, this, [this] { isTripStarted = true; });
  setTimeScale(slowMotion);
  // The automatic start runs in real time, and must not bring the HUD up over the pause menu.
  co_await until([this] { return isTripStarted && !pauseMenu().is_pause; });

  closeLevers();
  showHud(true);
  hideReadOuts();
  co_await StartCountdown();

  hideReadOuts();
  lockLevers(false);
  co_await DistanceCalculation();
  finish();
}

Sequence BrakeEventController::runUp() {
  PlayerTrainManager::maxspeed = runUpTopSpeed;
  fitBrakeLever();
  lockLevers(true);
  levers().container->setScale(1);
  for (closeLevers(); speed() < runUpSpeed; co_await nextFrame) {
    levers().accCounterTranslation = 1;
    driver().OrvelAccelaration();
  }
}

void BrakeEventController::onStartTapped() {
  setTimeScale(1);
  isTripStarted = true;
}

Sequence BrakeEventController::DistanceCalculation() {
  for (; speed() > 0; co_await nextFrame) {
    currentOccupiedDistance += speed() * PlayerTrainManager::unitsPerKmh * frameTime();
    UpdatePersonalRecord(false);
  }
}

void BrakeEventController::UpdatePersonalRecord(bool isSaved) {
  currentValue->text = inMetres(currentOccupiedDistance);
  const float best = preferences::getFloat(bestKey);
  if (best > 0 && !(isSaved && currentOccupiedDistance < best)) return;
  presonalBest->text = currentValue->text;
  if (isSaved) preferences::set(bestKey, std::abs(currentOccupiedDistance));
}

// Top speed -----------------------------------------------------------------------------------------------------------

Sequence TopSpeedCompetiveEvent::StartEvent() {
  currentValue->text = shown(0);
  presonalBest->text = shown(preferences::getFloat(bestKey));
  co_await setOut();
  placeAlongPath(*course, toStation() * finishShare);
  course->setActive(true);

  showPauseButton(false);
  offerStart();
  co_await until([this] { return isTripStarted; });
  showPauseButton(true);
  co_await StartCountdown();

  showHud(true);
  hideReadOuts();
  for (; distanceTo(finishLinePoint) > finishRange; co_await nextFrame)
    if (topSpeedValue != trip().topSpeed) TopSpeedDisplay();

  speedTrapSound->volume *= effectsSlider();
  speedTrapSound->play();
  setTimeScale(slowMotion);
  TopSpeedDisplay();
  finish();
}

void TopSpeedCompetiveEvent::TopSpeedDisplay() {
  topSpeedValue = trip().topSpeed;
  currentValue->text = shown(topSpeedValue);
  UpdatePersonalRecord(false);
}

void TopSpeedCompetiveEvent::UpdatePersonalRecord(bool isSaved) {
  if (preferences::getFloat(bestKey) >= topSpeedValue) return;
  presonalBest->text = shown(topSpeedValue);
  if (isSaved) preferences::set(bestKey, topSpeedValue);
}
