#include "trains/doors/DoorScript.h"

DESCRIPTION(DoorScript, Component)
void DoorScript::onStart() {}
void DoorScript::Initialize(bool) {}
void DoorScript::StationStopEventFired(bool) {}
void DoorScript::PrepareToOpenDoor() {}
void DoorScript::DoorCloseMovement(bool, TrainState) {}
