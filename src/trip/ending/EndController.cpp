#include "trip/ending/EndController.h"

#include "core/start/MainController.h"
DESCRIPTION(EndController, Component)
void EndController::Initialize() {}
Sequence EndController::EndGameRoutine(int) {co_return;}
void EndController::GameEnding(bool) {}
void EndController::SceneChanged() {}
bool EndController::isCinematic() {return {};}
void EndController::onStart() {}
void EndController::onQuit() {}
Sequence EndController::endOrdinaryTrip(int) {co_return;}
void EndController::endCinematicTrip(int) {}
void EndController::GameEndStatus(int index) { result = MainController::endResult = index; }
