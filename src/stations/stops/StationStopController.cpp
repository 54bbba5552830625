#include "stations/stops/StationStopController.h"

DESCRIPTION(StationStopController, Component)
Sequence StationStopController::StationChangeActivities(bool) {co_return;}
void StationStopController::DoorController() {}
Sequence StationStopController::StationReachedMessages(int) {co_return;}
bool StationStopController::isCalledEndScreen() const {return {};}
Sequence StationStopController::GameEnd() {co_return;}
void StationStopController::ChangingStation() {}
Sequence StationStopController::ChangeStation() {co_return;}
Sequence StationStopController::SceneReloadBasedOnTimer() {co_return;}
void StationStopController::StopReloadBasedOnTimer() {}
Sequence StationStopController::StationRefresh() {co_return;}
void StationStopController::PathFinding() {}
void StationStopController::FindPathMechanism() {}
void StationStopController::SceneReloadDetails() {}
void StationStopController::PathFoundEvent() {}
Sequence StationStopController::MarkerPlacement() {co_return;}
void StationStopController::IndicationRemoved() {}
void StationStopController::TrainMoved() {}
void StationStopController::onStart() {}
void StationStopController::onFrame() {}
void StationStopController::registerArrival() {}
Sequence StationStopController::firstStop() {co_return;}
Sequence StationStopController::middleStop() {co_return;}
void StationStopController::lastStop() {}
Sequence StationStopController::leavePlatform() {co_return;}
