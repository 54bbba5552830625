#include "events/lessons/GameStartHelpEvent.h"

#include "core/loading/DynamicLoad.h"
#include "events/Staging.h"
#include "events/help/HelpController.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/RenderCamController.h"
#include "stations/stops/StationStopController.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/driver/TemperatureCalaculation.h"
#include "trip/ending/EndController.h"
#include "trip/hud/SignalStatusController.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"

DESCRIPTION(GameStartHelpEvent, GuidedLesson)

using namespace stage;

namespace {

constexpr float rolling = 0.1f, felt = 6;  // km/h
constexpr float goal = 60;                 // in the unit that the HUD shows
// Until a hint at the throttle. The second one moves it.
constexpr float shareOfWay = 0.3f, secondsPerHint = 12;

void scalePanel(const Ref<Canvas>& panel, float scale) {
  for (const Ref<SceneObject>& part : panel->object().children()) scaleTo(part, scale, 0.1f);
}

// Switches, cameras and the values of the line come in the next lessons.
void leaveOnlyLevers() {
  for (const Ref<Canvas>& panel : {cameras().cameraCanvasContainer, hud().container, messages().container,
                                   hub().cabController->CabCanvas, hub().renderController->container})
    scalePanel(panel, 0);
  if (const auto heat = levers().temperatureCalaculation) heat->object().setScale(0);
}

void showSpeed() {
  TextController& values = hud();
  values.container->setEnabled(true);
  values.leftUp->alpha = values.stationParent->alpha = 0;
  values.signalStatusController->object().setActive(false);
  scalePanel(values.container, 1);
}

}  // namespace

Sequence GameStartHelpEvent::StartEvent() {
  distance = 0;
  start(EventBaseClass::StartEvent());
  co_await nextFrame;
  co_await startTrain();
  co_await askForThrottle();
  co_await gatherSpeed();

  explain(CharacterSides::Right, "Clean work.I will take it from here.");
  co_await until([] { return !isExplaining(); });
  stationStop().state = TrainStoppage::LastStation;
  ending().GameEndStatus(TripResult::completed);
}

// Behind the loading screen, up to the point where only the throttle is missing.
Sequence GameStartHelpEvent::startTrain() {
  showHud(false);
  ending().gameEndEvent.add(this, &GameStartHelpEvent::StationReachEvent);
  hub().engineStartController->engineStart.add(this, &GameStartHelpEvent::EngineStarted);
  pathFinder().pathFoundEvent.add(this, &GameStartHelpEvent::PathFound);
  co_await until([] { return scenery() && InputController::everythingInitialised; });
  start(hub().engineStartController->EngineStartButton());
  co_await until(engineRuns);
  leaveOnlyLevers();
  co_await seconds(0.1f);
  DynamicLoad::instance->CloseLoadingScreenManual(false);
  co_await until(hasPath);
  co_await until([this] { return gameStartHelp == GameStartHelp::PathFound; });
}

Sequence GameStartHelpEvent::askForThrottle() {
  leaveOnlyLevers();
  scaleTo(levers().object(), 0, 0.1f);
  distance = toStation();
  setSpeedLimitFactor(1.5f);
  explain(CharacterSides::Right, "Driving a train is very easy! I will teach you the basics.");
  co_await until([] { return !isExplaining(); });
  explain(CharacterSides::Right, "Okay. All set. Push the throttle gently.");
  hub().isCanvasOn = true;  // or the lever, and later the dial, would go with the next pause
  levers().container->setActive(true);
  scaleTo(levers().object(), 1, 0.1f);
  co_await seconds(0.1f);
  showLever();
  co_await until([] { return !isExplaining() || levers().accCounter > 0; });
  stopExplaining();  // a card holds the train

  objectives().ObjectiveDisplay(_objectiveData[0]);
  co_await untilPlayer([] { return speed() >= rolling; }, [this] { pushThrottle(gentleThrottle, false); });
  cameraChanged = start(SwitchCamera());
  hints().StopLeverAnimation();
  objectives().ObjectiveCompleted();
  showSpeed();
  // The next card holds that speed.
  co_await untilPlayer([] { return speed() >= felt; }, [this] { pushThrottle(gentleThrottle, false); });
}

Sequence GameStartHelpEvent::gatherSpeed() {
  explain(CharacterSides::Right, "That’s very good. Now keep going and reach a speed of 60.",
          shown(TextTypes::trainSpeed));
  objectives().ObjectiveDisplay(_objectiveData[1]);
  float waited = 0;
  for (int hint = 1; shownSpeed() < goal; co_await nextFrame) {
    if (!isExplaining()) waited += frameTime();
    const float covered = distance - toStation(), due = static_cast<float>(hint);
    const bool isLate = covered > distance * shareOfWay * due || waited > secondsPerHint * due;
    if (!isLate || levers().accCounterTranslation >= fullThrottle) continue;
    showLever();
    if (++hint >= 3) pushThrottle(100, true);
  }
  speedingValue.stop();
  hints().StopLeverAnimation();
  objectives().ObjectiveCompleted();
}

// Help with the lever -------------------------------------------------------------------------------------------------

void GameStartHelpEvent::showLever() {
  accelerationValue = levers().accCounterTranslation;
  if (speedingValue.running()) return;
  hints().LeverAnimationStart(true, 1, false);
  speedingValue = start(watchThrottle());
}

Sequence GameStartHelpEvent::watchThrottle() {
  co_await until([this] {
    const float throttle = levers().accCounterTranslation;
    return throttle > accelerationValue || throttle >= fullThrottle;
  });
  hints().StopLeverAnimation();
}

void GameStartHelpEvent::pushThrottle(float percent, bool takesOver) {
  if (!helpingHand_.running()) helpingHand_ = start(levers().AutoAcceleration(percent, 0.5f, takesOver));
}

// The trip's events ---------------------------------------------------------------------------------------------------

void GameStartHelpEvent::EngineStarted() {
  scaleTo(levers().object(), 0, 0.1f);
  gameStartHelp = GameStartHelp::PathFound;
}

void GameStartHelpEvent::PathFound() {
  levers().container->setActive(false);
  cameras().CategoryRefresh(0, CameraCategory::None, true, 0, false, false);
  showOrbitView();
  setSpeedLimitFactor(2);
}

void GameStartHelpEvent::StationReachEvent(bool isClimax) {
  isClimax ? objectives().ObjectiveCompleted() : objectives().ObjectiveFailed();
  EndEvent();
}
