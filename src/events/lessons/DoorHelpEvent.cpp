/*
 * Guides the player through one stop: start the engine, open the doors, let passengers board,
 * close the doors, drive off and brake for the next station. StartEvent is the whole script, in
 * order. Its waits for the player go through untilPlayer, which is given both the condition to
 * wait for and the action that brings it about. Driving off ends the door waits as well, so the
 * script cannot hang on doors that the player ignores.
 */
#include "events/lessons/DoorHelpEvent.h"

#include "events/Staging.h"
#include "events/help/HelpController.h"
#include "events/lessons/GuidedLesson.h"
#include "presentation/cameras/CameraController.h"
#include "trip/InputController.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/doors/DoorScript.h"

DESCRIPTION(DoorHelpEvent, CommonEvent)

using namespace stage;

namespace {

// Above this speed the train counts as having driven off.
constexpr float creeping = 0.1f;  // km/h

DoorScript::DoorTypeEnum platformSide() {
  // Only the right side is asked about; any other answer is taken as left.
  const bool isRight = doors().ISPlayerOpenCorrectDoor(DoorScript::DoorTypeEnum::right);
  return isRight ? DoorScript::DoorTypeEnum::right : DoorScript::DoorTypeEnum::left;
}

Ref<Button> doorButton() {
  // The panel's buttons are ordered left, then right.
  return doors().doorControl->DoorB[platformSide() == DoorScript::DoorTypeEnum::right ? 1 : 0];
}

// Until the doors are no longer in that state, or the train moves.
Sequence untilDoorsLeave(DoorState state) {
  return untilPlayer([=] { return DoorScript::MainDoorState != state || speed() > creeping; },
                     [] { doors().DoorButtonPress(platformSide()); });
}

}  // namespace

Sequence DoorHelpEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  co_await nextFrame;
  // Set before the wait below, which ends as soon as the state is no longer State_EngineStart.
  doorStartHelp = DoorHelp::State_EngineStart;
  EngineStartController& key = *hub().engineStartController;
  key.engineStart.add(this, &DoorHelpEvent::EngineStarted);
  joinTrip();
  leaveOutSwitches();
  co_await untilPlayer([this] { return doorStartHelp != DoorHelp::State_EngineStart; },
                       [&] { start(key.EngineStartButton()); });

  // The panel of the doors takes the place of the arrows that came with the view.
  co_await until(hasPath);
  co_await seconds(0.5f);
  cameras().showArrows(false);
  askForDoors(0);
  co_await untilDoorsLeave(DoorState::close);
  objectives().ObjectiveCompleted();
  doorStartHelp = DoorHelp::State_DoorClose;
  hints().StopClickAnimation();
  // Boarding is first checked 2 s after the doors leave the closed state; one that began later
  // would be taken for finished.
  co_await seconds(2);
  co_await until([] { return !doors().isBoarding() || speed() > creeping; });

  // Leaving during boarding, say at 5 km/h, fails the second objective and skips the closing of
  // the doors.
  if (speed() >= creeping) {
    objectives().ObjectiveStatus(_objectiveData[1], ObjectiveStatusEnum::Failed);
  } else {
    askForDoors(1);
    // Doors that are still opening have not been closed.
    co_await until([] { return DoorScript::MainDoorState != DoorState::active || speed() > creeping; });
    co_await untilDoorsLeave(DoorState::open);
    objectives().ObjectiveCompleted();
  }
  if (inSeason()) showOrbitView();  // other trips leave the doors' view by themselves
  // Started but not awaited, so the hint goes and the braking part begins while the train may
  // still be standing.
  start(untilPlayer(isMoving, [this] { start(levers().AutoAcceleration(gentleThrottle, 0.5f, false)); }));
  hints().StopClickAnimation();
  co_await brakeForStation();
}

// Objective 0 is opening the doors and 1 is closing them, so _objectiveData needs at least two
// entries. The hand points at the same button for both.
void DoorHelpEvent::askForDoors(int objective) {
  objectives().ObjectiveDisplay(_objectiveData[objective]);
  hints().StartClickAnimation(doorButton()->object());
}

void DoorHelpEvent::EndEvent() {
  closeWalkieTalkie();
  EventBaseClass::EndEvent();
}
