#include "events/lessons/SpeedLimitEvent.h"

#include "events/Staging.h"
#include "events/help/HelpController.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "presentation/cameras/CameraController.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"

DESCRIPTION(SpeedLimitEvent, GuidedLesson)

using namespace stage;

namespace {

constexpr float underWay = 5;        // km/h
constexpr float brakingPlace = 150;  // metres
constexpr float leniency = 1.5f;     // on the line's limits
constexpr int openLine = 60;         // km/h, before that: low enough to be met on the way

// Metres to a stand with the full brake.
float brakingDistance() { return speed() * speed() / 75; }

}  // namespace

Sequence SpeedLimitEvent::StartEvent() {
  preaccelation = 0;
  start(EventBaseClass::StartEvent());
  co_await nextFrame;
  co_await askForKey();
  co_await explainLimits();
  co_await askToSlowDown();
  co_await until([] { return toStopPoint() < brakingPlace; });  // within the last, low limit
  objectives().ObjectiveCompleted();
  speedlimitController.stop();
}

Sequence SpeedLimitEvent::askForKey() {
  leaveOutSwitches();
  limits().maxSpeedLimit = openLine;
  ending().gameEndEvent.add(this, &SpeedLimitEvent::StationReachEvent);
  pathFinder().pathFoundEvent.add(this, &SpeedLimitEvent::PathFound);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  hints().StartClickAnimation(hub().engineStartController->engineStartButton->object());
  co_await untilPlayer(engineRuns, [this] { start(hub().engineStartController->EngineStartButton()); });
  objectives().ObjectiveCompleted();
  hints().StopClickAnimation();
  co_await until(hasPath);
  setSpeedLimitFactor(leniency);
}

Sequence SpeedLimitEvent::explainLimits() {
  hints().LeverAnimationStart(true, 1, true);
  co_await untilPlayer([] { return speed() >= underWay; },
                       [this] { start(levers().AutoAcceleration(gentleThrottle, 0.5f, false)); });
  hints().StopLeverAnimation();
  speedlimitController = start(watchLimit());
  objectives().ObjectiveDisplay(_objectiveData[1]);
  explain(CharacterSides::Right, "This is your train current speed.", shown(TextTypes::trainSpeed));

  co_await until([this] { return !isAhead(0.975f); });
  cameraChanged = start(SwitchCamera());
  explain(CharacterSides::Right, "Overspeeding will result in penalties.", shown(TextTypes::currentspeedLimit));

  co_await until([this] { return !isAhead(0.925f); });
  explain(CharacterSides::Left, "Upcoming SpeedLimit to  help you react quickly.", shown(TextTypes::upcomingLimit));
}

// Early enough to read it and brake, however fast the train comes.
Sequence SpeedLimitEvent::askToSlowDown() {
  co_await until([] {
    const auto left = static_cast<float>(toStopPoint());
    return (left < brakingPlace && !isExplaining()) || left < 1.5f * brakingDistance() + 1.6f * speed();
  });
  preaccelation = levers().accCounterTranslation;
  showMarker();
  start(watchThrottle());
  explain(CharacterSides::Right, "Slow Down.Stop at the marker.");
  start(stopInTime());
  start(leadToMarker());
}

// Some of the lesson's views show neither the track ahead nor the marker.
void SpeedLimitEvent::showMarker() {
  cameraChanged.stop();
  if (!cameras().isManualClicked) cameras().ChangeAngleManualRefresh(CameraPermitType::Driver);
}

// For whoever has not touched the throttle since.
Sequence SpeedLimitEvent::stopInTime() {
  const auto isBraking = [this] { return levers().accCounterTranslation < preaccelation; };
  co_await until([&] { return isBraking() || static_cast<float>(toStopPoint()) < brakingDistance(); });
  if (!isBraking()) AutoBreakApplied(false);
}

// For whoever has braked too early: the trip only ends within the stopping range.
Sequence SpeedLimitEvent::leadToMarker() {
  while (true) {
    co_await until([] { return speed() <= 0 && static_cast<float>(toStopPoint()) > driver().stoppingRange; });
    hints().LeverAnimationStart(true, 1, true);
    co_await until(isMoving);
    hints().StopLeverAnimation();
  }
}

bool SpeedLimitEvent::isAhead(float share) const { return static_cast<float>(toStopPoint()) > totalDistance * share; }

Sequence SpeedLimitEvent::watchLimit() {
  co_await until([] { return driver().isOverLimit(); });
  objectives().ObjectiveFailed();
}

Sequence SpeedLimitEvent::watchThrottle() {
  hints().LeverAnimationDown(true, 1, false);
  co_await nextFrame;
  co_await until([this] { return levers().accCounterTranslation < preaccelation; });
  hints().StopLeverAnimation();
}

// The trip's events ---------------------------------------------------------------------------------------------------

void SpeedLimitEvent::PathFound() {
  totalDistance = static_cast<float>(toStopPoint());
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, true, true);
  showOrbitView();
}

void SpeedLimitEvent::StationReachEvent(bool /*isClimax*/) {
  hints().StopLeverAnimation();
  EndEvent();
}
