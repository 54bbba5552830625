// Dragging the levers. Each follows the finger that came down on it, so both can be worked at once, and with the horn.
#include "trip/cab/DrivingController.h"
#include "events/help/HelpController.h"
#include "stage/Stage.h"
#include "trains/parts/PantoAnim.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/CabObject.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"

using namespace stage;

namespace {

// None once the finger has left the screen.
const Touch* touchOf(int finger) {
  for (const Touch& touch : touches())
    if (touch.finger == finger) return &touch;
  return nullptr;
}

constexpr float barelyMoved = 1;  // percent; a lever that is let go below it is meant to stand at 0

// For whoever has lowered them all and wonders why the engine does not pull. Raising one takes the hand away.
void pointToPantograph() {
  const CabObject& control = *hub().FindCabObject(CabItemCategory::pantograph);
  hub().helpController->StartClickAnimation(control.cabButton[0]->object());
}

// For whoever would leave backwards for a stop that lies ahead. Setting it forward takes the hand away.
void pointToReverser() { hub().helpController->StartClickAnimation(cab().reverser->button->object()); }

bool lifted(const Touch* touch) { return !touch || touch->phase == TouchPhase::ended; }

// The seasons take a drag only in the lever's own quarter of the screen.
bool movesThrottle(Vector2 at) { return !inSeason() || at.x > static_cast<float>(screenWidth() - screenWidth() / 4); }
bool movesBrake(Vector2 at) { return !inSeason() || at.x < static_cast<float>(screenWidth() / 4); }

// How far a finger has moved up, in screen widths.
float risen(Vector2 from, Vector2 to) { return (to.y - from.y) / static_cast<float>(screenWidth()); }

}  // namespace

void DrivingController::MyUpdate() {
  if (needle && PlayerTrainManager::speed != previousSpeed) NeedlePosRotChange();
  if (acceptsTouches()) {
    for (const Touch& touch : touches())
      if (touch.phase == TouchPhase::began) beginDrag(touch);
    if (inputFlag || binputFlag) followFingers();
  } else if (inputFlag || binputFlag) {
    endDrags(true, true);  // hidden or locked under the finger
  }
  ProgressMeter();
}

bool DrivingController::acceptsTouches() const {
  return container->isActiveInScene() && isEmergencyBrake && !isManuallyControl &&
         ending().EndGameState == EndGameState::Running;
}

void DrivingController::beginDrag(const Touch& touch) {
  Ref<SceneObject> touched = widgetAt(touch.position);
  if (touched != accCollider && touched != brakeCollider) return;
  isSwitchMfd = true;
  StopAMfdRoutine();
  if (touched == accCollider && !inputFlag) {
    initPos = touch.position;
    throttleFinger_ = touch.finger;
    inputFlag = true;
  } else if (touched == brakeCollider && !binputFlag && !hasAutomaticBrake()) {
    binitPos = touch.position;
    brakeFinger_ = touch.finger;
    binputFlag = true;
  }
}

void DrivingController::followFingers() {
  const Touch* onThrottle = inputFlag ? touchOf(throttleFinger_) : nullptr;
  const Touch* onBrake = binputFlag ? touchOf(brakeFinger_) : nullptr;
  if (onThrottle && onThrottle->movement != Vector2{} && movesThrottle(onThrottle->position))
    accCounter = oldAccCounter + accLeverFactor * risen(initPos, onThrottle->position);
  if (onBrake && onBrake->movement != Vector2{} && movesBrake(onBrake->position) && !hasAutomaticBrake())
    brakeCounter = oldBrakeCounter + brakingFactor * risen(binitPos, onBrake->position);

  accCounter = std::clamp(accCounter, 0.0f, fullCount);
  brakeCounter = std::clamp(brakeCounter, 0.0f, fullCount);
  shaftMovement(false);
  noteLeverChange();
  if ((inputFlag && lifted(onThrottle)) || (binputFlag && lifted(onBrake)))
    endDrags(lifted(onThrottle), lifted(onBrake));
}

void DrivingController::noteLeverChange() {
  bool throttleMoved = inputFlag && accCounter != preaccValue;
  bool brakeMoved = binputFlag && brakeCounter != prebrakeValue && !hasAutomaticBrake();
  if (!throttleMoved && !brakeMoved) return;
  if (throttleMoved) preaccValue = accCounter;
  if (brakeMoved) prebrakeValue = brakeCounter;
  if (isSwitchMfd) LeanTweenMfd_ThrottleRoutine = start(LeanTweenMfd_Throttle(false));
  if (Ref<HelpController> hints = hub().helpController) hints->StopLeverAnimation();
  ThrottelMessage();
  if (!throttleMoved || accCounter <= 0) return;
  const bool leavesBackwards = isReverseImage && !hasToSetBack && PlayerTrainManager::speed == 0;
  if (PantoAnim::isAvailable)
    pointToPantograph();
  else if (leavesBackwards && driver().toStopPoint() > 0)
    pointToReverser();
}

void DrivingController::endDrags(bool throttleEnds, bool brakeEnds) {
  if (throttleEnds && inputFlag && accCounter < barelyMoved) accCounter = 0;
  if (brakeEnds && binputFlag && brakeCounter < barelyMoved) brakeCounter = 0;
  shaftMovement(false);
  if (throttleEnds) {
    inputFlag = false;
    oldAccCounter = std::abs(accCounter);
  }
  if (brakeEnds) {
    binputFlag = false;
    oldBrakeCounter = std::abs(brakeCounter);
  }
  isSwitchMfd = true;
  if (engineHasFault()) LeanTweenMfd_ThrottleRoutine = start(LeanTweenMfd_Throttle(true));  // back to the fault lamps
}
