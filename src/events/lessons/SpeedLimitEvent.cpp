#include "events/lessons/SpeedLimitEvent.h"

#include "events/Staging.h"
#include "events/help/HelpController.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "presentation/cameras/CameraController.h"
#include "trains/driver/PlayerTrainManager.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"

DESCRIPTION(SpeedLimitEvent, GuidedLesson)

using namespace stage;

namespace {

constexpr float underWay = 5;      // km/h
constexpr int brakingPlace = 150;  // metres
constexpr float leniency = 1.5f;   // on the line's limits

HelpController& hints() { return *hub().helpController; }

}  // namespace

Sequence SpeedLimitEvent::StartEvent() {
  preaccelation = 0;
  start(EventBaseClass::StartEvent());
  co_await nextFrame;
  co_await askForKey();
  co_await explainLimits();
  co_await askToSlowDown();
  objectives().ObjectiveCompleted();
  speedlimitController.stop();
}

Sequence SpeedLimitEvent::askForKey() {
  showHud(false);
  ending().gameEndEvent.add(this, &SpeedLimitEvent::StationReachEvent);
  pathFinder().pathFoundEvent.add(this, &SpeedLimitEvent::PathFound);
  objectives().ObjectiveDisplay(_objectiveData[0]);
  hints().StartClickAnimation(hub().engineStartController->engineStartButton->object());
  co_await until(engineRuns);
  objectives().ObjectiveCompleted();
  hints().StopClickAnimation();
  co_await until(hasPath);
  setSpeedLimitFactor(leniency);
}

Sequence SpeedLimitEvent::explainLimits() {
  co_await until([] { return speed() >= underWay; });
  speedlimitController = start(watchLimit());
  objectives().ObjectiveDisplay(_objectiveData[1]);
  explain(CharacterSides::Right, "This is your train current speed.", shown(TextTypes::trainSpeed));

  co_await until([this] { return !isAhead(0.975f); });
  cameraChanged = start(SwitchCamera());
  explain(CharacterSides::Right, "Overspeeding will result in penalties.", shown(TextTypes::currentspeedLimit));

  co_await until([this] { return !isAhead(0.925f); });
  explain(CharacterSides::Left, "Upcoming SpeedLimit to  help you react quickly.", shown(TextTypes::upcomingLimit));
}

Sequence SpeedLimitEvent::askToSlowDown() {
  while (isAhead(0.05f)) {
    if (toStopPoint() < truncated(speed()) || (toStopPoint() < brakingPlace && !isExplaining())) {
      preaccelation = levers().accCounterTranslation;
      start(watchThrottle());
      explain(CharacterSides::Right, "Slow Down.Stop at the marker.");
      co_return;
    }
    co_await nextFrame;
  }
}

bool SpeedLimitEvent::isAhead(float share) const { return static_cast<float>(toStopPoint()) > totalDistance * share; }

Sequence SpeedLimitEvent::watchLimit() {
  co_await until([] { return speed() > driver().current_speedlimit; });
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
