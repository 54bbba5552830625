/*
 * Ties the doors to the stops of the player's train: each stop event marks the door task as
 * handled and passes the news to the message system. Initialize must have run for those events to
 * arrive, and both need the player's train manager and its stop controller to exist.
 */
#include "trains/doors/DoorScript.h"

#include "stations/stops/StationStopController.h"
#include "trains/driver/PlayerTrainManager.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/messages/MessageSystem.h"

DESCRIPTION(DoorScript, Component)

namespace {
StationStopController& stops() { return *Game::playerTrainManager->stationStopController; }
}  // namespace

void DoorScript::onStart() {
  MainDoorState = DoorState::close;
  if (Game::inputController) Game::inputController->doorScript = this;
}

void DoorScript::Initialize(bool) {
  // Removing first keeps a single subscription when Initialize is called again; otherwise one stop
  // would send its messages twice.
  stops().StationStopEvent.remove(this, &DoorScript::StationStopEventFired);
  stops().StationStopEvent.add(this, &DoorScript::StationStopEventFired);
}

void DoorScript::StationStopEventFired(bool) {
  MessageSystem& messages = *Game::inputController->messageSystem;
  if (stops().state != TrainStoppage::FirstStation) messages.AgendaTaskController(false);
  DoorTaskHandled = true;
  if (stops().state != TrainStoppage::LastStation)
    messages.SpecialMessageCalling(SpecialMessageType::ReadyToDepartSpecialMessage);
}

void DoorScript::PrepareToOpenDoor() {
  // The stop's own platform wins over the trip's target. At the first station both give way to the
  // current station, and if the result is null the side found last is kept.
  Ref<TrackItem> platform = stops().tempstation ? stops().tempstation : Game::target_station;
  if (stops().state == TrainStoppage::FirstStation) platform = Game::currentStation;
  if (platform) platFormPosition = platform->object().find<PlatformController>()->platformPosition;
}
