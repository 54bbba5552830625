// The speed step of PlayerTrainManager: from the levers to the train's speed and the HUD's dial.
#include "trip/driver/PlayerTrainManager.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "network/routing/TrainPathFinder.h"
#include "presentation/cameras/RenderCamController.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trains/parts/PantoAnim.h"
#include "trip/InputController.h"
#include "trip/TimeData.h"
#include "trip/cab/DrivingController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

using namespace stage;

namespace {

constexpr float closedThrottle = 0.03f;  // at or below it the automatic brake applies fully
// The automatic brake sets in below this acceleration and is full that much further down, in km/h a second.
constexpr float brakeBelow = 0.1f, brakeSpan = 2.2f;
constexpr float lastHalt = 5;  // km/h a second, at least, once the dial says 0
constexpr float suddenStopSeconds = 2;
constexpr float movingOffSpeed = 2;  // km/h
constexpr float stationArea = 100;   // metres; a stop nearer to the stop point is not one for a signal

}  // namespace

void PlayerTrainManager::ApplySpeeds() {
  if (frameTime() == 0) return;  // paused; the automatic brake divides by it
  if (speedState == SpeedState::running) {
    applyPowerAndBrake();
  } else if (!reducingSpeed && speed > 0) {
    reducingSpeed = start(SpeedReducing());
    if (hub().drivingControls) levers().EmergencyBrakeBtnFunc(false, false);
  }
  speed = std::max(speed, 0.0f);
  speed > 0 ? whileMoving() : whileStanding();

  speed = std::min(speed, static_cast<float>(maxspeed));
  trip().TopSpeedFeed(speed);
  trainController->current_speed =
      speed * (trainController->direction == Direction::forward ? unitsPerKmh : -unitsPerKmh);
  showSpeed();
  previousSpeed = speed;
}

// The engine has no power while all pantographs are down, and loses power as it heats up.
void PlayerTrainManager::applyPowerAndBrake() {
  Ref<DrivingController> levers = hub().drivingControls;
  if (speed <= static_cast<float>(maxspeed)) {
    temp_speed = speed;
    if (powerCalculator && levers && !PantoAnim::isAvailable)
      speed = powerCalculator->calculateSpeed(speed, speedFactor * levers->accCounterTranslation);
    speed_dt = speed - temp_speed;
  }
  if (MainController::isOrvelAcceleration) OrvelAccelaration();
  temp_speed = speed;
  if (powerCalculator && trainSpeedCondition != TrainSpeedCondition::AcceleartionOnly) {
    speed = powerCalculator->decelaration(speed);
    speed_dt += speed - temp_speed;
    if (levers && accelsimple == 1) {
      levers->brakeCounterTranslation = simpleAccelation(speed_dt);
      levers->brakeCounter = levers->brakeCounterTranslation * 100;
    }
    if (levers) speed = powerCalculator->braking(speed);
    // Drag alone would let the train roll on for minutes while the dial says 0.
    if (levers && levers->accCounterTranslation == 0 && shownSpeed(speed) == 0)
      speed = std::min(speed, moveTowards(temp_speed, 0, lastHalt * frameTime()));
  }
  speed *= trainSuddenStop;
}

void PlayerTrainManager::OrvelAccelaration() {
  if (Ref<DrivingController> levers = hub().drivingControls)
    speed += frameTime() * (20 * levers->accCounterTranslation - 15 * levers->brakeCounterTranslation) * 60;
}

// The brake fraction that makes the throttle lever a speed lever: it brakes whenever the train stops gaining speed.
float PlayerTrainManager::simpleAccelation(float speedChange) {
  braking = 0;
  if (levers().accCounterTranslation <= closedThrottle) return 1;
  return braking = clamp01((brakeBelow - speedChange / frameTime()) / brakeSpan);
}

Sequence PlayerTrainManager::SpeedReducing() {
  float from = speed;
  for (float progress = 0; progress <= 1; co_await nextFrame) {
    progress += frameTime() / suddenStopSeconds;
    speed = from * (1 - clamp01(progress));
  }
  reducingSpeed = nullptr;
}

void PlayerTrainManager::whileStanding() {
  const Ref<TrackItem>& signal = stored_track_item[static_cast<std::size_t>(TrackItemType::Signal)];
  MessageSystemFunctions& rules = *messages().MessageSystemFunctions;
  if (signal && previousSpeed > 0 && distance > stationArea && !rules.isRedSignalState &&
      signal->_signalController->actualState == SignalState::Red) {
    rules.SignaCrossed(SignalState::Red, true);
    rules.isRedSignalState = true;
  }
  if (pathFinder().dependantTrain && hub().renderController)
    hub().renderController->SignalRendercamConditionFunc(pathFinder(), signal);
}

void PlayerTrainManager::whileMoving() {
  // The doors come first: they tell a departure by the clock, which the agenda then switches to the next arrival.
  Ref<DoorScript> doors = hub().doorScript;
  bool couplingOffered = hub().coupleDeCoupleController && coupling().IsCouplingAvailable;
  if (doors && !doors->isCameraChanged && (!gameClock().isArrival || couplingOffered))
    doors->DoorCloseMovement(false, TrainState::none);

  MessageSystem& messages = *hub().messageSystem;
  if (!messages.isLeverStart) {
    messages.isLeverStart = true;
    messages.AgendaTaskController(true);
  }

  if (speed > previousSpeed && speed < movingOffSpeed && hub().drivingControls) levers().TrainMoving();
}

void PlayerTrainManager::showSpeed() {
  TextController& hud = *hub().textController;
  hud.DrawSpeedDial();
  if (speed != 0) hud.SpeedometerColor();
  if (speed != previousSpeed) hud.FeedTextValue(TextTypes::trainSpeed);
}

int PlayerTrainManager::shownSpeed(float kmh) const { return rounded(kmh * speed_unitRange); }

std::string PlayerTrainManager::speedText(double kmh, int decimals) const {
  return amounts::speed(kmh * speed_unitRange, decimals, speed_unitRange != 1);
}

std::string PlayerTrainManager::distanceText(double metres) const {
  const double shown = metres / 1000 * speed_unitRange;
  return speed_unitRange == 1 ? amounts::kilometres(shown) : amounts::miles(shown);
}

bool PlayerTrainManager::isOverLimit() const {
  return current_speedlimit > 0 && shownSpeed(speed) > shownSpeed(current_speedlimit);
}

Sequence PlayerTrainManager::SpeedLimitCheck() {
  for (;;) {
    if (current_speedlimit != noLimit && overspeeding != isOverLimit()) {
      overspeeding = !overspeeding;
      hud().OverSpeedingRed(overspeeding);
    }
    co_await seconds(0.5);
  }
}
